/*
 * Builds bridges, a jetty, stairs, a ramp and a ladder, mostly by laying boards in a loop and
 * varying each one by its index. All of them go through the private Add, which sets the triangle
 * budget, the far model and the shading. Stairs, ramp and ladder take their height from Level, so
 * they reach the same ground. Bridge boards and railings share one curve, so they rise and fall
 * together.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>Ways over water and up to the next level, made of single boards.</summary>
public sealed class Crossings : Family
{
    /// <summary>The height from one level of ground to the next.</summary>
    private const float Level = 1.5f;

    /// <summary>
    /// Sets both the number of steps built and the "treads" note on the stairs, so the two agree.
    /// Six steps of 0.25 make up Level.
    /// </summary>
    private const int Steps = 6;

    public Crossings()
    {
        Add("bridge_short", () => Bridge(3), 1500);
        Add("bridge", () => Bridge(5), 2100);
        Add("bridge_long", () => Bridge(7), 2700);
        Add("jetty", () => Jetty(), 900);
        // From afar its steps become a ramp, which shows early.
        Add("stairs", () => Stairs(), 700).Far(from: 70, upTo: 230).Note("treads", Steps);
        Add("ramp", () => Ramp(), 1100);
        Add("ladder", () => Ladder(), 500);
    }

    /// <summary>
    /// The ground is set below zero because some pieces reach under it, such as the jetty's posts
    /// at -1.6. The design is returned so that the stairs can add settings of their own.
    /// </summary>
    private ModelDesign Add(string name, Func<Mesh> build, int triangles) => Add(name, () => new Model(build().DropHidden(ground: -2)))
        .UpTo(triangles).Far(from: 26, upTo: triangles / 3).Shade(new Occlusion(0.5f, 0.5f, Ground: -1));

    /// <summary>Runs along x, so many metres from bank to bank and 2 m wide.</summary>
    private static Mesh Bridge(float length)
    {
        const float Width = 1.80f, Rise = 0.40f;
        var bridge = new Mesh();
        // Rounding down keeps the boards at least 0.26 apart: a length of 3 gives 11 boards, one
        // every 0.273, each filling 94 percent of its share.
        var count = (int)(length / 0.26f);
        for (var i = 0; i < count; i++)
        {
            var x = length * ((i + 0.5f) / count - 0.5f);
            // The slope is the derivative of Height, so each board lies along the curve. At the
            // right bank of a bridge of 5 m it is atan(-0.32), about -18 degrees.
            var slope = MathF.Atan(-8 * Rise * x / (length * length)) * Angles.ToDegrees;
            bridge.Add(Wood.Board(length / count * 0.94f, 0.085f, Width + Scatter.Between(-0.05f, 0.05f, i), i, 0.018f)
                .Turn(0, 0, slope).Move(x, Height(x) + 0.05f, 0));
        }

        foreach (var side in new[] { -1, 1 }) bridge.Add(Railing(side * (Width / 2 - 0.04f)));
        return bridge;

        // A parabola: Rise in the middle and 0 at both banks, where 4 * x * x equals length *
        // length.
        float Height(float x) => Rise * (1 - 4 * x * x / (length * length));

        Mesh Railing(float z)
        {
            var steps = Detail.IsFar ? 4 : 10;
            var along = Enumerable.Range(0, steps + 1).Select(i => length * ((float)i / steps - 0.5f)).ToArray();
            var railing = Shapes.Tube(7, [.. along.Select(x => (new Vector3(x, Height(x) + 0.74f, z), 0.048f))]).Paint(Palette.WoodLight);
            railing.Add(Shapes.Tube(6, [.. along.Select(x => (new Vector3(x, Height(x) - 0.06f, z * 0.9f), 0.075f))])
                .Paint(Palette.WoodDark));
            // One post per metre and one more to close the row, so a bridge of 3 m has four on
            // each side. End posts rise above the handrail, while the others stop inside it.
            var posts = (int)length;
            for (var i = 0; i <= posts; i++)
            {
                var x = length * ((float)i / posts - 0.5f);
                var isEnd = i == 0 || i == posts;
                railing.Add(isEnd
                    ? Wood.Beam(new(0.14f, 1.0f, 0.14f), new(x, Height(x) + 0.40f, z), Palette.Wood, 0.025f)
                    : Wood.Beam(new(0.08f, 0.70f, 0.08f), new(x, Height(x) + 0.42f, z), Palette.Wood, 0.018f));
            }

            return railing;
        }
    }

    /// <summary>2 m of a landing stage along z. The next piece goes on where this one ends.</summary>
    private static Mesh Jetty()
    {
        // Eight boards at steps of 0.25, each 0.23 wide, leave 0.01 free at both ends. Two pieces
        // in a row thus keep the usual gap of 0.02 at the joint.
        var jetty = new Mesh();
        const int Boards = 8;
        for (var i = 0; i < Boards; i++)
            jetty.Add(Wood.Board(Scatter.Between(1.70f, 1.80f, i), 0.075f, 2f / Boards - 0.02f, i + 20, 0.018f)
                .Turn(0, Scatter.Between(-0.8f, 0.8f, i, 2), 0)
                .Move(0, 0.02f + 0.012f * Scatter.At(i, 3), 2f * ((i + 0.5f) / Boards - 0.5f)));
        foreach (var x in new[] { -0.55f, 0.55f }) jetty.Add(Wood.Beam(new(0.12f, 0.12f, 2), new(x, -0.07f, 0), Palette.WoodDark, 0));

        // The posts stand in the middle of the piece, not at its ends, so joined pieces don't put
        // two in one place.
        var post = Shapes.Lathe(8, [(0, -1.6f), (0.085f, -1.6f), (0.080f, 0.22f), (0.06f, 0.25f), (0, 0.255f)], crease: 40)
            .Paint(Palette.WoodDark);
        post.Add(Shapes.Lathe(8, [(0.06f, 0.07f), (0.102f, 0.075f), (0.102f, 0.125f), (0.06f, 0.13f)]).Paint(Palette.Cream));
        return jetty.Add(post.Move(0.86f, 0, 0).WithMirror());
    }

    /// <summary>Stone steps to the next level, 2 m wide and deep. One climbs them from the front (+z) to the back.</summary>
    private static Mesh Stairs()
    {
        var stairs = new Mesh();
        for (var i = 0; i < Steps; i++)
        {
            // The last top is Level exactly. Each block is 0.26 high for a rise of 0.25 and 0.07
            // deeper than its share, so neighbours overlap and no gap opens.
            var top = Level / Steps * (i + 1);
            var depth = 2f / Steps;
            stairs.Add(Wood.Beam(new(1.72f, 0.26f, depth + 0.07f), new(0, top - 0.13f, 1 - depth * (i + 0.5f)),
                Color.Lerp(Palette.Stone, Palette.StoneLight, Scatter.At(i, 7)), 0.035f));
        }

        // Drawn from the side: the outline's x becomes z after the turn, so -1 is the high back
        // and 1.06 the front.
        var cheek = Outline.Of((-1, 0), (1.06f, 0), (1.06f, 0.24f), (-0.90f, Level + 0.16f), (-1, Level + 0.16f));
        return stairs.Add(Shapes.Board(cheek, 0.20f, 0.035f).Turn(0, -90, 0).Move(0.92f, 0, 0).Paint(Palette.StoneDark.Lighter(0.15f))
            .WithMirror());
    }

    /// <summary>A wooden slope to the next level, 2 m wide and 3 m deep, climbed from the front (+z).</summary>
    private static Mesh Ramp()
    {
        const float Depth = 3;
        var slope = MathF.Atan(Level / Depth) * Angles.ToDegrees;
        var ramp = new Mesh();
        var count = Detail.IsFar ? 5 : 12;
        for (var i = 0; i < count; i++)
        {
            var t = (i + 0.5f) / count;
            // 3.34 is roughly the length of the slope, the root of 3 * 3 + 1.5 * 1.5, and not
            // derived from them. Adjust it when Level or Depth changes.
            ramp.Add(Wood.Board(Scatter.Between(1.74f, 1.86f, i), 0.07f, 3.34f / count - 0.02f, i + 40, 0.016f).Turn(slope, 0, 0)
                .Move(0, Level * t - 0.02f, Depth * (0.5f - t)));
        }

        var beam = Outline.Of((-Depth / 2, -0.05f), (Depth / 2, -0.2f), (Depth / 2, -0.06f), (-Depth / 2, Level - 0.06f));
        return ramp.Add(Shapes.Board(beam, 0.12f, 0.02f).Turn(0, -90, 0).Move(0.72f, 0, 0).Paint(Palette.WoodDark).WithMirror());
    }

    /// <summary>Leans on a cliff behind it.</summary>
    private static Mesh Ladder()
    {
        var ladder = Wood.Beam(new(0.08f, Level + 0.5f, 0.07f), new(0.24f, Level / 2 + 0.25f, 0), Palette.Wood, 0.018f).WithMirror();
        for (var i = 0; i < 7; i++) ladder.Add(Wood.Board(0.46f, 0.055f, 0.05f, i, 0.012f).Move(0, 0.20f + i * 0.26f, 0.012f));
        // Turned last, so rails and rungs lean back together about the foot at y = 0. The tops
        // move back by about 0.21.
        return ladder.Turn(-6, 0, 0);
    }
}
