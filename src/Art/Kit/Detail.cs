namespace Quorrin.Art.Kit;

/// <summary>
/// How finely shapes are made right now. A model is built twice, for near and for far; the shapes of the kit
/// read this by themselves, so that a model only asks <see cref="IsFar"/> to leave out small things.
/// </summary>
public static class Detail
{
    // Flows into parallel loops that a model starts.
    private static readonly AsyncLocal<float> s_shareOfTriangles = new();

    /// <summary>From 0 to 1.</summary>
    public static float Share => s_shareOfTriangles.Value is > 0 and var share ? share : 1;

    public static bool IsFar => Share < 1;

    /// <summary>Makes a model with this share of its triangles.</summary>
    public static T Of<T>(float share, Func<T> make)
    {
        var before = s_shareOfTriangles.Value;
        s_shareOfTriangles.Value = share;
        try
        {
            return make();
        }
        finally
        {
            s_shareOfTriangles.Value = before;
        }
    }

    /// <summary>A number of sides or steps as it should be here, never below the least that keeps the shape.</summary>
    public static int Sides(int near, int least = 4) => IsFar ? Math.Max(least, (int)(near * MathF.Sqrt(Share))) : near;
}
