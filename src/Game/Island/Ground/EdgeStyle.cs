using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>
/// A row of points along an edge: metres out of the region, metres up from its top, and its paint.
/// Without paint it has the colour of the surface.
/// </summary>
internal readonly record struct EdgeRow(float Out, float Up, Vector3? Paint = null);

/// <summary>The cross-section of an edge, swept along the outline of a region.</summary>
internal sealed record EdgeStyle
{
    /// <summary>From the surface outwards and down. The surface ends at the first row.</summary>
    public required EdgeRow[] Rim { get; init; }

    /// <summary>What is below the rim, if anything.</summary>
    public EdgeRow[] Wall { get; init; } = [];

    /// <summary>How far the outline lies inside the border of the cells.</summary>
    public float Inset { get; init; }

    /// <summary>How deep the rim hangs down in waves, like icing.</summary>
    public float Scallops { get; init; }

    /// <summary>It follows the borders of the cells, also where they run in steps.</summary>
    public bool IsStepped { get; init; }

    /// <summary>How far inside the outline the flat surface ends.</summary>
    public float Margin => -Rim[0].Out;

    /// <summary>Grass over a rock wall in three bands with dark joints.</summary>
    public static readonly EdgeStyle Cliff = new()
    {
        IsStepped = true,
        Rim = Icing(1f, 0.042f),
        Scallops = 0.075f,
        Wall =
        [
            new(-0.050f, -0.15f, GroundPaint.Joint), new(-0.045f, -0.24f, GroundPaint.CliffTop), new(-0.020f, -0.55f, GroundPaint.CliffTop),
            new(-0.045f, -0.59f, GroundPaint.Joint), new(-0.050f, -0.63f, GroundPaint.CliffMiddle),
            new(0f, -0.67f, GroundPaint.CliffMiddle),
            new(0.012f, -0.86f, GroundPaint.CliffMiddle), new(-0.020f, -0.90f, GroundPaint.Joint),
            new(-0.020f, -0.94f, GroundPaint.CliffFoot),
            new(0.030f, -0.98f, GroundPaint.CliffFoot), new(0.060f, -1.50f, GroundPaint.CliffFoot),
            new(0.070f, -1.62f, GroundPaint.CliffFoot),
        ],
    };

    /// <summary>Grass over the earth of a river bank or a beach.</summary>
    public static readonly EdgeStyle Bank = new()
    {
        Rim = Icing(0.6f, 0.034f),
        Scallops = 0.035f,
        Wall =
        [
            new(-0.045f, -0.10f, GroundPaint.CliffFoot), new(-0.035f, -0.30f, GroundPaint.CliffTop),
            new(0.050f, -0.52f, GroundPaint.CliffTop), new(0.160f, -1.05f, GroundPaint.CliffFoot),
        ],
    };

    /// <summary>The beams along a boardwalk, over the same earth as a bank.</summary>
    public static readonly EdgeStyle Fascia = Bank with
    {
        Rim = [.. Bank.Rim.Select(static row => row with { Paint = GroundPaint.Wood })],
        Scallops = 0,
    };

    /// <summary>What a cliff stands on in the water.</summary>
    public static readonly EdgeStyle Footing = new()
    {
        Rim = [new(-0.13f, -0.02f, GroundPaint.CliffFoot), new(0.05f, -0.03f, GroundPaint.CliffFoot),
            new(0.07f, -0.06f, GroundPaint.CliffFoot)],
        Wall = [new(0.07f, -0.05f, GroundPaint.CliffFoot), new(0.10f, -0.52f, GroundPaint.CliffFoot),
            new(0.18f, -1.05f, GroundPaint.CliffFoot)],
    };

    /// <summary>The clay in which a pond on a hill lies.</summary>
    public static readonly EdgeStyle Basin = new()
    {
        IsStepped = true,
        Rim = [new(-0.13f, 0f, GroundPaint.CliffTop), new(-0.05f, -0.01f, GroundPaint.CliffTop), new(-0.03f, -0.06f, GroundPaint.CliffTop)],
        Wall = [new(-0.04f, -0.05f, GroundPaint.CliffTop), new(0.03f, -0.55f, GroundPaint.CliffFoot),
            new(0.05f, -1.70f, GroundPaint.CliffFoot)],
    };

    /// <summary>Packed earth with a soft bevel.</summary>
    public static readonly EdgeStyle Path = new()
    {
        Inset = 0.10f,
        Rim = [new(-0.13f, 0f), new(-0.04f, -0.004f), new(-0.01f, -0.018f, GroundPaint.PathEdge), new(0f, -0.060f, GroundPaint.PathEdge)],
    };

    public static readonly EdgeStyle Field = new()
    {
        Inset = 0.05f,
        Rim = [new(-0.13f, 0f), new(-0.04f, -0.006f, GroundPaint.Ridge), new(-0.01f, -0.030f, GroundPaint.Ridge),
            new(0f, -0.080f, GroundPaint.Soil)],
    };

    /// <summary>A kerb of light stone.</summary>
    public static readonly EdgeStyle Kerb = new()
    {
        Rim =
        [
            new(-0.17f, 0f), new(-0.165f, 0.030f, GroundPaint.StoneLight), new(-0.15f, 0.042f, GroundPaint.StoneLight),
            new(-0.02f, 0.042f, GroundPaint.StoneLight), new(0f, 0.025f, GroundPaint.StoneLight),
            new(0.004f, -0.070f, GroundPaint.StoneDark),
        ],
    };

    public static readonly EdgeStyle Deck = new()
    {
        Inset = 0.04f,
        Rim = [new(-0.13f, 0f), new(-0.02f, 0f, GroundPaint.WoodLight), new(0f, -0.015f, GroundPaint.Wood),
            new(0f, -0.090f, GroundPaint.WoodDark)],
    };

    private static EdgeRow[] Icing(float size, float firstStep) =>
    [
        new(-0.13f, 0f), new(-0.055f, -0.010f), new(-0.008f, -firstStep, GroundPaint.Rim),
        new(0.022f * size, -0.10f * (size * 0.75f + 0.25f), GroundPaint.Rim),
        new(0.012f * size, -0.185f * size, GroundPaint.RimBelow), new(-0.05f, -0.215f * size, GroundPaint.RimBelow),
    ];
}
