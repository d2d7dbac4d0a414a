using Combat;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>A pool whose copies exist on every machine. A client has none of its own: the server makes and starts them all.</summary>
public class NetworkObjectPooler : ScenePool
{
    protected override SceneObject? AddOneObjectToThePool(Template template) =>
        NetworkSpawnerHelper.Instance.Spawn(template).IsAlive(out var copy) ? Keep(template, copy.Object) : null;
}
