/*
 * Makes flowers, grasses, a fern and a sunflower out of thin blades, tubes and small lathed or
 * round blossoms. Each flower is registered twice, alone and as a clump of four, from the same
 * build function. Tulip and Star shape a blossom around the origin and pass it to OnStem, which
 * sets it on a stem with leaves. Apart from the sunflower, everything goes through AddGrass, which
 * turns shadows off and returns the design so that the caller can set its distances.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>Small plants that break up a lawn. They cast no shadow and are gone in the distance.</summary>
public sealed class Flowers : Family
{
    private static readonly Color s_stem = Color.Parse("6FA550");
    private static readonly Color s_stemHigh = Color.Parse("93C562");

    public Flowers()
    {
        AddFlower("tulip_red", "tulips_red", () => Tulip(Palette.Red));
        AddFlower("tulip_pink", "tulips_pink", () => Tulip(Color.Parse("E58BB4")));
        AddFlower("tulip_yellow", "tulips_yellow", () => Tulip(Palette.Gold));
        AddFlower("daisy", "daisies", () => Star(Palette.WhitePaint, Palette.Gold));
        AddFlower("cornflower", "cornflowers", () => Star(Color.Parse("8E9BE0"), Color.Parse("5A5FB0")));
        AddFlower("cosmos", "cosmoses", () => Star(Palette.Pink, Palette.Gold));
        AddGrass("tuft", () => Tuft(1, Color.Parse("84BB5F"), Color.Parse("BBDB80")), 45).GoneFrom(26);
        AddGrass("tall_grass", () => Tuft(2.1f, Color.Parse("6FAE58"), Color.Parse("C6DD84")), 70).GoneFrom(45);
        AddGrass("sand_grass", () => Tuft(1.7f, Color.Parse("A9A865"), Color.Parse("E4D797")), 70).GoneFrom(45);
        AddGrass("fern", Fern, 260).GoneFrom(45);
        // Bypasses AddGrass, so it gets a larger triangle limit and no CastsNoShadow.
        Add("sunflower", () => Sunflower()).UpTo(780).Far(from: 20, upTo: 300).GoneFrom(60).Shade(new Occlusion(0.3f, 0.5f));
    }

    private ModelDesign AddGrass(string name, Func<Mesh> build, int triangles) =>
        Add(name, () => new Model(build())).UpTo(triangles).CastsNoShadow().Shade(new Occlusion(0.1f, 0.3f));

    private void AddFlower(string one, string several, Func<Mesh> build)
    {
        AddGrass(one, build, 190).GoneFrom(45);
        // Clump takes the function, not a mesh: it calls it four times, so each flower is a mesh
        // of its own to scale and turn.
        AddGrass(several, () => Clump(build), 620).Far(from: 22, upTo: 240).GoneFrom(90);
    }

    /// <summary>Four of a kind, enough for a square metre.</summary>
    private static Mesh Clump(Func<Mesh> flower) => Mesh.Of(Enumerable.Range(0, 4).Select(i =>
        flower().Scale(Scatter.Between(1.15f, 1.5f, i)).Turn(8, 0, 0).Move(0, 0, 0.1f + 0.07f * i).Turn(0, i * 137.5f, 0)));

    /// <summary>A bowed stem with two leaves. The blossom sits on its top.</summary>
    private static Mesh OnStem(float height, Mesh blossom)
    {
        var stem = Shapes.Tube(4, [(Vector3.Zero, 0.010f), (new(0.010f, height, 0), 0.008f)], roundEnds: false);
        stem.Add(Blades.Bowed(height * 0.62f, 0.075f, 0.022f).Turn(0, 70, 0));
        // Half a turn from the first leaf, and left out from afar.
        if (!Detail.IsFar) stem.Add(Blades.Bowed(height * 0.50f, 0.075f, 0.022f).Turn(0, 250, 0));
        // The stem and its leaves are painted before the blossom joins, so the petals keep their
        // colours. The move puts the blossom's origin on the tip of the tube, and the coat and
        // sway then cover both.
        return stem.PaintUp(s_stem, s_stemHigh, 0, height * 0.7f).Add(blossom.Move(0.010f, height, 0))
            .Coat(Finish.Leaf).Sway(0, 0.5f, 0.7f);
    }

    private static Mesh Tulip(Color petals)
    {
        // From row 2 upwards the radius swells and shrinks by 16 percent three times around, which
        // makes three petals out of nine sides. The last row lies at 0.040, below the rim at
        // 0.070, so the cup is hollow.
        var cup = Shapes.Lathe(9, [(0, -0.022f), (0.032f, 0), (0.039f, 0.032f), (0.029f, 0.070f), (0, 0.040f)],
            (angle, row) => row >= 2 ? 1 + 0.16f * MathF.Cos(angle * 3) : 1, crease: 80);
        return OnStem(0.20f, cup.PaintSoftly(petals));
    }

    /// <summary>
    /// From afar the blossom is one five-sided disc in the petal colour; close by it is five flat
    /// balls around a middle.
    /// </summary>
    private static Mesh Star(Color petals, Color middle) => OnStem(0.19f, Detail.IsFar
        ? Shapes.Lathe(5, [(0, -0.012f), (0.062f, 0.006f), (0, 0.012f)]).Paint(petals).Turn(14, 30, 0)
        : Blades.Ring(5, 0.030f, _ => Shapes.Ball(0.023f, 0.010f, 0.030f, 1).Turn(-12, 0, 0)).Paint(petals)
            .Add(Shapes.Ball(0.019f, 0.014f, 0.019f, 1).Move(0, 0.010f, 0).Paint(middle)).Turn(14, 30, 0));

    /// <summary>Seven bowed blades.</summary>
    private static Mesh Tuft(float size, Color low, Color high)
    {
        // Blades 0 and 1 stand tall and steep in the centre; the other five are lower and reach
        // further out.
        var blades = Blades.Ring(7, 0.012f, i => i < 2
            ? Blades.Bowed(0.15f, 0.035f, 0.024f)
            : Blades.Bowed(Scatter.Between(0.095f, 0.125f, i), 0.085f, 0.024f));
        // Painted before scaling, so the range of 0 to 0.13 fits a tuft of any size.
        return blades.PaintUp(low, high, 0, 0.13f).Scale(size, size * 1.05f, size).Coat(Finish.Leaf).Sway(0, 0.6f);
    }

    private static Mesh Fern()
    {
        // Each frond climbs to 0.30, then droops to a tip at 0.17, and its fold lets both halves
        // hang.
        var fronds = Blades.Ring(7, 0.02f, i => Blades.Leaf(0.35f,
            (Vector3.Zero, 0.020f), (new(0, 0.20f, 0.10f), 0.075f), (new(0, 0.30f, 0.24f), 0.070f), (new(0, 0.27f, 0.38f), 0.045f),
            (new(0, 0.17f, 0.46f), 0)).Scale(Scatter.Between(0.8f, 1.05f, i)));
        // The range starts below the ground, so the feet of the fronds are not in the very darkest
        // colour.
        return fronds.PaintLeaves(LeafColors.Deep, -0.1f, 0.35f).Coat(Finish.Leaf).Sway(0, 0.8f);
    }

    private static Mesh Sunflower()
    {
        const float Height = 1.25f;
        var stem = Shapes.Tube(6, Curve.Through(3, (new(0, 0, 0), 0.028f), (new(0.03f, Height / 2, 0), 0.025f),
            (new(0, Height, 0.05f), 0.020f)));
        var plant = stem.PaintUp(s_stem.Shaded(), s_stem, 0, 0.8f);
        // Four leaves climb the stem from 0.26 to 0.86, each turned 100 degrees further than the
        // last.
        for (var i = 0; i < 4; i++)
            plant.Add(Blades.Leaf(0.3f, (Vector3.Zero, 0.02f), (new(0, 0.06f, 0.10f), 0.085f), (new(0, 0.03f, 0.20f), 0.070f),
                (new(0, -0.07f, 0.29f), 0))
                .Turn(0, i * 100 + 20, 0).Move(0.02f, 0.26f + 0.2f * i, 0)
                .Paint(i % 2 == 0 ? Color.Parse("68AA55") : Color.Parse("8CC566")));

        // Fewer petals are made wider by 0.50 / petals, so the ring stays closed: their widths add
        // up to 1.0 either way, against a circumference of 0.94 at radius 0.15.
        var petals = Detail.IsFar ? 6 : 13;
        var head = Blades.Ring(petals, 0.15f, i => Shapes.Ball(0.50f / petals, 0.018f, 0.078f, 1).Turn(-8, 0, 0)
            .Paint(i % 2 == 0 ? Color.Parse("FFC94A") : Color.Parse("FFDB74")));
        head.Add(Shapes.Lathe(12, [(0, -0.03f), (0.10f, -0.025f), (0.118f, 0.01f), (0.08f, 0.035f), (0, 0.045f)])
            .PaintSoftly(Color.Parse("7A4C36")));
        // The head is built lying flat and looking up. It is tipped while still at the origin,
        // then carried to the top of the stem.
        return plant.Add(head.Turn(64, 0, 0).Move(0, Height + 0.04f, 0.08f)).Coat(Finish.Leaf).Sway(0, 4);
    }
}
