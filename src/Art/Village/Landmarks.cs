/*
 * Builds the big landmarks, each in one method that stacks simple shapes from the ground up and
 * paints them on the way. The constructor gives each a name and two triangle limits, near and far;
 * methods with small details check Detail.IsFar and skip them to stay within the second. Most
 * pieces are made around the origin and then moved and turned, so the order of those two calls
 * decides where they land. The windmill alone moves: its mesh, skeleton and clip all use s_mill
 * and its bone names.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>Large things that people meet at: barn, well, lighthouse, windmill.</summary>
public sealed class Landmarks : Family
{
    /// <summary>
    /// The sails turn around this point, so its x and y must match the hub in Windmill, or they
    /// would swing in a circle instead of spinning.
    /// </summary>
    private static readonly Skeleton s_mill = new Skeleton().Add("Sails", "Root", 0, 4.15f, 1.15f);

    public Landmarks()
    {
        Add("barn", () => new Model(Barn()), 5600, 1500);
        Add("well", () => new Model(Well()), 2600, 800);
        // The light is inside the glass, which reaches from 5.66 to 6.75.
        Add("lighthouse", () => new Model(Lighthouse()).With(new Spot("Light", new(0, 6.35f, 0))), 3200, 1000);
        Add("windmill", () => new Model(Windmill()) { Skeleton = s_mill }.With(Turning()), 4200, 1400);
    }

    private void Add(string name, Func<Model> build, int triangles, int farTriangles) => Add(name, build)
        .UpTo(triangles).Far(from: 46, upTo: farTriangles).Shade(new Occlusion(0.9f, 0.5f));

    /// <summary>Red boards, white trim, and room for a hay cart.</summary>
    private static Mesh Barn()
    {
        const float Width = 5.4f, Depth = 4.6f, Height = 2.5f;
        var red = Color.Parse("D97463");
        var white = Palette.WhitePaint;
        var roof = new Roof(Depth + 0.7f, Width / 2 + 0.42f, 2.6f, Color.Parse("8FA0B8"), Color.Parse("6C7D99")) { Seed = 3 };

        var barn = Shapes.Box(Width, Height, Depth, 0.03f).Refine(1.4f).Move(0, Height / 2, 0).PaintUp(red.Shaded(), red, 0, 1.4f);
        var steps = Detail.IsFar ? 2 : 5;
        // The gable's top edge follows the roof: HeightAt takes the distance from the ridge as a
        // share of the half span. The gable stands at Height and the roof at Height - 0.18, so a
        // drop of 0.24 leaves the edge 0.06 below the tiles.
        var curve = Enumerable.Range(-steps, 2 * steps + 1).Select(i => (Width / 2 - 0.02f) * i / steps)
            .Select(x => new Vector2(x, roof.HeightAt(MathF.Abs(x) / roof.HalfSpan) - 0.24f));
        // The outline goes from bottom right to bottom left, then along the curve from left to
        // right. With the curve the other way round it would cross itself.
        Vector2[] gable = [new(Width / 2 - 0.02f, -0.2f), new(0.02f - Width / 2, -0.2f), .. curve];

        // It stands out by two centimetres: in one plane with the wall below, both would flicker.
        foreach (var turn in new[] { 0, 180 })
            barn.Add(Wood.Panel(gable, 0.06f, 0.01f, red).Move(0, Height, Depth / 2 - 0.01f).Turn(0, turn, 0));

        // Thirteen strips 0.41 apart run from x = -2.46 to 2.46, evenly about the middle. Each is
        // half sunk into the wall.
        if (!Detail.IsFar)
            for (var i = 0; i < 13; i++)
                foreach (var z in new[] { -1, 1 })
                    barn.Add(Wood.Beam(new(0.03f, Height, 0.03f), new(-Width / 2 + 0.24f + i * 0.41f, Height / 2, z * Depth / 2),
                        red.Toned(0.84f), 0));
        foreach (var x in new[] { -1, 1 })
            foreach (var z in new[] { -1, 1 })
                barn.Add(Wood.Beam(new(0.20f, Height, 0.20f), new(x * (Width / 2 - 0.04f), Height / 2, z * (Depth / 2 - 0.04f)), white,
                    0.03f));

        barn.Add(BarnDoor(white, red).Move(0, 0, Depth / 2 + 0.03f)).Add(Loft(white).Move(0, Height + 0.32f, Depth / 2 + 0.02f));
        // Move comes before Turn: the window goes out along z by half the width, and the quarter
        // turn swings it onto a side wall at x = 2.7 or -2.7. That is why Width is used here and
        // not Depth.
        barn.Add(Openings.Window(0.70f, 0.72f).Move(0, 1.05f, Width / 2).Turn(0, 90, 0))
            .Add(Openings.Window(0.70f, 0.72f).Move(0, 1.05f, Width / 2).Turn(0, -90, 0));
        foreach (var x in new[] { -1, 1 })
            barn.Add(Openings.Window(0.70f, 0.72f, white).Move(x * Width * 0.23f, 1.05f, Depth / 2).Turn(0, 180, 0));
        barn.Add(Openings.Porthole(0.24f).Move(0, Height + 0.85f, Depth / 2 + 0.02f).Turn(0, 180, 0));
        // The roof is turned so that its ridge runs from front to back. The barge is added after
        // that turn, since it already faces the front.
        barn.Add(roof.Make().Add(roof.Boards()).Turn(0, 90, 0).Add(roof.Barge().Move(0, 0, roof.Length / 2 - 0.04f))
            .Move(0, Height - 0.18f, 0));
        return barn.DropHidden();
    }

    /// <summary>Two wings with crossed boards.</summary>
    private static Mesh BarnDoor(Color trim, Color boards)
    {
        const float Wing = 1.05f, Height = 2.05f;
        // The wing starts at x = 0, so its mirror image meets it there and the pair closes in the
        // middle.
        var wing = Wood.Beam(new(Wing, Height, 0.06f), new(Wing / 2, Height / 2, 0), boards.Toned(0.92f), 0.012f);
        foreach (var y in new[] { 0.08f, Height / 2, Height - 0.08f }) wing.Add(Wood.Beam(new(Wing, 0.13f, 0.05f),
            new(Wing / 2, y, 0.045f), trim, 0.012f));
        foreach (var x in new[] { 0.07f, Wing - 0.07f }) wing.Add(Wood.Beam(new(0.13f, Height, 0.05f), new(x, Height / 2, 0.045f), trim,
            0.012f));
        // These values only choose between the lower and the upper board. 0.30 gives 42 degrees at
        // 0.27 of the height, 0.80 gives -42 degrees at 0.73.
        foreach (var y in new[] { 0.30f, 0.80f })
            wing.Add(Shapes.Box(1.18f, 0.11f, 0.04f, 0.01f).Turn(0, 0, y < 0.5f ? 42 : -42)
                .Move(Wing / 2, Height * (y < 0.5f ? 0.27f : 0.73f), 0.04f).Paint(trim));
        return wing.WithMirror();
    }

    /// <summary>A round opening below the roof, with hay looking out.</summary>
    private static Mesh Loft(Color trim)
    {
        var loft = Wood.Panel(Wood.Arch(1.16f, 1.10f), 0.09f, 0.02f, trim)
            .Add(Wood.Panel(Wood.Arch(0.92f, 0.96f), 0.03f, 0.005f, Palette.WoodDark.Toned(0.7f)).Move(0, 0.02f, 0.04f));
        foreach (var (x, size) in new[] { (-0.22f, 0.24f), (0.20f, 0.27f), (0, 0.30f) })
            loft.Add(Shapes.Ball(size, size * 0.8f, 0.16f, 2).Move(x, 0.14f, 0.04f).PaintSoftly(Palette.Gold));
        return loft;
    }

    /// <summary>Three rings of rounded stones below a small roof, with a bucket on its rope.</summary>
    private static Mesh Well()
    {
        var well = new Mesh();
        // Ten stones at 36 degrees close a ring, and each ring is turned by half a stone so the
        // joints don't line up. A stone is 0.385 wide where 0.364 would do at this radius, so
        // neighbours overlap slightly.
        for (var ring = 0; ring < 3; ring++)
            for (var i = 0; i < 10; i++)
                well.Add(Shapes.Box(0.385f, 0.20f, 0.20f, 0.05f).Move(0, 0.11f + ring * 0.20f, 0.56f).Turn(0, (i + ring * 0.5f) * 36, 0)
                    .Paint(Color.Lerp(Palette.StoneDark, Palette.StoneLight, 0.2f + 0.8f * Scatter.At(i, ring))));
        // The water is wider than the hole, whose stones begin at 0.46, so its edge is hidden in
        // them.
        well.Add(Shapes.Lathe(20, [(0, 0.44f), (0.50f, 0.44f), (0.50f, 0.46f), (0, 0.46f)], crease: 30).Paint(Color.Parse("3FA6B4"))
            .Coat(new Finish(Gloss: 0.7f)));

        well.Add(Wood.Beam(new(0.11f, 1.35f, 0.11f), new(0.60f, 1.15f, 0), Palette.Wood).WithMirror());
        var roof = new Roof(1.75f, 0.78f, 0.52f, Palette.Teal, Palette.TealShade) { Rows = 3, Seed = 5 };
        well.Add(roof.Make().Add(roof.Boards()).Move(0, 1.72f, 0));
        well.Add(Shapes.Tube(7, [(new(-0.72f, 1.50f, 0), 0.045f), (new(0.72f, 1.50f, 0), 0.045f)]).Paint(Palette.WoodLight));
        well.Add(Shapes.Tube(5, [(new(0, 1.5f, 0), 0.014f), (new(0, 0.92f, 0), 0.014f)], roundEnds: false).Paint(Palette.Cream));
        return well.Add(Containers.Bucket().Move(0, 0.70f, 0)).DropHidden();
    }

    /// <summary>White and coral, seen from far out at sea.</summary>
    private static Mesh Lighthouse()
    {
        var tower = Shapes.Lathe(20, [(1.35f, 0), (1.32f, 0.35f), (1.20f, 0.42f), (0.80f, 5.5f), (0, 5.5f)], crease: 35).Refine(1.6f)
            .PaintUp(Palette.WhitePaint.Shaded(), Palette.WhitePaint, 0, 2);
        tower.PaintWhere(p => p.Y - 0.40f, Palette.Stone);
        // The bands go on after the white, as later paint covers earlier paint.
        foreach (var y in new[] { 1.55f, 3.55f }) tower.PaintBand(p => p.Y, y, y + 0.95f, Palette.Coral);

        tower.Add(Shapes.Lathe(20, [(0.8f, 5.40f), (1.14f, 5.52f), (1.14f, 5.66f), (0, 5.66f)], crease: 30)
            .Paint(Palette.Iron.Lighter(0.15f)));
        if (!Detail.IsFar)
        {
            for (var i = 0; i < 12; i++)
                tower.Add(Shapes.Box(0.05f, 0.40f, 0.05f, 0.01f).Move(0, 5.84f, 1.06f).Turn(0, i * 30, 0).Paint(Palette.WhitePaint));
            // The profile ends where it began, which makes a closed ring with a hole in it. It
            // rests on the posts, which reach up to 6.04.
            tower.Add(Shapes.Lathe(20, [(1.02f, 6.03f), (1.10f, 6.03f), (1.10f, 6.09f), (1.02f, 6.09f), (1.02f, 6.03f)], crease: 30)
                .Paint(Palette.WhitePaint));
        }

        tower.Add(Shapes.Lathe(8, [(0, 5.66f), (0.52f, 5.66f), (0.55f, 6.75f), (0, 6.75f)], crease: 20).Paint(Palette.LanternGlass)
            .Coat(Finish.Lit));
        for (var i = 0; i < 8; i++)
            tower.Add(Shapes.Box(0.06f, 1.10f, 0.06f, 0).Move(0, 6.20f, 0.54f).Turn(0, i * 45 + 22.5f, 0).Paint(Palette.Iron));
        tower.Add(Shapes.Lathe(16, [(0, 6.70f), (0.82f, 6.68f), (0.86f, 6.76f), (0.46f, 7.16f), (0.10f, 7.50f), (0, 7.52f)], crease: 45)
            .PaintUp(Palette.RoofShade, Palette.Roof, 6.7f, 7.5f));
        tower.Add(Shapes.Ball(0.12f, 2).Move(0, 7.58f, 0).Paint(Palette.Gold).Coat(Finish.Metal));

        // The wall leans in by 0.4 over about 5.1 m, some 4.5 degrees, so the door and portholes
        // are tilted to lie flat on it. Tilt first, then move: the other order would swing them
        // around the tower's foot.
        tower.Add(Openings.Door(Palette.Teal, 0.84f, 1.6f).Turn(-4, 0, 0).Move(0, 0.16f, 1.17f))
            .Add(Wood.Beam(new(1.3f, 0.16f, 0.5f), new(0, 0.08f, 1.46f), Palette.StoneLight, 0.04f));
        tower.Add(Openings.Porthole(0.19f).Turn(-5, 0, 0).Move(0, 2.85f, 1.02f))
            .Add(Openings.Porthole(0.17f).Turn(-5, 0, 0).Move(0, 4.85f, 0.86f));
        return tower.DropHidden();
    }

    /// <summary>A round house with a cap. Its sails are a bone of their own.</summary>
    private static Mesh Windmill()
    {
        var mill = Shapes.Lathe(16, [(1.42f, 0), (1.40f, 0.30f), (1.28f, 0.36f), (0.92f, 3.65f), (0, 3.65f)], crease: 35).Refine(1.6f)
            .PaintUp(Palette.Cream.Shaded(), Palette.Cream, 0, 1.6f);
        mill.PaintWhere(p => p.Y - 0.34f, Palette.Stone);
        mill.Add(Shapes.Lathe(16, [(0.9f, 3.56f), (1.06f, 3.58f), (1.06f, 3.74f), (0, 3.74f)], crease: 30).Paint(Palette.Wood));
        for (var i = 0; i < 2; i++)
        {
            var size = 1.26f - 0.44f * i;
            mill.Add(Shapes.Lathe(18, [(0.5f, 0.05f), (0.96f, -0.02f), (1, 0.04f), (0.74f, 0.40f), (0.36f, 0.68f), (0, 0.78f)],
                (angle, row) => row is 1 or 2 ? 1 - 0.07f * (1 - MathF.Abs(MathF.Sin(angle * 4.5f))) : 1, crease: 60)
                .Scale(size, 1.25f, size).Move(0, 3.72f + 0.42f * i, 0).PaintUp(Palette.RoofShade, Palette.Roof, 3.7f, 5.1f));
        }

        mill.Add(Shapes.Tube(8, [(new(0, 4.15f, 0.5f), 0.13f), (new(0, 4.15f, 1.25f), 0.11f)]).Paint(Palette.WoodDark));
        // This wall is steeper in its lean than the lighthouse's, about 6 degrees, hence the
        // larger tilt.
        mill.Add(Openings.Door(Palette.Blue, 0.86f, 1.62f).Turn(-6, 0, 0).Move(0, 0.16f, 1.25f))
            .Add(Wood.Beam(new(1.3f, 0.16f, 0.5f), new(0, 0.08f, 1.54f), Palette.StoneLight, 0.04f));
        mill.Add(Openings.Window(0.50f, 0.62f, hasFlowers: true).Turn(-6, 0, 0).Move(0, 2.36f, 1.04f));
        // Hidden faces are dropped before the sails join, so nothing is lost that they cover only
        // in their starting position. The body is tied to Root here for the same reason of order:
        // the sails follow a different bone.
        mill.DropHidden().Follow(s_mill["Root"]);

        var sail = Wood.Beam(new(0.10f, 2.35f, 0.07f), new(0, 1.2f, 0), Palette.WoodDark, 0.015f);
        sail.Add(Wood.Beam(new(0.52f, 1.72f, 0.035f), new(0.26f, 1.44f, -0.01f), Palette.WhitePaint, 0.01f));
        if (!Detail.IsFar)
            for (var i = 0; i < 5; i++) sail.Add(Wood.Beam(new(0.56f, 0.05f, 0.05f), new(0.24f, 0.62f + i * 0.41f, 0.02f),
                Palette.WoodLight, 0.01f));
        // Turn changes the mesh it is called on, so each sail needs its own copy. They stand at
        // 20, 110, 200 and 290 degrees around the hub at the origin, and move to the shaft's end
        // afterwards.
        var sails = Mesh.Of(Enumerable.Range(0, 4).Select(i => sail.Copy().Turn(0, 0, i * 90 + 20)))
            .Add(Shapes.Ball(0.17f, 0.17f, 0.12f, 2).Paint(Palette.Gold));
        return mill.Add(sails.Move(0, 4.15f, 1.26f).Follow(s_mill["Sails"]));
    }

    /// <summary>
    /// At 30 degrees a second, 12 seconds make exactly one round, so the loop has no jump. Change
    /// speed and length together.
    /// </summary>
    private static Clip Turning() => new Clip("turn", 12, second => new Pose(s_mill).Turn("Sails", 0, 0, -30 * second)).Loop();
}
