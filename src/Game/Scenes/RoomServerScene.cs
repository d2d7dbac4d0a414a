using System.Globalization;
using Corvane.Addon;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>Where a room server waits for players, at its start and after each match. docs/rooms.md lists its arguments.</summary>
[Scene(SceneNameConfig.ROOM_SERVER)]
public class RoomServerScene : Scene
{
    protected override void Build()
    {
        // The network stays from match to match.
        if (NetworkHostHelper.Instance != null) return;

        NetworkManager.LogEvents = false;
        var network = RoomNetwork.AddServer();
        network.Room.autoStartAfterSecond = ReadNumber("--countdown") ?? network.Room.autoStartAfterSecond;

        var config = network.Get<NetworkHost>()!.HostConfiguration;
        config.SimulatorIncomingLoss = config.SimulatorOutgoingLoss = (ReadNumber("--loss") ?? 0) / 100;
        config.SimulatorIncomingLatency = config.SimulatorOutgoingLatency = (ReadNumber("--delay") ?? 0) / 2;
        config.SimulatorEnabled = config.SimulatorIncomingLoss > 0 || config.SimulatorIncomingLatency > 0;
    }

    private static float? ReadNumber(string argument) =>
        float.TryParse(App.GetArgument(argument), CultureInfo.InvariantCulture, out var number) && number >= 0 ? number : null;
}
