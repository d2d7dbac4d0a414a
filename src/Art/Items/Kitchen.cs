/*
 * Models dishes and ingredients from turned profiles, boards and blended fields, and registers
 * each under its name with shared limits for detail and distance. Small builders feed larger ones:
 * the boiled egg cuts open the plain egg, the grilled fish recolours the raw one, and fish and
 * cake stand on the same plate. Mesh calls change the mesh they are called on, so paint rules that
 * test a position must run while the part is still where their numbers expect it.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Items;

/// <summary>Food, raw and cooked, as it lies in the grass or on a table.</summary>
public sealed class Kitchen : Family
{
    private static readonly Color s_crust = Color.Parse("D98E4A");
    private static readonly Color s_shell = Color.Parse("FBE6CF");

    public Kitchen()
    {
        // Egg is modelled around a point inside it, with its blunt end at -0.074, so whoever uses
        // it has to lift it.
        Add("egg", () => Egg().Turn(0, 0, -24).Move(0, 0.066f, 0));
        Add("boiled_egg", () => BoiledEgg());
        Add("fish", () => Fish(Color.Parse("5FA3C4"), Color.Parse("F4EBD8"), Palette.Coral));
        Add("grilled_fish", () => GrilledFish());
        Add("bread", () => Bread());
        Add("field_soup", () => Soup());
        Add("pie", () => Pie());
        Add("cake", () => Cake());
        Add("cheese", () => Cheese());
    }

    /// <summary>
    /// The lambda gives a Model, so this reaches the inherited Add instead of calling itself.
    /// </summary>
    private void Add(string name, Func<Mesh> build) => Add(name, () => new Model(build()))
        .UpTo(1200).Far(from: 14, upTo: 470).GoneFrom(40).Shade(new Occlusion(0.15f, 0.5f));

    private static Mesh Egg() => Shapes.Lathe(14,
        [(0, -0.074f), (0.042f, -0.060f), (0.064f, -0.018f), (0.060f, 0.030f), (0.036f, 0.074f), (0, 0.092f)], crease: 90)
        .PaintUp(s_shell.Shaded(), Color.Parse("FFF6E6"), -0.07f, 0.08f).Coat(new Finish(Gloss: 0.2f, Translucency: 0.2f));

    /// <summary>In its cup, with the top taken off.</summary>
    private static Mesh BoiledEgg()
    {
        var cup = Shapes.Lathe(12, [(0, 0), (0.062f, 0), (0.058f, 0.012f), (0.022f, 0.030f), (0.024f, 0.046f), (0.064f, 0.072f),
            (0.074f, 0.110f), (0.064f, 0.110f), (0, 0.08f)], crease: 45)
            .PaintSoftly(Palette.Teal).Coat(Finish.Glazed);
        // The egg now spans 0.054 to 0.220, and the cut below is measured in these heights, not in
        // those of Egg.
        var egg = Egg().Move(0, 0.128f, 0);
        // Negative values are removed, here all above 0.176.
        egg.Cut(p => 0.176f - p.Y);
        // The egg is about 0.050 wide from its axis at the cut and this disc reaches 0.056, so it
        // hides the cut edge. The yolk's centre lies just under the disc's top at 0.183, which
        // leaves a dome showing.
        var white = Shapes.Lathe(12, [(0, 0.160f), (0.052f, 0.168f), (0.056f, 0.178f), (0.048f, 0.183f), (0, 0.183f)], crease: 50)
            .Paint(Color.White);
        return cup.Add(egg).Add(white).Add(Shapes.Ball(0.030f, 0.016f, 0.030f, 2).Move(0, 0.182f, 0).Paint(Palette.Gold)
            .Coat(new Finish(Gloss: 0.5f)));
    }

    /// <summary>
    /// Both the body mesh and the stickers for the eyes are taken from this field, so the eyes
    /// follow when the body changes. The fins have fixed positions and must be adjusted by hand.
    /// </summary>
    private static readonly Field s_fishBody = Field.Join(0.03f,
        Field.Egg(new(0, 0.092f, 0.035f), new(0.050f, 0.082f, 0.120f)),
        Field.Limb(new(0, 0.090f, -0.05f), new(0, 0.095f, -0.145f), 0.048f, 0.018f));

    /// <summary>Looks surprised. Its nose points forward.</summary>
    private static Mesh Fish(Color back, Color belly, Color fins)
    {
        // Pure belly colour up to a height of 0.055, pure back colour from 0.10, and a soft change
        // between them.
        var fish = s_fishBody.ToMesh(0.014f, 240).Paint(v => Color.Lerp(belly, back, Vectors.SmoothStep(0.055f, 0.10f, v.Position.Y)));
        // Fins are drawn from the side, with x along the body; the turn by -90 makes that x the
        // fish's z, so -0.225 is the end of the tail.
        fish.Add(Shapes.Board(Outline.Of((-0.14f, 0.095f), (-0.225f, 0.170f), (-0.205f, 0.095f), (-0.225f, 0.028f))
            .Rounded(0.012f, 1), 0.020f, 0.006f).Turn(0, -90, 0).Paint(fins));
        fish.Add(Shapes.Board(Outline.Of((0.07f, 0.160f), (-0.01f, 0.215f), (-0.06f, 0.145f)).Rounded(0.012f, 1), 0.020f, 0.006f)
            .Turn(0, -90, 0).Paint(fins));
        foreach (var side in new[] { -1, 1 })
        {
            var skin = new Sticker(s_fishBody, new(0.3f * side, 0.1f, 0), new(side, 0, 0));
            var x = -0.108f * side;   // a sheet beside the fish runs along its body
            fish.Add(skin.Dot(x, 0.012f, 0.020f, 0.022f, 0.003f, Color.White))
                .Add(skin.Dot(x * 1.05f, 0.012f, 0.012f, 0.014f, 0.005f, Palette.Ink, Finish.Eye));
            fish.Add(Shapes.Ball(0.008f, 0.022f, 0.030f, 1).Turn(28, 24 * side, 0).Move(0.052f * side, 0.070f, 0.025f).Paint(fins));
        }

        // Scaling comes last, so the numbers above are for the smaller fish, while GrilledFish
        // works on the enlarged one.
        return fish.Coat(new Finish(Gloss: 0.3f)).Scale(1.15f);
    }

    /// <summary>On a plate with a slice of lemon.</summary>
    private static Mesh GrilledFish()
    {
        var fish = Fish(Color.Parse("B9703B"), Color.Parse("E9B36C"), Color.Parse("94552F"));
        // Grill marks slant because height counts as well as z: the three bands run from -0.030 to
        // -0.012, 0.020 to 0.038 and 0.070 to 0.088. The front of the head gets 9, which is in
        // none of them. This has to happen before the fish is laid on its side.
        for (var i = 0; i < 3; i++)
            fish.PaintBand(p => p.Z < 0.13f ? p.Z + 0.35f * p.Y : 9, -0.03f + i * 0.05f, -0.012f + i * 0.05f, Color.Parse("6E3E28"));
        // Only the fish is reduced, as it is not yet joined to the plate and the lemon.
        return Plate(0.24f).Add(fish.Reduce(520).Turn(0, 0, 84).Turn(0, 64, 0).Move(0.05f, 0.082f, -0.05f))
            .Add(Shapes.Lathe(10, [(0, 0), (0.036f, 0), (0.036f, 0.012f), (0, 0.012f)], crease: 40).Turn(0, 0, 20)
            .Move(-0.02f, 0.03f, 0.125f).Paint(Palette.Gold));
    }

    /// <summary>
    /// The radius scales the width but not the heights, so the middle is at 0.014 for any size, and
    /// Cake relies on that. Blue begins at 88 % of the radius: at 0.211 for a plate of 0.24.
    /// </summary>
    private static Mesh Plate(float radius) =>
        Shapes.Lathe(18, [(0, 0), (radius * 0.6f, 0), (radius, 0.022f), (radius * 0.97f, 0.030f), (radius * 0.62f, 0.014f), (0, 0.014f)],
            crease: 50)
        .Paint(Palette.WhitePaint).PaintWhere(p => radius * 0.88f - p.Flat().Length(), Palette.Blue).Coat(Finish.Glazed);

    private static Mesh Bread()
    {
        // The two eggs reach down to 0.07 - 0.085 = -0.015; keeping only what is above 0 gives the
        // loaf a flat base.
        var loaf = Field.Join(0.06f, Field.Egg(new(-0.055f, 0.07f, 0), new(0.105f, 0.085f, 0.082f)),
            Field.Egg(new(0.055f, 0.07f, 0), new(0.105f, 0.085f, 0.082f)))
            .Within(0.02f, Field.Above(0)).ToMesh(0.018f, 260).PaintUp(s_crust.Shaded(), Color.Parse("F2B56B"), 0, 0.15f);
        // Each cut is a slanted ellipse, 0.017 by 0.058 in half-axes, around x = -0.082, 0 or
        // 0.082. The ellipse ignores height, so without the test for 0.105 it would mark the
        // underside as well.
        for (var i = 0; i < 3; i++)
            loaf.PaintWhere(p => p.Y < 0.105f ? 1 : new Vector2((p.X + 0.35f * p.Z - (i - 1) * 0.082f) / 0.017f, p.Z / 0.058f)
                .Length() - 1, Color.Parse("FBE2B0"));
        return loaf.Turn(0, 18, 0);
    }

    private static Mesh Soup()
    {
        // The profile closes at a height of 0.088, which is the surface of the soup: there is no
        // hollow below it.
        var bowl = Shapes.Lathe(16, [(0, 0), (0.07f, 0), (0.074f, 0.014f), (0.125f, 0.060f), (0.142f, 0.108f), (0.128f, 0.110f),
            (0.112f, 0.088f), (0, 0.088f)], crease: 45)
            .PaintUp(Palette.Wood, Palette.WoodLight, 0, 0.1f);
        // Both limits leave half a millimetre around the profile point (0.112, 0.088), so that the
        // edge of the soup is coloured too.
        bowl.PaintWhere(p => MathF.Max(p.Flat().Length() - 0.1125f, 0.0875f - p.Y), Color.Parse("F0A552"));
        // Centred at 0.091 and 0.015 high to each side, the pieces rise to 0.106 and stay below
        // the rim at 0.110.
        foreach (var (x, z, color) in new[] { (-0.05f, 0.02f, Palette.Coral), (0.035f, 0.045f, Color.Parse("8CC566")),
            (0.01f, -0.05f, Palette.Orange), (0.07f, -0.01f, Palette.Cream), (-0.02f, 0.075f, Color.Parse("8CC566")) })
            bowl.Add(Shapes.Ball(0.024f, 0.015f, 0.024f, 2).Move(x, 0.091f, z).Paint(color));
        var spoon = Shapes.Tube(6, [(new(0.03f, 0.095f, -0.02f), 0.010f), (new(0.17f, 0.175f, -0.06f), 0.011f)]).Paint(Palette.WoodDark);
        return bowl.Add(spoon);
    }

    private static Mesh Pie()
    {
        // Rows count the profile points from 0, so 3 and 4 are the rim; a point inserted before
        // them shifts the waves. Twelve waves on 24 sides put a crest and a trough on alternate
        // sides, so the two numbers belong together.
        var pie = Shapes.Lathe(24, [(0, 0), (0.105f, 0), (0.145f, 0.055f), (0.152f, 0.070f), (0.135f, 0.082f), (0.10f, 0.078f),
            (0, 0.092f)],
            (angle, row) => row is 3 or 4 ? 1 + 0.05f * MathF.Cos(angle * 12) : 1, crease: 60)
            .PaintUp(s_crust, Color.Parse("F4C07C"), 0, 0.09f);
        // Strips in one direction lie 4 mm higher than those in the other, so their tops do not
        // share a plane where they cross.
        for (var i = -1; i <= 1; i++)
            pie.Add(Shapes.Box(0.026f, 0.014f, 0.22f, 0.004f).Move(i * 0.065f, 0.090f, 0).Paint(Color.Parse("FBD79A")))
                .Add(Shapes.Box(0.22f, 0.014f, 0.026f, 0.004f).Move(0, 0.094f, i * 0.065f).Paint(Color.Parse("FBD79A")));
        return pie;
    }

    private static Mesh Cake()
    {
        // The cake starts at 0.014, the middle of the plate, and is painted before it is added, so
        // the plate keeps its colours.
        var cake = Plate(0.17f).Add(Shapes.Lathe(18, [(0, 0.014f), (0.125f, 0.014f), (0.128f, 0.105f), (0.118f, 0.118f), (0, 0.118f)],
            crease: 45).Paint(Color.Parse("F2C27E")).PaintBand(p => p.Y, 0.050f, 0.066f, Palette.Coral));
        // The lower edge waves by 3 % of 0.130: crests at 0.134 stand out from the cake, troughs
        // at 0.126 vanish into it. Nine waves need the 18 sides.
        cake.Add(Shapes.Lathe(18, [(0, 0.098f), (0.130f, 0.090f), (0.136f, 0.100f), (0.126f, 0.126f), (0, 0.128f)],
            (angle, row) => row < 3 ? 1 + 0.03f * MathF.Cos(angle * 9) : 1, crease: 60).Paint(Palette.BlossomHigh));
        // Moved outwards first and turned afterwards, each berry travels around the axis of the
        // cake; the other order would pile them up in one place.
        for (var i = 0; i < 6; i++)
            cake.Add(Shapes.Ball(0.022f, 2).Move(0, 0.140f, 0.088f).Turn(0, i * 60, 0).Paint(Palette.Red));
        return cake;
    }

    private static Mesh Cheese()
    {
        var wedge = Outline.Of((-0.11f, -0.075f), (0.13f, -0.075f), (-0.11f, 0.085f)).Rounded(0.015f);
        // A board is centred on its thickness, so half of 0.11 lifts the wedge onto the ground.
        var cheese = Shapes.Board(wedge, 0.11f, 0.012f).Turn(90, 0, 0).Move(0, 0.055f, 0)
            .PaintUp(Palette.Mustard, Color.Parse("FFD97A"), 0, 0.11f);
        foreach (var (x, y, z, size) in new[] { (-0.02f, 0.065f, 0.075f, 0.022f), (0.05f, 0.035f, 0.075f, 0.016f),
            (-0.07f, 0.030f, 0.075f, 0.014f), (-0.05f, 0.11f, 0.02f, 0.020f), (0.02f, 0.11f, 0.045f, 0.014f) })
            cheese.Add(Shapes.Ball(size, 2).Scale(1, y > 0.1f ? 0.25f : 1, y > 0.1f ? 1 : 0.25f).Move(x, y, z)
                .Paint(Palette.Mustard.Toned(0.82f)));
        return cheese;
    }
}
