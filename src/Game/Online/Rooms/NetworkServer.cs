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

    private NetworkHostHelper networkHostHelper = null!;
    private NetcodeRoom netcodeRoom = null!;
    private AppSettings appSettings = null!;
    private (int Players, bool IsOpen) _reported;

    private (int Players, bool IsOpen) Status => (netcodeRoom.PlayerCount, netcodeRoom.IsOpen);

    protected override void OnCreate()
    {
        networkHostHelper = Get<NetworkHostHelper>()!;
        netcodeRoom = GetBelow<NetcodeRoom>()!;
        networkHostHelper.OnDedicatedServerStarted.Add(this, OnDedicatedServerStarted);
        networkHostHelper.OnHostStopped.Add(this, OnDedicatedServerStopped);

        appSettings = AppSettingsReader.Load();
        netcodeRoom.ServerToken = appSettings.DevToken;
        SingletonMasterServer.Configure(
            appSettings.MasterServerUrl, appSettings.GetPublicIPv4Url, appSettings.DevToken, appSettings.PublicIPv4);
    }

    private void OnDedicatedServerStarted() => StartRoutine(async () =>
    {
        while (true)
        {
            while (!await InsertServerInfoIntoDatabase()) await Wait.UnscaledSeconds(RetrySeconds);
            while (await UpdateConnectedPlayerCountInDatabase()) { }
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
        _reported = Status;
        var address = await SingletonMasterServer.GetPublicIPv4Address();
        if (address.Exception != null) return address.Exception;

        var report = new ServerUpdateBattleRoyaleRoom
        {
            ip = address.Result,
            port = networkHostHelper.NetworkHost.GetBindAddress().Port,
            connectedPlayerCount = _reported.Players,
            isClosed = !_reported.IsOpen,
        };
        return (await SingletonMasterServer.CreateOrUpdateMinigameServer(report)).Exception;
    }
}
