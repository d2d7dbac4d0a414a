/*
 * Stacks skirts into a fir, each narrower, flatter and nearer to the one before it, then adds a
 * trunk. Fir works at full size and scales last, so its heights and paint ranges hold for every
 * size. From afar SkirtOf gives a skirt with fewer rows and no scallops.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>Firs: skirts of needles, one above the other.</summary>
public sealed class Conifers : Family
{
    private static readonly (float, float)[] s_skirt = [(0.45f, 0.06f), (0.92f, -0.07f), (1, 0.02f), (0.62f, 0.42f), (0.22f, 0.86f),
        (0, 0.98f)];
    private static readonly (float, float)[] s_plainSkirt = [(0.92f, -0.07f), (1, 0.02f), (0.40f, 0.62f), (0, 0.98f)];
    /// <summary>
    /// Read by row number, so it needs one entry for each row of s_skirt.
    /// </summary>
    private static readonly float[] s_scallopByRow = [0.05f, 0.17f, 0.13f, 0.05f, 0, 0];

    public Conifers()
    {
        Add("fir", () => Fir(1, skirts: 4, size: 1));
        Add("fir_tall", () => Fir(4, skirts: 5, size: 1.12f));
        Add("fir_small", () => Fir(7, skirts: 3, size: 0.62f));
    }

    private void Add(string name, Func<Mesh> build) => Add(name, () => new Model(build()))
        .UpTo(1100).Far(from: 24, upTo: 290).Shade(new Occlusion(0.8f, 0.7f));

    private static Mesh Fir(int seed, int skirts, float size)
    {
        var needles = new Mesh();
        var height = 0.75f;
        for (var i = 0; i < skirts; i++)
        {
            // Four skirts get the radii 1.05, 0.83, 0.61 and 0.39, with 9, 8, 7 and 6 scallops.
            var radius = 1.05f - 0.88f / skirts * i;
            needles.Add(SkirtOf(scallops: 9 - i).Scale(radius, 0.92f - 0.05f * i, radius)
                .Turn(Scatter.Between(-1, 1, seed, i), i * 37, Scatter.Between(-1, 1, seed, i, 2)).Move(0, height, 0));
            height += 0.58f - 0.05f * i;
        }

        // Four skirts leave height at 2.77, so top is 3.07, close to the last skirt's tip at 2.34
        // + 0.98 * 0.77 = 3.09.
        var top = height + 0.3f;
        needles.DropHidden(ground: null).PaintLeaves(LeafColors.Fir, 0.7f, top).CoatLeaves(1, top, 0.25f);
        // The trunk joins after the leaf paint and so stays brown.
        return needles.Add(Foliage.Trunk(1, 0.15f, 0.12f, 0, Palette.WoodDark.Shaded(), Palette.WoodDark)).Scale(size);
    }

    private static Mesh SkirtOf(int scallops) => Detail.IsFar
        ? Shapes.Lathe(16, s_plainSkirt, crease: 75)
        : Shapes.Lathe(scallops * 3, s_skirt, (angle, row) =>
            1 - s_scallopByRow[row] * (1 - MathF.Pow(MathF.Abs(MathF.Sin(angle * scallops / 2)), 0.6f)), crease: 75);
}
