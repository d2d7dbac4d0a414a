/*
 * Builds the stone, wood and cloth pieces of the arena and registers them by name in the
 * constructor. Pillars, slabs and moss are shared parts, set on one another by heights that the
 * callers state, so a changed height has to be changed where the next part is placed too. Finished
 * models stand on y = 0.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Battle;

/// <summary>Cover for the arena: low enough to look over from above, and solid enough to be believed when it stops an arrow.</summary>
public sealed class Ruins : Family
{
    private static readonly Color s_stone = Color.Parse("C9C3C4");

    public Ruins()
    {
        Add("ruin_wall", () => Wall()).UpTo(1400);
        Add("ruin_pillar", () => Pillar(2.1f).Add(Slab(1.0f, 0.22f).Move(0, 2.1f, 0)).Add(Moss(0.3f).Move(0.15f, 2.32f, 0.1f)));
        Add("ruin_stump", () => Pillar(1.0f).Add(Moss(0.24f).Move(-0.08f, 1.0f, 0)));
        Add("supply_crate", () => Crate());
        Add("banner_red", () => Banner(Palette.Red));
        Add("banner_teal", () => Banner(Palette.Teal));
        Add("camp_tent", () => Tent());
    }

    /// <summary>3.2 m long, of three courses of blocks.</summary>
    private static Mesh Wall()
    {
        // The lengths in a row must add up to 3.2, as a row starts at -1.6 and nothing else makes
        // its end meet those of the others.
        float[][] courses = [[0.9f, 0.7f, 0.9f, 0.7f], [0.55f, 1.0f, 0.95f, 0.7f], [1.1f, 0.95f, 1.15f]];
        var wall = new Mesh();
        foreach (var (row, lengths) in courses.Index())
        {
            var start = -1.6f;
            foreach (var (place, length) in lengths.Index())
            {
                var isCap = row == courses.Length - 1;
                var depth = (isCap ? 0.78f : 0.66f) + Scatter.Between(-0.03f, 0.03f, row, place);
                var tone = (isCap ? s_stone.Lighter(0.25f) : s_stone).Toned(Scatter.Between(0.9f, 1.04f, row, place, 1));
                // Blocks are 0.02 shorter than their place, which leaves a joint. The third row is
                // centred at 0.17 + 2 * 0.34 = 0.85 and ends at 1.02, where the moss lies.
                wall.Add(Shapes.Box(length - 0.02f, 0.34f, depth, 0.05f).Move(start + length / 2, 0.17f + row * 0.34f, 0).Paint(tone));
                start += length;
            }
        }

        return wall.Add(Moss(0.3f).Move(-1.05f, 1.02f, 0.05f)).Add(Moss(0.18f).Move(-0.65f, 1.02f, -0.12f));
    }

    private static Mesh Crate()
    {
        var crate = Shapes.Box(0.9f, 0.9f, 0.9f, 0.01f).Paint(Palette.WoodLight);
        // One quarter holds a post, two rails and a brace, and its four turns close the frame. The
        // crate stays around the origin until the end, as the turns need the axis in its middle.
        for (var quarter = 0; quarter < 4; quarter++)
        {
            var post = Shapes.Box(0.16f, 1, 0.16f, 0.025f).Move(0.42f, 0, 0.42f);
            var rail = Shapes.Box(0.7f, 0.16f, 0.15f, 0.025f).Move(0, 0.42f, 0.42f);
            var brace = Shapes.Box(1.0f, 0.13f, 0.06f, 0.02f).Turn(0, 0, 45).Move(0, 0, 0.45f);
            crate.Add(Mesh.Of(post, rail, rail.Copy().Move(0, -0.84f, 0), brace).Turn(0, quarter * 90, 0).Paint(Palette.Wood));
        }

        return crate.Move(0, 0.5f, 0);
    }

    private static Mesh Slab(float width, float height) =>
        Shapes.Box(width, height, width, 0.05f).Move(0, height / 2, 0).Paint(s_stone.Lighter(0.25f));

    /// <summary>
    /// The shaft starts at 0.2, inside the foot slab of 0.26, and ends at the given height, where
    /// callers put the next part. The height must be above 0.24 for the profile to rise. The cosine
    /// makes ten ridges of 5 percent.
    /// </summary>
    private static Mesh Pillar(float height) => Shapes.Lathe(20, [(0, 0.2f), (0.40f, 0.2f), (0.35f, height - 0.04f), (0.3f, height),
        (0, height)], lobes: (angle, _) => 1 + 0.05f * MathF.Cos(angle * 10)).PaintSoftly(Palette.StoneLight).Add(Slab(1.05f, 0.26f));

    private static Mesh Moss(float radius) => Shapes.Ball(radius, 0.06f, radius * 0.85f, 2).Paint(Palette.Leaf);

    private static Mesh Banner(Color color)
    {
        var poles = Shapes.Tube(8, [(new(0, 0, 0), 0.07f), (new(0, 2.5f, 0), 0.055f)])
            .Add(Shapes.Tube(6, [(new(-0.45f, 2.3f, 0.07f), 0.04f), (new(0.45f, 2.3f, 0.07f), 0.04f)])).PaintSoftly(Palette.Wood);
        var cloth = Shapes.Board(Outline.Of((-0.36f, 0), (-0.36f, -1.2f), (0, -0.95f), (0.36f, -1.2f), (0.36f, 0)), 0.04f, 0.012f)
            .Paint(color).PaintBand(p => p.Y, -0.42f, -0.26f, Palette.Cream).Move(0, 2.3f, 0.11f).Sway(2.3f, 1.1f, 0.8f);
        return poles.Add(cloth).Add(Shapes.Ball(0.11f, 2).Move(0, 2.58f, 0).Paint(Palette.Gold).Coat(Finish.Metal));
    }

    private static Mesh Tent()
    {
        var canvas = Shapes.Lathe(12, [(0, 0), (1.45f, 0), (1.35f, 1.0f), (1.5f, 1.02f), (0.55f, 1.7f), (0, 2.3f)], crease: 20)
            .Paint(Palette.Cream);
        // A stripe is 0.4 wide and crosses the axis, so it shows on both sides; three at 60
        // degrees make six.
        for (var stripe = 0; stripe < 3; stripe++)
        {
            var (sin, cos) = MathF.SinCos(stripe * MathF.PI / 3);
            canvas.PaintWhere(p => MathF.Abs(p.X * cos + p.Z * sin) - 0.2f, Palette.Coral);
        }

        // Added after the stripes, which would otherwise run across it.
        var door = Shapes.Board(Outline.Of((-0.4f, 0), (0.4f, 0), (0, 0.98f)), 0.16f, 0.02f).Move(0, 0, 1.38f).Paint(Palette.Ink);
        return canvas.Add(door).Add(Shapes.Ball(0.12f, 2).Move(0, 2.32f, 0).Paint(Palette.Gold));
    }
}
