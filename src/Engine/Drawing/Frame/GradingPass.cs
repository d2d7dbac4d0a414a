/*
 * Runs the grading effect once over the framebuffer that is bound, with the frame's light and
 * depth as textures. Draw picks the shader variant through FeaturesOf, hands over the numbers of
 * the hour through SetGrading, and then draws. It binds no target itself, so the right one must be
 * bound before the call.
 */
using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>Turns light into colours for the screen and lays the mood of the hour over them.</summary>
internal sealed class GradingPass : FramePass
{
    private const float OutlineWidthAt1080 = 3.2f;
    private static readonly Vector3 s_outlineColor = new(1f, 0.96f, 0.80f);

    public override void Draw(Frame frame)
    {
        var program = frame.Device.Shaders.Effect("grading.frag", FeaturesOf(frame));
        program.Use();
        frame.Light.Color!.Bind(TextureUnits.Source);
        frame.Light.Depth!.Bind(TextureUnits.Depths);
        SetGrading(program, frame);
        program.Set("farBlur", frame.View.FarBlur);
        // Grows with the height of the picture, so that the line keeps its share of it: 3.2 pixels
        // at 1080 rows, 1.6 at 540.
        program.Set("outlineWidth", OutlineWidthAt1080 * frame.Height / 1080f);
        program.Set("outlineColor", s_outlineColor);
        frame.Device.FullScreen.Draw();
    }

    private static void SetGrading(ShaderProgram program, Frame frame)
    {
        ref var light = ref frame.Scenery.Air.Light;
        program.Set("exposure", light.Exposure);
        program.Set("bloom", light.Bloom);
        program.Set("contrast", light.Contrast);   // part of how light becomes colour; without it everything is milky
        program.Set("saturation", light.Saturation);
        program.Set("vignette", light.Vignette);
        program.Set("darks", light.Darks);
        program.Set("lights", light.Lights);
    }

    /// <summary>
    /// Starts from the features of the lens and only adds to them; the sum selects the variant of
    /// grading.frag.
    /// </summary>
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
