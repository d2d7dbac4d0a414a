using System.Diagnostics;
using System.Globalization;
using System.Net.NetworkInformation;
using System.Reflection;
using System.Runtime;
using System.Runtime.InteropServices;
using Quorrin.Engine.Drawing;
using SDL;

namespace Quorrin.Engine;

/// <summary>The running program: its version, arguments and folders, its main loop and its end.</summary>
public static class App
{
    private const int FramesBetweenSweeps = 600;

    // After a stall, or a night in standby, the game goes on from where it stood.
    private const double LongestFrame = 0.25;

    private static string? s_dataFolder;
    private static int s_exitCode;

    static App() => Statics.OnReset(() =>
    {
        IsMobile = false;
        IsPaused = false;
        HasFocus = true;
        IsQuitting = false;
        FrameSeconds = 0;
        FocusRegained.Clear();
    });

    public static string Version { get; } =
        (Assembly.GetEntryAssembly() ?? typeof(App).Assembly).GetName().Version is { } version ? version.ToString(3) : "0.0.0";

    /// <summary>Made by ./pack for players, not built on this machine.</summary>
    public static bool IsPackage { get; } = AppContext.TryGetSwitch("Quorrin.IsPackage", out var isPackage) && isPackage;

    public static IReadOnlyList<string> Arguments { get; private set; } = [];

    /// <summary>Without a window: dedicated servers and tests.</summary>
    public static bool IsHeadless => !Window.IsOpen;

    /// <summary>The interface for fingers; a start option, so that both can be tried everywhere.</summary>
    public static bool IsMobile { get; set; }

    /// <summary>The window is minimised. Nothing is drawn, and all else goes on.</summary>
    public static bool IsPaused { get; private set; }

    public static bool HasFocus { get; private set; } = true;

    /// <summary>The main loop rests so as not to make more.</summary>
    public static int FramesPerSecond { get; set; } = 60;

    /// <summary>Above 0, every frame lasts so many seconds for the game, however long it took. For films.</summary>
    public static float FrameSeconds { get; set; }

    /// <summary>The focus came back.</summary>
    public static Signal FocusRegained { get; } = new();

    /// <summary>
    /// Saved games, settings, photos and caches of this player. Two games on one machine use two folders: the environment's QUORRIN_DATA
    /// names another one.
    /// </summary>
    public static string DataFolder
    {
        get => Directory.CreateDirectory(s_dataFolder ??= FindDataFolder()).FullName;
        set => s_dataFolder = value;
    }

    /// <summary>The data folder of a game that is not given another one.</summary>
    public static string UsualDataFolder => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Quorrin");

    /// <summary>The value behind an option like "-user", or null.</summary>
    public static string? GetArgument(string option)
    {
        for (var i = 0; i < Arguments.Count - 1; i++)
            if (Arguments[i] == option) return Arguments[i + 1];
        return null;
    }

    public static bool HasArgument(string option) => Arguments.Contains(option);

    /// <summary>Set from the call of <see cref="Quit"/>; quit hooks may still send something.</summary>
    public static bool IsQuitting { get; private set; }

    /// <summary>
    /// For quit hooks that have failed: the player reads it in a box of the system, since the game shows nothing any more.
    /// </summary>
    public static string? LastWords { get; set; }

    /// <summary>The program ends with this frame.</summary>
    public static void Quit() => IsQuitting = true;

    /// <summary>Quits, and tells whoever started the program that it has failed.</summary>
    public static void Fail(int exitCode)
    {
        s_exitCode = exitCode;
        Quit();
    }

