using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Lets shadows fall on the sprite of its object.</summary>
public class SpriteShadow : Script
{
    protected override void OnFirstFrame()
    {
        var renderer = Get<Renderer>();
        if (renderer != null) renderer.ReceivesShadows = true;
    }
}
