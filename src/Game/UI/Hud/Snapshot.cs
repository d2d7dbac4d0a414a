using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>A small picture of the world for the interface, drawn only when it is asked for and by daylight at any hour.</summary>
public sealed class Snapshot : IDisposable
{
    private static readonly Vector3 s_overTheShoulder = Vector3.Normalize(new(-0.4f, 0.5f, -1));

    private static readonly Quality s_quality = new()
    {
        HasMirror = false,
        HasShadows = false,
        HasOcclusion = false,
        HasBloom = false,
        HasFarBlur = false,
        HasGrading = false,
        HasSmoothEdges = false,
    };

    private readonly RenderTarget _target;

    public Camera Camera { get; }
    public Sprite Sprite { get; }

    public Snapshot(string name, int pixels)
    {
        Camera = new SceneObject(name).Add<Camera>(camera =>
        {
            camera.Enabled = false;
            camera.OwnQuality = s_quality;
        });
        _target = new RenderTarget(pixels, pixels, name);
        Sprite = new Sprite(new Texture(new Picture(pixels, pixels)) { Name = name });
    }

    /// <summary>Has the shaders compiled that its pictures need.</summary>
    public void WarmUp() => Camera.WarmUp(_target.Width, _target.Height, Daylight.Day);

    /// <summary>For frame hooks: the sky of the scene sets its own light again before the frame is drawn.</summary>
    public void Take()
    {
        if (App.IsHeadless) return;

        Scenery.Main.Air.ClearSun();

        // On a small picture of the sea, the sun's glints are only white dots.
        var sun = Vector3.Transform(s_overTheShoulder, Camera.Rotation);
        Scenery.Main.Air.Set(Daylight.Day with { SunDirection = sun, Sparkle = 0 });
        Camera.Render(_target);
        _target.ReadPixels().Pixels.CopyTo(Sprite.Texture.Picture!.Pixels);
        Sprite.Texture.Apply();
    }

    public void Dispose()
    {
        _target.Dispose();
        Sprite.Texture.Dispose();
        if (Camera != null) Camera.Object.Destroy();
    }
}
