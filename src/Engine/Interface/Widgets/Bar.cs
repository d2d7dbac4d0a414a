using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>Shows how much there is of something, from the left.</summary>
public class Bar : Widget
{
    private const float TrailDelay = 0.4f;

    private readonly Glide _trail;

    /// <summary>From 0 to 1; what falls leaves a pale trail for a moment.</summary>
    public float FillAmount
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (field == value) return;

            if (value < field && _trail.Value < field) _trail.Set(field);
            field = value;
            Repaint();
            _trail.GoTo(value, HasTrail ? TrailDelay + 0.32f : 0, s_lateMove);
        }
    } = 1;

    public Color Color { get; set => SetLook(ref field, value); } = Palette.Health;

    /// <summary>Stretched over the bar and tinted with its colour, in the place of the plain fill.</summary>
    public Sprite? Sprite { get; set => SetLook(ref field, value); }

    /// <summary>A number in the middle.</summary>
    public string Text { get; set => SetLook(ref field, value); } = "";

    /// <summary>For health: what was just lost stays visible for a moment.</summary>
    public bool HasTrail { get; set; }

    private static readonly Curve s_lateMove = new(0.9f, 0, 0.6f, 1);

    public Bar() => _trail = new Glide(this);

    protected override Vector2 OnMeasure(float room) => new(MathF.Min(room, 200), 22);

    protected override void OnPaint(Painter painter)
    {
        var area = new Rect(0, 0, Size.X, Size.Y);
        var corner = Size.Y / 2;
        var isOnGlass = Inks.First == Palette.OnGlass;
        painter.Fill(area, corner, isOnGlass ? Color.White.WithAlpha(0.2f) : Palette.Track);

        var saved = painter.Canvas.Save();
        painter.Clip(area, corner);
        if (HasTrail && _trail.Value > FillAmount)
            painter.Fill(area with { Width = Size.X * _trail.Value }, corner, Color.White.WithAlpha(0.5f));
        var fill = area with { Width = MathF.Max(Size.Y, Size.X * FillAmount) };
        if (FillAmount > 0 && Sprite != null)
        {
            painter.Clip(fill, corner);
            painter.Sprite(Sprite, area, Color, keepsShape: false);
        }
        else if (FillAmount > 0)
        {
            painter.Raised(fill, corner, new Look(Color, Color.Lerp(Color, Color.White, 0.35f), Size.Y / 5));
        }

        painter.Canvas.RestoreToCount(saved);
        painter.Text(Text, TextStyle.StrongNote, area, Color.White, TextAlign.Center, outline: 5);
    }
}

/// <summary>Shows how much there is of something around a circle, from the top.</summary>
public class Ring : Widget
{
    public float FillAmount { get; set => SetLook(ref field, Math.Clamp(value, 0, 1)); } = 1;

    /// <summary>Empties the way it filled when it runs anticlockwise.</summary>
    public bool IsAnticlockwise { get; set => SetLook(ref field, value); }

    public Color Color { get; set => SetLook(ref field, value); } = Palette.Sun;
    public Icon? Icon { get; set => SetLook(ref field, value); }
    public string Text { get; set => SetLook(ref field, value); } = "";
    public float Thickness { get; set => SetLook(ref field, value); } = 7;

    /// <summary>Lies on a dark disc of its own.</summary>
    public bool HasGlass { get; set => SetLook(ref field, value); } = true;

    protected override Vector2 OnMeasure(float room) => new(64);

    protected override void OnPaint(Painter painter)
    {
        var center = Size / 2;
        var outside = MathF.Min(Size.X, Size.Y) / 2;
        if (HasGlass) painter.Disc(center, outside, Palette.Glass);
        var radius = outside - Thickness / 2 - (HasGlass ? 5 : 0);
        painter.Circle(center, radius, Thickness, Color.White.WithAlpha(0.2f));
        painter.Arc(center, radius, Thickness, IsAnticlockwise ? 1 - FillAmount : 0, FillAmount, Color);
        var area = new Rect(0, 0, Size.X, Size.Y);
        if (Icon != null) painter.Icon(Icon, area, outside * 0.75f, Color);
        painter.Text(Text, TextStyle.Label.WithSize(outside * 0.6f).WithWeight(Weight.Bold), area, Color.White, TextAlign.Center);
    }
}
