/*
 * Grows round bushes as crowns of leaf caps, and a hedge as a box with waves in it. The
 * constructor hands each shape over as a function, because the mesh depends on Detail.IsFar at the
 * moment it is built. A bush is painted as leaves first; only then are places for berries looked
 * up on it.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>Low cushions of leaves.</summary>
public sealed class Bushes : Family
{
    public Bushes()
    {
        Add("bush", () => Bush(3, LeafColors.Green));
        Add("bush_young", () => Bush(8, LeafColors.Young).Scale(0.85f));
        Add("lilac_bush", () => Bush(5, LeafColors.Lilac));
        Add("rose_bush", () => Bush(2, LeafColors.Deep, Palette.Pink));
        Add("berry_bush", () => Bush(6, LeafColors.Green, Palette.Red));
        Add("hedge", () => Hedge());
    }

    private void Add(string name, Func<Mesh> build) => Add(name, () => new Model(build()))
        .UpTo(1600).Far(from: 18, upTo: 310).Shade(new Occlusion(0.6f, 0.65f));

    private static Mesh Bush(int seed, LeafColors colors, Color? berries = null)
    {
        var leaves = Foliage.Crown(seed, 8, new(0, 0.21f, 0), new(0.52f, 0.46f, 0.52f), 0.72f, 6);
        leaves.PaintLeaves(colors, 0, 0.75f).CoatLeaves(0, 0.75f, 0.2f);
        // Berries join after the leaf paint and coat, so they keep their own colour and gloss.
        // They are left out from afar.
        if (berries is { } color && !Detail.IsFar) leaves.Add(Berries(leaves, seed, color));
        return leaves.DropHidden();
    }

    private static Mesh Berries(Mesh leaves, int seed, Color color) => Mesh.Of(Around.Find(leaves, new(0, 0.2f, 0), 11, seed, 0.1f, 1.6f)
        .Select(spot => Shapes.Ball(0.045f, 2).Move(spot.Place))).Paint(color).Coat(new Finish(Gloss: 0.3f));

    /// <summary>Cut by somebody with patience. Fills a cell from side to side, so that a row becomes a wall.</summary>
    private static Mesh Hedge()
    {
        // Both waves repeat every 0.5 along x, so hedges set 1 apart wave in step, and the width
        // of 1.16 lets them overlap by 0.16.
        var leaves = Shapes.Box(1.16f, 0.78f, 0.46f, 0.10f, 2).Refine(Detail.IsFar ? 0.5f : 0.24f).Move(0, 0.39f, 0)
            .Bend(p => p + new Vector3(0, 0.02f * MathF.Sin(p.X * MathF.Tau * 2), 0.018f * MathF.Sin(p.X * MathF.Tau * 2 + p.Y * 9)));
        return leaves.DropHidden().PaintLeaves(LeafColors.Deep, 0, 0.8f).CoatLeaves(0, 1, 0.05f);
    }
}
