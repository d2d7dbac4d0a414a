/*
 * Keeps a one-pixel memory of brightness that moves towards the current picture with each Draw,
 * and leaves it bound to the Adaptation unit. Two targets take turns, because OpenGL does not
 * define reading a texture while drawing into it.
 */
namespace Quorrin.Engine.Drawing;

/// <summary>Lightens dark pictures and darkens bright ones, as eyes do after a while.</summary>
internal sealed class ExposurePass(GraphicsDevice device) : FramePass
{
    private const float SecondsToFollow = 0.8f;
    private const float UsualBrightness = 0.45f;

    private Framebuffer _now = OnePixel(device), _last = OnePixel(device);
    private float _seconds;

    public override void Draw(Frame frame)
    {
        (_now, _last) = (_last, _now);
        var passed = Math.Clamp(frame.Seconds - _seconds, 0f, 1f);
        _seconds = frame.Seconds;

        var program = device.Shaders.Effect("adaptation.frag");
        program.Use();
        // The share is independent of the frame rate: a sixtieth of a second gives about 0.02, and
        // the longest step of one second about 0.71.
        program.Set("share", 1f - MathF.Exp(-passed / SecondsToFollow));
        program.Set("usual", UsualBrightness / frame.Scenery.Air.Light.Exposure);
        frame.Light.Color!.Bind(TextureUnits.Source);
        _last.Color!.Bind(TextureUnits.Adaptation);
        _now.Bind();
        device.FullScreen.Draw();
        _now.Color!.Bind(TextureUnits.Adaptation);
    }

    public override void Dispose()
    {
        _now.Dispose();
        _last.Dispose();
    }

    private static Framebuffer OnePixel(GraphicsDevice device) => new(device, new GpuTexture(device, 1, 1, Texels.Light, smooth: false));
}
