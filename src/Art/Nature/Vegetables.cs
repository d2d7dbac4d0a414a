/*
 * Builds vegetables and ears of grain that other models place where they need them. Each method
 * returns a new painted mesh around or near the origin, and the caller turns, moves or scales it.
 * Origins differ: a carrot hangs below y = 0, a tomato is centred on it and a pumpkin stands on
 * it.
 */
namespace Quorrin.Art.Nature;

/// <summary>Fruit of the field, as it hangs on its plant and as it lies in a basket.</summary>
internal static class Vegetables
{
    private static readonly Color s_greens = Color.Parse("4F9A55");
    private static readonly Color s_greensHigh = Color.Parse("9BD06A");

    /// <summary>Grows downwards from y = 0, with its shoulder above the ground.</summary>
    public static Mesh Carrot()
    {
        // Only the two rows at y = -0.09 and y = 0 are uneven, by 4 percent in three waves, so the
        // tip and the top stay round.
        var root = Shapes.Lathe(9, [(0, -0.20f), (0.018f, -0.185f), (0.040f, -0.09f), (0.058f, 0), (0.052f, 0.035f), (0.025f, 0.052f),
            (0, 0.050f)],
            (angle, row) => row is 2 or 3 ? 1 + 0.04f * MathF.Cos(angle * 3) : 1, crease: 60);
        return root.PaintUp(Color.Parse("E8772F"), Color.Parse("FBA04E"), -0.2f, 0.05f).Coat(new Finish(Gloss: 0.1f));
    }

    /// <summary>Feathery leaves of a carrot.</summary>
    public static Mesh CarrotGreens(int count, float height) =>
        Blades.Ring(count, 0.008f, i => Blades.Bowed(height * Scatter.Between(0.85f, 1.1f, i), height * 0.38f, height * 0.115f))
            .PaintUp(s_greens, s_greensHigh, 0, height).Coat(Finish.Leaf);

    public static Mesh Tomato(Color color, float radius, int fineness = 2)
    {
        var fruit = Shapes.Ball(radius, radius * 0.88f, radius, fineness).PaintUp(color.Shaded(), color.Lit(), -radius, radius)
            .Coat(new Finish(Gloss: 0.35f));
        // From afar the green star isn't worth its triangles.
        if (Detail.IsFar) return fruit;

        // The leaves are measured in shares of the radius, so the star fits a tomato of any size.
        // It sits at 0.93 of the radius, just above the flattened top at 0.88.
        var star = Blades.Ring(5, 0, _ => Blades.Leaf(0, (Vector3.Zero, radius * 0.16f), (new(0, -radius * 0.06f, radius * 0.55f), 0)));
        return fruit.Add(star.Move(0, radius * 0.93f, 0).Paint(s_greens));
    }

    /// <summary>A head between its outer leaves.</summary>
    public static Mesh Cabbage(float size, int outerLeaves = 5)
    {
        var head = Shapes.Ball(0.12f, 2).Move(0, 0.10f, 0).Paint(Color.Parse("CDE89E"));
        head.Add(Foliage.Cap(5, 0.12f).Scale(0.15f, 0.26f, 0.15f).Move(0, 0.115f, 0).Paint(Color.Parse("B4DB86")));
        // Each leaf is tilted and moved out before it turns round the head. With outerLeaves at 0
        // the loop doesn't run and the bare head remains.
        for (var i = 0; i < outerLeaves; i++)
            head.Add(Foliage.Cap(3, 0.25f).Scale(0.13f, 0.10f, 0.15f).Turn(-14, 0, 0).Move(0, 0.06f, 0.115f)
                .Turn(0, i * 360f / outerLeaves, 0)
                .Paint(i % 2 == 0 ? Color.Parse("7DB96A") : Color.Parse("8FC676")));
        // Sinks the cabbage before the scaling, so a small one sits as deep in the ground, for its
        // size, as a big one.
        return head.Move(0, -0.025f, 0).Scale(size).DropHidden().Coat(Finish.Leaf);
    }

    public static Mesh Pumpkin(float size, Color color)
    {
        // The fourth power makes eight narrow grooves with broad ribs between them. Where the
        // cosine is 1 the radius drops to 0.87, and where it is 0.5 it is already back at 0.99.
        // With 24 sides there are three to each groove; keep a multiple of eight, or the grooves
        // come out uneven.
        var fruit = Shapes.Lathe(24, [(0, 0.02f), (0.14f, 0), (0.235f, 0.08f), (0.25f, 0.16f), (0.21f, 0.25f), (0.11f, 0.295f), (0, 0.27f)],
            (angle, _) => 1 - 0.13f * MathF.Pow(MathF.Abs(MathF.Cos(angle * 4)), 4), crease: 80);
        fruit.PaintUp(color.Shaded(), color.Lit(), 0, 0.28f).Coat(new Finish(Gloss: 0.15f));
        var stalk = Shapes.Tube(6, [(new(0, 0.26f, 0), 0.040f), (new(0.02f, 0.33f, 0.005f), 0.028f), (new(0.05f, 0.37f, 0.01f), 0.026f)]);
        return fruit.Add(stalk.Paint(Color.Parse("7C9A4E"))).Scale(size).DropHidden();
    }

    /// <summary>An ear that stands on its stalk and leans with it.</summary>
    public static Mesh Ear(Vector3 foot, Vector3 top, Color stalk, Color ear)
    {
        // Foot and top must differ, because the line between them gives the direction in which the
        // ear leans.
        var plant = Shapes.Tube(3, [(foot, 0.011f), (top, 0.009f)], roundEnds: false).Paint(stalk);
        var grain = Shapes.Lathe(5, [(0, -0.02f), (0.031f, 0.03f), (0.033f, 0.10f), (0, 0.20f)], crease: 75)
            .PaintUp(ear.Toned(0.88f), ear.Lit(), 0, 0.2f);
        // The grain is built and painted upright, then turned to the stalk's direction and moved
        // to its end. It begins 0.02 below that point, so it overlaps the stalk.
        return plant.Add(grain.Transform(Matrix4x4.CreateFromQuaternion(Angles.FromTo(Vector3.UnitY, (top - foot).Normalized())))
            .Move(top));
    }
}
