using System.Numerics;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>The widgets of a <see cref="ColorPicker"/>, in a panel of which only the head shows until it slides up.</summary>
public static class PickerPanel
{
    private const float HeadHeight = 76;
    private const float Margin = 32;
    private const float Inset = 24;
    private const float BarWidth = 36;

    /// <param name="edges">It stands at their bottom left.</param>
    /// <param name="title">In its head.</param>
    /// <param name="way">How far it will slide.</param>
    /// <param name="slide">What the button in its head does.</param>
    public static Panel Add(Widget edges, string title, float way, Action slide)
    {
        var height = HeadHeight + way - Margin;
        var panel = edges.AddSidePanel().Tall(height).At(Spot.BottomLeft, Margin, Margin - way).Named($"{title} picker");
        panel.AddWidget<Panel>("Result").Sized(44, 44).At(Inset, 16).Corner = 14;
        panel.AddLabel(title, TextStyle.SmallButton).At(80, 15);
        panel.AddNote("", TextStyle.Note).Named("HEX CODE1").At(80, 40);
        panel.AddButton("", slide, icon: Icons.Sliders).Sized(48, 44).At(Spot.TopRight, Inset, 14).Named($"Slide {title}");

        var fieldHeight = height - HeadHeight - Inset;
        var square = AddField(panel, "SaturationValue").Sized(StudioScreen.PanelWidth - 2 * Inset - BarWidth - 18, fieldHeight);
        AddKnob(square.At(Inset, HeadHeight), 0, 24, 24).AddWidget<Panel>("Image").Fill(5).Look = new Look(Palette.Ink, default, 0);
        square.Object.FindChild("Knob/Image")!.Get<Panel>()!.Corner = 7;

        var bar = AddField(panel, "Hue").Sized(BarWidth, fieldHeight).At(Spot.TopRight, Inset, HeadHeight);
        AddKnob(bar, BarWidth / 2, BarWidth + 10, 20).AddWidget<Panel>("Image").Fill(5).Corner = 5;
        return panel;
    }

    private static Image AddField(Panel panel, string name)
    {
        var field = panel.AddWidget<Image>(name);
        field.KeepsShape = false;
        field.Corner = 14;
        field.IsTarget = true;
        return field;
    }

    /// <summary>Its position counts from the bottom left of the field.</summary>
    private static Panel AddKnob(Image field, float x, float width, float height)
    {
        var knob = field.AddWidget<Panel>("Knob").Sized(width, height).At(Spot.BottomLeft, x, 0);
        knob.Pivot = new Vector2(0.5f);
        knob.Look = new Look(Palette.Milk, default, 0, Palette.DarkRim, 2);
        knob.Corner = 12;
        return knob;
    }
}
