/*
 * Builds a whole house from a HouseStyle. Build calls the Add steps, which append to the shared
 * _mesh, then lets the style's Extra add a piece with this house at hand, and wraps the result in
 * a Model with spots. Most pieces go through OnWall: made facing +z, they are moved out by half
 * the house's depth or width and then turned by quarter turns to their side, with heights counted
 * from Floor. Roof is made in the constructor because walls, beams and chimney take their measures
 * from it.
 */
namespace Quorrin.Art.Village;

/// <summary>Builds a house from the ground up: stones, walls, beams, roof, and what hangs on it. Its front looks forward (+z).</summary>
internal sealed class House
{
    public const float Floor = 0.22f;
    private const float Overhang = 0.38f;

    public HouseStyle Style { get; }
    public Roof Roof { get; }

    /// <summary>The height at which walls end.</summary>
    public float Top => Floor + Style.WallHeight;

    /// <summary>
    /// Filled by the Add steps and not emptied, so a House serves for one Build; a second would
    /// append everything again.
    /// </summary>
    private readonly Mesh _mesh = new();

    public House(HouseStyle style)
    {
        Style = style;
        // The roof runs 0.31 past each gable end and Overhang past front and back. A depth of 4
        // gives a half span of 2.38 and a rise of 2.24.
        Roof = new Roof(style.Width + 0.62f, style.Depth / 2 + Overhang, style.Depth * 0.56f, style.Tiles, style.TilesShade);
    }

    public Model Build()
    {
        AddFoundation();
        AddWalls();
        AddBeams();
        AddRoof();
        if (Style.HasChimney) AddChimney();
        if (Style.HasDormer) _mesh.Add(Dormer(Style.DoorX));
        AddDoor();
        AddWindows();
        if (Style.Extra is { } extra) _mesh.Add(extra(this));

        // The spots repeat numbers from the steps above and must change with them. Smoke shares
        // the chimney's x and z; its pot ends at Top + Rise + 0.69, and the spot lies 0.06 higher.
        // Doorstep is the front edge of the lower step, at its top of 0.15.
        return new Model(_mesh.DropHidden()).With(
            new Spot("Entrance", new(Style.DoorX, 0, Style.Depth / 2 + 0.9f)),
            new Spot("Doorstep", new(Style.DoorX, 0.15f, Style.Depth / 2 + 0.575f)),
            new Spot("Light", new(Style.DoorX + 0.70f, Floor + 1.35f, Style.Depth / 2 + 0.2f)),
            new Spot("Smoke", new(Style.Width * 0.27f, Top + Roof.Rise + 0.75f, -0.62f)));
    }

    /// <summary>Hangs a piece on a wall: 0 is the front, 1 the right side, 2 the back, 3 the left side.</summary>
    public Mesh OnWall(int side, float along, float height, Mesh piece) =>
        piece.Move(along, Floor + height, (side % 2 == 0 ? Style.Depth : Style.Width) / 2).Turn(0, 90 * side, 0);

    private void AddFoundation()
    {
        for (var side = 0; side < 4; side++)
        {
            var length = side % 2 == 0 ? Style.Width : Style.Depth;
            // A wall of 4 gets 8 stones, each 0.5 wide less the joint. Rounding down means they
            // are stretched to fill the length, and a wall shorter than 0.48 gets none, as the
            // loop doesn't run.
            var count = Detail.IsFar ? 1 : (int)(length / 0.48f);
            for (var i = 0; i < count; i++)
            {
                var stone = Shapes.Box(length / count - 0.015f, Floor + 0.06f, 0.16f, 0.045f)
                    .Paint(Scatter.At(i, side) > 0.5f ? Palette.Stone : Color.Parse("C9BFB4"));
                // Centres the row: with 8 stones on a length of 4 it runs from -1.75 to 1.75.
                // Stones reach from 0.05 below the ground to 0.01 above Floor.
                _mesh.Add(OnWall(side, length * ((i + 0.5f) / count - 0.5f), -Floor / 2 - 0.02f, stone.Move(0, 0, 0.02f)));
            }
        }
    }

