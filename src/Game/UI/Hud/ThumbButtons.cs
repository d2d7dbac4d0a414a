using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// What fingers have in place of Space and Shift: a button that jumps or gets off, and one that shoots straight ahead, which only shows
/// with bow and arrows. They make room for the faces of the emotes and for windows.
/// </summary>
public class ThumbButtons : Script
{
    private TouchButton _jump = null!;
    private TouchButton _shoot = null!;

    public static void AddTo(Widget edges, float margin) => edges.Object.Add<ThumbButtons>(buttons =>
    {
        buttons._jump = TouchKeys.AddKey(edges, Icons.ChevronUp, Key.Space).Sized(112, 112).At(Spot.BottomRight, margin, 176);
        buttons._shoot = TouchKeys.AddKey(edges, Icons.Target, Key.LeftShift).Sized(112, 112).At(Spot.BottomRight, margin + 128, 176);
        buttons._shoot.Object.SetActive(false);
    });

    protected override void OnFrame()
    {
        if (!PlayerCharacter.GetFirst().IsAlive(out var player)) return;

        var hasRoom = !TheUI.IsWorldCovered && (!EmotionSelector.Get().IsAlive(out var faces) || !faces.Object.IsActive);
        _jump.Icon = player.IsRiding() || player.IsClimbing() ? Icons.PutDown : Icons.ChevronUp;
        _jump.Object.SetActive(hasRoom);
        _shoot.Object.SetActive(hasRoom && player.Combat != null && player.Combat.HasRangedProjectile());
    }
}
