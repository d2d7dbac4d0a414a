using Corvane.Scene.Components;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Composes an avatar's share of the network.</summary>
public static class AvatarPresence
{
    /// <summary>For the shared world. Nothing in it has authority, or each copy of another player would begin as our own.</summary>
    public static void AddShared(SceneObject avatar)
    {
        avatar.Add<NetworkPrefab>();
        avatar.Add<NetworkAuthority>().Authority = false;
        avatar.Add<NetworkTransform>(movement =>
        {
            movement.SyncScale = NetworkSyncModeVector3.None;
            movement.SyncVelocity = NetworkSyncModeVector3.None;
            movement.SyncAngularVelocity = NetworkSyncModeVector3.None;
        });
        avatar.Add<NetworkAnimator>();
        avatar.Add<PlayerCharacterNetwork>();
        avatar.Add<PlayerCharacterDespawner>();
    }

    /// <summary>For menus, where there is only the player's own avatar.</summary>
    public static void AddAlone(SceneObject avatar)
    {
        avatar.Add<NetworkAuthority>().Authority = true;
        avatar.Add<PlayerCharacterNetwork>();
    }
}
