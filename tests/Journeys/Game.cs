using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text.Json;
using SkiaSharp;

namespace Quorrin.Journeys;

/// <summary>
/// The real game, started fresh on a screen of its own and played with real mouse and keys. A journey that ends while the log holds an
/// error fails. Pictures go to artifacts/journeys.
/// </summary>
internal sealed class Game : IDisposable
{
    /// <summary>Where a newcomer's first find goes: tools lie in the slots before it.</summary>
    public const int FreeSlot = 3;

    // Only a journey that fails waits so long, so slow machines get all the time that they may need.
    private const double UsualLimit = 60;

    private readonly VirtualScreen _screen;
    private readonly Process _process;
    private readonly ConcurrentQueue<string> _log = new();
    private readonly BlockingCollection<string> _answers = [];
    private readonly string _journey;
    private readonly string _pictureMark;
    private readonly bool _ownsData;
    private readonly bool _ownsServers;
    private readonly List<string> _expected = [];
    private readonly int _width, _height;
    private int _pictures;
    private bool _isInTrouble;

    /// <param name="data">The player's data folder; without one the game is played for the first time.</param>
    /// <param name="beside">A game whose servers this one uses too; without one it starts its own, on free ports.</param>
    /// <param name="player">Signs in from the command line, and goes to the shared world or to the scene behind "--scene". An account is
    /// made when there is none.</param>
    /// <param name="environment">Reaches the servers too: <c>new() { ["QUORRIN_CODES"] = "on" }</c>.</param>
    public Game(
        string? data = null, string size = "1280x720", string[]? arguments = null, Game? beside = null, string? player = null,
        Dictionary<string, string>? environment = null, [CallerMemberName] string journey = "")
    {
        _journey = journey;
        _pictureMark = beside == null ? "" : $"{player ?? "guest"} ";
        _ownsData = data == null;
        _ownsServers = beside == null;
        Data = data ?? Directory.CreateTempSubdirectory("quorrin-player-").FullName;
        Servers = beside?.Servers ?? new LocalServers(Data);
        if (player != null) Servers.Register(player);
        var sides = size.Split('x').Select(int.Parse).ToArray();
        _width = sides[0];
        _height = sides[1];
        _screen = new VirtualScreen(_width, _height);
        string[] signIn = player == null ? [] : ["-user", player];
        _process = Start(["--witness", "--size", size, .. signIn, .. arguments ?? [], "--weather", "sunny"], environment ?? []);
    }

    public string Data { get; }

    public LocalServers Servers { get; }

    /// <summary>Everything the game has written so far.</summary>
    public string Log => string.Join('\n', _log);

    public int ProcessId => _process.Id;
    public bool HasEnded => _process.HasExited;

    /// <summary>Asks the game's witness, like "scene" or "object Walker".</summary>
    public JsonElement Ask(string question) => TryAsk(question) ?? throw Trouble($"The game ended before it answered '{question}'");

    /// <summary>Waits for something to hold, looking ten times a second.</summary>
    public void WaitUntil(string what, Func<bool> condition, double limitSeconds = UsualLimit)
    {
        var end = DateTime.UtcNow.AddSeconds(limitSeconds);
        while (!condition())
        {
            if (DateTime.UtcNow > end) throw Trouble($"Waited {limitSeconds} s in vain: {what}");
            Thread.Sleep(100);
        }
    }

    public void WaitForScene(string name, double limitSeconds = UsualLimit) =>
        WaitUntil($"scene '{name}'", () => Ask("scene").GetString() == name, limitSeconds);

    /// <summary>Waits for a scene, and for its loading cover to lift. Nobody presses anything before they have seen it.</summary>
    public void Arrive(string scene)
    {
        const int framesToSee = 20;
        WaitForScene(scene, limitSeconds: 90);
        WaitFrames(framesToSee);
        WaitUntil("the cover to lift", () => !Shows("Loading cover"), limitSeconds: 90);
    }

