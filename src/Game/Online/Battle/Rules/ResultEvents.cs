using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The master server has answered the report of a victory.</summary>
public record struct UIVictoryEvent(bool IsError, string ErrorMessage)
{
    public static void Trigger(bool isError, string errorMessage) => EventBus.Raise(new UIVictoryEvent(isError, errorMessage));
}

/// <summary>The master server has answered the report of a defeat.</summary>
public record struct UIDeathEvent(bool IsError, string ErrorMessage)
{
    public static void Trigger(bool isError, string errorMessage) => EventBus.Raise(new UIDeathEvent(isError, errorMessage));
}
