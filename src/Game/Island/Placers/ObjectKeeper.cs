using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Keeps the placed objects of one kind and puts back those that the master server knows.</summary>
public class ObjectKeeper : Script
{
    public State state;
    public MakeGrid mg = null!;

    /// <summary>A list for each entry of the catalogue.</summary>
    public List<SceneObject>[] objects = [];

    /// <summary>What the log calls its objects.</summary>
    private string LogName => state switch
    {
        State.Building => "BUILDINGS",
        State.BridgeIncline => "BRIDGEINCLINE",
        State.Table => "TABLES",
        _ => state.ToString(),
    };

    protected override void OnFirstFrame() => InitializeEvents();

    public virtual void InitializeEvents()
    {
        var hub = ControlManager.current;
        hub.onObjectRemove.Add(this, removed => OnObjectRemove(removed.State, removed.SubState, removed.Object));
        hub.onAutoLoadEvent += OnAutoLoadEvent;
        hub.onMapEditorLoadEvent += OnMapEditorLoadEvent;
        hub.onResetEvent += OnResetEvent;
        objects = [.. mg.GetObjectEntries(state).Select(_ => new List<SceneObject>())];
        mg.Placed.AddKeeper(this);
    }

    public virtual void OnAutoLoadEvent(ChunkRange range) => mg.Placed.Load(state, range, LogName);

    /// <summary>The player's own objects of this kind become removable, and those that are missing are put up.</summary>
    public virtual void OnMapEditorLoadEvent()
    {
        if (Island.KindsOutside.Contains(state)) mg.Changes.RequestOwn(state, state == State.Building ? "BUILDING" : state.ToString());
    }

    public virtual MapObjectControl Rebuild(SavedObject saved)
    {
        var control = mg.Placed.Put<MapObjectControl>(mg.GetObjectEntries(state)[saved.SubState].prefab, saved);
        objects[saved.SubState].Add(control.Object);
        return control;
    }

    public virtual void OnObjectRemove(State kind, int subState, SceneObject removed)
    {
        if (kind != state || !objects[subState].Remove(removed)) return;

        if (removed.Get<TableHandler>().IsAlive(out var table)) table.DeleteChildren();
        mg.Placed.TakeOff(removed);
    }

    public virtual void OnResetEvent()
    {
        foreach (var placed in objects)
        {
            placed.ForEach(mg.Placed.TakeOff);
            placed.Clear();
        }
    }
}
