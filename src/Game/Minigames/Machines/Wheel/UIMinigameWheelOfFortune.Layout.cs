/*
 * Builds the wheel's screen and keeps its widgets in fields for the spin, the flapping pointer and
 * the result. Compose calls Init first, because AddWheel places the segments by anglePerSlot. The
 * segments' order and angles have to match the code that turns the wheel and looks up the prize.
 */
using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

public partial class UIMinigameWheelOfFortune
{
    private const float Radius = 312;
    private const float Rim = 42;
    /// <summary>
    /// Divisible by 2 and by 3, so the patterns of Bulbs, every second lamp at rest and every third
    /// in motion, close around the ring without a seam.
    /// </summary>
    private const int BulbCount = 24;

    private static readonly Vector2 s_hub = new(392, 452);

    private Image _pointer = null!;
    private Bulbs _bulbs = null!;

    protected override void Compose()
    {
        Init();
        AddRim();
        AddWheel();
        _pointer = Machine.AddPicture("wheel_pointer", 96, 104).Around(s_hub.X, 96);
        // Around sets the pivot to the middle, so this has to follow it.
        _pointer.Pivot = new Vector2(0.5f, 0.73f);

        textScore = Balance;
        AddTurns();
        AddPrizes("On the wheel today");
        buttonSpin = AddPlayButton("Spin");
        buttonSpin.Clicked.Add(OnButtonSpin_Clicked);
        AddHint("One spin costs one turn.");
        panelBlockClick = AddClickBlocker();
    }

    private void AddRim()
    {
        const float outer = Radius + Rim;
        var rim = Machine.AddWidget<Panel>("Rim").Sized(2 * outer, 2 * outer).Around(s_hub.X, s_hub.Y);
        rim.Look = new Look(Color.Parse("#F0A629"), default, 0, Color.Parse("#B9750E"), 10);
        rim.Corner = outer;

        _bulbs = rim.AddWidget<Bulbs>().Fill();
        // Lamp 0 lies at the top, (354, 21), and lamp 6 at the left, (21, 354).
        _bulbs.Places = [.. Enumerable.Range(0, BulbCount).Select(i => MathF.SinCos(i * MathF.Tau / BulbCount))
            .Select(at => new Vector2(outer) - new Vector2(at.Sin, at.Cos) * (Radius + Rim / 2))];
    }

    private void AddWheel()
    {
        wheelPrize = Machine.AddPicture("wheel_face", 640, 640).Named("Wheel").Around(s_hub.X, s_hub.Y);
        wheelPrize.TurnTo(Angle);
        // Set here so that a wheel left at 90, with segment 2 on top, does not tick in its first
        // frame.
        _segmentAtPointer = FindSegmentAtPointer();
        // WonSegment and ShowResult use the slot number as child index, so the first slots have to
        // run from 0 without gaps or repeats.
        foreach (var prize in Kind.Table.prizes.OrderBy(prize => prize.slots![0]))
        {
            var index = prize.slots![0];
            var segment = wheelPrize.AddWidget<Widget>($"Segment {index}").Sized(160, 2 * Radius).At(Spot.Center);
            // Negative is clockwise: segment 2 sits at -90, and a wheel angle of 90 brings it
            // under the pointer.
            segment.TurnTo(-anglePerSlot * index);
            // Has to stay the first child, where ShowResult finds the prize picture.
            segment.AddPicture(prize.picture, 92, 92).At(Spot.Top, 0, 22);

            // The pink and the violet segment are too dark for ink.
            var words = prize.type switch { MachinePrize.Item => "Gift", MachinePrize.Nothing => "No luck", _ => $"{prize.amount}" };
            segment.AddLabel(words, TextStyle.Heading3).At(Spot.Top, 0, 122).Color = index % 4 == 0 ? Color.White : Palette.Ink;
        }
    }

    private void AddTurns()
    {
        var count = AddTurnCard(out var card);
        uiTurn = card.Object.Add<UIMinigameWheelOfFortune_UITurn>();
        uiTurn.textTurnCount = count;
        uiTurn.buttonGetMoreTurn = AddGetMore(card);
        uiTurn.uiBuyTurn = BuyTurnDialog.AddTo<UIMinigameWheelOfFortune_UIBuyTurn>(this, uiTurn);
    }
}
