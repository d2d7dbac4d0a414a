using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Writing that stands in the world: names over heads, signs. It is seen from both sides and keeps its colour in any light.
/// </summary>
public sealed class WorldText : Renderer
{
    private Texture? _texture;
    private Mesh? _quad;

    /// <summary>Shown as it is, line by line.</summary>
    public string Text
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            Write();
        }
    } = "";

    /// <summary>Height of a line in metres.</summary>
    public float LineHeight
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            Write();
        }
    } = 0.25f;

    public override Bounds Bounds => _quad == null ? new Bounds(Position, Position) : _quad.Bounds.Transformed(Transform.WorldMatrix);

    private protected override Mesh? Shape => _quad;

    protected internal override void OnDestroy() => _texture?.Dispose();

    private void Write()
    {
        _texture?.Dispose();
        _texture = null;
        _quad = null;

        // Nobody reads it on a server, and drawing letters takes time.
        if (Text.Length > 0 && GraphicsDevice.Current != null)
        {
            _texture = new Texture(Lettering.Draw(Text));
            var sprite = new Sprite(_texture) { PixelsPerMetre = Lettering.LineHeight / LineHeight };
            _quad = Quad.Make(sprite, sprite.Size);
            Material = Quad.MaterialOf(_texture);
        }
        Refresh();
    }
}
