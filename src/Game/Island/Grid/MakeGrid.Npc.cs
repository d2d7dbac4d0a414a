using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

// The process that moves the NPCs keeps the whole island awake, bakes its paths once everything stands, and draws nothing.
public partial class MakeGrid
{
    private static readonly State[] s_obstacleKinds =
        [State.Building, State.BridgeIncline, State.Fence, State.NaturalFeature, State.Vehicle, State.Prop, State.Table, State.Decal];

    /// <summary>Has the components that spawn the NPCs.</summary>
    public SceneObject? trafficSpawners;

    public readonly Dictionary<State, bool> NPCServerIsLoaded = [];

    private bool _isMapBaked;

    private void InitNPCServer()
    {
        foreach (var kind in s_obstacleKinds) NPCServerIsLoaded[kind] = false;
    }

    private void PrepareNPCServer()
    {
        if (_isMapBaked || NPCServerIsLoaded.ContainsValue(false) || IsBusy) return;

        _isMapBaked = true;
        ControlManager.current.NavMeshBakeEvent();
        if (trafficSpawners != null) trafficSpawners.GetAllBelow<ITrafficSpawner>().ForEach(spawner => spawner.Spawn());
        foreach (var renderer in Object.GetAllBelow<Renderer>(inactiveToo: true)) renderer.Enabled = false;
        Log.Info("The ways are baked, and folk walk on the island.");
    }
}

/// <summary>Spawns walkers and traffic when their paths are baked.</summary>
public interface ITrafficSpawner
{
    void Spawn();
}
