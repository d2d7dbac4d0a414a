namespace KorvelEngine.Editor;

/// <summary>Something on the island that switches its colliders while somebody builds.</summary>
public interface IToolFollower
{
    /// <param name="tool">Null while nobody builds.</param>
    void FollowTool(BuildingTool? tool);
}

/// <summary>What somebody builds with: the kind of thing, and its place in the catalogue.</summary>
public readonly record struct BuildingTool(State Kind, int SubState)
{
    public bool IsForTerrain => Kind is State.Water or State.Cliff or State.Path;
}

/// <summary>Registers and unregisters followers. Where nothing is built they keep the colliders that they were made with.</summary>
internal static class ToolFollowing
{
    public static void StartFollowing(this IToolFollower follower)
    {
        if (!TheGameplay.Get().isMapEditorScene) return;

        ControlManager.current.ToolFollowers.Add(follower);
        follower.FollowTool(ControlManager.current.Tool);
    }

    public static void StopFollowing(this IToolFollower follower)
    {
        if (ControlManager.current != null) ControlManager.current.ToolFollowers.Remove(follower);
    }
}
