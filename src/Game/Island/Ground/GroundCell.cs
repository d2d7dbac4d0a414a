namespace KorvelEngine.Editor;

/// <summary>What the ground of a cell looks like from above.</summary>
public enum GroundCover : byte { Grass, Water, Sand, Earth, Paving, Soil, Boards }

/// <summary>How high covers lie on the ground below them.</summary>
public static class CoverHeights
{
    /// <summary>Metres from the level of a cell up to what one walks on. In soft soil one sinks a little into the ridges.</summary>
    public static float Of(GroundCover cover) => cover switch
    {
        GroundCover.Sand => 0.02f,
        GroundCover.Earth => 0.028f,
        GroundCover.Soil => 0.09f,
        GroundCover.Paving => 0.056f,
        GroundCover.Boards => 0.067f,
        _ => 0,
    };
}

/// <summary>A cell as those see it who draw the ground.</summary>
/// <param name="IsWild">Flowers grow there.</param>
/// <param name="IsMown">No grass stands there.</param>
public readonly record struct GroundCell(GroundCover Cover, byte Height = 0, bool IsSharp = false, bool IsWild = false, bool IsMown = false)
{
    /// <summary>All around the map.</summary>
    public static readonly GroundCell Sea = new(GroundCover.Water);

    public bool IsWater => Cover == GroundCover.Water;

    /// <summary>Sand on the lowest level has no edge; it slopes into the sea.</summary>
    public bool IsBeach => Cover == GroundCover.Sand && Height == 0;

    /// <summary>A cover runs on under those that lie higher, so that no lawn shows between them.</summary>
    public bool Carries(GroundCover cover, int height) => Height == height && Cover >= cover && !IsWater;

    /// <summary>The earth of this cell reaches up to a level; water and beaches leave out the last one.</summary>
    public bool Reaches(int level) => level < Height || level == Height && !IsWater && !IsBeach;
}
