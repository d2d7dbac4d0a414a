/*
 * Sets the leaderboard panel in a window over a veil that fills the canvas, and ties its loading
 * to the window: showing starts new requests, and once hidden the panel stops them and drops its
 * rows.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The leaderboard's window over a veil.</summary>
public class BattleRoyaleLeaderboardCanvas : UIPanel
{
    public BattleRoyaleLeaderboardPanel panelLeaderboard = null!;

    public static BattleRoyaleLeaderboardCanvas AddTo(Widget canvas) => Compose(() =>
    {
        var veil = canvas.AddWidget<Panel>("Leaderboard").Fill();
        veil.Look = new Look(Palette.Veil, default, 0);
        veil.IsTarget = true;
        veil.Accent = Accent.Play;
        var screen = veil.Object.Add<BattleRoyaleLeaderboardCanvas>();
        var window = veil.AddStage().AddWindow("Leaderboard", Icons.Trophy, 960, 864, () => screen.Hide()).At(Spot.Center);
        screen.panelLeaderboard = BattleRoyaleLeaderboardPanel.AddTo(window);
        return screen;
    });

    public override void Show(bool instant = false)
    {
        base.Show(instant);
        // The panel takes the focus and sends its requests only after the base class has shown the
        // screen.
        panelLeaderboard.Show();
    }

    public override void AfterHide()
    {
        panelLeaderboard.Hide();
        base.AfterHide();
    }
}
