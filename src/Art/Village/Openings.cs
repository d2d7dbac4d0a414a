/*
 * Builds the fittings of a wall as single meshes: each method makes its largest piece first and
 * then adds thinner ones at growing z, so that every layer shows in front of the one behind.
 * Window hands the work to Shutter and FlowerBox, and WallLantern reuses Lantern. Detail.IsFar is
 * read while a mesh is being built, so one call yields either the near or the far version. Paint
 * and Finish go on a piece before it is added to others, which keeps the glow of the glass off the
 * wood and iron.
 */
namespace Quorrin.Art.Village;

/// <summary>Windows, doors and lanterns that hang on a wall: they stand around the origin and look forward (+z).</summary>
internal static class Openings
{
    private static readonly Color s_frame = Palette.WhitePaint;
    private static readonly Color[] s_blossoms = [Palette.Coral, Palette.Gold, Palette.WhitePaint, Palette.Pink];

    /// <summary>A window with a round top; its sill is at y = 0.</summary>
    public static Mesh Window(float width, float height, Color? shutters = null, bool hasFlowers = false)
    {
        // The frame is 0.14 larger than the glass both ways and sinks by 0.07, which leaves a rim
        // of 0.07 all around: for a height of 1 it runs from -0.07 to 1.07. That keeps the glass,
        // not the frame, at y = 0.
        var window = Wood.Panel(Wood.Arch(width + 0.14f, height + 0.14f), 0.10f, 0.02f, s_frame).Move(0, -0.07f, 0);
        // The glass is 0.02 deep around z = 0.052, so its face at 0.062 lies just before that of
        // the frame at 0.05. Moved further back it would vanish inside the frame.
        window.Add(Wood.Panel(Wood.Arch(width, height), 0.02f, 0.004f, Palette.WindowGlass).Coat(Finish.Lit).Move(0, 0, 0.052f));
        if (!Detail.IsFar)
        {
            window.Add(Wood.Beam(new(0.035f, height, 0.03f), new(0, height / 2, 0.066f), s_frame, 0));
            window.Add(Wood.Beam(new(width, 0.035f, 0.03f), new(0, height * 0.52f, 0.066f), s_frame, 0));
            window.Add(Wood.Beam(new(width + 0.26f, 0.06f, 0.17f), new(0, -0.095f, 0.05f), s_frame, 0.018f));
        }

        // Null leaves the shutters out. Only the right one is built; WithMirror adds its twin at
        // -x.
        if (shutters is { } color) window.Add(Shutter(width, height, color).WithMirror());
        return hasFlowers ? window.Add(FlowerBox(width)) : window;
    }

    private static Mesh Shutter(float width, float height, Color color)
    {
        // The inner edge ends up at 0.52 of the width plus 0.07, just outside the frame. For a
        // width of 0.6 the frame ends at 0.37 and the shutter reaches from 0.382 to 0.67.
        var x = width * 0.76f + 0.07f;
        var shutter = Wood.Beam(new(width * 0.48f, height + 0.06f, 0.045f), new(x, height / 2, 0.035f), color, 0.014f);
        if (Detail.IsFar) return shutter;

        for (var i = 0; i < 4; i++)
            shutter.Add(Wood.Beam(new(width * 0.36f, 0.035f, 0.02f), new(x, height * (0.18f + i * 0.21f), 0.064f), color.Toned(1.18f), 0));
        return shutter;
    }

    private static Mesh FlowerBox(float width)
    {
        var box = Wood.Beam(new(width + 0.14f, 0.15f, 0.17f), new(0, -0.20f, 0.115f), Palette.Wood);
        // One tuft for each full 0.17 of width and one more: 0.6 gives 3 + 1 = 4. The count must
        // be at least 2, since the spacing below divides by count - 1.
        var count = Detail.IsFar ? 2 : (int)(width / 0.17f) + 1;
        for (var i = 0; i < count; i++)
        {
            // Spreads the tufts from edge to edge; four over 0.6 stand at -0.3, -0.1, 0.1 and 0.3.
            // The 1f keeps the division from being one of integers.
            var x = width * (i / (count - 1f) - 0.5f);
            box.Add(Shapes.Ball(Detail.IsFar ? width / 3 : 0.105f, 0.085f, 0.095f, 1).Move(x, -0.10f, 0.115f)
                .Paint(i % 2 == 0 ? Palette.Leaf : Color.Parse("83C25F")));
            // The sines shift each blossom by at most 0.02, and depend on i alone, so every build
            // gives the same box.
            if (!Detail.IsFar)
                box.Add(Shapes.Ball(0.056f, 0.048f, 0.056f, 1)
                    .Move(x + 0.02f * MathF.Sin(i * 3), -0.032f + 0.02f * MathF.Sin(i * 5), 0.140f)
                    .Paint(s_blossoms[i % 4]));
        }

        return box;
    }

