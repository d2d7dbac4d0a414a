/*
 * Each late frame steps the alpha of the widget on the same object towards 0.3 while the screen
 * box of a living fighter in view overlaps it, and towards 1 otherwise.
 */
using System.Numerics;
using Combat;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Lets a panel fade while a fighter stands under it.</summary>
public class SeeThroughPanel : Script
{
    private const float Opacity = 0.3f;
    private const float FadeSeconds = 0.15f;

    // From the feet to the name, in canvas units.
    private const float HalfWidth = 40;
    private const float Height = 190;

    private Widget _panel = null!;

    protected override void OnCreate() => _panel = Get<Widget>()!;

    protected override void OnLateFrame()
    {
        var goal = CoversFighter() ? Opacity : 1;
        // The step is a share of the whole range from 0 to 1, so going from 1 to 0.3 takes 0.7 *
        // 0.15, about 0.105 seconds.
        if (_panel.Alpha != goal) _panel.Alpha = Vectors.MoveToward(_panel.Alpha, goal, Time.UnscaledDelta / FadeSeconds);
    }

    private bool CoversFighter()
    {
        if (!Cameras.Main.IsAlive(out var camera) || !_panel.Canvas.IsAlive(out var canvas)) return false;

        var area = _panel.ScreenArea;
        // The panel's area is in screen units, so the box is scaled to match: at scale 2 it is 160
        // wide and 380 tall.
        var reach = new Vector2(HalfWidth, Height) * canvas.Scale;
        var fighters = Fighter.All;
        for (var i = 0; i < fighters.Count; i++)
        {
            if (fighters[i].IsDead || !BattleEffects.IsInView(fighters[i].Position)) continue;

            var feet = camera.ToScreen(fighters[i].Position);
            if (new Rect(feet.X - reach.X, feet.Y, 2 * reach.X, reach.Y).Overlaps(area)) return true;
        }

        return false;
    }
}
