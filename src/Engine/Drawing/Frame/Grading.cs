using System.Numerics;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Turns the light of a picture into colours for the screen and lays the mood of the hour over them. It holds all it needs, so that another
/// thread can do it while the next picture is drawn.
/// </summary>
internal readonly struct Grading(Frame frame)
{
    private const float OutlineWidthAt1080 = 3.2f;
    private const ShaderFeatures OfOtherPasses = ShaderFeatures.Bloom | ShaderFeatures.Blur | ShaderFeatures.Adapted;
    private static readonly Vector3 s_outlineColor = new(1f, 0.96f, 0.80f);

    private readonly ShaderFeatures _features = FeaturesOf(frame);
    private readonly Daylight _air = frame.Scenery.Air.Light;
    private readonly Vector3 _farBlur = frame.View.FarBlur;
    private readonly Framebuffer _light = frame.Light;
    private readonly GpuTexture? _outlined = frame.Outlined;

    public int Width => _light.Width;
    public int Height => _light.Height;

    /// <summary>Reads nothing that passes of the next picture write.</summary>
    public bool CanWait => (_features & OfOtherPasses) == 0;

    public void Draw(GraphicsDevice device, uint target)
    {
        device.GL.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        device.GL.Viewport(0, 0, (uint)Width, (uint)Height);
        var program = device.Shaders.Effect("grading.frag", _features);
        program.Use();
        _light.Color!.Bind(TextureUnits.Source);
        _light.Depth!.Bind(TextureUnits.Depths);
        _outlined?.Bind(TextureUnits.LightMask);
        program.Set("exposure", _air.Exposure);
        program.Set("bloom", _air.Bloom);
        program.Set("contrast", _air.Contrast);   // part of how light becomes colour; without it everything is milky
        program.Set("saturation", _air.Saturation);
        program.Set("vignette", _air.Vignette);
        program.Set("darks", _air.Darks);
        program.Set("lights", _air.Lights);
        program.Set("farBlur", _farBlur);
        program.Set("texel", new Vector2(1f / Width, 1f / Height));
        program.Set("outlineWidth", OutlineWidthAt1080 * Height / 1080f);
        program.Set("outlineColor", s_outlineColor);
        device.FullScreen.Draw();
    }

    private static ShaderFeatures FeaturesOf(Frame frame)
    {
        var features = frame.LensFeatures;
        if (frame.Quality.HasGrading) features |= ShaderFeatures.Graded;
        if (frame.Quality.HasBloom) features |= ShaderFeatures.Bloom;
        if (frame.HasFarBlur) features |= ShaderFeatures.Blur;
        if (frame.View.HasClearGround) features |= ShaderFeatures.Cutout;
        if (frame.Quality.HasAutoExposure) features |= ShaderFeatures.Adapted;
        if (frame.Seen.HasOutlines) features |= ShaderFeatures.Outline;
        return features;
    }
}
