/*
 * Builds a seed bag for each crop: the same tied sack, with a model of the crop in front. Crops
 * come from the shared vegetable and fruit builders or are put together here, in whatever size and
 * place suits them. The last step measures the crop, shrinks or enlarges it to a common size and
 * puts it before the sack, so a new crop needs no placing of its own.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>Little sacks of seed. What they will become leans against them, so that one can tell them apart in a slot.</summary>
public sealed class SeedBags : Family
{
    public SeedBags()
    {
        AddBag("wheat_seeds", Ears);
        // The greens are lifted to 0.045, just under the carrot's top at 0.052, and the turn then
        // tilts root and greens as one.
        AddBag("carrot_seeds", () => Vegetables.Carrot().Add(Vegetables.CarrotGreens(5, 0.14f).Move(0, 0.045f, 0)).Turn(0, 0, 25));
        AddBag("tomato_seeds", Truss);
        AddBag("apple_seeds", () => Harvest.Fruit(Palette.Red));
        AddBag("cabbage_seeds", () => Vegetables.Cabbage(1));
        AddBag("pumpkin_seeds", () => Vegetables.Pumpkin(1, Palette.Orange));
    }

    private void AddBag(string name, Func<Mesh> crop) => Add(name, () => Sack().Add(InFront(crop())));

    private static Mesh Sack()
    {
        // Rows above 3 are the neck and the mouth: their five folds are 10 percent deep, while the
        // belly gets only 2. Adding row to the angle twists the folds a little from row to row.
        var sack = Shapes.Lathe(12, [(0, 0), (0.085f, 0), (0.108f, 0.035f), (0.104f, 0.115f), (0.048f, 0.175f), (0.070f, 0.215f),
            (0.052f, 0.218f), (0, 0.195f)],
            (angle, row) => 1 + (row > 3 ? 0.10f : 0.02f) * MathF.Sin(angle * 5 + row), crease: 80)
            .PaintUp(Color.Parse("C9A877"), Color.Parse("EFD9AE"), 0, 0.2f);
        return sack.Add(Shapes.Lathe(10, [(0.035f, 0.168f), (0.058f, 0.171f), (0.058f, 0.187f), (0.035f, 0.190f)]).Paint(Palette.Leaf));
    }

    private static Mesh Ears()
    {
        var ears = new Mesh();
        for (var i = -1; i <= 1; i++)
            ears.Add(Vegetables.Ear(Vector3.Zero, new Vector3(i * 0.05f, 0.1f, 0), Palette.Leaf, Color.Parse("F2B632")));
        return ears;
    }

    // One round red fruit would be an apple.
    private static Mesh Truss()
    {
        var fruits = Shapes.Tube(5, [(new(-0.09f, 0.15f, 0), 0.012f), (new(0, 0.19f, 0), 0.012f), (new(0.09f, 0.15f, 0), 0.012f)])
            .Paint(Palette.Leaf);
        // The outer fruits are 0.18 apart and 0.17 thick, so they just miss each other. The one
        // with y = 0 hangs lowest and comes forward by 0.05.
        foreach (var (x, y) in ((float, float)[])[(-0.09f, 0.07f), (0.09f, 0.07f), (0, 0)])
            fruits.Add(Vegetables.Tomato(Color.Parse("E8503F"), 0.085f, 1).Move(x, y, y == 0 ? 0.05f : 0));
        return fruits;
    }

    private static Mesh InFront(Mesh crop)
    {
        var box = crop.GetBounds();
        // The tighter limit wins, so the crop keeps its proportions. One that is 0.24 high and
        // wide gets min(0.79, 0.58) = 0.58 and ends up 0.14 wide. Depth isn't limited.
        var scale = MathF.Min(0.19f / box.Size.Y, 0.14f / box.Size.X);
        // The middle of the crop's underside goes to the origin first, because scaling works from
        // there and would otherwise shift the crop.
        return crop.Move(-box.Center.X, -box.Min.Y, -box.Center.Z).Scale(scale).Move(0, 0, 0.14f);
    }
}
