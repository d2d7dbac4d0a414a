using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text.Json;
using SkiaSharp;

namespace Quorrin.Journeys;

/// <summary>
/// The real game, started fresh on a screen of its own and played with real mouse and keys. A journey that ends while the log holds an error
/// fails. Pictures go to artifacts/journeys.
/// </summary>
internal sealed class Game : IDisposable
{
    private static readonly string s_root = FindRoot();

    private readonly VirtualScreen _screen;
    private readonly Process _process;
    private readonly ConcurrentQueue<string> _log = new();
    private readonly BlockingCollection<string> _answers = [];
    private readonly string _journey;
    private readonly bool _ownsData;
    private readonly List<string> _expected = [];
    private int _pictures;
    private bool _isInTrouble;

    /// <param name="data">The player's data folder; without one the game is played for the first time.</param>
    public Game(string? data = null, string size = "1280x720", string[]? arguments = null, [CallerMemberName] string journey = "")
    {
        _journey = journey;
        _ownsData = data == null;
        Data = data ?? Directory.CreateTempSubdirectory("quorrin-player-").FullName;
        var sides = size.Split('x').Select(int.Parse).ToArray();
        _screen = new VirtualScreen(sides[0], sides[1]);
        _process = Start(["--witness", "--size", size, .. arguments ?? []]);
    }

    public string Data { get; }

    /// <summary>Everything the game has written so far.</summary>
    public string Log => string.Join('\n', _log);

    public bool HasEnded => _process.HasExited;

    /// <summary>Asks the game's witness, like "scene" or "object Walker".</summary>
    public JsonElement Ask(string question)
    {
        _process.StandardInput.WriteLine(question);
        if (!_answers.TryTake(out var answer, TimeSpan.FromSeconds(30))) throw Trouble($"No answer to '{question}'");
        return JsonDocument.Parse(answer).RootElement;
    }

    /// <summary>Waits for something to hold, looking ten times a second.</summary>
    public void WaitUntil(string what, Func<bool> condition, double limitSeconds = 30)
    {
        var end = DateTime.UtcNow.AddSeconds(limitSeconds);
        while (!condition())
        {
            if (DateTime.UtcNow > end) throw Trouble($"Waited {limitSeconds} s in vain: {what}");
            Thread.Sleep(100);
        }
    }

    public void WaitForScene(string name, double limitSeconds = 60) =>
        WaitUntil($"scene '{name}'", () => Ask("scene").GetString() == name, limitSeconds);

    /// <summary>Waits for a widget with this text or name and clicks it.</summary>
    public void Click(string widget)
    {
        WaitFor(widget);
        var place = Ask($"widget {widget}");
        Click(place[0].GetDouble(), place[1].GetDouble());
    }

    public bool Shows(string widget) => Ask($"widget {widget}").ValueKind != JsonValueKind.Null;

    public void WaitFor(string widget, double limitSeconds = 30) => WaitUntil($"'{widget}' on the screen", () => Shows(widget), limitSeconds);

    /// <summary>In pixels from the top left.</summary>
    public void Click(double x, double y, string button = "1") =>
        _screen.Do("mousemove", $"{Math.Round(x)}", $"{Math.Round(y)}", "sleep", "0.05", "click", button);

    public void MoveMouse(double x, double y) => _screen.Do("mousemove", $"{Math.Round(x)}", $"{Math.Round(y)}");

    /// <summary>Only what is on a US keyboard: for other letters the tool changes the keyboard for a moment, too short to be seen.</summary>
    public void Type(string text) => _screen.Do("type", "--delay", "20", text);

    /// <summary>By the names of X11: "Return", "w", "shift+Tab".</summary>
    public void Press(string key) => _screen.Do("key", key);

    /// <summary>Keeps a key down until something holds.</summary>
    public void Hold(string key, string until, Func<bool> condition, double limitSeconds = 30)
    {
        _screen.Do("keydown", key);
        try
        {
            WaitUntil(until, condition, limitSeconds);
        }
        finally
        {
            _screen.Do("keyup", key);
        }
    }

    /// <summary>Keeps a picture of the whole screen, numbered in the order of the journey.</summary>
    public SKBitmap Picture(string name)
    {
        var folder = Directory.CreateDirectory(Path.Combine(s_root, "artifacts", "journeys", _journey)).FullName;
        var picture = _screen.TakePicture();
        using var file = File.Create(Path.Combine(folder, $"{++_pictures:00} {name}.png"));
        picture.Encode(file, SKEncodedImageFormat.Png, 100);
        return picture;
    }

    /// <summary>An error with this text may be in the log.</summary>
    public void ExpectError(string text) => _expected.Add(text);

    /// <summary>Waits for the game to end by itself and gives its exit code.</summary>
    public int WaitForEnd(double limitSeconds = 15)
    {
        WaitUntil("the end of the game", () => _process.HasExited, limitSeconds);
        _process.WaitForExit();
        return _process.ExitCode;
    }

    public void Kill()
    {
        _process.Kill(entireProcessTree: true);
        _process.WaitForExit();
    }

    public void Dispose()
    {
        // Without its witness the game goes by itself, and takes along what it started.
        if (!_process.HasExited) _process.StandardInput.Close();
        if (!_process.WaitForExit(TimeSpan.FromSeconds(10))) Kill();
        _process.WaitForExit();
        _screen.Dispose();
        if (_ownsData) Directory.Delete(Data, recursive: true);

        var errors = _log.Where(line => line.StartsWith("Error:") || line.StartsWith("Exception:"))
            .Where(line => !_expected.Exists(line.Contains)).ToList();
        // A journey that stopped in the middle has told why already.
        if (errors.Count > 0 && !_isInTrouble) throw new InvalidOperationException("The game logged errors:\n" + string.Join('\n', errors));
    }

    private Process Start(string[] arguments)
    {
        var start = new ProcessStartInfo(Path.Combine(s_root, "artifacts", "bin", "Game", "release", "Quorrin"), arguments)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["DISPLAY"] = _screen.Display;
        start.Environment["QUORRIN_DATA"] = Data;
        start.Environment.Remove("WAYLAND_DISPLAY");
        // Here the system's sound server would be found, and journeys are silent.
        start.Environment["XDG_RUNTIME_DIR"] = Data;
        var process = Process.Start(start)!;
        process.OutputDataReceived += (_, said) => Note(said.Data);
        process.ErrorDataReceived += (_, said) => Note(said.Data);
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        return process;
    }

    private void Note(string? line)
    {
        const string answer = "witness: ";
        if (line == null) return;
        if (line.StartsWith(answer)) _answers.Add(line[answer.Length..]);
        else _log.Enqueue(line);
    }

    private Exception Trouble(string what)
    {
        _isInTrouble = true;
        Picture("trouble").Dispose();
        return new TimeoutException($"{what}. The game wrote:\n{string.Join('\n', _log.TakeLast(30))}");
    }

    private static string FindRoot()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Quorrin.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new InvalidOperationException("The journeys have to start inside the project.");
        return folder;
    }
}
