namespace Quorrin.Engine.Interface;

/// <summary>How a movement speeds up and slows down. It starts at (0, 0), ends at (1, 1) and is pulled towards two points.</summary>
public sealed record Curve(float X1, float Y1, float X2, float Y2)
{
    /// <summary>Pointer over, press and release.</summary>
    public static readonly Curve Press = new(0.3f, 0.9f, 0.5f, 1);

    /// <summary>Windows, menus and bubbles open, a little too far and back.</summary>
    public static readonly Curve Pop = new(0.2f, 1.4f, 0.52f, 1.1f);

    /// <summary>They close.</summary>
    public static readonly Curve Leave = new(0.52f, 0, 0.82f, 0.3f);

    /// <summary>Things change their place.</summary>
    public static readonly Curve Move = new(0.6f, 0, 0.4f, 1);

    public static readonly Curve Even = new(0, 0, 1, 1);

    /// <summary>How much of the way is done after a part of the time.</summary>
    public float At(float time)
    {
        if (time is <= 0 or >= 1) return Math.Clamp(time, 0, 1);

        // Twelve halvings find the place on the curve to a four-thousandth of the time.
        var (low, high) = (0f, 1f);
        for (var i = 0; i < 12; i++)
        {
            var middle = (low + high) / 2;
            if (Part(middle, X1, X2) < time) low = middle;
            else high = middle;
        }

        return Part(low, Y1, Y2);
    }

    private static float Part(float t, float first, float second) =>
        3 * (1 - t) * (1 - t) * t * first + 3 * (1 - t) * t * t * second + t * t * t;
}
