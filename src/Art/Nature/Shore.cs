/*
 * Builds the small things of the waterside: reeds, lily pads, driftwood, shells, a starfish and
 * seaweed. Each has a builder of its own that bends tubes, flat boards or leaves into shape and
 * returns one painted mesh, while the constructor sets its triangle limit and how it behaves at a
 * distance. Colours that run with the height are measured in the mesh's current position, so the
 * order of painting, turning and moving matters in each builder.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>What grows at the water and what the sea leaves on the sand.</summary>
public sealed class Shore : Family
{
    public Shore()
    {
        Add("reeds", Reeds, 420).Far(from: 18, upTo: 220);
        Add("lily_pad", LilyPad, 450).CastsNoShadow().GoneFrom(49);
        Add("driftwood", Driftwood, 400);
        Add("shell", Shell, 200).CastsNoShadow().GoneFrom(30);
        Add("snail_shell", SnailShell, 300).CastsNoShadow().GoneFrom(30);
        Add("starfish", Starfish, 250).CastsNoShadow().GoneFrom(30);
        Add("seaweed", Seaweed, 240).CastsNoShadow().GoneFrom(30);
    }

    private ModelDesign Add(string name, Func<Mesh> build, int triangles) =>
        Add(name, () => new Model(build())).UpTo(triangles).Shade(new Occlusion(0.2f, 0.5f));

    /// <summary>Cattails between long leaves.</summary>
    private static Mesh Reeds()
    {
        // The leaves get their colours before the stalks join them, or the gradient would run over
        // the cattails too.
        var leaves = Blades.Ring(9, 0.09f, i => Blades.Bowed(Scatter.Between(0.55f, 0.95f, i), 0.16f, 0.030f))
            .PaintUp(Color.Parse("4F8F56"), Color.Parse("B7D27A"), 0, 0.9f);
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 1.9f + 0.4f);
            // Heights repeat after three: 0.78, 0.91, 1.04 and 0.78 again. The angle of 1.9 keeps
            // the two equal ones apart.
            var height = 0.78f + 0.13f * (i % 3);
            var top = new Vector3(cos * 0.17f, height, sin * 0.17f);
            leaves.Add(Shapes.Tube(4, [(new(cos * 0.07f, 0, sin * 0.07f), 0.012f), (top, 0.010f)], roundEnds: false)
                .Paint(Color.Parse("8DB35E")));
            leaves.Add(Shapes.Lathe(7, [(0, -0.01f), (0.030f, 0.01f), (0.033f, 0.13f), (0, 0.165f)]).Move(top)
                .PaintSoftly(Color.Parse("8A5638")));
        }

        // Coat and sway come last because they are meant for leaves, stalks and heads alike.
        return leaves.Coat(Finish.Leaf).Sway(0, 1.4f);
    }

    /// <summary>Floats: its leaves lie on y = 0.</summary>
    private static Mesh LilyPad()
    {
        var pads = new Mesh();
        foreach (var (x, z, radius, turn) in new[] { (-0.14f, 0.10f, 0.21f, 20f), (0.18f, -0.08f, 0.15f, 200f),
            (0.12f, 0.27f, 0.10f, 110f) })
        {
            // Thirteen points run from 20 to 340 degrees and leave a gap of 40. The extra point
            // near the middle turns that gap into the notch of the leaf.
            var rim = Enumerable.Range(0, 13).Select(i => Rim(radius, 20 + i * 320 / 12f)).Prepend(new Vector2(0.02f, 0)).ToArray();
            pads.Add(Shapes.Board(rim, 0.022f, 0.008f, hasBack: false).Turn(90, turn, 0).Move(x, 0.045f, z)
                .Paint(radius > 0.18f ? Palette.Leaf : Color.Parse("8CC566")));
        }

        // The flower sits on the biggest pad and shares its x and z. The inner ring is turned by
        // 30 degrees, half the step between six petals, so its petals stand in the gaps, steeper
        // and a little higher.
        for (var ring = 0; ring < 2; ring++)
            pads.Add(Blades.Ring(6, 0.035f, _ => Shapes.Ball(0.022f, 0.013f, 0.045f, 1).Turn(-30 - ring * 30, 0, 0)
                .Move(0, 0.018f * ring, -0.015f * ring))
                .Turn(0, ring * 30, 0).Paint(ring == 0 ? Palette.Pink : Palette.BlossomHigh).Move(-0.14f, 0.072f, 0.10f));
        return pads.Coat(Finish.Leaf);
    }

    private static Vector2 Rim(float radius, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Angles.ToRadians);
        return new Vector2(cos, sin) * radius;
    }

    /// <summary>A bleached log with one broken branch.</summary>
    private static Mesh Driftwood()
    {
        // The first three points keep the log's underside 0.003 to 0.015 above the ground. The
        // thin end rises clear of it.
        var log = Shapes.Tube(9, Curve.Through(3, (new(-0.55f, 0.075f, 0.05f), 0.070f), (new(-0.15f, 0.095f, -0.05f), 0.092f),
            (new(0.25f, 0.10f, 0.02f), 0.085f), (new(0.60f, 0.15f, 0.10f), 0.045f)));
        // The branch starts inside the log, so no gap shows at the joint. Both are painted
        // together afterwards and share one gradient.
        log.Add(Shapes.Tube(6, [(new(0.10f, 0.13f, 0), 0.045f), (new(0.22f, 0.30f, -0.09f), 0.032f), (new(0.26f, 0.40f, -0.07f), 0.018f)]));
        return log.PaintUp(Color.Parse("B49A84"), Color.Parse("E9DCC8"), 0, 0.25f);
    }

    /// <summary>A fan with seven ribs.</summary>
    private static Mesh Shell()
    {
        // Fifteen points fan out from 18 to 162 degrees. The seven odd ones reach 0.112 instead of
        // 0.100 and make the ribs. The two hinge points come before them, so that the outline runs
        // round in one direction.
        var rim = Enumerable.Range(0, 15).Select(i =>
        {
            var angle = (18 + i * 144 / 14f) * Angles.ToRadians;
            return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (i % 2 == 0 ? 0.100f : 0.112f);
        });
        var fan = Shapes.Board([new(-0.022f, -0.012f), new(0.022f, -0.012f), .. rim], 0.020f, 0.007f).Turn(90, 180, 0);
        // Raises the flat fan into a dome. The lift is 0.040 at z = -0.05 and falls with the
        // square of the distance: at the hinge, 0.05 away, about 0.026 is left.
        fan.Bend(p => p with { Y = p.Y + 0.040f - 5.5f * (p.X * p.X + (p.Z + 0.05f) * (p.Z + 0.05f)) });
        return fan.Paint(v => Color.Lerp(Palette.Coral, Palette.BlossomHigh, Vectors.InverseLerp(0, 0.11f, v.Position.Flat().Length())))
            .Coat(new Finish(Gloss: 0.25f)).Move(0, 0.022f, 0);
    }

    private static Mesh SnailShell()
    {
        var turns = Enumerable.Range(0, 15).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * 0.85f);
            // Size falls from 1 to 0.125 over almost two turns. The tube is as thick as its
            // distance from the axis at each point, so the coil has no hole in the middle.
            var size = 1 - i / 16f;
            return (new Vector3(cos * 0.040f * size, 0.040f + i * 0.006f, sin * 0.040f * size), 0.040f * size);
        });
        return Shapes.Tube(7, [.. turns]).PaintUp(Palette.Mustard, Palette.Cream, 0.02f, 0.13f).Coat(new Finish(Gloss: 0.3f))
            .Turn(0, 0, -28).Move(0, 0.01f, 0);
    }

    private static Mesh Starfish()
    {
        var star = Outline.Of([.. Enumerable.Range(0, 10).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 10);
            // Even points are the tips of the arms, 72 degrees apart, and odd ones the hollows
            // between them.
            var radius = i % 2 == 0 ? 0.125f : 0.050f;
            return (cos * radius, sin * radius);
        })]).Rounded(0.022f);
        var body = Shapes.Board(star, 0.036f, 0.014f, hasBack: false).Turn(90, 0, 0).Move(0, 0.016f, 0).Paint(Palette.Coral);
        // Each dot is moved out first and turned afterwards, which carries it round the centre.
        // Steps of 72 degrees put one on each arm.
        for (var i = 0; i < 5; i++)
            body.Add(Shapes.Ball(0.010f, 0.006f, 0.010f, 1).Move(0.055f, 0.034f, 0).Turn(0, i * 72, 0).Paint(Palette.Cream));
        return body;
    }

    /// <summary>
    /// The last point of the leaf has width 0 and makes the tip. Each leaf is scaled before the
    /// painting, so short ones don't reach the lightest green.
    /// </summary>
    private static Mesh Seaweed() => Blades.Ring(7, 0.06f, i => Blades.Leaf(0.2f, (Vector3.Zero, 0.020f), (new(0, 0.16f, 0.06f), 0.036f),
            (new(0, 0.30f, 0.02f), 0.030f), (new(0, 0.42f, 0.12f), 0.034f), (new(0, 0.52f, 0.10f), 0))
            .Scale(Scatter.Between(0.6f, 1.1f, i)))
        .PaintUp(Color.Parse("2F7A66"), Color.Parse("8CC08A"), 0, 0.5f).Coat(Finish.Leaf).Sway(0, 0.5f);
}