    private void AddWalls()
    {
        var box = Shapes.Box(Style.Width - 0.08f, Style.WallHeight, Style.Depth - 0.08f, 0.03f).Move(0, Floor + Style.WallHeight / 2, 0);
        _mesh.Add(box.Refine(1.2f).PaintUp(Style.Wall.Shaded(), Style.Wall, Floor, Floor + 1));

        // A gable follows the hollow of the roof, just below its boards.
        var steps = Detail.IsFar ? 2 : 5;
        var reach = Style.Depth / 2 - 0.04f;
        // Samples the roof from -reach to reach, 11 points near and 5 far. HeightAt takes the
        // distance from the ridge as a share of the half span. AddRoof sets the roof 0.18 below
        // Top, so 0.22 keeps the gable 0.04 under it.
        var curve = Enumerable.Range(-steps, 2 * steps + 1)
            .Select(i => new Vector2(reach * i / steps, Roof.HeightAt(reach * MathF.Abs(i) / steps / Roof.HalfSpan) - 0.22f));
        // The outline goes from right to left along the bottom and back along the curve, which
        // runs left to right. Either part reversed would make it cross itself.
        var gable = Wood.Panel([new(reach, -0.1f), new(-reach, -0.1f), .. curve], 0.06f, 0.01f, Style.Wall);
        // OnWall moves the very mesh it is given, so each side needs a copy.
        foreach (var side in new[] { 1, 3 }) _mesh.Add(OnWall(side, 0, Style.WallHeight, gable.Copy().Move(0, 0, -0.07f)));
    }

    private void AddBeams()
    {
        var x = Style.Width / 2 - 0.05f;
        var z = Style.Depth / 2 - 0.05f;
        var middle = Floor + Style.WallHeight / 2;
        foreach (var (left, front) in new[] { (-1, -1), (-1, 1), (1, -1), (1, 1) })
            _mesh.Add(Wood.Beam(new(0.17f, Style.WallHeight + 0.04f, 0.17f), new(x * left, middle, z * front), Style.Beams, 0.03f));

        for (var side = 0; side < 4; side++)
        {
            var length = side % 2 == 0 ? Style.Width : Style.Depth;
            _mesh.Add(OnWall(side, 0, Style.WallHeight - 0.05f,
                Wood.Beam(new(length, 0.13f, 0.13f), new(0, 0, -0.03f), Style.Beams, 0.025f)));
            if (!Detail.IsFar)
                _mesh.Add(OnWall(side, 0, 0.05f, Wood.Beam(new(length, 0.10f, 0.10f), new(0, 0, -0.03f), Style.Beams)));
            // Only the sides have gables, and so a post from just above the wall to about 0.71 of
            // the rise.
            if (side % 2 == 1)
                _mesh.Add(OnWall(side, 0, Style.WallHeight + Roof.Rise * 0.36f,
                    Wood.Beam(new(0.09f, Roof.Rise * 0.7f, 0.09f), new(0, 0, -0.05f), Style.Beams)));
        }
    }

    private void AddRoof()
    {
        // Only the barge is mirrored, to serve both ends; tiles and boards already span the full
        // length.
        _mesh.Add(Roof.Make().Add(Roof.Boards()).Add(Roof.Barge().Turn(0, 90, 0).Move(Roof.Length / 2 - 0.04f, 0, 0).WithMirror())
            .Move(0, Top - 0.18f, 0));
    }

    private void AddChimney()
    {
        var x = Style.Width * 0.27f;
        var z = -0.62f;
        var foot = Top + Roof.Rise * 0.55f;
        var height = Roof.Rise * 0.45f + 0.48f;
        var chimney = Shapes.Box(0.52f, height, 0.52f, 0.05f).Move(0, height / 2, 0).Paint(Color.Parse("D9C7B4"));
        // The bricks shift by up to 0.16 to either side. With half a brick, 0.10, that just
        // reaches the chimney's edge at 0.26.
        if (!Detail.IsFar)
            for (var i = 0; i < 9; i++)
                chimney.Add(Wood.Beam(new(0.20f, 0.11f, 0.05f), new((Scatter.At(i, 1) - 0.5f) * 0.32f, 0.30f + 0.115f * i, 0.255f),
                    Scatter.At(i, 2) > 0.5f ? Color.Parse("C4AE9C") : Color.Parse("E8D9C8"), 0));
        chimney.Add(Wood.Beam(new(0.66f, 0.12f, 0.66f), new(0, height + 0.03f, 0), Palette.StoneDark, 0.03f));
        chimney.Add(Wood.Beam(new(0.40f, 0.14f, 0.40f), new(0, height + 0.14f, 0), Color.Parse("C9795B"), 0.03f));
        _mesh.Add(chimney.Move(x, foot, z));
    }

