namespace KorvelEngine.Editor;

/// <summary>Something on the island that switches its colliders with the editor's tool and mode.</summary>
public interface IToolFollower
{
    void FollowTool();
}

/// <summary>Registers and unregisters followers. Outside the editor they keep the colliders that they were made with.</summary>
internal static class ToolFollowing
{
    public static void StartFollowing(this IToolFollower follower)
    {
        if (!TheGameplay.Get().isMapEditorScene) return;

        ControlManager.current.ToolFollowers.Add(follower);
        follower.FollowTool();
    }

    public static void StopFollowing(this IToolFollower follower)
    {
        if (ControlManager.current != null) ControlManager.current.ToolFollowers.Remove(follower);
    }
}
