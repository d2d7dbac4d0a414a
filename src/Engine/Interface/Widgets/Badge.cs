/*
 * Paints a count on a filled mark whose width depends only on the number of digits, for both
 * measuring and painting. Paint is static and takes its own center, so other code can draw the
 * same mark without a Badge widget.
 */
using System.Globalization;
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>The red mark that counts new things.</summary>
public class Badge : Widget
{
    private const float Diameter = 26;

    public int Count { get; set => SetLayout(ref field, value); }

    protected override Vector2 OnMeasure(float room) => new(WidthOf(Count), Diameter);

    protected override void OnPaint(Painter painter)
    {
        if (Count > 0) Paint(painter, Count, Size / 2);
    }

    internal static void Paint(Painter painter, int count, Vector2 center)
    {
        var width = WidthOf(count);
        var area = new Rect(center.X - width / 2, center.Y - Diameter / 2, width, Diameter);
        painter.Fill(area, Diameter / 2, Palette.Bad);
        painter.Text(count.ToString(CultureInfo.InvariantCulture), TextStyle.StrongNote, area, Color.White, TextAlign.Center);
    }

    /// <summary>
    /// Below 10 the width equals the height, which with corners of 13 makes a circle. From 10 on it
    /// is a pill 34 wide, and 100 gets no more than 10 does.
    /// </summary>
    private static float WidthOf(int count) => count < 10 ? Diameter : Diameter + 8;
}
