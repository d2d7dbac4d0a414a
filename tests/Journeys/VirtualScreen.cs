using System.Buffers.Binary;
using System.Diagnostics;
using SkiaSharp;

namespace Quorrin.Journeys;

/// <summary>A screen, a keyboard and a mouse that nobody sees. Every game has its own, so that several can be played at once.</summary>
internal sealed class VirtualScreen : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("quorrin-screen-").FullName;
    private readonly Process _server;

    public VirtualScreen(int width, int height)
    {
        string[] arguments = ["-displayfd", "1", "-screen", "0", $"{width}x{height}x24", "-fbdir", _folder, "-nolisten", "tcp"];
        _server = Process.Start(new ProcessStartInfo("Xvfb", arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        // It names its display when it is ready.
        Display = $":{_server.StandardOutput.ReadLine()}";
        _server.ErrorDataReceived += static (_, _) => { };
        _server.BeginErrorReadLine();
        if (Display == ":") throw new InvalidOperationException("Xvfb does not start.");
    }

    public string Display { get; }

    /// <summary>Real input events: <c>Do("mousemove", "10", "20", "click", "1")</c>.</summary>
    public void Do(params string[] deeds)
    {
        var start = new ProcessStartInfo("xdotool", deeds);
        start.Environment["DISPLAY"] = Display;
        using var tool = Process.Start(start)!;
        tool.WaitForExit();
        if (tool.ExitCode != 0) throw new InvalidOperationException($"xdotool {string.Join(' ', deeds)} failed.");
    }

    public SKBitmap TakePicture()
    {
        // The screen server keeps its picture in a file: a head of big-endian numbers, the colours, then the pixels.
        var file = File.ReadAllBytes(Path.Combine(_folder, "Xvfb_screen0"));
        int Number(int index) => BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(index * 4));
        var headLength = Number(0);
        var width = Number(4);
        var height = Number(5);
        var lineLength = Number(12);
        var colors = Number(19);

        var picture = new SKBitmap(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque));
        var pixels = picture.GetPixelSpan();
        for (var y = 0; y < height; y++)
            file.AsSpan(headLength + colors * 12 + y * lineLength, width * 4).CopyTo(pixels[(y * width * 4)..]);
        return picture;
    }

    public void Dispose()
    {
        if (!_server.HasExited) _server.Kill();
        _server.WaitForExit();
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}
