using static Corvane.Netcode.Messages.ComponentKind;

namespace Corvane.Netcode.Messages;

/// <summary>What a networked component is, as far as a region server has to know to check its messages.</summary>
public enum ComponentKind
{
    /// <summary>It has no messages; whatever is sent to it is dropped.</summary>
    Silent,

    /// <summary>Its messages are passed on unread, so the game has to check them. An empty one asks the owner for the state.</summary>
    Other,

    Authority,
    Transform,
    Animator,

    /// <summary>An avatar's account and clothes.</summary>
    PlayerState,

    /// <summary>Empty messages of the owner.</summary>
    KeepAlive,

    /// <summary>A service whose messages the region server reads itself: it needs a line in its MessageRouter.</summary>
    Service,
}

/// <summary>
/// Which component stands behind an identity in the shared world. A region server relays nothing that is not listed here, and names each
/// agreed identity that it does not know once on its console.
/// </summary>
public static class NetworkLayouts
{
    // The networked components of a template, in the order in which they are added, without the NetworkPrefab.
    private static readonly ComponentKind[] s_avatar = [Authority, Transform, Animator, PlayerState, KeepAlive];
    private static readonly ComponentKind[] s_equipment = [Authority, Transform, Silent];
    private static readonly ComponentKind[] s_npc = [Authority, Transform, Animator];

    /// <summary>The components of a spawner's copies. Null when the shared world has no such spawner.</summary>
    public static IReadOnlyList<ComponentKind>? OfSpawner(uint id) => id switch
    {
        NetworkIds.AvatarSpawner => s_avatar,
        >= NetworkIds.FirstEquipmentSpawner and < NetworkIds.FirstNpcSpawner => s_equipment,
        >= NetworkIds.FirstNpcSpawner and <= NetworkIds.LastNpcSpawner => s_npc,
        _ => null,
    };

    /// <summary>A component that stands in everybody's scene under a fixed identity. Every player may speak to it.</summary>
    public static ComponentKind OfSceneObject(uint id) => id switch
    {
        NetworkIds.BallAuthority => Authority,
        NetworkIds.BallTransform => Transform,
        NetworkIds.ScoreBoard => Other,
        >= NetworkIds.PlayerAuthenticator and <= NetworkIds.Action => Service,
        _ => Silent,
    };
}
