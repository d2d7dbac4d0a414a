namespace Quorrin.Art.Kit;

/// <summary>Small differences that are the same in every run: the length of this board, the tilt of that stone.</summary>
public static class Scatter
{
    /// <summary>From 0 up to 1 for up to three whole numbers.</summary>
    public static float At(int a, int b = 0, int c = 0)
    {
        var hash = unchecked((uint)(a * 374761393 + b * 668265263 + c * 1274126177));
        hash = (hash ^ (hash >> 13)) * 1274126177u;
        hash ^= hash >> 16;
        hash *= 2246822519u;
        hash ^= hash >> 13;
        return (hash & 0xFFFFFF) / 16777216f;
    }

    public static float Between(float from, float to, int a, int b = 0, int c = 0) => from + (to - from) * At(a, b, c);
}
