using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>
/// Fills the image on its object with one soft picture of the world, taken when it appears and when the player changes the look or the
/// shape of the window.
/// </summary>
public class BlurredWorld : Script
{
    // Stretched over the screen, a small picture is most of the blur already.
    private const int Rows = 180;

    private Texture? _taken;
    private bool _isStale;

    protected override void OnCreate() => EventBus.Listen<SettingsChangedEvent>(this, _ => _isStale = true);

    protected override void OnEnable() => _isStale = true;

    protected override void OnLateFrame()
    {
        var camera = Cameras.Main;
        if (camera == null || App.IsHeadless) return;

        var columns = Rows * Window.Width / Window.Height;
        if (!_isStale && _taken?.Width == columns) return;

        _isStale = false;
        using var target = new RenderTarget(columns, Rows);
        camera.Render(target, asOnScreen: true);
        var picture = target.ReadPixels();
        for (var pass = 0; pass < 3; pass++) Soften(picture);

        _taken?.Dispose();
        _taken = new Texture(picture);
        var image = Get<Image>()!;
        image.Sprite = new Sprite(_taken);
        image.KeepsShape = false;
    }

    protected override void OnDestroy() => _taken?.Dispose();

    private static void Soften(Picture picture)
    {
        var row = picture.Width * 4;
        for (var y = 0; y < picture.Height; y++)
            for (var channel = 0; channel < 3; channel++) Average(picture.Bytes[(y * row + channel)..], picture.Width, 4);
        for (var x = 0; x < row; x++) Average(picture.Bytes[x..], picture.Height, row);
    }

    /// <summary>Each value of a line becomes the mean of the five around it.</summary>
    private static void Average(Span<byte> line, int count, int stride)
    {
        var last = (count - 1) * stride;
        var far = line[0];
        var near = line[0];
        for (var at = 0; at <= last; at += stride)
        {
            var own = line[at];
            line[at] = (byte)((far + near + own + line[Math.Min(at + stride, last)] + line[Math.Min(at + 2 * stride, last)] + 2) / 5);
            far = near;
            near = own;
        }
    }
}
