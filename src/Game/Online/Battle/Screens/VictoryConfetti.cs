/*
 * Adds a layer over a canvas and places one halo after another on it, at fixed offsets from the
 * middle.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>Bursts of confetti around the winner, one after the other.</summary>
public class VictoryConfetti : Script
{
    private const float SecondsBetween = 0.35f;

    private static readonly (float X, float Y)[] s_fromMiddle =
        [(0, -60), (-330, -170), (330, -150), (0, -260), (-180, 0), (190, -10), (-420, 40), (410, 20), (0, -100)];

    public static void AddTo(Canvas canvas) =>
        canvas.AddWidget<Widget>("Confetti").Fill().Object.Add<VictoryConfetti>().StartBursts();

    private void StartBursts() => StartRoutine(async () =>
    {
        foreach (var (x, y) in s_fromMiddle)
        {
            var burst = Get<Widget>()!.AddWidget<Halo>().Sized(220, 220).At(Spot.Center, x, y);
            burst.HasRays = false;
            // Unscaled time keeps the bursts coming even if game time is slowed or stopped. The
            // ninth starts after 8 × 0.35 = 2.8 seconds.
            await Wait.UnscaledSeconds(SecondsBetween);
        }
    });
}