    /// <summary>A round window with a cross, around the origin.</summary>
    public static Mesh Porthole(float radius)
    {
        var window = Wood.Panel(Outline.Ellipse(16, radius * 1.36f, radius * 1.36f), 0.08f, 0.02f, s_frame);
        window.Add(Wood.Panel(Outline.Ellipse(14, radius, radius), 0.02f, 0.004f, Palette.WindowGlass).Coat(Finish.Lit).Move(0, 0, 0.042f));
        if (Detail.IsFar) return window;

        return window.Add(Wood.Beam(new(0.03f, radius * 2, 0.03f), new(0, 0, 0.055f), s_frame, 0))
            .Add(Wood.Beam(new(radius * 2, 0.03f, 0.03f), new(0, 0, 0.055f), s_frame, 0));
    }

    /// <summary>A door for heads with hats on, with a small round window. Its threshold is at y = 0.</summary>
    public static Mesh Door(Color color, float width = 0.90f, float height = 1.70f)
    {
        var door = Wood.Panel(Wood.Arch(width + 0.24f, height + 0.14f), 0.14f, 0.03f, Palette.Wood).Move(0, 0, 0.02f);
        door.Add(Wood.Panel(Wood.Arch(width, height), 0.05f, 0.012f, color).Move(0, 0, 0.075f));
        // The rim and the pane share this centre, at 1.258 for the default height. Their radii of
        // 0.17 and 0.125 leave a ring of 0.045.
        var glass = new Vector3(0, height * 0.74f, 0);
        door.Add(Wood.Panel(Outline.Ellipse(14, 0.17f, 0.17f), 0.03f, 0.008f, Palette.Cream).Move(glass + Vector3.UnitZ * 0.105f));
        door.Add(Wood.Panel(Outline.Ellipse(12, 0.125f, 0.125f), 0.02f, 0.004f, Palette.WindowGlass).Coat(Finish.Lit)
            .Move(glass + Vector3.UnitZ * 0.118f));
        // Leaves only after the pane is added, so that the lit window is still there from afar.
        if (Detail.IsFar) return door;

        // Three dark strips at a quarter of the width to the left, in the middle and to the right.
        // The middle one runs up behind the round window, whose rim stands further forward and
        // covers its end.
        for (var i = -1; i <= 1; i++)
            door.Add(Wood.Beam(new(0.014f, height * 0.78f, 0.012f), new(i * width / 4, height * 0.43f, 0.099f), color.Toned(0.78f), 0));
        return door.Add(Shapes.Ball(0.040f, 0.040f, 0.032f, 2).Move(width * 0.36f, height * 0.46f, 0.125f).Paint(Palette.Gold)
            .Coat(Finish.Metal));
    }

    /// <summary>A lantern with six sides, standing on the origin.</summary>
    public static Mesh Lantern()
    {
        // Each pair is a radius and a height. The profile begins and ends at radius 0, which
        // closes the glass below and above.
        var lantern = Shapes.Lathe(6, [(0, 0.02f), (0.075f, 0.02f), (0.098f, 0.21f), (0, 0.21f)], crease: 30)
            .Paint(Palette.LanternGlass).Coat(new Finish(Gloss: 0.2f, Glow: 1));
        var iron = Shapes.Lathe(6, [(0, -0.03f), (0.085f, -0.03f), (0.10f, 0), (0.085f, 0.02f), (0, 0.02f)], crease: 30);
        iron.Add(Shapes.Lathe(6, [(0, 0.205f), (0.135f, 0.205f), (0.125f, 0.235f), (0.05f, 0.31f), (0.03f, 0.35f), (0, 0.36f)], crease
            : 30));
        if (!Detail.IsFar)
            for (var i = 0; i < 6; i++)
            {
                // A bar every 60 degrees, leaning outwards with the glass: 0.082 to 0.104 from the
                // axis, against 0.075 to 0.098 for the panes. Its ends sink into the base and the
                // cap, so they need no rounding.
                var (sin, cos) = MathF.SinCos(i * MathF.PI / 3);
                iron.Add(Shapes.Tube(4, [(new(cos * 0.082f, 0.01f, sin * 0.082f), 0.011f),
                    (new(cos * 0.104f, 0.215f, sin * 0.104f), 0.011f)],
                    roundEnds: false));
            }

        return lantern.Add(iron.Paint(Palette.Iron));
    }

    /// <summary>A small lantern on an iron arm that comes out of the wall at the origin.</summary>
    public static Mesh WallLantern() => Lantern().Scale(0.72f).Move(0, -0.27f, 0.16f)
        .Add(Wood.Beam(new(0.04f, 0.04f, 0.18f), new(0, 0.01f, 0.08f), Palette.Iron, 0.008f));
}
