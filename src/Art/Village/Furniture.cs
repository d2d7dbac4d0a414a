/*
 * Registers furniture under names and builds it from simple solids. The constructor hands a name,
 * a lambda and spots to the private Add, which wraps the mesh in a Model with shared settings; a
 * build method runs only when its lambda is called. Pieces stand on y = 0 with their front towards
 * +z. Mesh calls change the mesh and return it, so order counts: a part turns about its own middle
 * only if it is turned before it is moved, and paint reaches only what has been added by then.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>What one sits, eats and sleeps on, outdoors and at home. Seats have a spot called Seat.</summary>
public sealed class Furniture : Family
{
    public Furniture()
    {
        Add("bench", () => Bench(), new Spot("Seat", new(-0.30f, 0.43f, 0)), new Spot("Seat.2", new(0.30f, 0.43f, 0)));
        Add("chair", () => Chair(Palette.Teal), new Spot("Seat", new(0, 0.36f, 0.02f)));
        Add("stool", () => Stool(), new Spot("Seat", new(0, 0.36f, 0)));
        Add("table", () => Table());
        Add("garden_table", () => GardenTable());
        Add("picnic_blanket", () => Blanket(), new Spot("Seat", new(-0.35f, 0.02f, 0.1f)));
        Add("bed", () => Bed(Palette.Coral, Palette.Cream), new Spot("Pillow", new(0, 0.44f, -0.60f)));
        Add("sofa", () => Sofa(Palette.Violet), new Spot("Seat", new(-0.30f, 0.38f, 0.05f)), new Spot("Seat.2", new(0.30f, 0.38f, 0.05f)));
        Add("bed_blue", () => Bed(Palette.Blue, Palette.WhitePaint));
        Add("bed_green", () => Bed(Palette.Leaf, Palette.Cream));
        // The stretch acts on the finished bed along x alone, so legs and pillow widen too: the
        // head end grows from 1.04 to about 1.77, while length and height stay.
        Add("bed_double", () => Bed(Palette.Violet, Palette.Cream).Scale(1.7f, 1, 1));
        Add("sofa_teal", () => Sofa(Palette.Teal));
        Add("wardrobe", () => Wardrobe(Palette.Teal));
        Add("wardrobe_coral", () => Wardrobe(Palette.Coral));
        Add("dresser", () => Dresser());
        Add("bookshelf", () => Bookshelf());
        Add("rug", () => Rug()).CastsNoShadow();
        Add("flower_pot", () => FlowerPot());
        Add("floor_lamp", () => FloorLamp(), new Spot("Light", new(0, 1.28f, 0)));
    }

    /// <summary>
    /// The lambda yields a Model, not a Mesh, so the inner call goes to the inherited Add and not
    /// back to this one. DropHidden comes after build has joined the parts, when it can see what
    /// covers what. Spots are plain coordinates and don't follow a change in a build method, so
    /// adjust both together.
    /// </summary>
    private ModelDesign Add(string name, Func<Mesh> build, params Spot[] spots) =>
        Add(name, () => new Model(build().DropHidden()).With(spots))
        .UpTo(1300).Far(from: 20, upTo: 420).Shade(new Occlusion(0.4f, 0.5f));

    private static Mesh Bench()
    {
        var bench = new Mesh();
        for (var i = 0; i < 3; i++) bench.Add(Wood.Board(1.3f, 0.05f, 0.13f, i).Move(0, 0.40f, 0.15f - i * 0.15f));
        for (var i = 0; i < 2; i++) bench.Add(Wood.Board(1.3f, 0.13f, 0.045f, i + 4).Move(0, 0.60f + i * 0.17f, -0.22f - i * 0.03f));
        // One end only, at x = 0.52, kept apart from the boards until it is mirrored. Mirroring
        // the whole bench would double the boards, which already span both halves.
        var side = Wood.Beam(new(0.085f, 0.40f, 0.085f), new(0.52f, 0.20f, 0.14f), Palette.Wood, 0.015f);
        side.Add(Wood.Beam(new(0.085f, 0.87f, 0.085f), new(0.52f, 0.435f, -0.27f), Palette.Wood, 0.015f));
        side.Add(Wood.Beam(new(0.07f, 0.06f, 0.46f), new(0.52f, 0.36f, -0.04f), Palette.Wood, 0.012f));
        return bench.Add(side.WithMirror());
    }

    /// <summary>
    /// Builds the front and rear leg at +x, then mirrors both to -x. A beam is placed by its
    /// centre, so height / 2 puts the feet on y = 0: a chair leg of 0.33 is centred at 0.165.
    /// </summary>
    private static Mesh Legs(float x, float z, float height, float thickness, Color color) =>
        Wood.Beam(new(thickness, height, thickness), new(x, height / 2, z), color, 0.014f)
            .Add(Wood.Beam(new(thickness, height, thickness), new(x, height / 2, -z), color, 0.014f)).WithMirror();

    private static Mesh Chair(Color cushion)
    {
        var chair = Legs(0.17f, 0.16f, 0.33f, 0.06f, Palette.Wood);
        chair.Add(Wood.Beam(new(0.44f, 0.05f, 0.42f), new(0, 0.325f, 0), Palette.WoodLight, 0.015f));
        chair.Add(Shapes.Box(0.37f, 0.055f, 0.35f, 0.026f, 2).Move(0, 0.365f, 0.015f).Paint(cushion));
        chair.Add(Wood.Beam(new(0.055f, 0.52f, 0.055f), new(0.175f, 0.58f, -0.18f), Palette.Wood, 0.014f).WithMirror());
        return chair.Add(Shapes.Board(Wood.Arch(0.40f, 0.30f), 0.045f, 0.014f).Move(0, 0.56f, -0.18f).Paint(Palette.WoodLight));
    }

    private static Mesh Stool()
    {
        var leg = Shapes.Tube(6, [(new(0.145f, 0, 0.145f), 0.032f), (new(0.09f, 0.31f, 0.09f), 0.034f)], roundEnds: false)
            .Paint(Palette.Wood);
        // Points are radius and height, spun around the y axis. Starting and ending at radius 0
        // closes the underside and the top, which lies at the height of the Seat spot.
        var seat = Shapes.Lathe(14, [(0, 0.29f), (0.17f, 0.29f), (0.19f, 0.31f), (0.19f, 0.345f), (0.17f, 0.36f), (0, 0.36f)], crease: 40)
            .Paint(Palette.WoodLight);
        // Each leg is a copy of its own, so the turns of 0, 120 and 240 degrees don't add up.
        return seat.Add(Mesh.Of(Enumerable.Range(0, 3).Select(i => leg.Copy().Turn(0, i * 120, 0))));
    }

    private static Mesh Table()
    {
        var table = Legs(0.52f, 0.28f, 0.52f, 0.09f, Palette.Wood);
        // Boards 0.19 deep at steps of 0.20 leave gaps of 0.01. z runs from -0.30 to 0.30, so
        // another number of boards needs a new start to stay centred.
        for (var i = 0; i < 4; i++) table.Add(Wood.Board(1.32f, 0.055f, 0.19f, i + 8).Move(0, 0.545f, -0.30f + i * 0.20f));
        return table.Add(Wood.Beam(new(1.0f, 0.07f, 0.05f), new(0, 0.48f, 0.28f), Palette.Wood, 0)
            .Add(Wood.Beam(new(1.0f, 0.07f, 0.05f), new(0, 0.48f, -0.28f), Palette.Wood, 0)));
    }

    /// <summary>Round, below a striped parasol.</summary>
    private static Mesh GardenTable()
    {
        var table = Shapes.Lathe(18, [(0, 0.50f), (0.52f, 0.50f), (0.55f, 0.52f), (0.55f, 0.55f), (0.53f, 0.57f), (0, 0.57f)], crease: 40)
            .Paint(Palette.WhitePaint);
        table.Add(Shapes.Lathe(10, [(0, 0), (0.27f, 0), (0.25f, 0.05f), (0.06f, 0.10f), (0.05f, 0.5f), (0, 0.5f)], crease: 40)
            .Paint(Palette.StoneDark));
        table.Add(Shapes.Tube(6, [(new(0, 0.5f, 0), 0.030f), (new(0, 2.05f, 0), 0.028f)]).Paint(Palette.WoodLight));
        return table.Add(Awnings.Round(0.98f, 0.42f, 8, Palette.Coral, Palette.WhitePaint).Move(0, 1.62f, 0))
            .Add(Shapes.Ball(0.05f, 2).Move(0, 2.08f, 0).Paint(Palette.Gold));
    }

    /// <summary>Checked cloth with a basket on it.</summary>
    private static Mesh Blanket()
    {
        var cloth = Shapes.Box(1.5f, 0.024f, 1.1f, 0.010f).Move(0, 0.012f, 0).Paint(Palette.WhitePaint);
        // These bands run along z. The stronger ones across them are painted later and win where
        // both cross; in the far version they are left out and plain stripes remain.
        foreach (var x in new[] { -0.5f, 0, 0.5f }) cloth.PaintBand(p => p.X, x - 0.11f, x + 0.11f, Palette.Coral.Lighter(0.25f));
        if (!Detail.IsFar)
            foreach (var z in new[] { -0.33f, 0.02f, 0.37f }) cloth.PaintBand(p => p.Z, z - 0.08f, z + 0.08f, Palette.Coral);
        var basket = Shapes.Box(0.36f, 0.20f, 0.25f, 0.035f).Move(0, 0.125f, 0).Paint(Color.Parse("D9A866"))
            .PaintBand(p => p.Y, 0.10f, 0.135f, Color.Parse("B98347"));
        basket.Add(Shapes.Box(0.38f, 0.04f, 0.27f, 0.015f).Move(0, 0.235f, 0).Paint(Color.Parse("C48F50")));
        basket.Add(Shapes.Tube(5, Curve.Through(4, (new(-0.15f, 0.22f, 0), 0.014f), (new(-0.10f, 0.36f, 0), 0.014f),
            (new(0.10f, 0.36f, 0), 0.014f), (new(0.15f, 0.22f, 0), 0.014f))).Paint(Color.Parse("B98347")));
        // The basket was built around the origin, so it turns about its own middle. Moved first,
        // it would swing around the middle of the cloth.
        return cloth.Add(basket.Turn(0, 20, 0).Move(0.42f, 0.02f, -0.20f));
    }

    /// <summary>The head end is at the back (-z).</summary>
    private static Mesh Bed(Color blanket, Color linen)
    {
        var bed = Legs(0.42f, 0.84f, 0.24f, 0.10f, Palette.Wood);
        bed.Add(Wood.Beam(new(0.98f, 0.14f, 1.78f), new(0, 0.22f, 0), Palette.Wood, 0.02f));
        bed.Add(Shapes.Box(0.90f, 0.15f, 1.66f, 0.05f, 2).Move(0, 0.34f, 0).Paint(linen));
        // Wider than the mattress, 0.97 to 0.90, and 0.02 longer at the foot, so it hangs over the
        // edges. Its upper edge at z = -0.25 is hidden by the linen fold added next, which spans
        // -0.355 to -0.185.
        bed.Add(Shapes.Box(0.97f, 0.17f, 1.10f, 0.055f, 2).Move(0, 0.35f, 0.30f).PaintSoftly(blanket));
        bed.Add(Shapes.Box(0.98f, 0.18f, 0.17f, 0.055f, 2).Move(0, 0.355f, -0.27f).Paint(linen));
        bed.Add(Shapes.Box(0.58f, 0.14f, 0.34f, 0.065f, 3).Turn(-10, 0, 0).Move(0, 0.46f, -0.62f).Paint(Palette.WhitePaint));
        bed.Add(Shapes.Board(Wood.Arch(1.04f, 0.92f), 0.08f, 0.02f).Move(0, 0, -0.90f).Paint(Palette.WoodLight));
        return bed.Add(Wood.Beam(new(1.04f, 0.40f, 0.08f), new(0, 0.20f, 0.90f), Palette.WoodLight, 0.03f));
    }

    private static Mesh Sofa(Color cloth)
    {
        var sofa = Legs(0.56f, 0.20f, 0.10f, 0.07f, Palette.WoodDark);
        sofa.Add(Shapes.Box(1.34f, 0.22f, 0.62f, 0.05f, 2).Move(0, 0.19f, 0).Paint(cloth.Toned(0.9f)));
        sofa.Add(Shapes.Box(1.34f, 0.52f, 0.20f, 0.08f, 2).Turn(-6, 0, 0).Move(0, 0.46f, -0.24f).PaintSoftly(cloth));
        // Spans x from 0.01 to 0.51, so the mirrored pair has a seam of 0.02 and meets the
        // armrests, which begin at 0.60 - 0.09 = 0.51.
        sofa.Add(Shapes.Box(0.50f, 0.13f, 0.46f, 0.05f, 2).Move(0.26f, 0.34f, 0.06f).Paint(cloth.Lighter(0.18f)).WithMirror());
        sofa.Add(Shapes.Box(0.18f, 0.34f, 0.60f, 0.075f, 2).Move(0.60f, 0.34f, 0.01f).Paint(cloth).WithMirror());
        return sofa.Add(Shapes.Box(0.28f, 0.26f, 0.11f, 0.05f, 2).Turn(-18, 0, 12).Move(-0.36f, 0.52f, -0.06f).Paint(Palette.Mustard));
    }

    private static Mesh Wardrobe(Color doors)
    {
        var wardrobe = Wood.Beam(new(1.04f, 1.72f, 0.52f), new(0, 0.93f, 0), Palette.WoodLight, 0.03f);
        wardrobe.Add(Legs(0.44f, 0.18f, 0.09f, 0.10f, Palette.WoodDark))
            .Add(Wood.Beam(new(1.14f, 0.09f, 0.60f), new(0, 1.82f, 0), Palette.Wood, 0.025f));
        // The door is made at the origin, and panel and knob join it before the move so that they
        // travel and mirror with it. The knob ends up at 0.245 - 0.17 = 0.075, near the middle on
        // both doors.
        var door = Wood.Panel(Wood.Arch(0.46f, 1.56f), 0.04f, 0.014f, doors)
            .Add(Wood.Panel(Wood.Arch(0.32f, 1.36f), 0.02f, 0.008f, doors.Lighter(0.2f)).Move(0, 0.09f, 0.025f));
        door.Add(Shapes.Ball(0.028f, 2).Move(-0.17f, 0.76f, 0.045f).Paint(Palette.Gold).Coat(Finish.Metal));
        return wardrobe.Add(door.Move(0.245f, 0.15f, 0.27f).WithMirror());
    }

    private static Mesh Dresser()
    {
        var dresser = Wood.Beam(new(0.9f, 0.72f, 0.46f), new(0, 0.45f, 0), Palette.WoodLight, 0.025f);
        dresser.Add(Legs(0.37f, 0.16f, 0.1f, 0.08f, Palette.WoodDark))
            .Add(Wood.Beam(new(0.98f, 0.06f, 0.53f), new(0, 0.83f, 0), Palette.Wood));
        for (var i = 0; i < 3; i++)
        {
            dresser.Add(Wood.Beam(new(0.76f, 0.18f, 0.04f), new(0, 0.23f + i * 0.22f, 0.235f), Palette.RoofBlue, 0.012f));
            dresser.Add(Shapes.Ball(0.028f, 1).Move(0, 0.23f + i * 0.22f, 0.27f).Paint(Palette.Gold).Coat(Finish.Metal));
        }
        return dresser;
    }

    private static Mesh Bookshelf()
    {
        var shelf = Wood.Beam(new(1.0f, 1.52f, 0.04f), new(0, 0.76f, -0.14f), Palette.WoodDark, 0);
        shelf.Add(Wood.Beam(new(0.06f, 1.56f, 0.34f), new(0.50f, 0.78f, 0), Palette.Wood, 0.015f).WithMirror());
        // The board tops lie at 0.085 plus 0.49 per row, which is where the books below are set,
        // so both places must use the same step. Between boards 0.44 is free, and the tallest book
        // takes 0.36.
        for (var i = 0; i < 4; i++) shelf.Add(Wood.Beam(new(0.98f, 0.05f, 0.32f), new(0, 0.06f + i * 0.49f, 0), Palette.Wood, 0.012f));

        Color[] covers = [Palette.Coral, Palette.Teal, Palette.Mustard, Palette.Cream, Palette.Violet, Palette.Blue];
        for (var row = 0; row < 3; row++)
            for (var i = 0; i < 8; i++)
            {
                var height = Scatter.Between(0.26f, 0.36f, i, row);
                // Leaves a gap at book 7, 5 and 3 of the rows. Scatter is given the indexes, not a
                // running count, so skipping one leaves the others as they are.
                if (i == 7 - row * 2) continue;
                // The index fits only while Scatter.At stays from 0 to below 1: 0.5 picks cover 3,
                // Cream. The factor 6 has to match the number of covers.
                shelf.Add(Wood.Beam(new(0.092f, height, 0.22f), new(-0.38f + i * 0.108f, 0.085f + row * 0.49f + height / 2, 0.02f),
                    covers[(int)(Scatter.At(i, row, 3) * 6)], 0.01f));
            }

        return shelf;
    }

    private static Mesh Rug()
    {
        var rug = Shapes.Lathe(44, [(0, 0), (0.92f, 0), (0.92f, 0.012f), (0.90f, 0.022f), (0, 0.024f)], crease: 40).Paint(Palette.Teal);
        // Paints where the value is below 0, largest circle first. At radius 0.5 the tests give
        // -0.26, -0.12 and 0.24, so coral remains; in reverse order cream would cover the inner
        // rings.
        return rug.PaintWhere(p => p.Flat().Length() - 0.76f, Palette.Cream).PaintWhere(p => p.Flat().Length() - 0.62f, Palette.Coral)
            .PaintWhere(p => p.Flat().Length() - 0.26f, Palette.Mustard);
    }

    public static Mesh FlowerPot()
    {
        var pot = Shapes.Lathe(12, [(0, 0), (0.13f, 0), (0.165f, 0.20f), (0.185f, 0.20f), (0.185f, 0.26f), (0.15f, 0.26f), (0.15f, 0.22f),
            (0, 0.22f)], crease: 40).PaintSoftly(Color.Parse("D98A66"));
        var leaves = Mesh.Of(new[] { (-0.08f, 0.34f, 0.02f), (0.09f, 0.33f, 0.05f), (0, 0.42f, -0.04f) }.Select(p => Shapes.Ball(0.13f, 2)
            .Move(p.Item1, p.Item2, p.Item3)));
        // The leaf balls reach from 0.20 to 0.55, just the range of the gradient. They are painted
        // and coated before they join the pot, so the pot keeps its own colour.
        pot.Add(leaves.PaintUp(Palette.LeafLow, Palette.LeafHigh, 0.2f, 0.55f).Coat(Finish.Leaf));
        foreach (var (x, y, z) in new[] { (-0.12f, 0.44f, 0.08f), (0.03f, 0.52f, 0.05f), (0.15f, 0.42f, 0.12f), (0.02f, 0.40f, 0.14f) })
            pot.Add(Shapes.Ball(0.045f, 1).Move(x, y, z).Paint(Palette.Pink));
        return pot;
    }

    private static Mesh FloorLamp()
    {
        var lamp = Shapes.Lathe(12, [(0, 0), (0.18f, 0), (0.17f, 0.035f), (0.04f, 0.06f), (0, 0.06f)], crease: 40).Paint(Palette.WoodDark);
        lamp.Add(Shapes.Tube(6, [(new(0, 0.04f, 0), 0.026f), (new(0, 1.2f, 0), 0.024f)]).Paint(Palette.WoodDark));
        // Only the shade glows, as it gets its finish before it joins the lamp. It spans 1.12 to
        // 1.44, with the Light spot in the middle at 1.28.
        return lamp.Add(Shapes.Lathe(14, [(0, 1.12f), (0.24f, 1.12f), (0.15f, 1.44f), (0, 1.44f)], crease: 40)
            .PaintUp(Palette.LanternGlass, Palette.Cream, 1.1f, 1.4f).Coat(new Finish(Glow: 0.7f)));
    }
}
