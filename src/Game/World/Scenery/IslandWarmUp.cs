using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>
/// Has the graphics driver compile the shaders that the island needs and the hub does not: by lamplight, and of what can be seen through.
/// Without it they hold up the first picture there.
/// </summary>
public static class IslandWarmUp
{
    private const float Distance = 4;

    private static readonly Mesh s_pane = new()
    {
        Name = "Pane",
        Points = [new(0, 0, 0), new(0, 1, 0), new(1, 1, 0)],
        Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
        TextureSpots = [new(0, 0), new(0, 1), new(1, 1)],
        Indices = [0, 1, 2],
    };

    /// <summary>Draws the scene where nobody sees it, in two frames. For moments when long ones do not matter.</summary>
    public static async Task Draw()
    {
        Draw(lamps: 1);
        await Wait.NextFrame();
        Draw(lamps: 0);
    }

    private static void Draw(float lamps)
    {
        if (App.IsHeadless || !Cameras.Main.IsAlive(out var camera)) return;

        // As odd as that of a sign: drivers have shaders of their own for the small copies of such pictures.
        using var picture = new Texture(new Picture(60, 20));
        var stage = new SceneObject("Warm-up") { Position = camera.Position + camera.Transform.Forward * Distance };
        stage.Add<Light>();
        AddPane(stage, new("Warm-up"));
        AddPane(stage, new("Warm-up") { MainTexture = picture });
        AddPane(stage, new("Warm-up", MaterialKind.Picture) { MainTexture = picture });

        // The sky sets its own light again before the next frame.
        Scenery.Main.Air.Set(Daylight.Day with { Lamps = lamps });
        using var target = new RenderTarget(Window.Width, Window.Height, "Warm-up");
        camera.Render(target, asOnScreen: true);
        stage.DestroyNow();
    }

    private static void AddPane(SceneObject stage, Material glass)
    {
        glass.SetBlendMode(BlendMode.Fade);
        new SceneObject("Pane", stage).Add<MeshRenderer>(pane =>
        {
            pane.Mesh = s_pane;
            pane.Material = glass;
        });
    }
}
