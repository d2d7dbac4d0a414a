/*
 * Builds picked crops and fruit as they lie on the ground. Some shapes come from Vegetables, which
 * the growing crops use too; the rest are put together here. Most are modelled in a handy pose
 * around the origin and then tilted and lifted, so the order of turns and moves decides where they
 * come to rest. AddItem gives them all the same limits and shading.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>What was picked, dug up or cut, as it lies on the ground.</summary>
public sealed class Harvest : Family
{
    public Harvest()
    {
        AddItem("carrot", Carrot);
        AddItem("tomato", () => Vegetables.Tomato(Color.Parse("EE5B45"), 0.105f, fineness: 3)
            .Add(Shapes.Ball(0.042f, 0.016f, 0.042f, 1).Move(0, 0.09f, 0).Paint(Palette.Leaf)).Turn(16, 0, -8).Move(0, 0.092f, 0));
        AddItem("cabbage", () => Vegetables.Cabbage(0.9f, 4));
        AddItem("pumpkin", () => Vegetables.Pumpkin(0.82f, Color.Parse("F39A42")));
        AddItem("wheat", Sheaf);
        AddItem("berries", Berries);
        AddItem("apple", () => Fruit(Palette.Red));
        AddItem("orange", () => Fruit(Palette.Orange));
        AddItem("coconut", Coconut);
    }

    private void AddItem(string name, Func<Mesh> build) => Add(name, () => new Model(build()))
        .UpTo(760).Far(from: 14, upTo: 300).GoneFrom(40).Shade(new Occlusion(0.15f, 0.5f));

    private static Mesh Carrot()
    {
        var carrot = Vegetables.Carrot().Add(Vegetables.CarrotGreens(7, 0.22f).Move(0, 0.045f, 0));
        // Built upright, then laid on its side by 78 degrees and lifted. The last turn swings it
        // around the vertical axis and leaves its height alone.
        return carrot.Scale(1.25f).Turn(0, 0, -78).Move(-0.02f, 0.062f, 0).Turn(0, -18, 0);
    }

    /// <summary>Ears bound with a ribbon. It leans, as sheaves do.</summary>
    private static Mesh Sheaf()
    {
        var ears = new Mesh();
        var count = Detail.IsFar ? 5 : 10;
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle);
            var away = new Vector3(cos, 0, sin) * MathF.Sqrt((i + 0.5f) / count);
            // Ears stand closer at the foot than at the top, 0.060 against 0.115, so the sheaf
            // fans out.
            ears.Add(Vegetables.Ear(away * 0.060f, away * 0.115f + Vector3.UnitY * Scatter.Between(0.27f, 0.33f, i),
                Color.Parse("DDBF6C"), Color.Parse("F3C561")));
        }

        // Wide enough to go around the ears: at height 0.155 the outermost one runs about 0.086
        // from the axis, and the ribbon reaches 0.098.
        var ribbon = Shapes.Lathe(12, [(0.05f, 0.135f), (0.094f, 0.135f), (0.098f, 0.155f), (0.094f, 0.175f), (0.05f, 0.175f)])
            .Paint(Palette.Red);
        return ears.Add(ribbon).Turn(0, 0, -9).Move(0, 0.01f, 0);
    }

    private static Mesh Berries()
    {
        var berries = new Mesh();
        // Four berries lie below and the fifth on top. With a radius of 0.058 and centres at
        // 0.055, the lowest press 0.003 into the ground.
        foreach (var (x, y, z) in new[] { (-0.062f, 0.055f, 0.02f), (0.062f, 0.055f, 0.03f), (0.005f, 0.055f, -0.055f),
            (0, 0.060f, 0.085f), (0.003f, 0.135f, 0.02f) })
            berries.Add(Shapes.Ball(0.058f, 2).Move(x, y, z));
        berries.PaintUp(Color.Parse("C23A49"), Color.Parse("F0695F"), 0, 0.19f).Coat(new Finish(Gloss: 0.4f));
        // A ring of two with no radius is a pair of leaves pointing opposite ways from one spot
        // above the top berry.
        return berries.Add(Blades.Ring(2, 0, i =>
            Blades.Leaf(0.3f, (Vector3.Zero, 0.012f), (new(0, 0.05f, 0.06f), 0.042f), (new(0, 0.04f, 0.13f), 0)))
            .Turn(0, 60, 0).Move(0, 0.175f, 0.01f).Paint(Palette.Leaf).Coat(Finish.Leaf));
    }

    /// <summary>
    /// Apple and orange differ only in colour, so a change of shape reaches both. The profile ends
    /// at 0.150, below its shoulder at 0.166, which leaves a hollow; the stalk starts at 0.145,
    /// just under the skin there.
    /// </summary>
    internal static Mesh Fruit(Color color)
    {
        var fruit = Shapes.Lathe(12, [(0, 0.012f), (0.045f, 0), (0.092f, 0.055f), (0.098f, 0.105f), (0.066f, 0.160f), (0.022f, 0.166f),
            (0, 0.150f)], crease: 80);
        fruit.PaintUp(color.Shaded(), color.Lit(), 0, 0.15f).Coat(new Finish(Gloss: 0.3f));
        var stalk = Shapes.Tube(5, [(new(0, 0.145f, 0), 0.009f), (new(0.012f, 0.195f, 0), 0.010f)]).Paint(Palette.WoodDark);
        var leaf = Blades.Leaf(0.3f, (Vector3.Zero, 0.008f), (new(0, 0.028f, 0.05f), 0.030f), (new(0, 0.018f, 0.10f), 0)).Turn(0, 80, 0)
            .Move(0.008f, 0.175f, 0);
        return fruit.Add(stalk).Add(leaf.Paint(Palette.Leaf).Coat(Finish.Leaf));
    }

    private static Mesh Coconut()
    {
        var nut = Shapes.Ball(0.115f, 0.120f, 0.115f, 3).Move(0, 0.115f, 0).PaintSoftly(Color.Parse("9A6B48"));
        // Each eye is moved 0.045 off the axis, turned around z by a third of a circle, and only
        // then pushed to the front of the nut, so the three form a triangle there.
        for (var i = 0; i < 3; i++)
            nut.Add(Shapes.Ball(0.016f, 0.016f, 0.007f, 1).Move(0, 0.045f, 0).Turn(0, 0, i * 120).Move(0, 0.125f, 0.106f)
                .Paint(Palette.Ink));
        // Turned about the centre of the nut rather than the origin, so it stays where it lies
        // while the eyes swing round.
        return nut.TurnAbout(new(0, 0.115f, 0), -25, 15, 0);
    }
}
