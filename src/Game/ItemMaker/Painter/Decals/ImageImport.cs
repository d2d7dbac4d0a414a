using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>A slot that holds one of the player's own pictures as a brush.</summary>
public class ImageImport : PainterTool
{
    // A picture has 100 pixels to the unit, and the whole canvas is one unit wide.
    private const float Stretch = 0.03f;

    private Sprite? _sprite;

    public bool IsEmpty => _sprite == null;

    /// <summary>It becomes the brush as well.</summary>
    public void SetSprite(Sprite sprite)
    {
        Show(sprite);
        SetImageImportToDecal();
    }

    public void Show(Sprite sprite)
    {
        _sprite = sprite;
        var button = Get<Choice>()!;
        button.Icon = null;
        button.Sprite = sprite;
    }

    public void SetImageImportToDecal()
    {
        if (_sprite == null) return;

        liveryCreator.SetDecal(_sprite);
        liveryCreator.SetsheerXY(Stretch, Stretch);
        sampleColor.TurnOff();
        sampleColor.Take(Color.White);
    }
}
