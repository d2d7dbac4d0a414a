/*
 * AddTo builds a disc with a knob, invisible at first, and hands both to the script. Each frame
 * the script then asks the controls for the finger, fades the disc, and moves knob and disc.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Shows the joystick under the thumb that leads the avatar. It only shows; <see cref="PlayerControlsMouse"/> reads the finger.
/// </summary>
public class JoystickMobile : Script
{
    private const float Reach = 50, FadeSpeed = 4;

    public Widget pin = null!;

    private Widget _canvas = null!;

    public static JoystickMobile AddTo(Widget screen)
    {
        var ground = screen.AddWidget<Panel>("Joystick").Sized(200, 200).At(Spot.Center);
        ground.Look = new Look(Palette.Glass.WithAlpha(0.4f), default, 0);
        ground.Corner = 100;
        ground.Alpha = 0;
        var knob = ground.AddWidget<Panel>("Knob").Sized(88, 88).At(Spot.Center);
        knob.Look = Look.Card;
        knob.Corner = 44;
        return ground.Object.Add<JoystickMobile>(stick =>
        {
            stick._canvas = ground;
            stick.pin = knob;
        });
    }

    protected override void OnFrame()
    {
        var finger = PlayerControlsMouse.Get();
        var isHeld = finger != null && finger.IsJoystickActive();
        // At 4 a second, fading between 0 and 1 takes a quarter of a second, in unscaled time.
        _canvas.Alpha += (isHeld ? FadeSpeed : -FadeSpeed) * Time.UnscaledDelta;
        pin.AnchoredPosition = isHeld ? finger!.GetJoystickDir() * Reach : Vector2.Zero;
        // Skipped once the thumb lifts, so the disc fades out where it last stood, its knob
        // already centred.
        if (isHeld) _canvas.AnchoredPosition = TheUI.Get()!.ScreenPointToCanvasPos(finger!.GetJoystickPos(), overlay: true);
    }
}
