using Corvane.Addon;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>
/// Keeps a room server in the master server's list: it reports every change of the room, and every half minute that it still lives. One
/// report follows the other, so that an old count never overwrites a newer one.
/// </summary>
public class NetworkServer : Script
{
    private const float ReportSeconds = 30;
    private const float RetrySeconds = 5;

    private NetworkHostHelper networkHostHelper = null!;
    private NetcodeRoom netcodeRoom = null!;
    private bool _isListed;

    private (int Players, bool IsOpen) Status => (netcodeRoom.PlayerCount, netcodeRoom.IsOpen);

    protected override void OnCreate()
    {
        networkHostHelper = Get<NetworkHostHelper>()!;
        netcodeRoom = GetBelow<NetcodeRoom>()!;
        networkHostHelper.OnDedicatedServerStarted.Add(this, () => StartRoutine(KeepReporting));
        networkHostHelper.OnHostStopped.Add(this, static () => Log.Info("Server stopped!"));

        var appSettings = AppSettingsReader.Load();
        SingletonMasterServer.Configure(appSettings.MasterServerUrl, appSettings.GetPublicIPv4Url, appSettings.DevToken);
    }

    private async Task KeepReporting()
    {
        while (true)
        {
            var reported = Status;
            var error = await Report(reported.Players, reported.IsOpen);
            if (error != null) Log.Error($"Unable to insert data. Reason: {error.Message}");
            else if (!_isListed) Log.Info($"Added server with IP: {SingletonMasterServer.PublicIPv4}");
            _isListed = error == null;

            var next = Time.UnscaledNow + (_isListed ? ReportSeconds : RetrySeconds);
            await Wait.Until(() => Time.UnscaledNow >= next || _isListed && Status != reported);
        }
    }

    private async Task<Exception?> Report(int players, bool isOpen)
    {
        var address = await SingletonMasterServer.GetPublicIPv4Address();
        if (address.Exception != null) return address.Exception;

        var report = new ServerUpdateBattleRoyaleRoom
        {
            ip = address.Result,
            port = networkHostHelper.NetworkHost.GetBindAddress().Port,
            connectedPlayerCount = players,
            isClosed = !isOpen,
        };
        return (await SingletonMasterServer.CreateOrUpdateMinigameServer(report)).Exception;
    }
}
