namespace Quorrin.Art.Village;

/// <summary>What makes one house differ from the next. Lengths are in metres; people fit through the door with hats on.</summary>
internal sealed record HouseStyle
{
    public float Width { get; init; } = 4.4f;
    public float Depth { get; init; } = 3.6f;
    public float WallHeight { get; init; } = 1.95f;

    public Color Wall { get; init; } = Palette.Cream;
    public Color Beams { get; init; } = Palette.Wood;
    public Color Tiles { get; init; } = Palette.Roof;
    public Color TilesShade { get; init; } = Palette.RoofShade;
    public Color Door { get; init; } = Palette.Teal;

    /// <summary>Where the door is, to the left and right of the middle.</summary>
    public float DoorX { get; init; } = -0.35f;

    /// <summary>So much of the front, from its left end (-x), is covered by the extra part and gets no window.</summary>
    public float Covered { get; init; }

    public bool HasDormer { get; init; } = true;
    public bool HasChimney { get; init; } = true;

    /// <summary>One thing that only this house has.</summary>
    public Func<House, Mesh>? Extra { get; init; }
}
