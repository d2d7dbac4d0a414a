using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What journeys ask about the arcade.</summary>
internal static class ArcadeQuestions
{
    [Question("carousel")]
    private static object? IsCarouselMoving(string rest) => Find.First<UIMinigameManager>().IsAlive(out var alive) && alive.isSwitching;
}
