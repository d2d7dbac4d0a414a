/*
 * Registers the island's houses by name, each as a HouseStyle that changes only what sets it apart
 * from the plain cottage. The constructor makes no mesh: it hands on a function that creates a
 * House from the style and builds it when called. An Extra method takes that House, reads its
 * sizes and colours, and returns a mesh already moved to its place against the walls. These
 * methods share no state, only the axes: y goes up from the ground and the front wall is at z =
 * Depth / 2.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>Homes of the island. A new one is a style of its own and perhaps one extra part.</summary>
public sealed class Houses : Family
{
    public Houses()
    {
        Add("cottage", new HouseStyle());
        Add("cottage_blue", new HouseStyle
        {
            Tiles = Palette.RoofBlue,
            TilesShade = Palette.RoofBlueShade,
            Door = Palette.Mustard,
            DoorX = 0.35f,
            HasDormer = false,
            Extra = Porch,
        });
        Add("cottage_green", new HouseStyle
        {
            Tiles = Color.Parse("8DAF7A"),
            TilesShade = Color.Parse("6C9069"),
            Door = Palette.Coral,
            Extra = Shed,
        });
        Add("hut", new HouseStyle
        {
            Width = 3.2f,
            Depth = 3.0f,
            WallHeight = 1.9f,
            Wall = Color.Parse("E9C79C"),
            Beams = Palette.WoodDark,
            Tiles = Color.Parse("EBC373"),
            TilesShade = Color.Parse("C99A54"),
            Door = Palette.Blue,
            DoorX = -0.55f,
            HasDormer = false,
        });
        // HasDormer keeps its default of true here, so Extra asks for one more dormer, at x =
        // 1.55.
        Add("farmhouse", new HouseStyle
        {
            Width = 6.4f,
            Depth = 4.0f,
            Wall = Color.Parse("FFF6E6"),
            Tiles = Palette.Teal.Lighter(0.12f),
            TilesShade = Palette.TealShade,
            Door = Palette.Red,
            DoorX = -1.3f,
            Extra = house => house.Dormer(1.55f),
        });
        // Covered belongs with Tower: the front runs from x = -2.2, so 1.1 m reaches x = -1.1,
        // about where the round wall cuts the front. Change both together, or a window may end up
        // behind the tower.
        Add("tower_house", new HouseStyle
        {
            Tiles = Color.Parse("9C8AC2"),
            TilesShade = Color.Parse("796AA6"),
            Door = Palette.Teal,
            DoorX = 0.25f,
            Covered = 1.1f,
            HasDormer = false,
            HasChimney = false,
            Extra = Tower,
        });
    }

    /// <summary>
    /// The lambda returns a mesh, so the inner call picks the inherited Add and not this one. The
    /// limits count triangles: 9300 near, 2000 for the far model.
    /// </summary>
    private void Add(string name, HouseStyle style) => Add(name, () => new House(style).Build())
        .UpTo(9300).Far(from: 46, upTo: 2000).Shade(new Occlusion(0.9f, 0.5f));

    /// <summary>A small roof on two posts above the steps.</summary>
    private static Mesh Porch(House house)
    {
        const float Reach = 1.15f;
        var style = house.Style;
        var roof = new Roof(Reach + 0.9f, 1.10f, 0.72f, style.Tiles, style.TilesShade) { Rows = 3, Seed = 31 };
        // The turn makes the ridge point out of the house. With a length of 2.05 the roof then
        // runs from z = -0.8 to 1.25, so its back end sinks into the house and leaves no gap at
        // the wall.
        var porch = roof.Make().Add(roof.Boards()).Turn(0, 90, 0).Move(0, -0.22f, Reach - roof.Length / 2 + 0.1f)
            .Add(roof.Barge().Move(0, -0.22f, Reach + 0.06f));
        porch.Add(Wood.Panel(Outline.Of((-0.88f, -0.12f), (0.88f, -0.12f), (0.70f, 0.08f), (0, 0.40f), (-0.70f, 0.08f)), 0.06f, 0.01f,
            style.Wall)
            .Move(0, 0, Reach - 0.08f));
        // Up to here the porch is built around the door at x = 0. Move changes the mesh itself, so
        // the posts, which already have their own z and height, must be added after it.
        porch.Move(style.DoorX, house.Top, style.Depth / 2);

        var z = style.Depth / 2 + Reach - 0.12f;
        var height = house.Top - 0.16f;
        var post = Wood.Beam(new(0.15f, height, 0.15f), new(0.94f, height / 2, z), style.Beams, 0.03f);
        post.Add(Wood.Beam(new(0.26f, 0.16f, 0.26f), new(0.94f, 0.08f, z), Palette.Stone, 0.04f));
        // Mirror first, then move: the posts stand at 0.94 on both sides of the door. For a DoorX
        // of 0.35 that gives x = 1.29 and -0.59.
        return porch.Add(post.WithMirror().Move(style.DoorX, 0, 0));
    }

    /// <summary>A wooden shed that leans on the right wall.</summary>
    private static Mesh Shed(House house)
    {
        const float Width = 1.5f, Depth = 2.5f, Height = 1.45f;
        var shed = Wood.Beam(new(Width, Height, Depth), new(Width / 2, Height / 2, 0), Color.Parse("D9B48A"), 0.03f);
        if (!Detail.IsFar)
            for (var i = 0; i < 7; i++)
                shed.Add(Wood.Beam(new(0.018f, Height, 0.02f), new(0.15f + i * 0.2f, Height / 2, Depth / 2 + 0.004f),
                    Palette.Wood.Toned(0.85f), 0));
        if (!Detail.IsFar)
            for (var i = 0; i < 12; i++)
                shed.Add(Wood.Beam(new(0.02f, Height, 0.018f), new(Width + 0.004f, Height / 2, -1.1f + i * 0.2f),
                    Palette.Wood.Toned(0.85f), 0));
        shed.Add(Openings.Door(house.Style.Door, 0.72f, 1.28f).Move(0.78f, 0.06f, Depth / 2));

        var roof = new Roof(Depth + 0.5f, Width + 0.34f, 0.95f, house.Style.Tiles, house.Style.TilesShade) { Rows = 4, Seed = 40 };
        // A wedge that fills the space under the single slope. It is 0.16 shorter than the tiles,
        // so they stick out 0.08 at each end.
        var cover = Shapes.Board(Outline.Of((0, 0.94f), (Width + 0.28f, -0.02f), (Width + 0.28f, -0.10f), (0, -0.10f)), Depth + 0.34f,
            0.012f);
        shed.Add(roof.Side().Turn(0, 90, 0).Add(cover.Paint(Color.Parse("C98F62"))).Move(0, Height - 0.05f, 0));
        // The shed starts 0.1 inside the right wall, so no slit shows between them.
        return shed.Move(house.Style.Width / 2 - 0.1f, 0, -0.3f);
    }

    /// <summary>A round tower on the corner, with a pointed hat and a flag.</summary>
    private static Mesh Tower(House house)
    {
        const float Height = 3.7f, Radius = 0.95f;
        var tower = Shapes.Lathe(16, [(Radius + 0.10f, 0), (Radius + 0.10f, 0.30f), (Radius + 0.04f, 0.34f), (Radius, 0.36f),
            (Radius * 0.96f, Height)], crease: 30)
            .PaintUp(house.Style.Wall.Shaded(), house.Style.Wall, 0.3f, 1.4f);
        tower.PaintWhere(p => p.Y - 0.35f, Palette.Stone);
        tower.Add(Shapes.Lathe(16, [(Radius, Height - 0.16f), (Radius + 0.07f, Height - 0.14f), (Radius + 0.07f, Height),
            (Radius, Height)], crease: 30).Paint(house.Style.Beams));
        for (var i = 0; i < 3; i++)
        {
            // The three tiers shrink from 1.34 to 0.92 to 0.50. Each is painted after its move, so
            // one blend of colour runs over the whole hat instead of starting again on each tier.
            var size = 1.34f - 0.42f * i;
            // Rows 1 and 2 are the rim. With 18 sides the angle grows by 20 degrees, so the factor
            // swaps between 0.93 and 1 and cuts nine scallops; another number of sides would spoil
            // the pattern.
            tower.Add(Shapes.Lathe(18, [(0.5f, 0.05f), (0.96f, -0.02f), (1, 0.04f), (0.62f, 0.46f), (0.28f, 0.80f), (0, 0.98f)],
                (angle, row) => row is 1 or 2 ? 1 - 0.07f * (1 - MathF.Abs(MathF.Sin(angle * 4.5f))) : 1, crease: 60)
                .Scale(size, 1.05f, size).Move(0, Height - 0.06f + 0.50f * i, 0)
                .PaintUp(house.Style.TilesShade, house.Style.Tiles, Height, Height + 1.9f));
        }

        tower.Add(Shapes.Tube(6, [(new(0, Height + 1.7f, 0), 0.025f), (new(0, Height + 2.5f, 0), 0.022f)]).Paint(Palette.WoodDark));
        tower.Add(Shapes.Board(Outline.Of((0, 0), (0.55f, 0.14f), (0, 0.30f)), 0.03f, 0.008f).Move(0.02f, Height + 2.12f, 0)
            .Paint(Palette.Coral));
        // The wall narrows towards the top, so the upper window sits 0.02 deeper than the lower
        // one.
        tower.Add(Openings.Window(0.52f, 0.78f).Move(0, 2.35f, Radius - 0.04f))
            .Add(Openings.Window(0.52f, 0.78f, hasFlowers: true).Move(0, 0.95f, Radius - 0.02f));
        return tower.Move(-house.Style.Width / 2 + 0.25f, 0, house.Style.Depth / 2 - 0.35f);
    }
}
