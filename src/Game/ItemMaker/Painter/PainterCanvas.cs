using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace Quorrin.ItemMaker;

/// <summary>Composes the painter with its flat canvas: a quad of one unit, the cursors over it, and a camera that sees just that.</summary>
public static class PainterCanvas
{
    public static LiveryCreator Add(Camera sceneCamera, Transform showSpot)
    {
        var canvas = new SceneObject("Flat canvas") { Layer = Layers.Painting };
        var painter = canvas.Add<LiveryCreator>();
        painter.sceneCamera = sceneCamera;
        painter.locatonCreate = showSpot;
        painter.brushContainer = canvas.Transform;
        painter.brushCursor = BrushCursor.AddTo(canvas, "Brush cursor");
        painter.mirrorBrush = BrushCursor.AddTo(canvas, "Mirror cursor");
        painter.baseMaterial = AddQuad(canvas);
        painter.canvasCam = AddCamera(canvas);
        return painter;
    }

    private static Material AddQuad(SceneObject canvas)
    {
        var quad = canvas.Add<MeshRenderer>();
        quad.Mesh = new Mesh
        {
            Points = [new(-0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0)],
            TextureSpots = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
            Indices = [0, 1, 2, 0, 2, 3],
        };

        var material = new Material("Working texture", MaterialKind.Picture);
        material.SetBlendMode(BlendMode.Opaque);
        return quad.Material = material;
    }

    private static Camera AddCamera(SceneObject canvas)
    {
        var camera = new SceneObject("Canvas camera", canvas) { Position = -Vector3.UnitZ }.Add<Camera>();
        camera.IsPlain = true;
        camera.IsOrthographic = true;
        camera.HalfHeight = 0.5f;

        // The painter draws with it by hand, and only where something has changed.
        camera.Enabled = false;
        return camera;
    }
}
