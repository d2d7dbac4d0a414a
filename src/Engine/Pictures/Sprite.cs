using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Pictures;

/// <summary>A texture or a part of it as one picture, for the interface and for flat pictures in the world.</summary>
public sealed class Sprite
{
    public const float DefaultPixelsPerMetre = 100f;

    public string Name { get; init; } = "";
    public Texture Texture { get; }

    /// <summary>The part shown, in pixels from the bottom left; fractions of a pixel are kept.</summary>
    public Rect Part { get; }

    /// <summary>Where the picture's own place lies in it: (0, 0) bottom left, (1, 1) top right.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    public float PixelsPerMetre { get; init; } = DefaultPixelsPerMetre;

    /// <summary>Width and height in metres.</summary>
    public Vector2 Size => Part.Size / PixelsPerMetre;

    public Sprite(Texture texture) : this(texture, new Rect(0, 0, texture.Width, texture.Height)) { }

    public Sprite(Texture texture, Rect part)
    {
        Texture = texture;
        Part = part;
    }
}
