/*
 * Builds all broadleaf trees and the growing apple plants from one recipe with a seed, leaf
 * colours, a size and perhaps fruit. The crown is made at full size, then fruit is placed on it,
 * the trunk is added and everything is scaled. The body is one part of the model and the fruit
 * forms parts of its own, so that it can be taken off in bunches.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>Broadleaf trees. They differ in colours, size, crown and what hangs in them.</summary>
public sealed class Trees : Family
{
    private static readonly Color s_bark = Palette.WoodDark;

    public Trees()
    {
        Add("tree", () => Tree(3, LeafColors.Green));
        Add("oak", () => Tree(7, LeafColors.Deep, size: 1.28f));
        Add("lime_tree", () => Tree(11, LeafColors.Young, size: 0.86f));
        Add("cherry_tree", () => Tree(5, LeafColors.Blossom, size: 0.96f));
        Add("maple", () => Tree(9, LeafColors.Red));
        Add("autumn_tree", () => Tree(2, LeafColors.Autumn, size: 0.94f));
        Add("apple_tree", () => Tree(4, LeafColors.Green, Palette.Red, 0.92f));
        // The plants share seed 4 with the apple tree, so the crown keeps its shape while it
        // grows. Stages 2 and 3 differ only in the fruit.
        Add("apple_plant_1", () => Tree(4, LeafColors.Young, size: 0.13f));
        Add("apple_plant_2", () => Tree(4, LeafColors.Green, size: 0.62f));
        Add("apple_plant_3", () => Tree(4, LeafColors.Green, Palette.Red, 0.62f));
        Add("orange_tree", () => Tree(6, LeafColors.Deep, Palette.Orange, 0.84f));
    }

    /// <summary>
    /// Hides the inherited method with the same signature. The call needs base, or it would call
    /// itself without end.
    /// </summary>
    private new ModelDesign Add(string name, Func<Model> build) => base.Add(name, build)
        .UpTo(2100).Far(from: 23, upTo: 440).Shade(new Occlusion(0.9f, 0.75f));

    private static Model Tree(int seed, LeafColors colors, Color? fruit = null, float size = 1)
    {
        var crown = Foliage.Crown(seed, 11, new(0, 2.15f, 0), new(1.05f, 0.82f, 1.05f)).PaintLeaves(colors, 1.2f, 3.2f);
        crown.CoatLeaves(1.2f, 3.2f);
        // Fruit needs the crown alone and unscaled, so this comes before the trunk and the
        // scaling. Far trees and trees without a fruit colour get no extra parts.
        Part[] bunches = fruit is { } color && !Detail.IsFar ? Fruit(crown, seed, color, size) : [];
        crown.DropHidden(ground: null);
        // Add and Scale change the crown itself, which is why their result can be dropped.
        crown.Add(Foliage.Trunk(1.7f, 0.17f, 0.12f, 0.06f, s_bark.Shaded(), s_bark.Lighter(0.1f))).Scale(size);
        return new Model([new Part("Body", crown), .. bunches]);
    }

    /// <summary>Nine balls, half sunk into the sides of the crown, in three parts that are picked one after the other.</summary>
    private static Part[] Fruit(Mesh crown, int seed, Color color, float size) =>
    [
        .. Around.Find(crown, new(0, 2.1f, 0), 9, seed, -0.3f, 0.55f).Select(spot => Shapes.Ball(0.10f, 2).Move(spot.Place)).Chunk(3)
            .Select((balls, i) => new Part($"Fruit{i + 1}", Mesh.Of(balls).Paint(color).Coat(new Finish(Gloss: 0.25f)).Scale(size))),
    ];
}
