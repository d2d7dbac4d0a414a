using System.Globalization;
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Lets journeys play with fingers.</summary>
public static class FingerQuestions
{
    private static readonly VirtualTouchScreen s_screen = new();

    /// <summary>"1 480 270" puts the first finger there or moves it, in pixels from the top left. Answers with the frame.</summary>
    [Question("touch")]
    private static long Touch(string order)
    {
        var words = order.Split(' ');
        var left = float.Parse(words[1], CultureInfo.InvariantCulture);
        var top = float.Parse(words[2], CultureInfo.InvariantCulture);
        s_screen.Touch(long.Parse(words[0]), new Vector2(left, Window.Height - top));
        return Time.FrameCount;
    }

    /// <summary>"1" takes the first finger off the screen.</summary>
    [Question("lift")]
    private static long Lift(string finger)
    {
        s_screen.Lift(long.Parse(finger));
        return Time.FrameCount;
    }
}
