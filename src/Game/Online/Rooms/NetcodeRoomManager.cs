using System.Net.Sockets;
using Corvane.Addon;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>Looks for a match: asks the master server for rooms, and tries one after the other until one takes the player.</summary>
public class NetcodeRoomManager : NetworkBehaviour
{
    // The server answers when a room opens, or after a while.
    private const float PauseSeconds = 0.5f;

    private const int MostTries = 3;
    private const string NoRoom = "No room is open right now. Try again in a moment.";

    private CancellationTokenSource? _findMatchCancelTokenSource;
    private NetworkHostHelper _helper = null!;
    private TaskCompletionSource<string?>? _join;

    /// <summary>The search has begun, or goes on after a room's refusal.</summary>
    public Signal OnQueueMatchmakingSuccess { get; } = new();

    /// <summary>It has ended without a room, by the player's wish or not.</summary>
    public Signal OnCancelMatchmakingSuccess { get; } = new();

    /// <summary>A server has answered. Whoever tries to join its room reports the outcome with <see cref="EndJoin"/>.</summary>
    public Signal<NetcodeRoom> OnGetRoomSuccess { get; } = new();

    /// <summary>No room took the player; with the last reason.</summary>
    public Signal<string> OnFindMatchFailed { get; } = new();

    protected override void OnCreate()
    {
        _helper = GetAbove<NetworkHostHelper>()!;
        _helper.OnDedicatedServerStarted.Add(this, Object.Destroy);
    }

    protected override void OnDestroy()
    {
        _findMatchCancelTokenSource?.Cancel();
        base.OnDestroy();
    }

    public void CmdFindMatch()
    {
        if (_findMatchCancelTokenSource != null) return;

        _findMatchCancelTokenSource = new();
        var token = _findMatchCancelTokenSource.Token;
        OnQueueMatchmakingSuccess.Raise();
        StartRoutine(async () =>
        {
            var failure = await Search(token);
            if (token.IsCancellationRequested) return;

            if (failure == null) _findMatchCancelTokenSource = null;
            else Fail(failure);
        });
    }

    /// <summary>A connection that is under way is dropped too.</summary>
    public void CmdCancelFindMatch()
    {
        OnCancelMatchmakingSuccess.Raise();
        _findMatchCancelTokenSource?.Cancel();
        _findMatchCancelTokenSource = null;
        _helper.NetworkHost.Shutdown();
    }

    /// <param name="refusal">Null when the player is in the room.</param>
    public void EndJoin(string? refusal) => _join?.TrySetResult(refusal);

    /// <summary>Gives why there is no match, or null.</summary>
    private async Task<string?> Search(CancellationToken token)
    {
        for (var tries = 1; ; tries++)
        {
            var (reason, wasRefused) = await TryAllRooms(token);
            if (!wasRefused || tries == MostTries || token.IsCancellationRequested) return reason;

            // Somebody may have taken the last place while "Match found!" was read. The next list knows of it.
            OnQueueMatchmakingSuccess.Raise();
        }
    }

    /// <summary>Why no room took the player, or null for one that did; and whether the last one that answered said no.</summary>
    private async Task<(string? Reason, bool WasRefused)> TryAllRooms(CancellationToken token)
    {
        var list = await SingletonMasterClient.GetAvailableMinigameServer(token);
        while (list.Result is { areAllBusy: true } && !token.IsCancellationRequested)
        {
            await Wait.UnscaledSeconds(PauseSeconds);
            list = await SingletonMasterClient.GetAvailableMinigameServer(token);
        }

        if (list.Exception != null) return (MasterServerError.Explain(list.Exception), false);

        var reason = NoRoom;
        var wasRefused = false;
        foreach (var server in list.Result?.servers ?? [])
        {
            if (token.IsCancellationRequested) break;
            if (wasRefused) OnQueueMatchmakingSuccess.Raise();

            wasRefused = await TryConnect(server, token);
            if (!wasRefused) continue;

            _join = new();
            var room = NetcodeComponentManager.GetNetcodeComponent<NetcodeRoom>()!;
            room.Ticket = list.Result!.ticket;
            OnGetRoomSuccess.Raise(room);
            if (await _join.Task is not { } refusal) return (null, false);

            reason = refusal;
        }
        return (reason, reason != NoRoom);
    }

    private async Task<bool> TryConnect(ServerUpdateBattleRoyaleServer? server, CancellationToken token)
    {
        try
        {
            return server is { ip: { } ip, port: > 0 } && await _helper.StartClient(ip, server.port, token);
        }
        catch (Exception error) when (error is ArgumentException or SocketException or OperationCanceledException)
        {
            return false;
        }
    }

    private void Fail(string reason)
    {
        CmdCancelFindMatch();
        OnFindMatchFailed.Raise(reason);
    }
}
