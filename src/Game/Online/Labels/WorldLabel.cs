using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Keeps widgets that are anchored at the middle of the canvas over points of the world.</summary>
internal static class WorldLabel
{
    private const float UsualMargin = 240;

    private static readonly Vector2 s_outsideScreen = new(0, -100_000);

    /// <summary>From the middle of the canvas, y up. Null when it is farther out of the picture than the margin.</summary>
    public static Vector2? Project(Widget canvas, Camera camera, Vector3 world, float margin = UsualMargin)
    {
        var seen = camera.ToViewport(world);
        var place = new Vector2(seen.X - 0.5f, seen.Y - 0.5f) * canvas.Size;
        var reach = canvas.Size / 2 + new Vector2(margin);
        var isInView = seen.Z > camera.Near && MathF.Abs(place.X) < reach.X && MathF.Abs(place.Y) < reach.Y;
        return isInView ? place : null;
    }

    public static void Place(Widget label, Vector3 world, float offsetY)
    {
        var camera = Cameras.Main;
        var canvas = label.Canvas;
        if (camera != null && canvas != null) Place(label, Project(canvas, camera, world) + Vector2.UnitY * offsetY);
    }

    /// <summary>What is out of the picture is parked, so that it causes no layout while it moves.</summary>
    public static void Place(Widget label, Vector2? place)
    {
        var wanted = place ?? s_outsideScreen;
        if (label.AnchoredPosition != wanted) label.AnchoredPosition = wanted;
    }
}
