/*
 * Builds the emote wheel, finds the emote under a pixel or in a direction, and paints the ring
 * with its chosen part. AddTo creates the ring and Init fills it with one EmotionEntry for each
 * icon. Positions come from Towards and Step, and EmotionTowards turns the same angles back into
 * an index. The place of an entry in _emotionEntries equals the number of its EmotionType, and the
 * code indexes the list by emotion throughout. On mobile the faces take clicks themselves.
 */
using System.Numerics;
using Quorrin.Engine.Interface;
using SkiaSharp;

namespace KorvelEngine;

/// <summary>The ring of emotes: a full circle around the pointer, or for fingers a fan beside its button.</summary>
public class EmotionSelector : Widget
{
    public float radiusStandalone = 206;
    public float radiusMobile = 230;

    /// <summary>One for each emote, in the order of their values.</summary>
    public IReadOnlyList<Artwork> emotionIcons = Emotes.All;

    /// <summary>
    /// About 207 degrees. Step uses it with a minus sign, so on mobile the entries run
    /// counterclockwise from the top.
    /// </summary>
    private const float FanRadians = 3.6128316f;
    /// <summary>
    /// Half the thickness of the ring: with a radius of 206 it reaches from 130 to 282.
    /// </summary>
    private const float HalfBand = 76;
    private const float EntrySize = 88;

    private static EmotionSelector? s_instance;

    private readonly List<EmotionEntry> _emotionEntries = [];
    private UIEmotionCanvas _emotionManager = null!;
    private Row _caption = null!;
    private EmotionType _chosen = EmotionType.None;

    private float Radius => TheGame.IsMobile() ? radiusMobile : radiusStandalone;

    /// <summary>Radians from one entry to the next, clockwise.</summary>
    private float Step => (TheGame.IsMobile() ? -FanRadians : MathF.Tau) / _emotionEntries.Count;

    public static EmotionSelector? Get() => s_instance == null ? null : s_instance;

    /// <summary>
    /// The manager must be set before Init, which passes it on to each entry.
    /// </summary>
    public static EmotionSelector AddTo(Widget screen, UIEmotionCanvas manager)
    {
        var ring = screen.AddWidget<EmotionSelector>("Emote wheel");
        ring._emotionManager = manager;
        ring.Init();
        return s_instance = ring;
    }

    /// <summary>Around a pixel, moved in as far as it has to be to stay on the screen.</summary>
    public void Show(Vector2 pixel)
    {
        // How far the centre may move before an edge of the ring leaves the parent: a parent 1920
        // wide and a ring of 564 leave 678 to each side. Zero is the least, so a ring larger than
        // its parent is centred. On mobile the wanted point is used as it is.
        var room = Vector2.Max(Vector2.Zero, (Parent!.Size - Size) / 2);
        var wanted = Parent.ToLocalPoint(pixel);
        AnchoredPosition = TheGame.IsMobile() ? wanted : Vector2.Clamp(wanted, -room, room);
        Object.SetActive(true);
        ScreenMoves.Pop(this, static () => { });
    }

    public void Hide() => Object.SetActive(false);

    /// <summary>The emote in the part of the ring under a pixel; none in the hole or well outside.</summary>
    public EmotionType EmotionAt(Vector2 pixel)
    {
        var point = ToLocalPoint(pixel);
        // The outer limit is more generous than the painted ring: with a radius of 206, hits count
        // from 130 to 358, while the ring ends at 282.
        return point.Length() < Radius - HalfBand || point.Length() > Radius + 2 * HalfBand ? EmotionType.None : EmotionTowards(point);
    }

    /// <param name="direction">With y up.</param>
    public EmotionType EmotionTowards(Vector2 direction)
    {
        var count = _emotionEntries.Count;
        // Atan2 takes X first, so 0 is up and angles grow clockwise. In a full circle of eight, a
        // point straight left gives -90 degrees, or -2 steps; adding the count before the
        // remainder makes that 6 instead of a negative index.
        return _emotionEntries[((int)MathF.Round(MathF.Atan2(direction.X, direction.Y) / Step) + count) % count].emotion;
    }

    /// <summary>The next one clockwise for a step of 1, or back for -1; from none on to the first or the last.</summary>
    public EmotionType EmotionBeside(EmotionType emotion, int step)
    {
        var count = _emotionEntries.Count;
        // Going back from none starts at 0, so with eight entries 0 - 1 + 8 gives 7, the last one.
        // The count is added because the remainder of a negative number would be negative.
        var from = emotion == EmotionType.None && step < 0 ? 0 : (int)emotion;
        return _emotionEntries[(from + step + count) % count].emotion;
    }

