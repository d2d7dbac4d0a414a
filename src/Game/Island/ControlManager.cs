using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The hub through which the grid, the placers and the editor's controls talk to each other.</summary>
public class ControlManager : Script
{
    public const string ForeignGround = "This ground is not yours. Build where it is not tinted.";

    public static ControlManager current = null!;

    public Signal onStateChange = new();
    public Signal onSubStateChange = new();
    public Signal onPreLoadEvent = new();
    public Signal onLoadEvent = new();

    /// <summary>The cells of these chunks have come from the master server; what stands on them can follow.</summary>
    public Signal<ChunkRange> onAutoLoadEvent = new();

    public Signal onMapEditorLoadEvent = new();
    public Signal onSaveEvent = new();
    public Signal onDatabaseSaveEvent = new();
    public Signal onResetEvent = new();

    /// <summary>Everything that walkers have to find their way around stands.</summary>
    public Signal onNavMeshBakeEvent = new();

    public Signal<(State State, int SubState, SceneObject Object)> onObjectRemove = new();
    public Signal<SceneObject> onStructureRemove = new();
    public Signal<SceneObject> onPlaceObjectInterior = new();

    /// <summary>True when the editor gives way to somebody who walks.</summary>
    public Signal<bool> onSwitchMode = new();

    public Signal<string> onSendPlayerMessage = new();

    /// <summary>They are thousands and come and go with their chunks, which is too much for a list of handlers.</summary>
    public HashSet<IToolFollower> ToolFollowers { get; } = [];

    /// <summary>Null where nobody builds.</summary>
    public virtual BuildingTool? Tool => null;

    protected override void OnCreate() => current = this;

    protected override void OnFirstFrame()
    {
        if (TheGameplay.Get().isMetaverseScene) SwitchMode(isPlayerMode: true);
    }

    // Its handlers would keep the whole island in memory.
    protected override void OnDestroy()
    {
        if (ReferenceEquals(current, this)) current = null!;
    }

    public void StateChange() => onStateChange.Raise();
    public void SubStateChange() => onSubStateChange.Raise();
    public void PreLoadEvent() => onPreLoadEvent.Raise();
    public void LoadEvent() => onLoadEvent.Raise();
    public void AutoLoadEvent(int minX, int maxX, int minY, int maxY) => onAutoLoadEvent.Raise(new(minX, maxX, minY, maxY));
    public void MapEditorLoadEvent() => onMapEditorLoadEvent.Raise();
    public void SaveEvent() => onSaveEvent.Raise();
    public void DatabaseSaveEvent() => onDatabaseSaveEvent.Raise();
    public void ResetEvent() => onResetEvent.Raise();
    public void NavMeshBakeEvent() => onNavMeshBakeEvent.Raise();
    public void PlaceObjectInterior(SceneObject placedObject) => onPlaceObjectInterior.Raise(placedObject);
    public void SwitchMode(bool isPlayerMode) => onSwitchMode.Raise(isPlayerMode);
    public void SendPlayerMessage(string id) => onSendPlayerMessage.Raise(id);

    public void ObjectRemove(State state, int subState, SceneObject removed)
    {
        onObjectRemove.Raise((state, subState, removed));
        onStructureRemove.Raise(removed);
    }
}
