/*
 * Shows a see-through area inside a frame, each with its own renderer on one object. AddTo creates
 * both renderers before it sizes and tints them; afterwards SetSize replaces the meshes and Show
 * changes only the area's tint, so either can be called alone.
 */
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>A framed rectangle on the ground: the cells that a tool is about to take.</summary>
public sealed class Footprint : Script
{
    private const float Lift = 0.07f, Line = 0.07f;

    private static readonly Color s_refused = Color.Parse("E8392F");

    private MeshRenderer _area = null!, _frame = null!;

    public static Footprint AddTo(SceneObject parent)
    {
        var footprint = new SceneObject("Footprint", parent).Add<Footprint>();
        footprint._area = FlatMesh.AddRenderer(footprint.Object, Color.White);
        footprint._frame = FlatMesh.AddRenderer(footprint.Object, Color.White.WithAlpha(0.9f));
        footprint.SetSize(1, 1);
        footprint.Show(isRefused: false);
        return footprint;
    }

    public void SetSize(float width, float depth)
    {
        // Halves, as the rectangle is centred on its object: a width of 2 gives x = 1, and the
        // area reaches from -0.93 to 0.93.
        var (x, z) = (width / 2, depth / 2);
        _area.Mesh = new FlatMesh().Add(Line - x, Line - z, x - Line, z - Line, Lift).ToMesh("footprint");
        // The first two strips include the corners and the others fit between them, so that
        // nothing see-through overlaps.
        _frame.Mesh = new FlatMesh().Add(-x, -z, x, Line - z, Lift).Add(-x, z - Line, x, z, Lift)
            .Add(-x, Line - z, Line - x, z - Line, Lift).Add(x - Line, Line - z, x, z - Line, Lift).ToMesh("footprint frame");
    }

    public void Show(bool isRefused) => _area.Tint = isRefused ? s_refused.WithAlpha(0.6f) : Color.White.WithAlpha(0.18f);
}
