using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Lets light and shadow fall on the sprite or the writing of its object, which otherwise keeps its colours.</summary>
public class SpriteShadow : Script
{
    protected override void OnFirstFrame()
    {
        if (!Get<Renderer>().IsAlive(out var renderer)) return;

        renderer.ReceivesShadows = true;
        if (renderer.Material is not { Kind: MaterialKind.Picture } picture) return;

        var lit = new Material(picture.Name) { MainTexture = picture.MainTexture };
        lit.SetBlendMode(BlendMode.Fade);
        renderer.Material = lit;
    }
}
