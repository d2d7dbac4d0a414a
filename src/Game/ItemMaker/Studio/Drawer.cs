using System.Numerics;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>Slides a panel between the place where it rests and one further up. Pressed halfway, it turns round.</summary>
public sealed class Drawer
{
    private readonly Glide _out;

    public Drawer(Widget panel, float way)
    {
        var rest = panel.AnchoredPosition;
        _out = new Glide(panel, part => panel.AnchoredPosition = rest + new Vector2(0, way * part));
    }

    public void Slide(bool isOut, float seconds, Curve curve) => _out.GoTo(isOut ? 1 : 0, seconds, curve);
}
