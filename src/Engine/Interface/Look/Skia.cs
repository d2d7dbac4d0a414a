/*
 * Extension methods that turn the engine's colours and rectangles into Skia's value types.
 */
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>Our numbers as Skia takes them.</summary>
internal static class Skia
{
    public static SKColorF ToSkia(this Color color) => new(color.R, color.G, color.B, color.A);
    /// <summary>
    /// Skia's own cast brings the float channels down to eight bits each.
    /// </summary>
    public static SKColor ToBytes(this Color color) => (SKColor)color.ToSkia();
    /// <summary>
    /// SKRect takes four edges, not a width and height.
    /// </summary>
    public static SKRect ToSkia(this Rect rect) => new(rect.X, rect.Y, rect.Right, rect.Bottom);
}
