/*
 * Builds three stiff shields and registers them for the spot on the left lower arm. They have no
 * skeleton: WornAt names the node that carries them. Round and Lid turn their lathed parts by 90
 * degrees, which brings the axis from upright to the front, while Pointed stacks flat boards. Each
 * builder moves its face forward, to z 0.052 or more, and then adds the common Strap behind it at
 * 0.044.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Shields for the left arm. In the file a shield stands upright and faces forward; its strap is at the origin.</summary>
public sealed class Shields : Family
{
    public Shields()
    {
        Add("wooden_shield", () => Round(Palette.Wood, Palette.Steel));
        Add("star_shield", () => Pointed(Palette.RoofBlue, Palette.Gold));
        Add("pot_lid", () => Lid(Palette.Steel, Palette.Red));
    }

    private void Add(string name, Func<Mesh> build) => Add(name, () => new Model(build()) { WornAt = Spots.Shield.Name })
        .UpTo(800).Far(from: 17, upTo: 560).Worn("Shield").Paintable().Shade(new Occlusion(0.2f, 0.5f, Ground: null));

    private static Mesh Round(Color wood, Color iron)
    {
        // Five boards 0.064 wide at steps of 0.067 leave grooves of 0.003. The outermost reaches x
        // = 0.166, still inside the radius of 0.172, as Slice requires. Its seeds 1 to 5 give each
        // board a fixed tone.
        var boards = Mesh.Of(Enumerable.Range(-2, 5).Select(i =>
            Shapes.Board(Slice(i * 0.067f - 0.032f, i * 0.067f + 0.032f, 0.172f), 0.024f, 0.006f).Move(0, 0, 0.062f)
            .Paint(wood.Toned(Scatter.Between(0.92f, 1.08f, i + 3)))));
        var rim = Shapes.Lathe(24, [(0.158f, -0.018f), (0.184f, -0.016f), (0.190f, 0), (0.184f, 0.016f), (0.158f, 0.018f)]).Turn(90, 0, 0)
            .Move(0, 0, 0.062f);
        // A ring has a hole: cut out the lids that close the turned shape.
        rim.Cut(p => new Vector2(p.X, p.Y).Length() - 0.157f);
        var boss = Shapes.Ball(0.050f, 0.050f, 0.030f, 2).Move(0, 0, 0.074f);
        return boards.Add(rim.Add(boss).Paint(iron).Coat(Finish.Metal)).Add(Strap());
    }

    /// <summary>Borrowed from the kitchen, with its knob in front.</summary>
    private static Mesh Lid(Color metal, Color knob)
    {
        var lid = Shapes.Lathe(24, [(0, 0), (0.165f, 0), (0.186f, 0.006f), (0.186f, 0.020f), (0.160f, 0.028f), (0.095f, 0.052f),
            (0, 0.062f)], crease: 50)
            .Paint(metal.Lighter(0.15f)).PaintWhere(p => MathF.Abs(p.Flat().Length() - 0.118f) - 0.009f, metal.Toned(0.85f))
            .Coat(Finish.Metal);
        lid.Add(Shapes.Lathe(10, [(0, 0.05f), (0.016f, 0.055f), (0.016f, 0.075f), (0.034f, 0.088f), (0.030f, 0.106f), (0, 0.110f)], crease
            : 50).Paint(knob));
        return lid.Turn(90, 0, 0).Move(0, 0, 0.052f).Add(Strap());
    }

    /// <summary>What lies between two uprights in a circle.</summary>
    private static Vector2[] Slice(float left, float right, float radius)
    {
        // The edges must lie within the radius, or the root is not a number. At x = 0.032 and
        // radius 0.172 the height is 0.169.
        var top = Enumerable.Range(0, 4).Select(i => Vectors.Lerp(right, left, i / 3f))
            .Select(x => new Vector2(x, MathF.Sqrt(radius * radius - x * x))).ToList();
        // Goes back along the lower half, so the outline does not cross itself. AsEnumerable picks
        // the Reverse that returns a sequence; the list's own reverses in place and returns
        // nothing.
        return [.. top, .. top.AsEnumerable().Reverse().Select(p => p with { Y = -p.Y })];
    }

    private static Mesh Pointed(Color paint, Color gold)
    {
        var outline = Outline.Of((-0.15f, 0.17f), (0, 0.20f), (0.15f, 0.17f), (0.15f, 0), (0.10f, -0.12f), (0, -0.21f), (-0.10f, -0.12f),
            (-0.15f, 0)).Rounded(0.03f);
        var back = Shapes.Board(outline, 0.030f, 0.009f).Paint(gold).Coat(Finish.Metal);
        // Shrinking towards the middle leaves a golden border, 0.0195 wide at x = 0.15.
        var front = Shapes.Board([.. outline.Select(p => p * 0.87f)], 0.030f, 0.008f).Move(0, 0, 0.010f).Paint(paint).Coat(Finish.Glazed);
        var star = Shapes.Board(Star(0.075f), 0.020f, 0.006f).Move(0, 0.01f, 0.026f).Paint(gold).Coat(Finish.Metal);
        // Bent after joining, so that the three layers curve alike: at x = 0.15 they fall back by
        // 0.027. The strap comes later and stays flat.
        return back.Add(front).Add(star).Bend(p => p with { Z = p.Z - 1.2f * p.X * p.X }).Move(0, 0, 0.066f).Add(Strap());
    }

    /// <summary>
    /// Ten corners, 36 degrees apart, start at the top. Even ones lie at the full size, odd ones at
    /// 0.52 of it: 0.075 and 0.039.
    /// </summary>
    private static Vector2[] Star(float size) => [.. Enumerable.Range(0, 10).Select(i =>
    {
        var (sin, cos) = MathF.SinCos(i * MathF.PI / 5);
        return new Vector2(sin, cos) * size * (i % 2 == 0 ? 1 : 0.52f);
    })];

    private static Mesh Strap() => Shapes.Box(0.16f, 0.045f, 0.012f, 0.004f).Move(0, 0, 0.044f).Paint(Palette.WoodDark);
}
