using Corvane.Addon;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>Removes from a server an object that is only there to be seen.</summary>
public class DestroyIfIsServer : Script
{
    protected override void OnCreate()
    {
        if (NetworkHostHelper.IsServer) Object.Destroy();
    }
}
