using Corvane.Addon;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>
/// Keeps a room server in the master server's list: it reports every change of the room, and sends a heartbeat every half minute. One
/// report follows the other, so that an old count never overwrites a newer one.
/// </summary>
public class NetworkServer : Script
{
    private const float ReportSeconds = 30;
    private const float RetrySeconds = 5;

    private NetworkHostHelper _networkHostHelper = null!;
    private NetcodeRoom _netcodeRoom = null!;
    private AppSettings _appSettings = null!;

    // The room replaces its list of members when somebody comes or goes.
    private (IReadOnlyList<NetcodeRoomPlayer> Players, bool IsOpen, int LastCalls) _reported;

    private (IReadOnlyList<NetcodeRoomPlayer> Players, bool IsOpen, int LastCalls) Status =>
        (_netcodeRoom.Players, _netcodeRoom.IsOpen, _netcodeRoom.LastCalls);

    protected override void OnCreate()
    {
        _networkHostHelper = Get<NetworkHostHelper>()!;
        _netcodeRoom = GetBelow<NetcodeRoom>()!;
        _networkHostHelper.OnDedicatedServerStarted.Add(this, OnDedicatedServerStarted);
        _networkHostHelper.OnHostStopped.Add(this, OnDedicatedServerStopped);

        _appSettings = AppSettingsReader.Load();
        _netcodeRoom.ServerToken = _appSettings.DevToken;
        SingletonMasterServer.Configure(
            _appSettings.MasterServerUrl, _appSettings.GetPublicIPv4Url, _appSettings.DevToken, _appSettings.PublicIPv4);
    }

    private void OnDedicatedServerStarted() => StartRoutine(async () =>
    {
        try
        {
            while (true)
            {
                while (!await InsertServerInfoIntoDatabase()) await Wait.UnscaledSeconds(RetrySeconds);
                while (await UpdateConnectedPlayerCountInDatabase()) { }
            }
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            // Nobody would find the room any more. Whoever watches this process starts it again.
            Log.Exception(error);
            Log.Error("The room cannot report to the master server any more, and ends.");
            App.Fail(exitCode: 1);
        }
    });

    private static void OnDedicatedServerStopped() => Log.Info("Server stopped!");

    private async Task<bool> InsertServerInfoIntoDatabase()
    {
        var error = await Report();
        if (error != null) Log.Error($"Unable to insert data. Reason: {error.Message}");
        else Log.Info($"Added server with IP: {SingletonMasterServer.PublicIPv4}");
        return error == null;
    }

    /// <summary>Waits until a report is due. False when it fails.</summary>
    private async Task<bool> UpdateConnectedPlayerCountInDatabase()
    {
        var next = Time.UnscaledNow + ReportSeconds;
        await Wait.Until(() => Time.UnscaledNow >= next || Status != _reported);
        var error = await Report();
        if (error != null) Log.Error(error.Message);
        return error == null;
    }

    private async Task<Exception?> Report()
    {
        var reported = Status;
        _reported = reported;
        var address = await SingletonMasterServer.GetPublicIPv4Address();
        if (address.Exception != null) return address.Exception;

        var report = new ServerUpdateBattleRoyaleRoom
        {
            ip = address.Result,
            port = _networkHostHelper.NetworkHost.GetBindAddress().Port,
            connectedPlayerCount = reported.Players.Count,
            isClosed = !reported.IsOpen,
            accountIds = [.. reported.Players.Where(member => !member.IsGuest).Select(member => member.playerId)],
        };
        var (answer, error) = await SingletonMasterServer.CreateOrUpdateMinigameServer(report);
        if (error == null) _netcodeRoom.SettlePlaces(reported.Players, reported.LastCalls, answer ?? new());
        return error;
    }
}
