namespace Quorrin.Engine;

/// <summary>Seconds, as the frame sees them: every question in one frame gets the same answer.</summary>
public static class Time
{
    /// <summary>The length of a physics step.</summary>
    public const float Step = 0.02f;

    private static double s_sceneStart;

    /// <summary>Length of the last frame, scaled; 0 while the scale is 0.</summary>
    public static float Delta { get; private set; }

    /// <summary>Length of the last frame on the clock on the wall.</summary>
    public static float UnscaledDelta { get; private set; }

    /// <summary>Scaled seconds since the start.</summary>
    public static double Now { get; private set; }

    public static double UnscaledNow { get; private set; }

    public static double SinceSceneLoad => Now - s_sceneStart;

    /// <summary>0 stops game time, physics and scaled waits; frame hooks go on.</summary>
    public static float Scale { get; set; } = 1f;

    /// <summary>Never begins anew, since statics remember numbers of frames.</summary>
    public static long FrameCount { get; private set; }

    /// <summary>The device's clock. Tests set <see cref="Device"/> to travel.</summary>
    public static DateTime Local => Device.GetLocalNow().DateTime;

    public static DateTime Universal => Device.GetUtcNow().UtcDateTime;

    public static TimeProvider Device { get; set; } = TimeProvider.System;

    internal static void Advance(float seconds)
    {
        UnscaledDelta = seconds;
        Delta = seconds * Scale;
        UnscaledNow += seconds;
        Now += Delta;
        FrameCount++;
    }

    internal static void StartScene() => s_sceneStart = Now;

    internal static void Reset()
    {
        Delta = 0;
        UnscaledDelta = 0;
        Now = 0;
        UnscaledNow = 0;
        s_sceneStart = 0;
        Scale = 1;
        Device = TimeProvider.System;
    }
}
