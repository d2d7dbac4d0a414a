using System.Numerics;

namespace Quorrin.Engine.Interface;

/// <summary>How windows come and go. Any widget may move like one.</summary>
public static class ScreenMoves
{
    private const float Seconds = 0.25f;

    /// <summary>Grows from its middle and becomes solid.</summary>
    public static void Pop(Widget screen, Action done) => Pop(screen, screen.Size / 2, done);

    /// <summary>Grows from a point of its rectangle, counted from the top left: the badge of a window, the slot of a menu.</summary>
    public static void Pop(Widget screen, Vector2 from, Action? done = null) => Move(screen, 0, 1, done, time =>
    {
        screen.Alpha = time;
        ScaleComing(screen, time, from);
    });

    /// <summary>Shrinks a little and fades.</summary>
    public static void Leave(Widget screen, Action done) => Move(screen, 1, 0, done, time =>
    {
        screen.Alpha = time;
        ScaleLeaving(screen, time);
    });

    /// <summary>The size of a window that has come so far, from 0 to 1; for those who do the fading themselves.</summary>
    public static void ScaleComing(Widget screen, float time, Vector2 from) =>
        screen.Sway = time >= 1 ? (1, default, default) : (0.94f + 0.06f * Curve.Pop.At(time), from, default);

    /// <summary>The size of a window of which so much is left.</summary>
    public static void ScaleLeaving(Widget screen, float time) =>
        screen.Sway = (1 - 0.02f * Curve.Leave.At(1 - time), screen.Size / 2, default);

    private static void Move(Widget screen, float from, float to, Action? done, Action<float> show)
    {
        // Who turns round halfway goes on from where it is.
        var start = screen.Coming != null ? screen.Coming.Value : from;
        screen.Coming?.Stop();
        screen.Coming = new Glide(screen, show);
        screen.Coming.Set(start);
        screen.Coming.Arrived = () =>
        {
            screen.Coming = null;
            done?.Invoke();
        };
        screen.Coming.GoTo(to, Seconds, Curve.Even);
    }
}
