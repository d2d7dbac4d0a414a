/*
 * Blends the scenery's waters over what is already drawn, with one shader program and one set of
 * the hour's colours for the whole pass. Draw(Frame) sets the blend state, picks the shader
 * variant and sets the shared values once; the private Draw then binds the shore and mesh of each
 * water in list order. Depth writes and blending are switched back at the end, since this GL state
 * would otherwise carry over into later drawing.
 */
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Draws the sea, streams and ponds over their beds.</summary>
internal sealed class WaterPass : FramePass
{
    public override void Draw(Frame frame)
    {
        var gl = frame.Device.GL;
        gl.Enable(EnableCap.Blend);
        // Alpha has factors of its own so that coverage adds up: 0.5 over 0.5 gives 0.5 + 0.5 *
        // 0.5 = 0.75, where the colour factors would give 0.5.
        gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        gl.DepthMask(false);

        var program = frame.Device.Shaders.Get("water.vert", "water.frag", FeaturesOf(frame));
        program.Use();
        SetColors(program, frame.Scenery.Air.Light);
        // One mirror height serves all waters, that of the first in the list, so the list must not
        // be empty here.
        program.Set("mirrorHeight", frame.Scenery.Waters[0].Height);
        foreach (var water in frame.Scenery.Waters) Draw(frame, program, water);

        gl.DepthMask(true);
        gl.Disable(EnableCap.Blend);
    }

    private static ShaderFeatures FeaturesOf(Frame frame)
    {
        var features = frame.Features & (ShaderFeatures.Lamps | ShaderFeatures.Rich | ShaderFeatures.Wet);
        if (frame.Quality.HasShadows) features |= ShaderFeatures.Shadows;
        if (frame.Quality.HasMirror) features |= ShaderFeatures.Mirrored;
        return features;
    }

    private static void SetColors(ShaderProgram program, in Daylight light)
    {
        program.Set("shallow", light.Shallow);
        program.Set("mid", light.Mid);
        program.Set("deep", light.Deep);
        program.Set("foam", light.Foam);
        program.Set("sparkle", light.Sparkle);
    }

    private static void Draw(Frame frame, ShaderProgram program, Water water)
    {
        water.Shore.Bind(frame.Device);
        program.Set("shoreArea", water.Shore.Area);
        MeshBuffers.Of(frame.Device, water.Mesh).DrawOnce();
    }
}