    /// <summary>
    /// Opens the window, unless the arguments hold "--headless", lets <paramref name="start"/> ask for the first scene, and plays until
    /// somebody quits; with "--speed 10" ten times faster than real time. Returns the exit code.
    /// </summary>
    /// <param name="prepare">Sets going what can be done on other threads while the window opens.</param>
    public static int Run(string title, string[] arguments, Action start, Action? prepare = null)
    {
        Arguments = arguments;
        IsMobile = HasArgument("--mobile");
        if (!double.TryParse(GetArgument("--speed") ?? "1", CultureInfo.InvariantCulture, out var speed)
            || speed is not (>= 0.1 and <= 1000))
        {
            Console.Error.WriteLine("--speed wants how many times faster than real time the game runs, like 10.");
            return 1;
        }

        Log.OpenFile(DataFolder);
        AppDomain.CurrentDomain.UnhandledException += static (_, crash) =>
        {
            Log.Exception((Exception)crash.ExceptionObject);
            TellFailure("Quorrin has to end because of an error.");
        };
        CompileAhead();
        Loop.Claim();
        prepare?.Invoke();
        if (!HasArgument("--headless") && !TryOpenWindow(title)) return 1;

        using var stopped = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitInOrder);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitInOrder);
        // The terminal window was closed. Where a click on the game opens one, as on macOS, many players end it like that.
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, QuitInOrder);
        try
        {
            if (Window.IsOpen) OpenDevices();
            if (HasArgument("--witness")) Witness.Start(start.Method.Module.Assembly);
            if (int.TryParse(GetArgument("--parent"), out var parent)) _ = QuitAfter(parent);
            start();
            Play(speed);
        }
        finally
        {
            End();
        }

        if (LastWords != null) TellFailure(LastWords);
        if (s_exitCode != 0) TellFailure("Quorrin has ended because of an error.");
        return s_exitCode;
    }

    // Who has started the game with a click sees no console. In a test nobody would close the box.
    private static void TellFailure(string what)
    {
        var text = Log.FilePath == null ? what : $"{what} The log is in {Log.FilePath}";
        Console.Error.WriteLine(text);
        if (HasArgument("--headless") || HasArgument("--witness")) return;

        unsafe
        {
            SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, "Quorrin", text, Window.Handle);
        }
    }

    /// <summary>A game that a server has started ends with that server.</summary>
    private static async Task QuitAfter(int processId)
    {
        try
        {
            using var parent = Process.GetProcessById(processId);
            await parent.WaitForExitAsync().ConfigureAwait(false);
        }
        catch (ArgumentException)
        {
            // It was gone before we looked.
        }

        MainThread.Run(Quit);
    }

    /// <summary>The window was minimised or restored.</summary>
    public static void SetPaused(bool paused)
    {
        if (IsPaused == paused) return;

        IsPaused = paused;
        Loop.Pause(paused);
    }

    internal static void SetFocus(bool focused)
    {
        if (HasFocus == focused) return;

        HasFocus = focused;
        if (!focused) InputFeed.ReleaseAll();
        Loop.Focus(focused);
        if (focused) FocusRegained.Raise();
    }

    // A second core compiles what the last start needed, before this one asks for it.
    private static void CompileAhead()
    {
        ProfileOptimization.SetProfileRoot(DataFolder);
        ProfileOptimization.StartProfile("start.profile");
    }

    // A server that is stopped says goodbye first.
    private static void QuitInOrder(PosixSignalContext signal)
    {
        signal.Cancel = true;
        MainThread.Run(Quit);
    }

    private static void OpenDevices()
    {
        Speaker.Open();
        GamepadDevice.Open();
        Task.Run(static () =>
        {
            if (!NetworkInterface.GetIsNetworkAvailable())
                Log.Info("There is no network, so only the servers on this machine can be reached.");
        });
    }

    // A faster game has more frames, not longer ones, so everything happens just as it would.
    private static void Play(double speed)
    {
        var clock = Stopwatch.StartNew();
        var last = 0.0;
        var next = 0.0;
        while (!IsQuitting)
        {
            var now = clock.Elapsed.TotalSeconds * speed;
            Loop.Frame(FrameSeconds > 0 ? FrameSeconds : (float)Math.Min(now - last, LongestFrame));
            if (!IsPaused) GraphicsDevice.Current?.ShowPicture();
            if ((IsHeadless || IsPaused) && Time.FrameCount % FramesBetweenSweeps == 0) Statics.ForgetUndrawn();
            last = now;

            next = Math.Max(next + (FrameSeconds > 0 ? FrameSeconds : 1.0 / FramesPerSecond), now);
            Rest(next / speed - clock.Elapsed.TotalSeconds);
        }
    }

    private static void Rest(double seconds)
    {
        if (seconds > 0) SDL3.SDL_DelayNS((ulong)(seconds * 1e9));
    }

    private static bool TryOpenWindow(string title)
    {
        var size = GetArgument("--size") is { } text ? text.Split('x') : ["1280", "720"];
        if (size.Length != 2 || !int.TryParse(size[0], out var width) || !int.TryParse(size[1], out var height))
        {
            Console.Error.WriteLine("--size wants a width and a height, like 1280x720.");
            return false;
        }

        Heap.KeepSmallBlocks();
        if (!Window.TryOpen(title, width, height, out var problem))
        {
            Log.Error($"{problem} Servers start with --headless.");
            TellFailure(problem);
            return false;
        }

        if (!HasArgument("--size")) Window.FollowDisplayScale();
        var device = new GraphicsDevice(Window.GetGLFunction, Window.Width, Window.Height);
        if (device.IsSoftware) device.Presenter = new Presenter(device);
        Scenes.Loaded.Add(_ => device.FreeUnused());
        Window.SizeChanged.Add(() => device.SetScreenSize(Window.Width, Window.Height));
        return true;
    }

    private static void End()
    {
        Loop.End();
        ShutdownTasks.Wait();
        Log.TellRepeated();
        if (!Window.IsOpen) return;

        Speaker.Close();
        if (GraphicsDevice.Current != null) GraphicsDevice.Current.Dispose();
        Window.Close();
    }

    private static string FindDataFolder()
    {
        var named = Environment.GetEnvironmentVariable("QUORRIN_DATA");
        return string.IsNullOrWhiteSpace(named) ? UsualDataFolder : Path.GetFullPath(named);
    }
}
