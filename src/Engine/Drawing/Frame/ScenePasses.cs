namespace Quorrin.Engine.Drawing;

/// <summary>Colours everything solid.</summary>
internal sealed class SolidPass : FramePass
{
    public override void Draw(Frame frame) =>
        frame.Drawer.DrawColor(frame.Seen.Solid, frame.Quality.HasRichLight ? frame.Features : frame.Features | ShaderFeatures.Joined);
}

/// <summary>Fills what is still empty with the sky.</summary>
internal sealed class SkyPass : FramePass
{
    private const float JustInFrontOfNothing = 0.999999f;

    public override void Draw(Frame frame)
    {
        var hasStars = frame.Numbers.Disc.W > 0;
        var program = frame.Device.Shaders.Get(
            "sky.vert", "sky.frag", ShaderFeatures.Rich | (hasStars ? ShaderFeatures.Stars : ShaderFeatures.None));
        program.Use();
        program.Set("depthOfTriangle", JustInFrontOfNothing);
        frame.Device.FullScreen.Draw();
    }
}

/// <summary>Draws what can be seen through, the farthest first.</summary>
internal sealed class BlendedPass : FramePass
{
    public override void Draw(Frame frame) => frame.Drawer.DrawBlended(frame.Seen.Blended, frame.Features);
}
