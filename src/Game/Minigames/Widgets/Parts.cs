using System.Numerics;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Puts the parts of a machine into its picture.</summary>
internal static class Parts
{
    /// <summary>With its middle, about which it turns and grows, so far from the top left corner of what it lies in.</summary>
    public static T Around<T>(this T widget, float x, float y) where T : Widget
    {
        widget.At(x, y).Pivot = new Vector2(0.5f);
        return widget;
    }

    /// <summary>A picture or model of the workshop, by its name.</summary>
    public static Image AddPicture(this Widget parent, string name, float width, float height)
    {
        var image = parent.AddWidget<Image>(name).Sized(width, height);
        image.Sprite = ItemIcons.Get(name);
        return image;
    }

    /// <summary>Counter-clockwise.</summary>
    public static void TurnTo(this Widget widget, float degrees) => widget.Transform.LocalRotation = Angles.FromEuler(0, 0, degrees);

    /// <summary>A button that shows only what lies on it.</summary>
    public static Button AddHandle(this Widget parent, string name, float width, float height, Action? clicked = null) =>
        parent.AddButton("", clicked, ButtonKind.Plain).Named(name).Sized(width, height);
}
