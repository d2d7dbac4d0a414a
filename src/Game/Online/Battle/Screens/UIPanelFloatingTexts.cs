/*
 * Shows short texts at places in the world, each rising and fading over 0.9 seconds. Compose
 * builds a fixed set of hidden labels, Launch writes an event's text into the slot at _next, and
 * MoveAll moves the active labels before drawing. A label and its flight share one index, and the
 * label's active state tells whether that slot is in flight.
 */
using System.Numerics;
using Combat;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>Lets numbers jump up from the world and fade. When all labels are in use, the oldest is taken.</summary>
public class UIPanelFloatingTexts : ScreenController, IBattleScreen
{
    private const int Count = 16;
    private const float Seconds = 0.9f;
    private const float Rise = 70;

    private readonly Label[] _labels = new Label[Count];
    private readonly (Vector3 Position, float Rise, double Start)[] _flights = new (Vector3, float, double)[Count];
    private int _next;

    public void Compose(Widget sheet)
    {
        var style = new TextStyle(38, 46, Weight.Bold, IsSoft: true);
        for (var i = 0; i < Count; i++)
        {
            _labels[i] = sheet.AddLabel("", style).At(Spot.Center);
            _labels[i].Outline = 8;
            _labels[i].Object.SetActive(false);
        }
    }

    protected override void OnCreate()
    {
        EventBus.Listen<FloatingTextEvent>(this, Launch);
        Loop.BeforeDrawing.Add(this, MoveAll);
    }

    private void Launch(FloatingTextEvent text)
    {
        if (!BattleEffects.IsInView(text.Position)) return;

        // Numbers that come together do not cover each other.
        var aside = new Vector3(_next % 2 * 0.7f, 0, _next % 3 * -0.6f);
        // The vertical direction scales the rise: a Y of 0 keeps the text at its height, a
        // negative one makes it sink.
        _flights[_next] = (text.Position + aside, Rise * text.Direction.Y, Time.Now);
        _labels[_next].Text = text.Text;
        _labels[_next].Color = text.Color;
        _labels[_next].Object.SetActive(true);
        _next = (_next + 1) % Count;
    }

    private void MoveAll()
    {
        for (var i = 0; i < Count; i++)
        {
            var label = _labels[i];
            if (!label.Object.IsActive) continue;

            var (position, rise, start) = _flights[i];
            var share = MathF.Min(1, (float)(Time.Now - start) / Seconds);
            // Fast at first, then slower: at half the time 1 - 0.5³ = 0.875 of the rise is done.
            WorldLabel.Place(label, position, rise * (1 - MathF.Pow(1 - share, 3)));
            // Opaque for the first two thirds of the flight, then fading evenly; at a share of 0.9
            // the alpha is 0.3.
            label.Alpha = MathF.Min(1, 3 * (1 - share));
            label.Object.SetActive(share < 1);
        }
    }
}
