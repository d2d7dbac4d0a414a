/*
 * Registers and builds what stands in field and garden, from a straw doll to a fountain. Most
 * pieces are single meshes that pass through the private Add; the trough makes its own Model
 * because it has two named parts. Builders paint by position, so many steps depend on where the
 * mesh is at that moment: bands and bends are applied while a part is still upright or at the
 * origin, and turns and moves follow.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>Helpers in field and garden.</summary>
public sealed class Garden : Family
{
    private static readonly Color s_straw = Color.Parse("F0CB74");

    public Garden()
    {
        Add("straw_doll", () => StrawDoll());
        Add("sprinkler", () => Sprinkler(), new Spot("Water", new(0, 0.42f, 0)));
        Add("beehive", () => Beehive());
        Add("wheelbarrow", () => Wheelbarrow());
        Add("hay_bale", () => HayBale());
        // Trough returns a Model, so this binds to the inherited Add and passes by the private
        // one. The settings are therefore repeated here, and a change to them must be made in both
        // places.
        Add("trough", Trough).UpTo(1550).Far(from: 20, upTo: 600).Shade(new Occlusion(0.35f, 0.5f));
        Add("coop", () => Coop(), new Spot("Entrance", new(0, 0, 0.95f)));
        Add("fountain", () => Fountain(), new Spot("Spray", new(0, 1.05f, 0)));
    }

    private void Add(string name, Func<Mesh> build, params Spot[] spots) => Add(name, () => new Model(build().DropHidden()).With(spots))
        .UpTo(1550).Far(from: 20, upTo: 600).Shade(new Occlusion(0.35f, 0.5f));

    /// <summary>Gregory: a shirt on a cross of wood, a sack for a head, and somebody's old hat.</summary>
    private static Mesh StrawDoll()
    {
        var doll = Shapes.Tube(6, [(new(0, 0, 0), 0.042f), (new(0, 0.90f, 0), 0.040f)]).Paint(Palette.WoodDark);
        doll.Add(Shapes.Tube(6, [(new(-0.52f, 0.83f, 0), 0.030f), (new(0.52f, 0.83f, 0), 0.030f)]).Paint(Palette.WoodDark));
        var shirt = Shapes.Lathe(12, [(0.10f, 0.44f), (0.20f, 0.43f), (0.165f, 0.66f), (0.125f, 0.86f), (0.06f, 0.92f), (0, 0.92f)], crease
            : 60);
        shirt.Add(Shapes.Tube(8, [(new(0.05f, 0.83f, 0), 0.085f), (new(0.40f, 0.82f, 0), 0.078f)], roundEnds: false).WithMirror());
        // Painted once the sleeves are on, so they turn blue as well. The belt stays on the body,
        // because the sleeves hang no lower than about 0.74.
        shirt.Paint(Palette.Blue).PaintBand(p => p.Y, 0.52f, 0.57f, Palette.Cream);
        doll.Add(shirt.Scale(1, 1, 0.8f)).Add(Wood.Beam(new(0.13f, 0.12f, 0.03f), new(0.06f, 0.68f, 0.125f), Palette.Coral, 0.008f));
        // Four stalks fan out from each cuff. Subtracting 1.5 centres them: i from 0 to 3 gives z
        // from -0.045 to 0.045.
        foreach (var side in new[] { -1, 1 })
            for (var i = 0; i < 4; i++)
                doll.Add(Shapes.Tube(3, [(new(0.40f * side, 0.82f, 0), 0.018f),
                    (new(0.53f * side, 0.76f + 0.045f * i, 0.03f * (i - 1.5f)), 0.010f)], roundEnds: false).Paint(s_straw));

        var head = Shapes.Ball(0.175f, 0.165f, 0.16f, 3).Move(0, 1.06f, 0).PaintSoftly(Color.Parse("EBD3A6"));
        // The features are set on the skin by hand: at an eye's x and y the head's surface lies at
        // z = 0.149, and the eye is centred at 0.150, so about half of it shows. Resizing or
        // moving the head means placing them anew.
        foreach (var side in new[] { -1, 1 })
            head.Add(Shapes.Ball(0.020f, 0.024f, 0.010f, 2).Move(0.062f * side, 1.075f, 0.150f).Paint(Palette.Ink))
                .Add(Shapes.Ball(0.026f, 0.016f, 0.008f, 2).Move(0.098f * side, 1.03f, 0.132f).Paint(Palette.Coral));
        head.Add(Shapes.Tube(4, [(new(-0.045f, 1.015f, 0.152f), 0.007f), (new(0, 0.998f, 0.158f), 0.007f),
            (new(0.045f, 1.015f, 0.152f), 0.007f)], roundEnds: false).Paint(Palette.Ink));
        // The ribbon is a band by height, limited to the crown: points 0.2 or more from the axis
        // return 0, which lies outside 1.19 to 1.225. It is painted before the hat is tilted, so
        // that it tilts along.
        var hat = Shapes.Lathe(16, [(0.14f, 1.155f), (0.32f, 1.135f), (0.335f, 1.15f), (0.18f, 1.18f), (0.155f, 1.28f), (0.07f, 1.34f),
            (0, 1.345f)], crease: 60)
            .Paint(s_straw).PaintBand(p => p.Flat().Length() < 0.2f ? p.Y : 0, 1.19f, 1.225f, Palette.Red);
        // Tilts about a point at brim height. A turn about the origin, down at the feet, would
        // carry the hat off the head.
        return doll.Add(head).Add(hat.TurnAbout(new(0, 1.15f, 0), -6, 0, -7));
    }

    private static Mesh Sprinkler()
    {
        var copper = Color.Parse("D9824E");
        var sprinkler = Shapes.Lathe(10, [(0, 0), (0.15f, 0), (0.14f, 0.045f), (0.05f, 0.07f), (0, 0.07f)], crease: 40).Paint(Palette.Iron);
        sprinkler.Add(Shapes.Tube(7, [(new(0, 0.05f, 0), 0.030f), (new(0, 0.33f, 0), 0.026f)]).Paint(copper))
            .Add(Shapes.Ball(0.055f, 2).Move(0, 0.35f, 0).Paint(Palette.Teal));
        for (var i = 0; i < 3; i++)
        {
            var arm = Shapes.Tube(6, [(new(0, 0.35f, 0), 0.020f), (new(0, 0.37f, 0.13f), 0.018f), (new(0.03f, 0.42f, 0.17f), 0.022f)]);
            sprinkler.Add(arm.Turn(0, i * 120, 0).Paint(copper));
        }

        return sprinkler.Coat(Finish.Metal);
    }

    private static Mesh Beehive()
    {
        var hive = Wood.Beam(new(0.52f, 0.07f, 0.46f), new(0, 0.24f, 0), Palette.Wood);
        foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, -1), (1, 1) })
            hive.Add(Wood.Beam(new(0.07f, 0.22f, 0.07f), new(x * 0.19f, 0.11f, z * 0.16f), Palette.WoodDark, 0.014f));
        for (var i = 0; i < 5; i++)
        {
            // The rings shrink like a dome: 0.225 at i = 0, about 0.144 at i = 4. The divisor must
            // be a float, or i * i / 27 would be 0 for all five, and larger than the highest i *
            // i, or the root fails. Rings 0.095 high are stacked 0.090 apart, so they overlap a
            // little.
            var radius = 0.225f * MathF.Sqrt(1 - i * i / 27f);
            hive.Add(Shapes.Lathe(14, [(0, 0), (radius * 0.92f, 0), (radius, 0.03f), (radius, 0.065f), (radius * 0.90f, 0.095f),
                (0, 0.095f)], crease: 70)
                .Move(0, 0.275f + i * 0.090f, 0).Paint(i % 2 == 0 ? s_straw : Color.Parse("DDAE58")));
        }

        hive.Add(Shapes.Ball(0.062f, 0.062f, 0.03f, 2).Move(0, 0.36f, 0.215f).Paint(Palette.Ink));
        foreach (var (x, y, z) in new[] { (0.27f, 0.52f, 0.16f), (-0.22f, 0.68f, 0.18f) })
            hive.Add(Shapes.Ball(0.026f, 0.022f, 0.034f, 1).Move(x, y, z).Paint(Palette.Gold))
                .Add(Shapes.Ball(0.026f, 0.008f, 0.016f, 1).Move(x, y + 0.026f, z).Paint(Color.White));
        return hive;
    }

    private static Mesh Wheelbarrow()
    {
        // The bend has to come before the move, as it reads y from the middle of the box. There y
        // runs from -0.14 to 0.14, so the width is scaled by about 0.90 at the bottom and 1.10 at
        // the top.
        var tub = Shapes.Box(0.52f, 0.28f, 0.72f, 0.05f).Bend(p => new(p.X * (1 + 0.7f * p.Y), p.Y, p.Z * (1 + 0.6f * p.Y)))
            .Move(0, 0.42f, 0).PaintSoftly(Palette.Teal);
        // The greatest of the three values is below 0 only if all are: above 0.555, within 0.24 in
        // x and within 0.34 in z. At (0.1, 0.56, 0) it is -0.005, so soil; the rim outside stays
        // teal.
        tub.PaintWhere(p => MathF.Max(0.555f - p.Y, MathF.Max(MathF.Abs(p.X) - 0.24f, MathF.Abs(p.Z) - 0.34f)), Palette.Soil);
        // Spun around y, then turned by 90 so that the axle lies along x. Radius and height are
        // both 0.165, which lets the wheel touch the ground.
        tub.Add(Shapes.Lathe(14, [(0, -0.035f), (0.15f, -0.035f), (0.165f, 0), (0.15f, 0.035f), (0, 0.035f)], crease: 40).Turn(0, 0, 90)
            .Move(0, 0.165f, 0.46f).Paint(Palette.Iron));
        tub.Add(Shapes.Ball(0.05f, 0.05f, 0.05f, 2).Move(0, 0.165f, 0.46f).Paint(Palette.Gold));
        var shaft = Shapes.Tube(6, [(new(0.07f, 0.17f, 0.48f), 0.024f), (new(0.20f, 0.30f, -0.10f), 0.026f),
            (new(0.27f, 0.50f, -0.82f), 0.028f)]).Paint(Palette.Wood);
        shaft.Add(Shapes.Tube(6, [(new(0.21f, 0.30f, -0.20f), 0.024f), (new(0.24f, 0, -0.30f), 0.024f)]).Paint(Palette.Wood));
        return tub.Add(shaft.WithMirror());
    }

    private static Mesh HayBale()
    {
        var bale = Shapes.Lathe(16, [(0, -0.36f), (0.34f, -0.36f), (0.38f, -0.32f), (0.38f, 0.32f), (0.34f, 0.36f), (0, 0.36f)], crease
            : 40).Paint(s_straw);
        // Draws a ring on both flat ends; elsewhere the 9 lies outside the band. This and the two
        // cords below rely on the bale still standing along y.
        bale.PaintBand(p => MathF.Abs(p.Y) > 0.35f ? p.Flat().Length() : 9, 0.13f, 0.18f, Color.Parse("D2A24E"));
        foreach (var y in new[] { -0.18f, 0.12f }) bale.PaintBand(p => p.Y, y, y + 0.05f, Palette.Red.Lighter(0.2f));
        // The tint needs the final position, since it goes by height above the ground: y = 0.35
        // gives 0.95, with darker straw below and lighter above.
        return bale.Turn(0, 0, 90).Move(0, 0.365f, 0).Tint(v => Vectors.Lerp(0.86f, 1.04f, v.Position.Y / 0.7f));
    }

    private static Model Trough()
    {
        var trough = Wood.Beam(new(1.16f, 0.22f, 0.36f), new(0, 0.24f, 0), Palette.WoodDark, 0.02f);
        foreach (var side in new[] { -1, 1 })
        {
            trough.Add(Wood.Board(1.30f, 0.26f, 0.06f, side + 2).Move(0, 0.27f, side * 0.20f))
                .Add(Wood.Board(0.07f, 0.28f, 0.46f, side + 5).Move(side * 0.60f, 0.27f, 0));
            trough.Add(Wood.Beam(new(0.10f, 0.15f, 0.44f), new(side * 0.42f, 0.075f, 0), Palette.Wood));
        }

        // Kept as a part of its own, apart from the body. DropHidden runs on the body alone, so
        // what only the fodder covers is not dropped.
        var fodder = new Mesh();
        for (var heap = -1; heap <= 1; heap++)
            fodder.Add(Shapes.Ball(0.23f, Scatter.Between(0.09f, 0.13f, heap + 1), 0.165f, 2).Move(heap * 0.34f, 0.36f, 0));
        return new Model(new Part("Body", trough.DropHidden()), new Part("Fodder", fodder.PaintSoftly(Palette.Gold)));
    }

    /// <summary>A home for six hens, with a ladder to the door.</summary>
    private static Mesh Coop()
    {
        var coop = Shapes.Box(1.20f, 0.72f, 0.92f, 0.025f).Move(0, 0.72f, 0).PaintSoftly(Palette.Cream);
        foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, -1), (1, 1) })
            coop.Add(Wood.Beam(new(0.11f, 1.08f, 0.11f), new(x * 0.57f, 0.54f, z * 0.43f), Palette.Wood));
        coop.Add(Wood.Panel(Wood.Arch(0.42f, 0.46f), 0.05f, 0.014f, Palette.Wood).Move(0, 0.40f, 0.465f))
            .Add(Wood.Panel(Wood.Arch(0.30f, 0.39f), 0.02f, 0.004f, Palette.Ink).Move(0, 0.41f, 0.49f));
        coop.Add(Openings.Porthole(0.10f).Turn(0, 90, 0).Move(0.60f, 0.82f, 0))
            .Add(Openings.Porthole(0.10f).Turn(0, -90, 0).Move(-0.60f, 0.82f, 0));
        // Its ridge runs along x, so the gable block, drawn facing z, is turned by 90 to lie
        // beneath it. Tiles and boards come from the same Roof and so fit each other.
        var roof = new Roof(1.56f, 0.74f, 0.62f, Palette.Roof, Palette.RoofShade) { Rows = 3, Seed = 8 };
        var gable = Shapes.Board(Outline.Of((-0.45f, 0), (0.45f, 0), (0, 0.46f)), 1.16f, 0.01f).Turn(0, 90, 0).Move(0, 1.05f, 0)
            .Paint(Palette.Cream);
        coop.Add(gable).Add(roof.Make().Add(roof.Boards()).Move(0, 1.0f, 0));

        // The ramp falls from the door sill at about 0.40 to the ground near the Entrance spot.
        // The rungs below follow it by 0.095 down for 0.13 forward, which is close to the slope of
        // 36 degrees; change angle and steps together.
        coop.Add(Shapes.Box(0.30f, 0.035f, 0.66f, 0.01f).Turn(36, 0, 0).Move(0, 0.20f, 0.74f).Paint(Palette.WoodLight));
        for (var i = 0; i < 4; i++) coop.Add(Wood.Beam(new(0.30f, 0.03f, 0.035f), new(0, 0.085f + i * 0.095f, 0.945f - i * 0.13f),
            Palette.WoodDark, 0));
        return coop;
    }

    /// <summary>Two basins of stone. The game adds the water that falls.</summary>
    private static Mesh Fountain()
    {
        var stone = Shapes.Lathe(32, [(0, 0), (0.95f, 0), (0.92f, 0.06f), (0.86f, 0.10f), (0.88f, 0.34f), (0.95f, 0.38f), (0.95f, 0.44f),
            (0.80f, 0.44f), (0.78f, 0.30f), (0, 0.30f)], crease: 35);
        stone.Add(Shapes.Lathe(20, [(0, 0.28f), (0.15f, 0.28f), (0.10f, 0.42f), (0.09f, 0.72f), (0.40f, 0.86f), (0.42f, 0.93f),
            (0.35f, 0.93f), (0.30f, 0.86f), (0, 0.86f)], crease: 40));
        stone.PaintUp(Palette.StoneDark, Palette.StoneLight, 0, 0.9f);
        // The water joins after the stone's gradient, which would otherwise repaint it. Both discs
        // reach slightly into the basin walls, for example 0.80 where the wall stands at about
        // 0.79, so no gap shows at the edge.
        stone.Add(Shapes.Lathe(32, [(0, 0.36f), (0.80f, 0.36f), (0.80f, 0.37f), (0, 0.37f)], crease: 30)
            .Add(Shapes.Lathe(20, [(0, 0.90f), (0.35f, 0.90f), (0.35f, 0.905f), (0, 0.905f)], crease: 30))
            .Paint(Color.Parse("5FBFC8")).Coat(new Finish(Gloss: 0.7f)));
        return stone.Add(Shapes.Ball(0.09f, 0.13f, 0.09f, 2).Move(0, 0.98f, 0).Paint(Palette.StoneLight));
    }
}
