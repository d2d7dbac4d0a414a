/*
 * Starts a room server once and returns to it after each match. The first Build checks the
 * settings, makes the network, sets the hooks by which a match asks about its players, and reads
 * the test arguments. Later ones find the network still there and only free memory, so the hooks
 * and the Loaded handler are added a single time.
 */
using System.Globalization;
using System.Text.Json;
using Combat;
using Corvane.Addon;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>Where a room server waits for players, at its start and after each match. docs/rooms.md lists its arguments.</summary>
[Scene(SceneNameConfig.ROOM_SERVER)]
public class RoomServerScene : Scene
{
    protected override void Build()
    {
        // The network stays from match to match.
        if (NetworkHostHelper.Instance != null)
        {
            Routine.Start(GiveMemoryBack);
            return;
        }

        // Checked before the network is made, so a server without usable settings ends with exit
        // code 1 and never opens a room.
        if (!HasSettings())
        {
            App.Fail(exitCode: 1);
            return;
        }

        NetworkManager.LogEvents = false;
        var network = RoomNetwork.AddServer();
        network.Room.autoStartAfterSecond = ReadNumber("--countdown") ?? network.Room.autoStartAfterSecond;
        ServeMatches(network.Room);
        // The handler stays for each scene loaded from now on, so the countdown starts anew with
        // every load.
        if (ReadNumber("--computers-fall") is { } seconds) Scenes.Loaded.Add(_ => Routine.Start(() => DropComputers(seconds)));

        var config = network.Get<NetworkHost>()!.HostConfiguration;
        // Loss is given in percent and delay for the way there and back: --loss 5 becomes 0.05 in
        // each direction, and --delay 100 becomes 50 in each.
        config.SimulatorIncomingLoss = (ReadNumber("--loss") ?? 0) / 100;
        config.SimulatorOutgoingLoss = config.SimulatorIncomingLoss;
        config.SimulatorIncomingLatency = (ReadNumber("--delay") ?? 0) / 2;
        config.SimulatorOutgoingLatency = config.SimulatorIncomingLatency;
        config.SimulatorEnabled = config.SimulatorIncomingLoss > 0 || config.SimulatorIncomingLatency > 0;
    }

    /// <summary>The finished match weighs 65 MB, and nobody plays now who would notice the pause.</summary>
    private static async Task GiveMemoryBack()
    {
        await Wait.NextFrame();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }

    private static bool HasSettings()
    {
        try
        {
            AppSettingsReader.Load();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException or FormatException)
        {
            Log.Error($"The room cannot start: {error.Message} docs/rooms.md shows what {AppSettingsReader.DefaultPath} has to hold.");
            return false;
        }
    }

    private static void ServeMatches(NetcodeRoom room)
    {
        // These hooks are static and keep hold of this room, which works because the network
        // outlives the scene.
        NetworkPlayerManager.IsMember = peer => room.GetRoomPlayerByPeer(peer) != null;
        NetworkPlayerManager.NameOf = peer => room.GetRoomPlayerByPeer(peer)?.playerName ?? "Guest";
        CustomPlayerCharacterNetwork.Check = new RoomWardrobe(room).Check;
        UsernameDatabase.Source = static async count =>
            (await SingletonMasterServer.FetchRandomUsernames(new() { count = count })).Result?.usernames;
    }

    /// <summary>Leaves the match to the players.</summary>
    private static async Task DropComputers(float afterSeconds)
    {
        await Wait.Seconds(afterSeconds);
        // ToList ends the search before the first kill, so a change to Fighter.All cannot break
        // the loop.
        foreach (var fighter in Fighter.All.Where(fighter => !fighter.IsPlayer && !fighter.IsDead).ToList()) fighter.Health.Kill();
    }

    /// <summary>
    /// Gives null for a missing, unreadable or negative number, and the callers then use their
    /// default. Zero counts as given. The invariant culture reads 1.5 alike on every machine.
    /// </summary>
    private static float? ReadNumber(string argument) =>
        float.TryParse(App.GetArgument(argument), CultureInfo.InvariantCulture, out var number) && number >= 0 ? number : null;
}
