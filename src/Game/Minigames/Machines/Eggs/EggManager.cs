/*
 * Keeps the three pictures of one egg together. EggsController sets them from one look, and
 * CraneHandle reads them at a pick for the broken-egg display.
 */
using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>The look of one egg, whole and broken.</summary>
public class EggManager : Script
{
    public Sprite? mainImage, halfUpImage, halfDownImage;

    public Sprite? GetMainSprite() => mainImage;

    public Sprite? GetUpSprite() => halfUpImage;

    public Sprite? GetDownSprite() => halfDownImage;

    public void SetSprites(Sprite up, Sprite down, Sprite main)
    {
        halfUpImage = up;
        halfDownImage = down;
        mainImage = main;
    }
}
