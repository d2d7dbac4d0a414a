using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A machine was made and wants to be opened.</summary>
public readonly record struct OnOpenMinigameEvent(SceneObject minigame)
{
    public static void Trigger(SceneObject minigame) => EventBus.Raise(new OnOpenMinigameEvent(minigame));
}

/// <summary>A machine's screen was closed.</summary>
public readonly record struct OnCloseMinigameEvent
{
    public static void Trigger() => EventBus.Raise(new OnCloseMinigameEvent());
}

/// <summary>The lobby has made a tutorial.</summary>
public readonly record struct OnOpenTurtorialEvent(SceneObject TurtorialOB)
{
    public static void Trigger(SceneObject tutorial) => EventBus.Raise(new OnOpenTurtorialEvent(tutorial));
}

/// <summary>The player is done with the tutorial; whoever opened it destroys it.</summary>
public readonly record struct OnCLoseTurtorialEvent
{
    public static void Trigger() => EventBus.Raise(new OnCLoseTurtorialEvent());
}
