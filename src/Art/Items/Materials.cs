/*
 * Models raw and worked materials, mostly as small piles of one repeated part. Stones serves plain
 * rock and both ores, Bars serves three metals, and Arrow is posed twice, lying and in flight.
 * Each part is shaped and painted around its own origin and only then turned and moved into its
 * pile, because the paint rules read those local positions.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Items;

/// <summary>What things are made from.</summary>
public sealed class Materials : Family
{
    private static readonly Color s_copper = Color.Parse("D9824E");
    private static readonly Color s_iron = Color.Parse("9FB0C0");

    public Materials()
    {
        Add("wood", () => Firewood());
        Add("stone", () => Stones(Palette.Rock, null));
        Add("copper_ore", () => Stones(Color.Parse("C7B3A4"), s_copper));
        Add("iron_ore", () => Stones(Color.Parse("A9A7B4"), s_iron.Lighter(0.3f)));
        Add("copper_bar", () => Bars(s_copper));
        Add("iron_bar", () => Bars(s_iron));
        Add("gold_bar", () => Bars(Palette.Gold));
        Add("wool", () => Wool());
        // The arrow stands 0.54 tall from its origin; tipping it by 84 degrees lays it along x,
        // and -0.25 brings its middle near the origin.
        Add("arrow", () => Arrow().Turn(0, 0, -84).Move(-0.25f, 0.03f, 0).Turn(0, -20, 0));
        Add("arrow_flying", () => Arrow().Turn(90, 0, 0)).Shade(new Occlusion(0.1f, 0.3f, Ground: null));
    }

    /// <summary>
    /// Returns the design so that a caller can go on with it, as arrow_flying does to shade without
    /// a ground.
    /// </summary>
    private ModelDesign Add(string name, Func<Mesh> build) => Add(name, () => new Model(build()))
        .UpTo(820).Far(from: 14, upTo: 330).GoneFrom(40).Shade(new Occlusion(0.15f, 0.5f));

    /// <summary>Three logs with a rope around them.</summary>
    private static Mesh Firewood()
    {
        const float Half = 0.16f;
        var wood = new Mesh();
        // The centres are about 0.116 apart, slightly more than two radii of 0.056, so the logs
        // lie close without cutting into each other.
        foreach (var (y, z, turn) in new[] { (0.055f, -0.058f, 10f), (0.055f, 0.058f, 40f), (0.155f, 0, 70f) })
        {
            // Only the end caps, at 0.16 from the middle, pass the test for 0.159 and get the pale
            // wood; the next ring, at 0.152, is bark.
            var log = Shapes.Lathe(9, [(0, -Half), (0.046f, -Half), (0.056f, -Half + 0.008f), (0.056f, Half - 0.008f), (0.046f, Half),
                (0, Half)], crease: 40)
                .Paint(v => MathF.Abs(v.Position.Y) > Half - 0.001f ? Color.Parse("EBCB9B") : Palette.WoodDark.Lighter(0.08f));
            // The first turn is around the log's own axis, to vary its facets, and must come
            // before the one that lays it along x.
            wood.Add(log.Turn(0, turn, 0).Turn(0, 0, 90).Move(0, y, z));
        }

        // Thirteen points for twelve steps: the last repeats the first and closes the ring, so it
        // needs no round ends.
        var rope = Shapes.Tube(5, [.. Enumerable.Range(0, 13).Select(i => MathF.SinCos(i * MathF.Tau / 12))
            .Select(at => (new Vector3(0, 0.090f + at.Sin * 0.118f, at.Cos * 0.118f), 0.011f))], roundEnds: false);
        return wood.Add(rope.Paint(Palette.Cream)).Turn(0, 24, 0);
    }

    private static Mesh Pebble(int seed, float size, Color color)
    {
        // Ten directions spread over the sphere on a spiral, with y going from 0.9 down to -0.9.
        // The root makes each a unit vector. The planes stand at 0.60 to 0.80 and the ball has a
        // radius of 0.95, so they flatten it into facets.
        var planes = Enumerable.Range(0, 10).Select(i =>
        {
            var y = 1 - 2 * (i + 0.5f) / 10;
            var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle + seed);
            var away = new Vector3(cos * MathF.Sqrt(1 - y * y), y, sin * MathF.Sqrt(1 - y * y));
            return Field.Behind(away * Scatter.Between(0.60f, 0.80f, seed, i), away);
        });
        return Field.Ball(Vector3.Zero, 0.95f).Within(0.10f, [.. planes]).ToMesh(0.14f, 90).Scale(size, size * 0.8f, size)
            .PaintUp(Color.Parse("A39AA0"), color.Lighter(0.15f), -size, size * 0.7f);
    }

    /// <summary>A small heap. Ore shows its lumps.</summary>
    private static Mesh Stones(Color color, Color? ore)
    {
        var heap = new Mesh();
        foreach (var (seed, size, x, y, z) in new[] { (3, 0.085f, -0.075f, 0.055f, 0.01f), (5, 0.080f, 0.080f, 0.050f, 0.03f),
            (9, 0.066f, 0.005f, 0.130f, 0) })
        {
            heap.Add(Pebble(seed, size, color).Move(x, y, z));
            // Without ore the heap is plain stone.
            if (ore is not { } metal) continue;

            for (var i = 0; i < 4; i++)
            {
                var (sin, cos) = MathF.SinCos(i * 1.7f + seed);
                var away = new Vector3(cos, 0.6f, sin).Normalized();
                // Lumps sit at 0.74 of the size, about where the facets are, so they are partly
                // sunk in. The 0.6 in their direction keeps them on the upper half.
                heap.Add(Shapes.Box(0.036f, 0.034f, 0.032f, 0.007f).Turn(30, i * 50, 40).Move(new Vector3(x, y, z) + away * size * 0.74f)
                    .Paint(metal).Coat(Finish.Metal));
            }
        }

        return heap;
    }

    /// <summary>Two bars side by side and one across.</summary>
    private static Mesh Bars(Color metal)
    {
        var profile = Outline.Of((-0.055f, 0), (0.055f, 0), (0.038f, 0.052f), (-0.038f, 0.052f)).Rounded(0.006f, 1);
        // Faces that point up get the lit colour and upright ones the shaded; this is settled
        // before the bar is turned.
        var bar = Shapes.Board(profile, 0.24f, 0.010f).Paint(v => Color.Lerp(metal.Shaded(), metal.Lit(), v.Normal.Y)).Coat(Finish.Metal);
        // Arguments run from left to right, so both copies are taken before the last one turns the
        // bar itself. The upper bar rests at 0.053, just above the height of 0.052.
        return Mesh.Of(bar.Copy().Move(-0.062f, 0, 0), bar.Copy().Move(0.062f, 0, 0), bar.Turn(0, 82, 0).Move(0, 0.053f, 0)).Turn(0, 20, 0);
    }

    /// <summary>A ball of yarn with its needles.</summary>
    private static Mesh Wool()
    {
        var yarn = Shapes.Ball(0.115f, 3).Move(0, 0.112f, 0).Paint(Color.Parse("F7EBDD"));
        // The far version keeps only the plain ball.
        for (var i = 0; i < (Detail.IsFar ? 0 : 7); i++)
        {
            // Rings have a radius of 0.113 on a ball of 0.115, so about half the thread shows.
            // They are tilted around the origin and lifted to the ball's centre afterwards.
            var ring = Shapes.Tube(4, [.. Enumerable.Range(0, 13).Select(k => MathF.SinCos(k * MathF.Tau / 12))
                .Select(at => (new Vector3(at.Cos * 0.113f, (i % 3 - 1) * 0.030f, at.Sin * 0.113f), 0.0125f))], roundEnds: false);
            yarn.Add(ring.Turn(i * 52, i * 75, 0).Move(0, 0.112f, 0).Paint(i % 2 == 0 ? Color.Parse("FFF7EC") : Color.Parse("E6D3C0")));
        }

        return yarn.DropHidden();
    }

    /// <summary>A little sack with a sprout on its belly.</summary>
    /// <summary>Points up.</summary>
    private static Mesh Arrow()
    {
        var arrow = Shapes.Tube(6, [(new(0, 0, 0), 0.010f), (new(0, 0.46f, 0), 0.010f)], roundEnds: false).Paint(Palette.WoodLight);
        arrow.Add(Shapes.Lathe(5, [(0, 0.45f), (0.028f, 0.455f), (0.010f, 0.50f), (0, 0.54f)], crease: 20).Paint(Palette.StoneDark));
        // Feathers begin at 0.006, inside the shaft's radius of 0.010, so no gap shows.
        for (var i = 0; i < 3; i++)
            arrow.Add(Shapes.Board(Outline.Of((0.006f, 0.01f), (0.048f, 0), (0.048f, 0.08f), (0.006f, 0.12f)), 0.012f, 0)
                .Turn(0, i * 120, 0).Paint(Palette.Coral));
        return arrow;
    }
}
