using Quorrin.Engine;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The brush shapes that come with the game.</summary>
public static class Decals
{
    /// <summary>Each with its width as a part of the canvas.</summary>
    private static readonly (string Name, float Width)[] s_shapes =
    [
        ("dot", 0.05f), ("spray", 0.1f), ("star", 0.08f), ("heart", 0.08f), ("flower", 0.08f),
        ("leaf", 0.08f), ("paw", 0.08f), ("smile", 0.09f), ("bolt", 0.09f), ("moon", 0.08f),
        ("cloud", 0.1f), ("fish", 0.1f), ("ring", 0.07f), ("wave", 0.1f), ("square", 0.06f),
    ];

    public static List<Sprite> Load() => [.. s_shapes.Select(shape => Load(shape.Name, shape.Width))];

    private static Sprite Load(string name, float width)
    {
        // The clear pixels of the file are black, and filtering would draw a dark rim from them.
        var picture = Assets.Get<Texture>($"decal_{name}.png")!.Picture!.Copy();
        picture.Replace(Color.Clear, Color.White.WithAlpha(0));
        return new Sprite(new Texture(picture)) { Name = name, PixelsPerMetre = picture.Width / width };
    }
}
