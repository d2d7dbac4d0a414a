using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Keeps the loading cover on its object over the world until the player stands in it.</summary>
public class ArrivalCover : Script
{
    // After so long the cover goes even if something is still missing, so that the player can reach the pause menu.
    private const float LongestSeconds = 30;

    protected override void OnCreate() => StartRoutine(async () =>
    {
        var cover = Get<LoadingCover>()!;
        var limit = Time.UnscaledNow + LongestSeconds;
        cover.Show("Stepping ashore", 0.75f, 1, seconds: 1);
        await Wait.Until(() => HasArrived() || Time.UnscaledNow > limit);

        // The first picture sends everything to the GPU, which is better not seen.
        Cameras.IsCovered = false;
        await Wait.NextFrame();
        cover.Hide();
        SaveNotice.Show(cover.Parent!);
    });

    private static bool HasArrived() => Island.IsWhole && PlayerCharacter.GetFirst() != null && IslandWarmUp.IsReady;
}
