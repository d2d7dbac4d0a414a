using System.Globalization;
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>Lets a number rise from a place. The screens draw it.</summary>
public class FloatingTextFeedback : Feedback
{
    /// <summary>A number format; empty shows the number as it is.</summary>
    public string Formatting = "";

    public Color Color = Color.White;
    public Vector3 Offset;
    public Vector3 Direction = Vector3.UnitY;

    // Fights show the same few dozen whole numbers over and over.
    private static readonly Dictionary<(string Format, float Value), string> s_texts = [];

    /// <summary>Shows the intensity.</summary>
    public override void Play(Vector3 position, float intensity) => Show(position, intensity, 1);

    protected void Show(Vector3 position, float value, float intensity) =>
        EventBus.Raise(new FloatingTextEvent(position + Offset, Write(value), Direction, Color, intensity));

    private string Write(float value)
    {
        if (s_texts.TryGetValue((Formatting, value), out var text)) return text;

        text = value.ToString(Formatting, CultureInfo.InvariantCulture);
        if (float.IsInteger(value) && MathF.Abs(value) < 1000) s_texts[(Formatting, value)] = text;
        return text;
    }
}
