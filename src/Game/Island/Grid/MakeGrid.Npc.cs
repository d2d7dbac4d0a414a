using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

// The program that walks the strangers has the whole island awake, finds its ways once everything stands, and draws nothing.
public partial class MakeGrid
{
    private static readonly State[] s_obstacleKinds =
        [State.Building, State.BridgeIncline, State.Fence, State.NaturalFeature, State.Vehicle, State.Prop, State.Table, State.Decal];

    /// <summary>Carries what lets the strangers loose.</summary>
    public SceneObject? trafficSpawners;

    public readonly Dictionary<State, bool> NPCServerIsLoaded = [];
    public bool isMapBaked, NPCServerOptimized;

    public void InitNPCServer()
    {
        foreach (var kind in s_obstacleKinds) NPCServerIsLoaded[kind] = false;
    }

    public bool IsNPCServerFullyLoaded() => !NPCServerIsLoaded.ContainsValue(false);

    public void NPCServerOptimzation()
    {
        foreach (var renderer in Object.GetAllBelow<Renderer>(inactiveToo: true)) renderer.Enabled = false;
        NPCServerOptimized = true;
    }

    private void PrepareNPCServer()
    {
        if (isMapBaked || !IsNPCServerFullyLoaded() || IsBusy) return;

        isMapBaked = true;
        ControlManager.current.NavMeshBakeEvent();
        if (trafficSpawners != null) trafficSpawners.GetAllBelow<ITrafficSpawner>().ForEach(spawner => spawner.Spawn());
        NPCServerOptimzation();
        Log.Info("The ways are baked, and folk walk on the island.");
    }
}

/// <summary>Lets walkers and traffic loose when their ways are known.</summary>
public interface ITrafficSpawner
{
    void Spawn();
}
