using System.Runtime.InteropServices;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace Quorrin.Bench;

/// <summary>
/// Stands between the engine and OpenGL, writes down the calls of one picture and makes them again: the barest program that draws the same.
/// It hands on ten whole numbers whatever a function takes, which 64-bit systems allow.
/// </summary>
internal sealed unsafe class CallRecorder(Func<string, nint> findFunction)
{
    private delegate nint WithWholes(nint a, nint b, nint c, nint d, nint e, nint f, nint g, nint h, nint i, nint j);
    private delegate void WithFractions(float x, float y, float z, float w);
    private delegate void WithPlaceAndFractions(nint place, float x, float y, float z, float w);

    private enum Form { Wholes, Fractions, PlaceAndFractions }

    private sealed record Call(nint Function, Form Form, nint[] Wholes, float[] Fractions, byte[]? Data = null);

    private readonly List<Delegate> _kept = [];
    private readonly List<Call> _calls = [];
    private readonly HashSet<nint> _drawFunctions = [];
    private bool _isRecording;

    /// <summary>Opens a hidden window when it is first asked for, and stands before its graphics device from then on.</summary>
    public static CallRecorder Shared => field ??= OpenDevice();

    /// <summary>
    /// Nothing is drawn. Without a GPU the driver works on every point within the call, which would hide the caller's own time.
    /// </summary>
    public bool SkipsDrawing { get; set; }

    /// <summary>Of the picture that was recorded last.</summary>
    public int DrawCalls => _calls.Count(call => _drawFunctions.Contains(call.Function));

    private static CallRecorder OpenDevice()
    {
        if (!HiddenWindow.TryOpen(64, 64, out var window, out var reason)) throw new InvalidOperationException(reason);

        window.Device.Dispose();
        var recorder = new CallRecorder(Window.GetGLFunction);
        Console.WriteLine($"Drawn by {new GraphicsDevice(recorder.Find, 64, 64).Name}.");
        return recorder;
    }

    /// <summary>The look-up for a graphics device.</summary>
    public nint Find(string name)
    {
        var function = findFunction(name);
        if (name.StartsWith("glDrawElements") || name.StartsWith("glDrawArrays")) _drawFunctions.Add(function);
        Delegate between = name switch
        {
            "glClearColor" or "glPolygonOffset" => Fractions(function),
            "glUniform1f" or "glUniform2f" or "glUniform3f" or "glUniform4f" => PlaceAndFractions(function),
            _ => Wholes(name, function),
        };
        _kept.Add(between);
        return Marshal.GetFunctionPointerForDelegate(between);
    }

    public void Record(Action draw)
    {
        _calls.Clear();
        _isRecording = true;
        draw();
        _isRecording = false;
    }

    public void Replay()
    {
        foreach (var call in _calls) Make(call.Function, call.Form, call.Wholes, call.Fractions);
    }

    private WithFractions Fractions(nint function) => (x, y, z, w) =>
    {
        if (_isRecording) _calls.Add(new Call(function, Form.Fractions, [], [x, y, z, w]));
        Make(function, Form.Fractions, [], [x, y, z, w]);
    };

    private WithPlaceAndFractions PlaceAndFractions(nint function) => (place, x, y, z, w) =>
    {
        if (_isRecording) _calls.Add(new Call(function, Form.PlaceAndFractions, [place], [x, y, z, w]));
        Make(function, Form.PlaceAndFractions, [place], [x, y, z, w]);
    };

    private WithWholes Wholes(string name, nint function) => (a, b, c, d, e, f, g, h, i, j) =>
    {
        if (_isRecording) Note(name, function, [a, b, c, d, e, f, g, h, i, j]);
        if (SkipsDrawing && name.StartsWith("glDraw", StringComparison.Ordinal)) return 0;

        return Make(function, Form.Wholes, [a, b, c, d, e, f, g, h, i, j], []);
    };

    // What a call points to is gone by the next picture, so the record gets its own copy.
    private void Note(string name, nint function, nint[] wholes)
    {
        var (pointer, length) = name switch
        {
            "glBufferData" => (2, (int)wholes[1]),
            "glBufferSubData" => (3, (int)wholes[2]),
            "glUniformMatrix4fv" => (3, (int)wholes[1] * 64),
            _ => (0, 0),
        };
        byte[]? data = null;
        if (length > 0 && wholes[pointer] != 0)
        {
            data = GC.AllocateArray<byte>(length, pinned: true);
            Marshal.Copy(wholes[pointer], data, 0, length);
            wholes[pointer] = Marshal.UnsafeAddrOfPinnedArrayElement(data, 0);
        }

        _calls.Add(new Call(function, Form.Wholes, wholes, [], data));
    }

    private static nint Make(nint function, Form form, ReadOnlySpan<nint> n, ReadOnlySpan<float> f)
    {
        if (form == Form.Wholes)
            return ((delegate* unmanaged<nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint>)function)(
                n[0], n[1], n[2], n[3], n[4], n[5], n[6], n[7], n[8], n[9]);

        if (form == Form.Fractions) ((delegate* unmanaged<float, float, float, float, void>)function)(f[0], f[1], f[2], f[3]);
        else ((delegate* unmanaged<nint, float, float, float, float, void>)function)(n[0], f[0], f[1], f[2], f[3]);
        return 0;
    }
}
