/*
 * Registers the pieces that a room is laid out from, each under a name and with its own limit. The
 * constructor picks the colours; AddWalls turns each set into a plain wall, one with a window and
 * one with a door, while AddFloor takes floors, the foundation and rugs alike. Walls are put
 * together from Slabs in the plane of x and y, and AtEdge must come last, since it turns the
 * finished wall and moves it to the edge of its cell. Floors keep their top at y = 0, where the
 * rugs begin.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>What rooms are made of: a metre of wall, a square metre of floor, and rugs.</summary>
public sealed class Rooms : Family
{
    // A wall is built along x with its face towards +z, and then turned to the low x edge of its cell.
    private const float Height = 2.2f, Thickness = 0.12f, Dado = 0.72f;

    public Rooms()
    {
        // The last colour is that of the stripes on the paper; null leaves it plain.
        AddWalls("wall_cream", Palette.Cream, Palette.Teal.Lighter(0.3f), null);
        AddWalls("wall_mint", Color.Parse("BFE3CF"), Palette.WhitePaint, null);
        AddWalls("wall_rose", Palette.BlossomHigh, Palette.WhitePaint, Palette.Blossom);
        AddWalls("wall_sky", Color.Parse("CFE4F2"), Palette.RoofBlue, Palette.WhitePaint);

        AddFloor("floor_oak", () => Boards(Palette.WoodLight, Palette.Wood));
        AddFloor("floor_walnut", () => Boards(Palette.Wood.Toned(0.85f), Palette.WoodDark));
        AddFloor("floor_checks", () => Tiles(2, Palette.WhitePaint, Palette.Teal.Lighter(0.25f)));
        AddFloor("floor_stone", () => Tiles(2, Palette.StoneLight, Palette.Stone));
        AddFloor("floor_clay", () => Tiles(3, Palette.Roof, Palette.Roof.Lighter(0.15f)));
        // Reaches from -0.5 to -0.04, and so overlaps the floor, which is 0.05 thick, by 0.01 and
        // leaves no gap below it.
        AddFloor("room_foundation", () => Shapes.Box(1, 0.46f, 1, 0).Move(0, -0.27f, 0).Paint(Palette.WoodDark));

        AddFloor("rug_striped", () => Rug(1.8f, 1.8f, Palette.Cream, Palette.Blue));
        AddFloor("rug_runner", () => Rug(2.8f, 0.85f, Palette.Coral, Palette.Cream));
        AddFloor("doormat", () => Rug(0.85f, 0.55f, Palette.Mustard, Palette.WoodDark));
    }

    private void AddFloor(string name, Func<Mesh> build) => Add(name, () => build()).UpTo(700).CastsNoShadow();

    private void AddWalls(string name, Color paper, Color panel, Color? stripes)
    {
        Add(name, () => AtEdge(Paper(-0.5f, 0.5f, Dado, Height).Add(Panelling(-0.5f, 0.5f)))).UpTo(900);
        // The window begins at 0.95, above the panelling, which therefore runs through unbroken.
        Add($"{name}_window", () => AtEdge(Around(0.31f, 0.95f, 1.8f).Add(Panelling(-0.5f, 0.5f)).Add(Window()))).UpTo(1400);
        // The door cuts through the panelling too, so only the strip from 0.4 to 0.5 is built and
        // mirrored. Dado as the lower edge tells Around that no paper goes below the opening.
        Add($"{name}_door", () => AtEdge(Around(0.4f, Dado, 1.8f).Add(Panelling(0.4f, 0.5f).WithMirror()).Add(Door()))).UpTo(1400);

        // Paper around an opening: a strip beside it, its mirror image, then the piece above. The
        // mirroring comes before the pieces in the middle, which would otherwise be there twice.
        Mesh Around(float half, float bottom, float top)
        {
            var wall = Paper(half, 0.5f, Dado, Height).WithMirror().Add(Paper(-half, half, top, Height));
            // A window at 0.95 gets paper from 0.72 up to its sill. For a door bottom equals Dado,
            // and a piece without height is avoided.
            return bottom > Dado ? wall.Add(Paper(-half, half, Dado, bottom)) : wall;
        }

        Mesh Paper(float left, float right, float bottom, float top)
        {
            var piece = Slab(left, right, bottom, top, Thickness, paper);
            // The stripes are placed in the coordinates of the whole wall, so they line up across
            // the pieces around an opening. They lie 0.25 apart and 0.125 from the cell's edge,
            // which carries the rhythm on into the next cell, and they are symmetric, so mirrored
            // strips fit as well. Without stripes the list is empty and the Value below is never
            // read.
            foreach (var x in stripes == null ? [] : new[] { -0.375f, -0.125f, 0.125f, 0.375f })
                piece.PaintBand(p => p.X, x - 0.04f, x + 0.04f, stripes!.Value);
            return piece;
        }

        // The skirting and the rail are 0.04 deeper than the wall and stand out by 0.02 on both
        // faces. The rail lies across Dado and covers the seam between panel and paper.
        Mesh Panelling(float left, float right) => Slab(left, right, 0, Dado, Thickness, panel)
            .Add(Slab(left, right, 0, 0.12f, Thickness + 0.04f, panel.Toned(0.86f)))
            .Add(Slab(left, right, Dado - 0.03f, Dado + 0.03f, Thickness + 0.04f, panel.Toned(0.92f)));
    }

    /// <summary>
    /// Turns edges into the size and centre that a beam needs: 0.31 to 0.5 by 0.72 to 2.2 becomes
    /// 0.19 by 1.48 around (0.405, 1.46). Left must be below right and bottom below top.
    /// </summary>
    private static Mesh Slab(float left, float right, float bottom, float top, float depth, Color color) =>
        Wood.Beam(new(right - left, top - bottom, depth), new((left + right) / 2, (bottom + top) / 2, 0), color, 0);

    /// <summary>
    /// Puts the top rail on while the wall still runs along x, then turns it. The move of 0.06 -
    /// 0.5 = -0.44 brings the wall to between -0.5 and -0.38, inside its own cell.
    /// </summary>
    private static Mesh AtEdge(Mesh wall) => wall.Add(Slab(-0.5f, 0.5f, Height, Height + 0.07f, Thickness + 0.05f, Palette.Wood))
        .Turn(0, 90, 0).Move(Thickness / 2 - 0.5f, 0, 0);

    /// <summary>
    /// The two bars differ in depth by 0.002, so that their faces don't flicker where they cross.
    /// </summary>
    private static Mesh Window() => Slab(-0.31f, 0.31f, 0.95f, 1.8f, 0.03f, Palette.WindowGlass).Coat(Finish.Glazed)
        .Add(Frame(0.31f, 0.95f, 1.8f, Palette.WhitePaint))
        .Add(Wood.Beam(new(0.04f, 0.85f, 0.07f), new(0, 1.375f, 0), Palette.WhitePaint, 0))
        .Add(Wood.Beam(new(0.62f, 0.04f, 0.068f), new(0, 1.42f, 0), Palette.WhitePaint, 0))
        .Add(Wood.Beam(new(0.8f, 0.06f, 0.26f), new(0, 0.93f, 0.02f), Palette.WoodLight, 0.015f));

    private static Mesh Door() => Slab(-0.4f, 0.4f, 0, 1.8f, 0.07f, Palette.Teal).Add(Frame(0.4f, 0, 1.8f, Palette.Wood))
        .Add(Wood.Panel(Wood.Arch(0.52f, 1.36f), 0.02f, 0.008f, Palette.Teal.Lighter(0.2f)).Move(0, 0.2f, 0.04f))
        .Add(Shapes.Ball(0.04f, 2).Move(0.31f, 0.85f, 0.07f).Paint(Palette.Gold).Coat(Finish.Metal));

    /// <summary>
    /// The posts stand on the edges of the opening and hide the cut in the wall. At 0.17 they are
    /// deeper than the mouldings at 0.16, which therefore end inside them.
    /// </summary>
    private static Mesh Frame(float half, float bottom, float top, Color color) =>
        Wood.Beam(new(0.07f, top - bottom, 0.17f), new(half, (bottom + top) / 2, 0), color, 0.012f).WithMirror()
            .Add(Wood.Beam(new(2 * half + 0.12f, 0.08f, 0.18f), new(0, top, 0), color, 0.012f));

    /// <summary>Its top is at 0, like that of the tiles.</summary>
    private static Mesh Boards(Color light, Color dark) => Mesh.Of(Enumerable.Range(0, 4).Select(i =>
        Shapes.Box(1, 0.05f, 0.236f, 0).Move(0, -0.025f, (i - 1.5f) * 0.25f)
            .Paint(Color.Lerp(light, dark, (i * 3 % 4) * 0.16f))));

    /// <summary>
    /// The remainder gives the column and the quotient the row: with three to a side, number 5 is
    /// column 2, row 1, centred on (0.333, 0), and takes the other colour as 2 + 1 is odd. An even
    /// count lets the checks go on from cell to cell.
    /// </summary>
    private static Mesh Tiles(int count, Color one, Color other) => Mesh.Of(Enumerable.Range(0, count * count).Select(i =>
        Shapes.Box(1f / count - 0.008f, 0.05f, 1f / count - 0.008f, 0.008f)
            .Move((i % count + 0.5f) / count - 0.5f, -0.025f, (i / count + 0.5f) / count - 0.5f)
            .Paint((i % count + i / count) % 2 == 0 ? one : other)));

    private static Mesh Rug(float width, float depth, Color cloth, Color stripes)
    {
        var rug = Shapes.Box(width, 0.024f, depth, 0.01f).Move(0, 0.012f, 0).Paint(cloth);
        // Positions and widths are shares of the rug, so stripes grow with it: at a width of 1.8
        // they are 0.126 wide and the outer ones are centred on 0.72 to either side.
        foreach (var share in new[] { -0.4f, -0.27f, 0.27f, 0.4f })
            rug.PaintBand(p => p.X, (share - 0.035f) * width, (share + 0.035f) * width, stripes);
        return rug;
    }
}