    /// <summary>A small gable in the front of the roof.</summary>
    public Mesh Dormer(float x)
    {
        const float HalfWidth = 0.80f, Height = 0.84f;
        var wall = Outline.Of((-HalfWidth, -0.05f), (HalfWidth, -0.05f), (HalfWidth, 0.02f), (0, Height * 0.96f), (-HalfWidth, 0.02f));
        var dormer = Wood.Panel(wall, 1.5f, 0.012f, Style.Wall).Move(0, 0, -0.62f);
        var roof = new Roof(1.95f, HalfWidth + 0.30f, Height + 0.18f, Style.Tiles, Style.TilesShade) { Rows = 3, Seed = 20 };
        // The ridge has to run from front to back, across that of the main roof, hence the quarter
        // turn. The barge already faces the front and stays as it is.
        dormer.Add(roof.Make().Turn(0, 90, 0).Move(0, -0.13f, -0.70f)).Add(roof.Barge().Move(0, -0.12f, 0.25f));
        dormer.Add(Openings.Porthole(0.185f).Move(0, 0.28f, 0.15f));
        dormer.Add(Wood.Beam(new(HalfWidth * 2 + 0.06f, 0.09f, 0.09f), new(0, -0.02f, 0.12f), Style.Beams));
        return OnWall(0, x, Style.WallHeight + 0.06f, dormer.Move(0, 0, 0.02f));
    }

    private void AddDoor()
    {
        _mesh.Add(OnWall(0, Style.DoorX, 0, Openings.Door(Style.Door)));
        _mesh.Add(OnWall(0, Style.DoorX + 0.70f, 1.55f, Openings.WallLantern()));
        _mesh.Add(Wood.Beam(new(1.5f, 0.15f, 0.55f), new(Style.DoorX, 0.075f, Style.Depth / 2 + 0.30f), Palette.Stone, 0.045f));
        _mesh.Add(Wood.Beam(new(1.2f, 0.12f, 0.36f), new(Style.DoorX, 0.20f, Style.Depth / 2 + 0.16f), Palette.StoneLight, 0.04f));
    }

    private void AddWindows()
    {
        // The right window keeps 0.82 from the door's middle, the left one 0.62, since the lantern
        // hangs at 0.70 on the right. Covered takes its share from the left end. With a width of 5
        // and DoorX 0, the right side has 2.38 - 0.82 = 1.56, just enough for shutters.
        AddFrontWindow(Style.DoorX + 0.82f, Style.Width / 2 - 0.12f);
        AddFrontWindow(0.12f - Style.Width / 2 + Style.Covered, Style.DoorX - 0.62f);

        foreach (var side in new[] { 1, 3 })
        {
            _mesh.Add(OnWall(side, 0, 0.78f, Openings.Window(0.72f, 0.84f, Style.Door)));
            _mesh.Add(OnWall(side, 0, Style.WallHeight + Roof.Rise * 0.32f, Openings.Porthole(0.20f)));
        }

        foreach (var x in new[] { -1, 1 }) _mesh.Add(OnWall(2, x * Style.Width * 0.21f, 0.78f, Openings.Window(0.72f, 0.84f, Style.Door)));
    }

    /// <summary>A window as large as the wall between two places allows.</summary>
    private void AddFrontWindow(float from, float to)
    {
        // Also catches a negative width, when door or covered part leave no wall at all.
        if (to - from < 0.9f) return;

        var hasShutters = to - from > 1.55f;
        var window = Openings.Window(hasShutters ? 0.78f : 0.60f, 0.84f, hasShutters ? Style.Door : null, hasFlowers: true);
        _mesh.Add(OnWall(0, (from + to) / 2, 0.78f, window));
    }
}
