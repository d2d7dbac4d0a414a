/*
 * Registers and builds small things for walls and tables, passing the meshes straight to the
 * inherited Add with settings for each one. Wall pieces are centred near the origin and measure
 * their depth from Wall, so they all hang on the same plane; table pieces stand on y = 0. Small
 * helpers are shared, such as Saucer by cup and candle, and the shelf carries a whole Vase, so a
 * change there shows in more than one model.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>What hangs on walls and stands on tables.</summary>
public sealed class Homewares : Family
{
    // What hangs faces +z, and the wall is this far behind its origin.
    private const float Wall = -0.13f;

    public Homewares()
    {
        Add("picture_sea", () => Picture(Palette.WindowGlass, Palette.Blue, Palette.Gold)).UpTo(700);
        Add("picture_hills", () => Picture(Palette.BlossomHigh, Palette.Leaf, Palette.Coral)).UpTo(700);
        Add("wall_clock", () => Clock()).UpTo(700);
        Add("wall_mirror", () => Mirror()).UpTo(700);
        Add("wall_shelf", () => Shelf()).UpTo(1800);

        Add("cup", () => Cup(Palette.Coral)).UpTo(600).GoneFrom(50);
        Add("cup_blue", () => Cup(Palette.Blue)).UpTo(600).GoneFrom(50);
        Add("teapot", () => Teapot()).UpTo(900).GoneFrom(50);
        Add("vase", () => Vase()).UpTo(900).GoneFrom(50);
        Add("candle", () => Candle()).UpTo(600).GoneFrom(50);
    }

    /// <summary>
    /// The frame's back lies exactly on the wall, and the canvas stands 0.01 out of its front. Land
    /// fills what is below the line y = 0.15 x - 0.03, a gentle slope; the lower limit of -0.4 is
    /// beyond the canvas, whose lowest value is about -0.24.
    /// </summary>
    private static Mesh Picture(Color sky, Color land, Color sun) =>
        Wood.Beam(new(0.66f, 0.52f, 0.05f), new(0, 0, Wall + 0.025f), Palette.Wood, 0.015f)
        .Add(Wood.Beam(new(0.54f, 0.4f, 0.02f), new(0, 0, Wall + 0.05f), sky, 0).PaintBand(p => p.Y - p.X * 0.15f, -0.4f, -0.03f, land))
        .Add(Shapes.Ball(0.06f, 0.06f, 0.008f, 2).Move(-0.13f, 0.09f, Wall + 0.06f).Paint(sun));

    /// <summary>
    /// The white face is 0.01 deeper than the coral disc and so shows in front of it. The hands
    /// differ by 0.002 in depth, which keeps their faces from sharing a plane where they cross.
    /// </summary>
    private static Mesh Clock() => Disc(0.23f, 0.06f, Palette.Coral).Add(Disc(0.185f, 0.07f, Palette.WhitePaint))
        .Add(Wood.Beam(new(0.022f, 0.15f, 0.01f), new(0, 0.065f, Wall + 0.078f), Palette.Ink, 0))
        .Add(Wood.Beam(new(0.11f, 0.024f, 0.01f), new(-0.045f, 0, Wall + 0.08f), Palette.Ink, 0));

    /// <summary>
    /// Spun upright, then turned so that its height points to +z, and only then set back to the
    /// wall. The bevel takes 0.01 of the depth, so depth must be greater than that.
    /// </summary>
    private static Mesh Disc(float radius, float depth, Color color) =>
        Shapes.Lathe(20, [(0, 0), (radius, 0), (radius, depth - 0.01f), (radius - 0.012f, depth), (0, depth)], crease: 30)
            .Turn(90, 0, 0).Move(0, 0, Wall).Paint(color);

    /// <summary>
    /// An arch stands on its base line, so both panels are lowered by half their height to centre
    /// them.
    /// </summary>
    private static Mesh Mirror() => Wood.Panel(Wood.Arch(0.48f, 0.7f), 0.05f, 0.014f, Palette.Gold).Move(0, -0.35f, Wall + 0.025f)
        .Add(Wood.Panel(Wood.Arch(0.37f, 0.59f), 0.02f, 0.006f, Palette.WindowGlass).Move(0, -0.295f, Wall + 0.05f).Coat(Finish.Glazed));

    /// <summary>
    /// The board's top is at -0.1275, and vase and books are set to meet it: 0.26 / 2 and 0.02 +
    /// 0.22 / 2 both give 0.13. The vase is scaled before the move, so its base stays at 0.
    /// </summary>
    private static Mesh Shelf() => Wood.Beam(new(0.7f, 0.045f, 0.24f), new(0, -0.15f, Wall + 0.12f), Palette.WoodLight, 0.012f)
        .Add(Wood.Beam(new(0.04f, 0.12f, 0.15f), new(0.24f, -0.23f, Wall + 0.075f), Palette.Wood, 0.01f).WithMirror())
        .Add(Vase().Scale(0.8f).Move(0.17f, -0.128f, Wall + 0.12f))
        .Add(Wood.Beam(new(0.07f, 0.26f, 0.16f), new(-0.22f, 0, Wall + 0.1f), Palette.Violet, 0.008f))
        .Add(Wood.Beam(new(0.07f, 0.22f, 0.16f), new(-0.14f, -0.02f, Wall + 0.1f), Palette.Mustard, 0.008f));

    /// <summary>
    /// The profile turns over the rim and closes inside at 0.12, where the drink lies. Cup and
    /// handle are glazed in colour apart from drink and saucer, and the shared finish comes last to
    /// cover all of them.
    /// </summary>
    private static Mesh Cup(Color glaze) =>
        Shapes.Lathe(
            12, [(0, 0.01f), (0.055f, 0.01f), (0.088f, 0.07f), (0.092f, 0.15f), (0.078f, 0.15f), (0.076f, 0.12f), (0, 0.12f)], crease: 40)
            .Paint(glaze).Add(Shapes.Lathe(12, [(0, 0.12f), (0.077f, 0.12f), (0, 0.126f)]).Paint(Palette.WoodDark))
            .Add(Handle(0.085f, 0.085f, 0.04f).Paint(glaze)).Add(Saucer(Palette.WhitePaint)).Coat(Finish.Glazed);

    private static Mesh Saucer(Color color) =>
        Shapes.Lathe(14, [(0, 0), (0.09f, 0), (0.135f, 0.025f), (0, 0.016f)], crease: 40).Paint(color);

    /// <summary>
    /// The lower end goes 0.012 further in than the upper. On the cup both ends lie within the
    /// wall, which hides them.
    /// </summary>
    private static Mesh Handle(float x, float y, float size) => Shapes.Tube(5, Curve.Through(3,
        (new(x, y + size, 0), 0.013f), (new(x + size * 1.3f, y + size * 0.6f, 0), 0.013f),
        (new(x + size * 1.1f, y - size * 0.6f, 0), 0.013f), (new(x - 0.012f, y - size, 0), 0.013f)));

    /// <summary>
    /// Handle and spout join before the paint and take the teal; the knob joins after it and stays
    /// gold.
    /// </summary>
    private static Mesh Teapot() =>
        Shapes.Lathe(14, [(0, 0), (0.08f, 0), (0.13f, 0.06f), (0.135f, 0.13f), (0.08f, 0.2f), (0, 0.22f)])
            .Add(Handle(0.125f, 0.12f, 0.055f))
            .Add(Shapes.Tube(6, [(new(-0.1f, 0.08f, 0), 0.034f), (new(-0.17f, 0.12f, 0), 0.024f), (new(-0.2f, 0.19f, 0), 0.017f)]))
            .Paint(Palette.Teal).Add(Shapes.Ball(0.026f, 2).Move(0, 0.235f, 0).Paint(Palette.Gold)).Coat(Finish.Glazed);

    /// <summary>
    /// The stems start at 0.18, beneath the closed mouth, so their open lower ends are hidden.
    /// </summary>
    private static Mesh Vase()
    {
        var vase = Shapes.Lathe(10, [(0, 0), (0.055f, 0), (0.085f, 0.08f), (0.04f, 0.18f), (0.05f, 0.21f), (0, 0.2f)])
            .Paint(Palette.WhitePaint);
        foreach (var (x, y, z, color) in new[] { (-0.07f, 0.36f, 0f, Palette.Pink), (0.06f, 0.38f, -0.03f, Palette.Mustard),
            (0.01f, 0.33f, 0.07f, Palette.Red) })
        {
            vase.Add(Shapes.Tube(4, [(new(0, 0.18f, 0), 0.008f), (new(x, y, z), 0.008f)], roundEnds: false).Paint(Palette.Leaf));
            vase.Add(Shapes.Ball(0.05f, 2).Move(x, y, z).Paint(color));
        }
        return vase;
    }

    /// <summary>
    /// The metal finish is set before wax and flame are added, so it stays on the saucer.
    /// </summary>
    private static Mesh Candle() => Saucer(Palette.Gold).Coat(Finish.Metal)
        .Add(Shapes.Lathe(10, [(0, 0.01f), (0.042f, 0.01f), (0.042f, 0.21f), (0, 0.215f)], crease: 40).Paint(Palette.Cream))
        .Add(Shapes.Ball(0.022f, 0.042f, 0.022f, 2).Move(0, 0.255f, 0).Paint(Palette.Mustard).Coat(Finish.Lit));
}
