using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Gives the image on its object the size of its sprite, made smaller.</summary>
public class ImageHandler : Script
{
    /// <summary>Width and height are divided by it.</summary>
    public float scaleSize = 1;
    public Image Image = null!;

    protected override void OnFirstFrame()
    {
        Image = Get<Image>()!;
        var pixels = Image.Sprite!.Part.Size;
        Log.Info($"{pixels.X}");
        Log.Info($"{pixels.Y}");
        Image.Size = pixels / scaleSize;
    }
}
