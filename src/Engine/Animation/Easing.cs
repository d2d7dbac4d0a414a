/*
 * Turns even progress from 0 to 1 into eased progress through a formula chosen by the easing.
 */
namespace Quorrin.Engine.Animation;

/// <summary>How a movement speeds up and slows down.</summary>
public enum Easing { Linear, QuadraticOut, CubicIn, CubicOut, QuarticInOut }

internal static class EasingCurves
{
    /// <summary>
    /// At half time QuadraticOut gives 0.5 * 1.5 = 0.75, while both halves of QuarticInOut meet at
    /// 0.5.
    /// </summary>
    public static float At(this Easing easing, float t) => easing switch
    {
        Easing.QuadraticOut => t * (2 - t),
        Easing.CubicIn => t * t * t,
        Easing.CubicOut => 1 - (1 - t) * (1 - t) * (1 - t),
        Easing.QuarticInOut => t < 0.5f ? 8 * t * t * t * t : 1 - 8 * (1 - t) * (1 - t) * (1 - t) * (1 - t),
        _ => t,
    };
}
