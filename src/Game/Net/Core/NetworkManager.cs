using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Engine;

namespace Corvane.Scene.Core;

/// <summary>Knows all networked components and all peers, and carries messages between them.</summary>
public static partial class NetworkManager
{
    static NetworkManager() => Statics.OnReset(Reset);

    /// <summary>For how many milliseconds a message that comes again is dropped.</summary>
    public static int DuplicateTimeout { get => s_recent.Timeout; set => s_recent.Timeout = value; }

    /// <summary>Whether warnings and caught errors go into the log.</summary>
    public static bool LogExceptions { get; set; } = true;

    /// <summary>The lines that other peers may still cause.</summary>
    internal static LineLimit PeerLines { get; private set; } = new();

    /// <summary>Whether connections, spawns and changes of ownership go into the log.</summary>
    public static bool LogEvents { get; set; } = true;

    /// <summary>Whether messages for components that this process does not have are relayed to its other peers.</summary>
    public static bool RelaysUnknownIds { get; set; } = true;

    /// <summary>How often a message of ours may be relayed.</summary>
    public static byte TTL { get; set; } = 8;

    public static bool IsLocal(Peer peer) => KorvelEngine.TestHooks.SkipsOwnProcess && Host.IsLocal(peer.Remote);

    /// <summary>The thread that steps the scenes.</summary>
    public static Thread GetMainThread() => MainThread.Thread;

    /// <summary>On the main thread: at once when already there, else in the next frame.</summary>
    public static void Run(Action action) => MainThread.Run(action ?? throw NoAction());

    /// <summary>On the main thread after seconds of game time.</summary>
    public static void Run(Action action, float seconds)
    {
        if (action == null) throw NoAction();
        if (seconds < 0) throw new ArgumentOutOfRangeException(nameof(seconds), "Delay is negative");

        MainThread.Run(action, seconds);
    }

    /// <summary>Starts a routine that belongs to no component, so it outlives scenes. On the main thread.</summary>
    public static Routine Run(Func<Task> routine) =>
        Routine.Start(routine ?? throw new ArgumentNullException(nameof(routine), "No routine provided"));

    /// <summary>On another thread, for what would hold up the game. An error is logged.</summary>
    public static void RunAsync(Action action) => RunAsync(action, CancellationToken.None);

    /// <summary>The same; it does not begin when the token is cancelled by then.</summary>
    public static void RunAsync(Action action, CancellationToken token)
    {
        if (action == null) throw NoAction();

        RunAsync(() =>
        {
            action();
            return Task.CompletedTask;
        }, token);
    }

    /// <inheritdoc cref="RunAsync(Action, CancellationToken)"/>
    public static void RunAsync(Func<Task> work, CancellationToken token, int millisecondsDelay = 0) =>
        _ = RunLogged(work ?? throw NoAction(), millisecondsDelay, token);

    /// <inheritdoc cref="RunAsync(Action)"/>
    public static void RunAsync(Func<Task> work, int millisecondsDelay = 0) => RunAsync(work, CancellationToken.None, millisecondsDelay);

    private static async Task RunLogged(Func<Task> work, int millisecondsDelay, CancellationToken token)
    {
        try
        {
            await Task.Delay(Math.Max(millisecondsDelay, 0), token).ConfigureAwait(false);
            await Task.Run(work, token).ConfigureAwait(false);
        }
        catch (OperationCanceledException) when (token.IsCancellationRequested)
        {
            // Whoever stopped it knows.
        }
        catch (Exception error)
        {
            Report(error);
        }
    }

    internal static void Info(string text, SceneThing? source = null)
    {
        if (LogEvents) Log.Info($"[Corvane] {text}", source);
    }

    internal static void Warn(string text, SceneThing? source = null)
    {
        if (LogExceptions) Log.Warning($"[Corvane] {text}", source);
    }

    internal static void Report(Exception error, SceneThing? source = null)
    {
        if (LogExceptions) Log.Exception(error, source);
    }

    /// <summary>
    /// A message of somebody else was not handled. If it could not be read, it is no error of ours: those of a room go to the console of
    /// whoever hosts, where damaged messages of strangers have no place.
    /// </summary>
    internal static void ReportHandling(Exception error, SceneThing? source = null)
    {
        if (error is DamagedMessageException) Warn($"{error}", source);
        else Report(error, source);
    }

    /// <summary>The same for what the transport refuses before anybody handles it.</summary>
    internal static void ReportReceived(Exception error, SceneThing? source = null)
    {
        if (DatagramErrors.Include(error)) Warn($"{error}", source);
        else Report(error, source);
    }

    private static ArgumentNullException NoAction() => new("action", "No action provided");

    private static void Reset()
    {
        s_components.Clear();
        s_frozen.Clear();
        s_peers = [];
        s_sendPeers = [];
        PeersShareWorld = false;
        s_recent.Clear();
        s_observers = [];
        DuplicateTimeout = 2000;
        LogExceptions = true;
        PeerLines = new();
        LogEvents = true;
        RelaysUnknownIds = true;
        TTL = 8;
    }
}
