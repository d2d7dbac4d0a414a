using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Multiplayer;

/// <summary>Keeps the loading cover on its object over a battle until all players' fighters are dressed.</summary>
public class BattleCover : Script
{
    // Who is covered cannot defend themselves, so this is short.
    private const float LongestSeconds = 5;

    // Clothes are put on in the frames after they have come.
    private const int DressingFrames = 4;

    protected override void OnCreate() => StartRoutine(async () =>
    {
        var cover = Get<LoadingCover>()!;
        var limit = Time.UnscaledNow + LongestSeconds;
        cover.Show("Stepping into the arena", 0.5f, 1, seconds: 1);
        await Wait.Until(() => AreDressed() || Time.UnscaledNow > limit);

        // The first picture sends everything to the GPU, which is better not seen.
        Cameras.IsCovered = false;
        for (var frame = 0; frame < DressingFrames; frame++) await Wait.NextFrame();
        cover.Hide();
    });

    // The clothes of others come from their own games.
    private static bool AreDressed() => CustomTheGame.Get().IsAlive(out var game) && game.HasAskedForClothes
        && CustomPlayerCharacter.GetAll().TrueForAll(player => player.HasAccount || !player.Object.Has<CustomPlayerCharacterNetwork>());
}
