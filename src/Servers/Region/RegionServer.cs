/*
 * Runs a region server from start to exit code. RunAsync builds the server, whose constructor
 * opens the host, wires up relay and connections and starts the periodic loops, then waits for a
 * stop request, the end of the games or the end of a loop. The loops share one stop token, and the
 * first one to end counts as the end of all the work. Disposal cancels that token, lets the relay
 * empty itself, and then saves and shuts the host down within a time limit.
 */
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using KorvelEngine;
using KorvelEngine.ChatSystem;

namespace Quorrin.Servers.Region;

/// <summary>Where the players of the shared world meet: it passes on what each of them does, and knows who is there.</summary>
internal sealed class RegionServer : IAsyncDisposable
{
    private static readonly TimeSpan s_shutdownTimeout = TimeSpan.FromSeconds(2);

    private readonly RegionSettings _settings;
    private readonly Host _host;
    private readonly MasterLink _master;
    private readonly Relay _relay;
    private readonly Connections _connections;
    private readonly CancellationTokenSource _stop = new();
    private readonly Task _loops;   // ends with the first of them
    /// <summary>
    /// Number of the last map change passed on. It needs no lock, because Repeat awaits each run of
    /// TellMapChanges before it starts the next.
    /// </summary>
    private long _lastMapChange = -1;

    /// <summary>It listens when this returns.</summary>
    public RegionServer(RegionSettings settings)
    {
        // The relay's shared packets and the admitted connections use this same configuration.
        var peerConfig = RegionSettings.CreatePeerConfig();
        _settings = settings;
        _master = new(settings);   // whoever finds the port taken finds the secrets written
        _host = Open(settings);
        _relay = new(_host, peerConfig);
        _connections = new(settings, _relay, _master);

        var events = new HostEvents();
        events.OnReceiveRequest += (request, _) => _connections.Admit(request, peerConfig);
        _host.SetListener(events);
        // Unwrap hands on the outcome of the loop that ended first, so its exception reaches
        // RunAsync.
        _loops = Task.WhenAny(
            Repeat(0.05, _connections.Tick), Repeat(0.05, TellMapChanges), Repeat(2, Report),
            Repeat(0.2, _connections.FollowToDiamonds),
            Repeat(settings.SavePause.TotalSeconds, SaveAll)).Unwrap();
    }

    public IPEndPoint Address => _host.BindAddress;

    /// <summary>Gives the exit code: 1 when it cannot go on, so that whoever watches it starts it again.</summary>
    public static async Task<int> RunAsync(StartOptions options)
    {
        var settings = RegionSettings.From(options);
        await using var server = new RegionServer(settings);
        var trimmer = new MemoryTrimmer(512 * 1024, () => server._connections.ReleasedBytes, server._host.ClearPools);
        var trimming = server.Repeat(1, trimmer.Tick);
        settings.Console.WriteLine($"region listens on {server.Address}");
        // ReadLine blocks, so it gets a background thread, which does not keep the process alive
        // at the end.
        if (settings.ParentProcess == 0) new Thread(server.AnnounceTypedLines) { IsBackground = true }.Start();

        var stopped = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        // The first signal completes the task, and Cancel = true holds off the system's own ending
        // of the process. For a second one TrySetResult gives false, so that signal ends the
        // process at once.
        void Stop(PosixSignalContext signal) => signal.Cancel = stopped.TrySetResult();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        using var terminal = ClosedTerminal.Watch(() => stopped.TrySetResult());
        var work = Task.WhenAny(server._loops, trimming).Unwrap();
        if (await Task.WhenAny(stopped.Task, new Games(settings.ParentProcess).AllGone, work) != work) return 0;

        settings.Console.WriteError("The region server cannot go on", work.Exception?.GetBaseException());
        return 1;
    }

    /// <summary>A line in everybody's chat.</summary>
    public void Announce(string text) => _relay.Send(NetworkIds.Chat, new ServerAnnouncement(text));

    /// <summary>Says goodbye to everybody, but waits for nobody who does not answer.</summary>
    public async ValueTask DisposeAsync()
    {
        // The order matters: the relay's Dispose waits until its thread has sent what was posted,
        // which needs the host still open. Saving likewise needs the master link, so both are
        // disposed last.
        await _stop.CancelAsync();
        _relay.Dispose();
        await Task.WhenAny(Task.WhenAll(_connections.SaveAll(), _host.ShutdownAsync()), Task.Delay(s_shutdownTimeout));
        _host.Dispose();
        _master.Dispose();
    }

    private static Host Open(RegionSettings settings)
    {
        try
        {
            return new Host(settings.CreateHostConfig());
        }
        catch (SocketException error)
        {
            throw new StartRefusedException(
                $"UDP port {settings.Port}: {error.Message}. Stop the other program, or choose another port with --port.");
        }
    }

    /// <summary>
    /// The first run comes at once, the others with the timer, and runs never overlap. Cancelling
    /// disposes the timer, which makes the wait return false and ends the loop without an
    /// exception; an exception from the work ends it as failed.
    /// </summary>
    private async Task Repeat(double seconds, Func<Task> work)
    {
        using var timer = new PeriodicTimer(TimeSpan.FromSeconds(seconds));
        using var end = _stop.Token.Register(timer.Dispose);
        // Lets the constructor go on without waiting for the first run.
        await Task.Yield();
        do await work();
        while (await timer.WaitForNextTickAsync());
    }

    private Task Repeat(double seconds, Action work) => Repeat(seconds, () =>
    {
        work();
        return Task.CompletedTask;
    });

    private async Task TellMapChanges()
    {
        // Null leaves the number as it is, so the next run asks from the same change again.
        if (await _master.FindMapChanges(_lastMapChange) is not { } changes) return;

        _lastMapChange = changes.change;
        foreach (var thing in changes.mapObjects) _relay.Send(NetworkIds.MapUpdater, new MapUpdateMessage(thing));
    }

    private async Task SaveAll()
    {
        await _connections.SaveAll();
        await _connections.DismissSignedOut();
    }

    private Task Report() =>
        _master.Report(_settings.Name != "" ? _settings.Name : $"{IPAddress.Loopback}:{Address.Port}", _relay.Players.Count);

    private void AnnounceTypedLines()
    {
        // Ends when the input is closed and ReadLine gives null.
        while (Console.ReadLine() is { } line)
            if (!string.IsNullOrWhiteSpace(line)) Announce(line.Trim());
    }
}
