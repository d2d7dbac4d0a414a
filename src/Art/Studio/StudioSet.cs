/*
 * Models a room of flat walls around the origin, its grounds and carpet, and a few painter's
 * things, and registers them as meshes. Flat parts are made upright, facing +z, by Sheet and Flat;
 * then they are moved into place, and floor and carpet are tipped over to face up. Parts get their
 * colour before they are joined to others of another colour, since Paint colours a whole mesh.
 * Layers that lie on one another are kept a few millimetres to centimetres apart, or they would
 * flicker.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Studio;

/// <summary>The item maker's round room, which is seen from its middle, and a painter's things.</summary>
public sealed class StudioSet : Family
{
    /// <summary>
    /// An even number, so that windows alternate with shelves and pictures all the way round.
    /// </summary>
    private const int Walls = 14;
    private const float Radius = 6;
    private const float Height = 6;

    /// <summary>
    /// Plinth reads up to the sixth colour without wrapping round, so the list must not become
    /// shorter. Other users take the remainder or only the first few.
    /// </summary>
    private static readonly Color[] s_paints = [Palette.Coral, Palette.Mustard, Palette.Teal, Palette.Violet, Palette.Blue, Palette.Pink];
    private static readonly Occlusion s_unshaded = new(0.05f, 0, Ground: null);

    /// <summary>
    /// Radius reaches to the middle of a wall, not to a corner. For 14 walls this gives about 2.74,
    /// just wide enough for neighbours to meet.
    /// </summary>
    private static float WallWidth => 2 * Radius * MathF.Tan(MathF.PI / Walls);

    public StudioSet()
    {
        Add("studio_floor", () => Floor()).UpTo(1200).CastsNoShadow().Shade(s_unshaded);
        Add("studio_walls", () => Room()).UpTo(9000).CastsNoShadow().Shade(s_unshaded);
        Add("studio_lawn", () => Disc(40, Palette.Grass)).CastsNoShadow().Shade(s_unshaded);
        Add("studio_backdrop", () => Disc(40, Color.Parse("44507F"))).CastsNoShadow().Shade(s_unshaded);
        Add("studio_stage", () => Stage()).UpTo(1200).CastsNoShadow().Shade(s_unshaded);
        Add("studio_plinth", () => Plinth()).UpTo(1200);
        Add("easel", () => Easel()).UpTo(1200);
        Add("paint_pots", () => PaintPots()).UpTo(1400);
        // The shift puts the origin 0.08 above the lower end of the handle, so the brush is held
        // there and not at its tip.
        Add("paint_brush", () => new Model(Brush().Move(0, -0.08f, 0)) { WornAt = "At.Hand.R" }).UpTo(400);
    }

    /// <summary>A flat rectangle that faces +z.</summary>
    private static Mesh Sheet(float width, float height, Color color)
    {
        var sheet = new Mesh();
        foreach (var (x, y) in ((int, int)[])[(-1, -1), (1, -1), (1, 1), (-1, 1)])
            sheet.AddVertex(new(x * width / 2, y * height / 2, 0), Vector3.UnitZ);
        sheet.AddQuad(0, 1, 2, 3);
        return sheet.Paint(color);
    }

    /// <summary>
    /// The top lies at y = 0 and the thickness goes down from there, so things placed at height 0
    /// stand on it.
    /// </summary>
    private static Mesh Disc(float radius, Color color) =>
        Shapes.Lathe(24, [(0, -0.1f), (radius, -0.1f), (radius, 0), (0, 0)]).Paint(color);

    private static Mesh Floor()
    {
        const float width = 0.5f, length = 2.6f, joint = 0.024f;

        // Thin dark joints would break into dashes far away.
        var dark = Color.Parse("D3AC7E");
        var floor = new Mesh();
        // The 26 rows reach 6.5 to either side. The room's corners are 6.15 from the middle, so
        // the floor covers them however it is turned.
        for (var row = -13; row < 13; row++)
        {
            floor.Add(Sheet(joint, 16, dark).Move(row * width, 0, 0));
            for (var i = -3; i < 3; i++)
            {
                // The shift depends on the row alone, which staggers the short joints between rows
                // but keeps the boards of a row end to end. Adding 20 keeps the scatter's number
                // positive.
                var start = (i + Scatter.At(row + 20)) * length;
                var wood = Color.Parse("E6C497").Toned(Scatter.Between(0.955f, 1.03f, row + 20, i + 5));
                // Boards and joints lie in one plane, so a board is smaller by exactly one joint
                // and nothing overlaps.
                floor.Add(Sheet(width - joint, length - joint, wood).Move((row + 0.5f) * width, start, 0));
                floor.Add(Sheet(width - joint, joint, dark).Move((row + 0.5f) * width, start + length / 2, 0));
            }
        }

        // Tips the sheets from facing +z to facing up; 28 degrees then swing the boards out of
        // line with the axes.
        return floor.Turn(-90, 28, 0);
    }

    /// <summary>
    /// Odd walls get a window, 0, 4, 8 and 12 shelves, and 2, 6 and 10 a picture. A wall is moved
    /// out before it is turned, so that it swings round the room's middle and still faces it.
    /// </summary>
    private static Mesh Room() => Mesh.Of(Enumerable.Range(0, Walls).Select(i =>
        Mesh.Of(Wall(), i % 2 == 1 ? Window() : i % 4 == 0 ? Shelves(i) : Picture(i), Bunting(i))
            .Move(0, 0, -Radius).Turn(0, 180 + i * 360f / Walls, 0)));

    /// <summary>Plaster above painted boards.</summary>
    private static Mesh Wall()
    {
        const int boards = 7;
        var mint = Color.Parse("A5D3C3");
        // The plaster is 5 high around a centre at 3.5, so it runs from 1, where the boards end,
        // to 6.
        var wall = Sheet(WallWidth, Height - 1, Color.Parse("FFF0DC")).Move(0, Height / 2 + 0.5f, 0);
        for (var i = 0; i < boards; i++)
            wall.Add(
                Sheet(WallWidth / boards, 1, mint.Toned(i % 2 == 0 ? 1 : 0.955f)).Move(((i + 0.5f) / boards - 0.5f) * WallWidth, 0.5f, 0));

        var rail = Shapes.Box(WallWidth, 0.07f, 0.09f, 0).Move(0, 1, 0);
        var skirting = Shapes.Box(WallWidth, 0.14f, 0.07f, 0).Move(0, 0.07f, 0);
        // One post at the right edge is enough, as the next wall brings the one for the other
        // corner.
        var post = Shapes.Box(0.16f, Height, 0.16f, 0).Move(WallWidth / 2, Height / 2, 0);
        return wall.Add(Mesh.Of(rail, skirting, post).Paint(Palette.WhitePaint));
    }

    /// <summary>An arched window with the sea behind it.</summary>
    private static Mesh Window()
    {
        const float half = 0.62f, sill = 1.25f, spring = 2.3f;
        var arch = Enumerable.Range(0, 11).Select(i => MathF.SinCos(i * MathF.PI / 10))
            .Select(at => new Vector2(at.Cos * half, spring + at.Sin * half));
        // Runs from the right end of the sill over the arch to the left end. The frame's tube
        // follows these points and stays open below, where the sill board closes it.
        Vector2[] outline = [new(half, sill), .. arch, new(-half, sill)];

        // The colours blend from 1.6, just above the sea, to 2.9, just below the top of the arch.
        var sky = Flat(outline, 0.01f, Color.White).PaintUp(Color.Parse("DDF4FA"), Color.Parse("86CDF2"), 1.6f, 2.9f);
        var sea = Sheet(half * 2, 0.34f, Color.Parse("56C2D2")).Move(0, sill + 0.17f, 0.02f);
        var frame = Shapes.Tube(4, [.. outline.Select(point => (new Vector3(point, 0.03f), 0.06f))], roundEnds: false)
            .Add(Shapes.Box(0.05f, spring + half - sill, 0.08f, 0).Move(0, (spring + half + sill) / 2, 0.02f))
            .Add(Shapes.Box(half * 2, 0.05f, 0.075f, 0).Move(0, spring - 0.1f, 0.02f))
            .Add(Shapes.Box(half * 2 + 0.3f, 0.08f, 0.3f).Move(0, sill, 0.06f));
        return Mesh.Of(sky, sea, frame.Paint(Palette.WhitePaint));
    }

    private static Mesh Shelves(int seed)
    {
        var shelves = new Mesh();
        for (var row = 0; row < 2; row++)
        {
            // The boards are 0.6 apart. The tallest jar is 0.36 with its shoulder, so it fits
            // under the upper board.
            var y = 1.55f + row * 0.6f;
            shelves.Add(Shapes.Box(1.8f, 0.06f, 0.32f, 0).Move(0, y, 0.16f).Paint(Palette.WoodLight));
            for (var i = 0; i < 5; i++)
            {
                var height = Scatter.Between(0.16f, 0.32f, seed, row, i);
                var jar = Shapes.Lathe(8, [(0.1f, 0), (0.1f, height), (0.06f, height + 0.04f)], crease: 60);
                shelves.Add(jar.PaintSoftly(s_paints[(seed + row * 2 + i) % s_paints.Length]).Move((i - 2) * 0.33f, y + 0.03f, 0.17f));
            }
        }

        return shelves;
    }

    /// <summary>
    /// The frame's front lies at 0.03 and the landscape at 0.035, just before it.
    /// </summary>
    private static Mesh Picture(int seed) =>
        Shapes.Box(1.24f, 1.04f, 0.06f).Paint(Palette.WoodLight).Add(Landscape(1.08f, 0.88f, seed).Move(0, 0, 0.035f))
            .Move(0, 1.95f, 0.02f);

    /// <summary>A sun over two hills.</summary>
    private static Mesh Landscape(float width, float height, int seed)
    {
        var picture = Sheet(width, height, s_paints[seed % s_paints.Length].Lighter(0.65f));
        picture.Add(Flat(Outline.Ellipse(14, height * 0.13f, height * 0.13f, width * 0.24f, height * 0.24f), 0.003f, Palette.Mustard));
        // Positions are shares of the picture, with 0 in its middle. This hill spans -0.5 to 0.18
        // and the next -0.14 to 0.5, so both end at the picture's edge; a wider one would stick
        // out.
        picture.Add(Hill(-0.16f, 0.34f, 0.55f, 0.006f, Palette.Teal));
        return picture.Add(Hill(0.18f, 0.32f, 0.36f, 0.009f, Palette.GrassLight));

        Mesh Hill(float x, float half, float top, float lift, Color color) => Flat(
            [
                .. Enumerable.Range(0, 9).Select(i => MathF.SinCos(i * MathF.PI / 8))
                    .Select(at => new Vector2((x + at.Cos * half) * width, (at.Sin * top - 0.5f) * height)),
            ], lift, color);
    }

    /// <summary>A convex outline that faces +z.</summary>
    private static Mesh Flat(Vector2[] outline, float z, Color color)
    {
        var flat = new Mesh();
        foreach (var point in outline) flat.AddVertex(new(point, z), Vector3.UnitZ);
        // A fan of triangles from the first point, which fills the shape properly only if it is
        // convex. Fewer than three points give no triangle.
        for (var i = 2; i < outline.Length; i++) flat.AddTriangle(0, i - 1, i);
        return flat.Paint(color);
    }

    private static Mesh Bunting(int seed)
    {
        const int flags = 7;
        var bunting = new Mesh();
        for (var i = 0; i < flags; i++)
        {
            var (left, right) = (OnLine((i + 0.06f) / flags), OnLine((i + 0.94f) / flags));
            bunting.Add(Flat([left, right, (left + right) / 2 - new Vector2(0, 0.3f)], 0.14f, s_paints[(seed + i) % s_paints.Length]));
        }

        return bunting;

        // The line hangs at 3.55 at both ends, so it meets that of the next wall, and sags to
        // 3.325 in the middle. The lowest flag tip, at about 3.03, just clears the window frame.
        static Vector2 OnLine(float part) => new((part - 0.5f) * WallWidth, 3.55f - 0.9f * part * (1 - part));
    }

    /// <summary>A round carpet to stand on.</summary>
    private static Mesh Stage()
    {
        var carpet = new Mesh();
        (float Radius, Color Color)[] rings = [(1.75f, Palette.Coral), (1.6f, Palette.Cream), (1.42f, Palette.Mustard),
            (1.34f, Palette.Cream)];
        // From large to small, each ring 0.003 above the last, so that only a rim of the one below
        // stays visible.
        for (var i = 0; i < rings.Length; i++)
            carpet.Add(Flat(Outline.Ellipse(56, rings[i].Radius, rings[i].Radius), 0.004f + i * 0.003f, rings[i].Color));
        return carpet.Turn(-90, 0, 0);
    }

    /// <summary>A turntable with dabs of paint around its rim.</summary>
    private static Mesh Plinth()
    {
        var foot = Shapes.Lathe(28, [(0.5f, 0), (0.52f, 0.04f), (0.48f, 0.09f), (0.22f, 0.13f), (0.16f, 0.2f), (0.2f, 0.3f)]);
        var plate = Shapes.Lathe(36, [(0.2f, 0.29f), (0.66f, 0.3f), (0.7f, 0.33f), (0.7f, 0.37f), (0.67f, 0.4f), (0, 0.4f)], crease: 30);
        var plinth = foot.PaintSoftly(Palette.Teal).Add(plate.Paint(Palette.Teal.Lighter(0.25f)));
        // The third paint is teal like the plinth itself, so cream takes its place.
        for (var i = 0; i < 6; i++)
            plinth.Add(Shapes.Ball(0.05f, 0.008f, 0.038f, 1).Move(0, 0.4f, 0.58f).Turn(0, i * 60 + 20, 0)
                .Paint(i == 2 ? Palette.Cream : s_paints[i]));
        return plinth;
    }

    private static Mesh Easel()
    {
        // The leg is hung from its top end before it is turned, so it swings out at the foot. The
        // foot then comes to rest at about y = 0.
        var leg = Shapes.Box(0.055f, 1.6f, 0.045f, 0.01f).Move(0, -0.8f, 0).Turn(0, 0, 12).Move(0.03f, 1.56f, 0).WithMirror();
        var ledge = Shapes.Box(0.86f, 0.05f, 0.13f, 0.01f).Move(0, 0.62f, 0.05f);
        var canvas = Shapes.Box(0.8f, 0.66f, 0.04f, 0.008f).Paint(Palette.WhitePaint).Add(Landscape(0.72f, 0.58f, 4).Move(0, 0, 0.023f));
        // The canvas, with its lower edge at 0.65, stands on the ledge and leans back with the
        // legs.
        var front = leg.Add(ledge).Paint(Palette.WoodLight).Add(canvas.Move(0, 0.98f, 0.05f)).Turn(-10, 0, 0);
        // The rear leg is added after the lean, so it keeps its own angle. Its foot stands about
        // 0.69 behind the origin.
        return front.Add(Shapes.Box(0.05f, 1.5f, 0.045f, 0.01f).Turn(15, 0, 0).Move(0, 0.73f, -0.5f).Paint(Palette.Wood));
    }

    private static Mesh PaintPots()
    {
        var pots = Brush().Turn(12, 0, 18).Move(0.03f, 0.1f, 0);
        (float X, float Z, float Size)[] places = [(0, 0, 1), (0.3f, 0.1f, 0.8f), (-0.2f, 0.22f, 0.7f)];
        for (var i = 0; i < places.Length; i++)
        {
            var pot = Shapes.Lathe(14, [(0.12f, 0), (0.135f, 0.24f), (0.122f, 0.24f), (0.12f, 0.21f), (0, 0.21f)])
                .Paint(Palette.WhitePaint);
            // The band goes over the white coat, so it has to be painted after it.
            pot.PaintBand(p => p.Y, 0.06f, 0.17f, s_paints[i]);
            // The paint's surface lies between the pot's inner bottom at 0.21 and its rim at 0.24.
            pot.Add(Flat(Outline.Ellipse(14, 0.121f, 0.121f), 0.22f, s_paints[i]).Turn(-90, 0, 0));
            // Scaled before it is moved, so that the size doesn't change the place.
            pots.Add(pot.Scale(places[i].Size).Move(places[i].X, 0, places[i].Z));
        }

        return pots;
    }

    private static Mesh Brush() => Mesh.Of(
        Shapes.Tube(6, [(new(0, 0, 0), 0.012f), (new(0, 0.28f, 0), 0.017f)]).Paint(Palette.WoodLight),
        Shapes.Tube(6, [(new(0, 0.28f, 0), 0.02f), (new(0, 0.32f, 0), 0.02f)], roundEnds: false).Paint(Palette.Steel),
        Shapes.Tube(6, [(new(0, 0.32f, 0), 0.02f), (new(0, 0.36f, 0), 0.032f), (new(0, 0.43f, 0), 0.005f)]).Paint(Palette.Coral));
}