    /// <summary>Waits for a widget with this text, caption or name and clicks it.</summary>
    public void Click(string widget, string button = "1")
    {
        var (x, y) = PlaceOf(widget);
        Click(x, y, button);
        WaitFrames(2);
    }

    /// <summary>
    /// Clicks the nearest thing of this name in the world. The camera follows the avatar for a while after it has stopped.
    /// </summary>
    public void ClickThing(string name) => ClickStill($"thing {name}");

    /// <summary>Clicks the pixel that a question answers with, once that stands still.</summary>
    public void ClickStill(string question)
    {
        var (x, y) = WaitForStill(question, tolerance: 2);
        Click(x, y);
    }

    public void WaitForFind(string stack) => WaitUntil($"'{stack}' in the free slot", () => Ask($"slot {FreeSlot}").GetString() == stack);

    /// <summary>Clicks a field, known by its caption, and types over what stands in it.</summary>
    public void Fill(string field, string text)
    {
        Click(field);
        _screen.Do("key", "ctrl+a", "BackSpace");
        if (text != "") Type(text);
    }

    /// <summary>Drags with the left button from one widget to another.</summary>
    public void Drag(string from, string to) => Drag(PlaceOf(from), PlaceOf(to));

    public void Drag((double X, double Y) from, (double X, double Y) to, string button = "1")
    {
        const int steps = 4;
        MoveMouse(from.X, from.Y);
        WaitFrames(2);
        _screen.Do("mousedown", button);
        for (var step = 1; step <= steps; step++)
        {
            WaitFrames(2);
            MoveMouse(from.X + (to.X - from.X) * step / steps, from.Y + (to.Y - from.Y) * step / steps);
        }

        WaitFrames(2);
        _screen.Do("mouseup", button);
    }

    /// <summary>Waits for a widget to be there and to stand still; its middle in pixels from the top left.</summary>
    public (double X, double Y) PlaceOf(string widget) => WaitForStill($"widget {widget}", tolerance: 0.5);

    /// <summary>However slow the machine is, the game has seen everything that was done before.</summary>
    public void WaitFrames(int count)
    {
        var end = TryAsk("frame")?.GetInt64() + count;
        while (TryAsk("frame")?.GetInt64() < end) { }
    }

    public bool Shows(string widget) => Ask($"widget {widget}").ValueKind != JsonValueKind.Null;

    public void WaitFor(string widget, double limitSeconds = UsualLimit) =>
        WaitUntil($"'{widget}' on the screen", () => Shows(widget), limitSeconds);

    /// <summary>In pixels from the top left.</summary>
    public void Click(double x, double y, string button = "1") =>
        _screen.Do("mousemove", $"{Math.Round(x)}", $"{Math.Round(y)}", "sleep", "0.05", "click", button);

    /// <summary>Puts a finger down, or moves it there. In pixels from the top left.</summary>
    public void Touch(int finger, double x, double y)
    {
        Ask(FormattableString.Invariant($"touch {finger} {x} {y}"));
        WaitFrames(2);
    }

    public void Lift(int finger)
    {
        Ask($"lift {finger}");
        WaitFrames(2);
    }

    /// <summary>Waits for a widget with this text, caption or name and taps it with a finger.</summary>
    public void Tap(string widget) => TapStill($"widget {widget}");

    /// <summary>Taps the pixel that a question answers with, once that stands still.</summary>
    public void TapStill(string question)
    {
        var (x, y) = WaitForStill(question, tolerance: 2);
        Touch(1, x, y);
        Lift(1);
    }

    public void MoveMouse(double x, double y) => _screen.Do("mousemove", $"{Math.Round(x)}", $"{Math.Round(y)}");

    /// <summary>
    /// Only what is on a US keyboard: for other letters the tool changes the keyboard for a moment, too short to be seen.
    /// </summary>
    public void Type(string text)
    {
        _screen.Do("type", "--delay", "10", "--", text);
        WaitFrames(1);
    }

    /// <summary>By the names of X11: "Return", "w", "shift+Tab".</summary>
    public void Press(string key)
    {
        _screen.Do("key", key);
        WaitFrames(2);
    }