    /// <summary>
    /// Does nothing when the emotion is already chosen, so the scaling does not start anew.
    /// Otherwise the old face shrinks, and the repaint moves or removes the part that
    /// PaintChosenPart draws.
    /// </summary>
    public void ShowChosen(EmotionType emotion)
    {
        if (emotion == _chosen) return;

        if (_chosen != EmotionType.None) _emotionEntries[(int)_chosen].ShowChosen(false);
        _chosen = emotion;
        _caption.Object.SetActive(emotion != EmotionType.None);
        Repaint();
        if (emotion == EmotionType.None) return;

        var way = Towards((int)emotion);
        _emotionEntries[(int)emotion].ShowChosen(true);
        _caption.GetBelow<Label>()!.Text = Languages.Translate(emotion.ToString());
        // Puts the caption's near edge at the anchor so that the text grows away from the ring:
        // for an entry on the right the pivot is (0, 0.5), for the top one (0.5, 0).
        _caption.Pivot = (Vector2.One - way) / 2;
        _caption.AnchoredPosition = way * (Radius + HalfBand + 8);
    }

    protected override void OnPaint(Painter painter)
    {
        if (TheGame.IsMobile())
        {
            // Towards has y pointing up while the painter counts down from the top, hence the
            // negative radius for y.
            foreach (var entry in _emotionEntries)
                painter.Disc(Size / 2 + Towards((int)entry.emotion) * new Vector2(Radius, -Radius), 51, Palette.Glass);
            return;
        }

        painter.Circle(Size / 2, Radius, 2 * HalfBand, Palette.Glass);
        if (_chosen != EmotionType.None) PaintChosenPart(painter);
    }

    /// <summary>
    /// The entries are arranged only after all are added, because Step divides by their number. The
    /// caption is created here too and must exist before ShowChosen is called.
    /// </summary>
    public void Init()
    {
        this.Sized(2 * (Radius + HalfBand), 2 * (Radius + HalfBand)).At(Spot.Center);
        foreach (var (index, icon) in emotionIcons.Index()) AddEmotionEntry(index, icon);
        ArrangeEmotionEntries();

        _caption = this.AddRow().Tall(52).At(Spot.Center);
        _caption.Look = Look.Card;
        _caption.Corner = 26;
        _caption.Padding = new Sides(22, 0);
        _caption.AddLabel("", TextStyle.Button);
        _caption.Object.SetActive(false);
    }

    /// <summary>
    /// The index becomes the EmotionType, so entries must be added in the order of the values,
    /// starting at 0.
    /// </summary>
    public void AddEmotionEntry(int index, Artwork icon)
    {
        var face = this.AddWidget<Symbol>($"{(EmotionType)index}").Sized(EntrySize, EntrySize).At(Spot.Center);
        face.IsTarget = TheGame.IsMobile();
        var entry = face.Object.Add<EmotionEntry>();
        entry.SetIcon(icon);
        entry.SetEmotion((EmotionType)index);
        entry.SetEmotionManager(_emotionManager);
        _emotionEntries.Add(entry);
    }

    public void ArrangeEmotionEntries()
    {
        foreach (var (index, entry) in _emotionEntries.Index()) entry.Get<Widget>()!.AnchoredPosition = Towards(index) * Radius;
    }

    /// <summary>
    /// A unit vector with y up: index 0 points to the top, and the others follow at multiples of
    /// Step.
    /// </summary>
    private Vector2 Towards(int index) => new(MathF.Sin(index * Step), MathF.Cos(index * Step));

    private void PaintChosenPart(Painter painter)
    {
        const float rounding = 8;
        var sweep = float.RadiansToDegrees(Step) - 4;
        // Skia measures angles from the right and the ring from the top, hence the 90 degrees.
        // With eight entries the sweep is 41 degrees, 4 less than a step to leave a gap, and entry
        // 2 on the right starts at -20.5.
        var start = float.RadiansToDegrees((int)_chosen * Step) - 90 - sweep / 2;
        using var outline = new SKPathBuilder();
        outline.ArcTo(Square(Radius + HalfBand - rounding), start, sweep, forceMoveTo: true);
        // Runs back along the inner edge with a negative sweep, so that Close joins the two arcs
        // into one band. Both arcs are drawn in by the rounding, which leaves room for the outline
        // drawn over the fill.
        outline.ArcTo(Square(Radius - HalfBand + rounding), start + sweep, -sweep, forceMoveTo: false);
        outline.Close();
        using var part = outline.Detach();
        painter.Fill(part, Palette.Milk);
        painter.Draw(part, 1.5f * rounding, Palette.Milk);
    }

    private SKRect Square(float radius) => SKRect.Create(Width / 2 - radius, Height / 2 - radius, 2 * radius, 2 * radius);
}
