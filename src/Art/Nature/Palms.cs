/*
 * Builds a tall and a small palm from one recipe that takes a seed, a height and a lean. The
 * constructor hands builders to the family; when one runs, it raises a bent trunk, hangs three
 * balls below its top and sets a ring of eight fronds there. Parts are painted before they are
 * joined, so that each keeps its own colours.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>Palms lean towards the sea on a banded trunk.</summary>
public sealed class Palms : Family
{
    private static readonly LeafColors s_fronds = new(Color.Parse("3F8F5C"), Color.Parse("74B95C"), Color.Parse("B5D86E"));

    public Palms()
    {
        Add("palm", () => Palm(1, 2.75f, lean: 0.55f));
        Add("palm_small", () => Palm(5, 1.75f, lean: 0.25f));
    }

    private void Add(string name, Func<Mesh> build) => Add(name, () => new Model(build()))
        .UpTo(1100).Far(from: 24, upTo: 420, share: 0.4f).Shade(new Occlusion(0.7f, 0.5f));

    private static Mesh Palm(int seed, float height, float lean)
    {
        var top = new Vector3(lean, height, 0.1f);
        var trunk = Shapes.Tube(8, Curve.Through(5, (new(0, -0.05f, 0), 0.19f), (new(lean * 0.12f, height * 0.28f, 0), 0.125f),
            (new(lean * 0.5f, height * 0.65f, 0.04f), 0.105f), (top, 0.09f)), roundEnds: false);
        // The cosine passes 15 half waves from foot to top, which gives 7.5 bands however tall the
        // palm is.
        var palm = trunk.Paint(v => Color.Lerp(Color.Parse("B98A62"), Color.Parse("DDB68A"), 0.5f
            + 0.5f * MathF.Cos(v.Position.Y / height * 15 * MathF.PI)));

        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.1f + seed);
            palm.Add(Shapes.Ball(0.11f, 0.12f, 0.11f, 2).Move(top + new Vector3(cos * 0.14f, -0.09f, sin * 0.14f))
                .PaintSoftly(Palette.Wood));
        }

        return palm.Add(Blades.Ring(8, 0.03f, i => Frond(1.30f * Scatter.Between(0.92f, 1.06f, seed, i))).Turn(0, seed * 20, 0).Move(top));
    }

    /// <summary>A folded leaf with a jagged edge that rises first and then hangs.</summary>
    private static Mesh Frond(float length)
    {
        var steps = Detail.IsFar ? 4 : 8;
        var way = Enumerable.Range(0, steps + 1).Select(i =>
        {
            var t = i / (float)steps;
            // The sine wins at first and the square later: the leaf peaks at about 0.14 near t =
            // 0.35 and its tip hangs at about -0.51.
            var height = 0.40f * MathF.Sin(t * 1.95f) - 0.88f * t * t;
            var width = 0.26f * MathF.Sqrt(MathF.Max(0, MathF.Sin((t * 0.93f + 0.07f) * MathF.PI)));
            // Odd steps shrink to 70 percent, which makes the jagged edge. The far leaf has only
            // four steps and stays smooth. Width 0 at the last step closes the tip.
            return (new Vector3(0, height, t * length), i == steps ? 0 : width * (i % 2 == 0 || Detail.IsFar ? 1 : 0.70f));
        });
        var frond = Blades.Leaf(0.42f, [.. way]);
        // Z still runs from 0 at the stem to length at the tip here, so colour and sway must be
        // set before the ring turns the leaf.
        return frond.Paint(v => s_fronds.At(0.15f + 0.7f * v.Position.Z / length))
            .Each(v => v with { Finish = Finish.Leaf with { Sway = v.Position.Z / length } });
    }
}
