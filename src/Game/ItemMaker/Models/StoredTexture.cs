using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>A texture in a model's list, with the look of the material that goes with it.</summary>
public sealed record StoredTexture(Texture Texture, float Metallic, float Smoothness)
{
    public byte[] Png => Texture.ToPng();

    public Sprite Sprite => field ??= new Sprite(Texture);
}
