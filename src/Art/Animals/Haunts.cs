/*
 * Registers two pieces of scenery without skeleton or movement: a den put together from rounded
 * boxes with a bone in front, and a flat white ring for the water.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Animals;

/// <summary>Where wolves live, and the rings that swimmers leave.</summary>
public sealed class Haunts : Family
{
    private static readonly Color s_rock = Color.Parse("B5AA9F");

    public Haunts()
    {
        Add("wolf_den", () => Den()).UpTo(1400).Far(from: 24, upTo: 700).Shade(new Occlusion(0.8f, 0.7f));
        // The ring is a tube through 29 points, the last on top of the first to close it.
        Add("ripple", () => Ripple()).UpTo(300);
    }

    private static Mesh Bone()
    {
        var bone = Shapes.Tube(6, [(new(-0.12f, 0, 0), 0.022f), (new(0.12f, 0, 0), 0.022f)]);
        foreach (var (x, y) in new[] { (1, 1), (1, -1), (-1, 1), (-1, -1) })
            bone.Add(Shapes.Ball(0.034f, 1).Move(0.13f * x, 0.024f * y, 0));
        return bone.Paint(Palette.Cream);
    }

    /// <summary>A slab over two boulders, dark inside.</summary>
    private static Mesh Den()
    {
        // The fourth box closes the back. The colour runs over all four together, from the ground
        // to 1.1, so it must come before moss, darkness and bone are added.
        var rocks = Shapes.Box(0.7f, 0.95f, 1.3f, 0.2f, 2).Turn(0, -10, 8).Move(0.72f, 0.36f, 0)
            .Add(Shapes.Box(0.75f, 0.9f, 1.2f, 0.2f, 2).Turn(0, 12, -10).Move(-0.72f, 0.33f, 0))
            .Add(Shapes.Box(1.9f, 0.42f, 1.45f, 0.17f, 2).Turn(-6, 5, 4).Move(0, 0.95f, -0.05f))
            .Add(Shapes.Box(1.5f, 0.95f, 0.5f, 0.2f, 2).Move(0, 0.35f, -0.6f)).PaintUp(s_rock.Shaded(), s_rock.Lit(), 0, 1.1f);
        var moss = Shapes.Ball(0.55f, 0.09f, 0.42f, 2).Turn(-6, 20, 4).Move(-0.2f, 1.14f, -0.1f).PaintSoftly(Color.Parse("6CA85A"));
        // Its front at z 0.20 lies well behind the boulders' front edges, which makes the opening
        // look deep.
        var dark = Shapes.Box(1, 0.85f, 0.5f, 0.02f).Move(0, 0.4f, -0.05f).Paint(Palette.Ink);
        return rocks.Add(moss).Add(dark).Add(Bone().Turn(90, 40, 0).Move(0.3f, 0.04f, 0.95f));
    }

    /// <summary>One metre across.</summary>
    private static Mesh Ripple() => Shapes.Tube(4, [.. Enumerable.Range(0, 29)
        .Select(i => (new Vector3(MathF.Cos(i * MathF.Tau / 28), 0, MathF.Sin(i * MathF.Tau / 28)) * 0.49f, 0.011f))], roundEnds: false)
        .Paint(Color.White);
}
