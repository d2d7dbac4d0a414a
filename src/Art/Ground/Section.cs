namespace Quorrin.Art.Ground;

/// <summary>One line that runs along an edge of the ground.</summary>
/// <param name="Out">Metres outwards from the outline of the cells.</param>
/// <param name="Up">Metres above the surface that has the edge.</param>
/// <param name="Color">The colour from here down to the next line.</param>
internal readonly record struct EdgeLine(float Out, float Up, Color Color);

/// <summary>
/// What the ground looks like where it ends, cut across. The game sweeps the same lines along the outlines of its cells,
/// so that what a player sees in a catalogue is what stands on the island.
/// </summary>
internal static class Section
{
    /// <summary>The height from one level to the next.</summary>
    public const float Level = 1.5f;

    /// <summary>The flat top ends so far inside the outline; there the first line of every section begins.</summary>
    public const float Rim = 0.13f;

    /// <summary>The lower lines of grass hang down in scallops, like icing.</summary>
    public const float ScallopLength = 0.25f;

    /// <summary>Corners of a cell that nobody has rounded; rounded ones have half a cell.</summary>
    public const float OuterCorner = 0.16f;

    /// <summary>Grass above a cliff, with scallops 7.5 cm deep.</summary>
    public static readonly EdgeLine[] Grass =
    [
        new(-Rim, 0, Palette.Grass), new(-0.055f, -0.010f, Palette.Grass), new(-0.008f, -0.042f, Palette.GrassRim),
        new(0.022f, -0.100f, Palette.GrassRim), new(0.012f, -0.185f, Palette.GrassRimBelow), new(-0.050f, -0.215f, Palette.GrassRimBelow),
    ];

    /// <summary>Grass above a stream, with scallops 3.5 cm deep.</summary>
    public static readonly EdgeLine[] GrassAtWater =
    [
        new(-Rim, 0, Palette.Grass), new(-0.055f, -0.008f, Palette.Grass), new(-0.008f, -0.034f, Palette.GrassRim),
        new(0.015f, -0.070f, Palette.GrassRim), new(0.008f, -0.115f, Palette.GrassRimBelow), new(-0.040f, -0.135f, Palette.GrassRimBelow),
    ];

    /// <summary>Three bands of stone with dark joints, below grass.</summary>
    public static readonly EdgeLine[] Cliff =
    [
        new(-0.050f, -0.15f, Palette.CliffJoint), new(-0.045f, -0.24f, Palette.CliffTop), new(-0.020f, -0.55f, Palette.CliffTop),
        new(-0.045f, -0.59f, Palette.CliffJoint), new(-0.050f, -0.63f, Palette.CliffMiddle), new(0, -0.67f, Palette.CliffMiddle),
        new(0.012f, -0.86f, Palette.CliffMiddle), new(-0.020f, -0.90f, Palette.CliffJoint), new(-0.020f, -0.94f, Palette.CliffFoot),
        new(0.030f, -0.98f, Palette.CliffFoot), new(0.060f, -Level, Palette.CliffFoot),
    ];

    /// <summary>Earth that slopes out under water.</summary>
    public static readonly EdgeLine[] Bank =
    [
        new(-0.045f, -0.10f, Palette.CliffFoot), new(-0.035f, -0.30f, Palette.CliffTop), new(0.050f, -0.52f, Palette.CliffTop),
        new(0.160f, -1.05f, Palette.CliffFoot),
    ];

    /// <summary>Packed earth that lies 3.5 cm proud and 10 cm in from its cell.</summary>
    public static readonly EdgeLine[] Path =
    [
        new(-Rim, 0, Palette.Path), new(-0.040f, -0.004f, Palette.Path), new(-0.010f, -0.018f, Palette.PathEdge),
        new(0, -0.060f, Palette.PathEdge),
    ];

    /// <summary>Tilled soil, 5 cm proud and 5 cm in from its cell.</summary>
    public static readonly EdgeLine[] Soil =
    [
        new(-Rim, 0, Palette.Soil), new(-0.040f, -0.006f, Palette.SoilRidge), new(-0.010f, -0.030f, Palette.SoilRidge),
        new(0, -0.080f, Palette.Soil),
    ];
}
