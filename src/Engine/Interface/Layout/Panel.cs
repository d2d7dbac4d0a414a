using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A surface that holds other widgets, which keep to their anchors.</summary>
public class Panel : Widget
{
    /// <summary>What it is made of; null is an invisible panel.</summary>
    public Look? Look { get; set => SetLayout(ref field, value); }

    /// <summary>The shadow it throws when it floats.</summary>
    public Shade? Shade { get; set => SetLayout(ref field, value); }

    public float Corner { get; set => SetLayout(ref field, value); }

    /// <summary>The pointed end of bubbles, menus and tooltips.</summary>
    public Tail? Tail { get; set => SetLayout(ref field, value); }

    /// <summary>Free room between its sides and what it lays out.</summary>
    public Sides Padding { get; set => SetLayout(ref field, value); }

    private protected override Look? Surface => Look;

    private protected override bool PaintsAs(Type painter) =>
        painter == typeof(Panel) ? Look != null || Shade != null : base.PaintsAs(painter);

    protected override float Overhang =>
        MathF.Max(MathF.Max(Look is { } look ? look.Lip : 0, Shade is { } shade ? shade.Reach : 0), Tail != null ? Tail.Length : 0);

    protected override void OnPaint(Painter painter)
    {
        var area = new Rect(0, 0, Size.X, Size.Y);
        if (Shade is { } shade) painter.Shadow(area, Corner, shade);
        if (Look is not { } look) return;

        painter.Raised(area, MathF.Min(Corner, MathF.Min(area.Width, area.Height) / 2), look);
        Tail?.Paint(painter, Size, look.Color);
    }
}