    /// <summary>Keeps a key down until something holds.</summary>
    public void Hold(string key, string until, Func<bool> condition, double limitSeconds = UsualLimit)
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
        var folder = Directory.CreateDirectory(Path.Combine(Project.Artifacts, "journeys", _journey)).FullName;
        var picture = _screen.TakePicture();
        using var file = File.Create(Path.Combine(folder, $"{_pictureMark}{++_pictures:00} {name}.png"));
        picture.Encode(file, SKEncodedImageFormat.Png, 100);
        return picture;
    }

    /// <summary>An error with this text may be in the log.</summary>
    public void ExpectError(string text) => _expected.Add(text);

    /// <summary>Waits for the game to end by itself and gives its exit code.</summary>
    public int WaitForEnd(double limitSeconds = UsualLimit)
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
        if (!_process.WaitForExit(TimeSpan.FromSeconds(30))) Kill();
        _process.WaitForExit();
        _screen.Dispose();
        if (_ownsServers) Servers.WaitForEnd();
        if (_ownsData) Directory.Delete(Data, recursive: true);

        var errors = _log.Where(line => line.StartsWith("Error:") || line.StartsWith("Exception:"))
            .Where(line => !_expected.Exists(line.Contains)).ToList();
        // A journey that stopped in the middle has told why already.
        if (errors.Count > 0 && !_isInTrouble) throw new InvalidOperationException("The game logged errors:\n" + string.Join('\n', errors));
    }

    private Process Start(string[] arguments, Dictionary<string, string> environment)
    {
        var start = new ProcessStartInfo(Project.GameProgram, arguments)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["DISPLAY"] = _screen.Display;
        start.Environment["QUORRIN_DATA"] = Data;
        start.Environment["QUORRIN_SERVER_PORT"] = $"{Servers.Port}";
        start.Environment["QUORRIN_PASSWORD"] = LocalServers.Password;
        start.Environment["QUORRIN_DEVELOPMENT"] = "on";
        start.Environment["QUORRIN_BANNERS"] = "off";
        start.Environment["QUORRIN_FOLK"] = "off";

        // The software driver would start a thread for every core in each of the games that run side by side.
        start.Environment["LP_NUM_THREADS"] = "2";
        start.Environment.Remove("QUORRIN_MASTER");
        start.Environment.Remove("WAYLAND_DISPLAY");
        // Here the system's sound server would be found, and journeys are silent.
        start.Environment["XDG_RUNTIME_DIR"] = Data;
        foreach (var (name, value) in environment) start.Environment[name] = value;
        var process = Process.Start(start)!;
        process.OutputDataReceived += (_, said) => Note(said.Data);
        process.ErrorDataReceived += (_, said) => Note(said.Data);
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        return process;
    }

    private (double X, double Y) WaitForStill(string question, double tolerance)
    {
        (double X, double Y)? place = null;
        WaitUntil($"{question} to stand still on the screen", () =>
        {
            if (place != null) WaitFrames(1);
            var before = place;
            var answer = Ask(question);
            place = answer.ValueKind == JsonValueKind.Null ? null : (answer[0].GetDouble(), answer[1].GetDouble());
            return place is { X: >= 0, Y: >= 0 } now && now.X < _width && now.Y < _height
                && before is { } then && double.Hypot(now.X - then.X, now.Y - then.Y) < tolerance;
        });
        return place!.Value;
    }

    /// <summary>Null when the game has ended.</summary>
    private JsonElement? TryAsk(string question)
    {
        try
        {
            _process.StandardInput.WriteLine(question);
        }
        catch (IOException)
        {
            return null;
        }

        for (var end = DateTime.UtcNow.AddSeconds(UsualLimit); DateTime.UtcNow < end;)
        {
            if (_answers.TryTake(out var answer, TimeSpan.FromMilliseconds(100))) return JsonDocument.Parse(answer).RootElement;
            if (_process.HasExited) return null;
        }

        throw Trouble($"No answer to '{question}'");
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
}
