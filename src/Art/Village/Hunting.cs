/*
 * Builds the gear for hunting and fishing from turned profiles, tubes and beams. The constructor
 * ties each name to a build function and a triangle limit; the larger pieces go through AddSmall,
 * which adds a far model and shading, while the float and the line get a limit only. Basket and
 * Carrot return a fresh mesh on each call, so Trap and Lure can turn and extend theirs freely.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>What catches, draws and practises for wild animals.</summary>
public sealed class Hunting : Family
{
    private static readonly Color s_straw = Color.Parse("EBC46E");

    public Hunting()
    {
        AddSmall("trap", Trap);
        AddSmall("lure", () => new Model(Lure()));
        AddSmall("archery_target", () => new Model(Target()));
        Add("fishing_float", () => new Model(Float())).UpTo(300);
        Add("fishing_line", () => new Model(Line())).UpTo(60);
    }

    private void AddSmall(string name, Func<Model> build) => Add(name, build)
        .UpTo(1500).Far(from: 18, upTo: 700).Shade(new Occlusion(0.3f, 0.45f));

    /// <summary>A basket propped up on a stick over a carrot.</summary>
    private static Model Trap()
    {
        var prop = Shapes.Tube(6, [(new(0, 0, 0.34f), 0.018f), (new(0, 0.42f, 0.24f), 0.016f)]).Paint(Palette.WoodDark);
        // Only the basket tips, around its back rim at z = -0.36. The front rim, 0.72 away, rises
        // to 0.72 * sin 36 = 0.42 and moves back to z = 0.22, which is where the stick ends. A new
        // angle needs a new stick.
        var set = Basket().TurnAbout(new(0, 0, -0.36f), -36, 0, 0).Add(prop).Add(Carrot().Turn(0, 0, 86).Move(-0.08f, 0.045f, 0.05f));
        var fallen = Shapes.Tube(6, [(new(0.1f, 0.018f, 0.42f), 0.018f), (new(-0.3f, 0.018f, 0.52f), 0.016f)]).Paint(Palette.WoodDark);
        // Both states are parts of one model. In Sprung the basket lies flat and the stick rests
        // on the ground just outside its rim.
        return new Model(new Part("Set", set), new Part("Sprung", Basket().Add(fallen)) { IsSpare = true });
    }

    private static Mesh Basket()
    {
        // The profile runs down the inside, across the rim and up the outside. This gives the
        // basket a real thickness, needed because the tipped one shows its inside.
        var dome = Shapes.Lathe(14, [(0, 0.29f), (0.2f, 0.27f), (0.31f, 0.16f), (0.33f, 0), (0.38f, 0), (0.385f, 0.05f), (0.36f, 0.06f),
            (0.345f, 0.18f), (0.23f, 0.31f), (0, 0.34f)], crease: 50);
        return dome.Paint(s_straw).PaintBand(p => p.Y, -0.01f, 0.06f, Palette.Wood).PaintBand(p => p.Y, 0.17f, 0.21f, Palette.Coral);
    }

    /// <summary>Hangs from the origin.</summary>
    private static Mesh Carrot() =>
        Shapes.Lathe(8, [(0, -0.26f), (0.032f, -0.14f), (0.048f, -0.03f), (0, 0)], crease: 60).Paint(Palette.Orange)
        .Add(Shapes.Lathe(5, [(0, -0.01f), (0.035f, 0.07f), (0, 0.11f)], crease: 60).Paint(Palette.Leaf));

    /// <summary>A gallows of good smells over a bowl.</summary>
    private static Mesh Lure()
    {
        var lure = Wood.Beam(new(0.09f, 1.1f, 0.09f), new(0, 0.55f, 0), Palette.Wood)
            .Add(Wood.Beam(new(0.76f, 0.07f, 0.07f), new(0, 1.0f, 0), Palette.WoodLight));
        // Each string ends at the height where its carrot starts, as Carrot hangs down from its
        // origin.
        foreach (var (x, y) in new[] { (-0.3f, 0.78f), (0.3f, 0.72f) })
            lure.Add(Shapes.Tube(4, [(new(x, 1, 0), 0.008f), (new(x, y, 0), 0.008f)]).Paint(Palette.Cream)).Add(Carrot().Move(x, y, 0));

        lure.Add(Shapes.Lathe(12, [(0, 0), (0.15f, 0), (0.21f, 0.12f), (0.18f, 0.12f), (0, 0.09f)], crease: 40).Paint(Palette.Teal)
            .Move(0, 0, 0.24f));
        foreach (var (x, z) in new[] { (-0.07f, 0.22f), (0.07f, 0.2f), (0, 0.32f) })
            lure.Add(Shapes.Ball(0.06f, 2).Move(x, 0.14f, z).Paint(Palette.Red));
        return lure;
    }

    /// <summary>A disc of straw on three legs.</summary>
    private static Mesh Target()
    {
        var disc = Shapes.Lathe(20, [(0, 0), (0.44f, 0), (0.47f, 0.05f), (0.44f, 0.1f), (0, 0.1f)], crease: 40).Paint(s_straw);
        // The list must go from large to small: each ring tops the last by 0.006 (0.106, 0.112,
        // 0.118), so the inner ones stay visible and no two faces share a plane.
        foreach (var (ring, (radius, color)) in new[] { (0.38f, Palette.WhitePaint), (0.27f, Palette.Coral),
            (0.13f, Palette.Gold) }.Index())
            disc.Add(Shapes.Lathe(
                20, [(radius, 0.09f), (radius, 0.106f + ring * 0.006f), (0, 0.106f + ring * 0.006f)], crease: 40).Paint(color));

        // The disc was built lying down. Turning it by 80 degrees after the rings are on makes it
        // face +z, leaning back by 10.
        var target = disc.Turn(80, 0, 0).Move(0, 0.78f, 0.08f);
        foreach (var foot in new Vector3[] { new(-0.36f, 0, 0.16f), new(0.36f, 0, 0.16f), new(0, 0, -0.5f) })
            target.Add(Shapes.Tube(6, [(foot, 0.035f), (new(0, 1.2f, -0.06f), 0.03f)]).Paint(Palette.Wood));
        return target;
    }

    /// <summary>
    /// Both halves contain the point (0.09, 0.03), so they join without a gap and the colour
    /// changes sharply there.
    /// </summary>
    private static Mesh Float() => Shapes.Lathe(10, [(0, -0.09f), (0.07f, -0.05f), (0.09f, 0.03f)]).Paint(Palette.Cream)
        .Add(Shapes.Lathe(10, [(0.09f, 0.03f), (0.065f, 0.1f), (0.015f, 0.13f), (0.012f, 0.22f)]).Paint(Palette.Red));

    /// <summary>One metre along z, to be stretched.</summary>
    private static Mesh Line() =>
        Shapes.Tube(4, [(new(0, 0, 0), 0.008f), (new(0, 0, 1), 0.008f)], roundEnds: false).Paint(Palette.WhitePaint);
}
