using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Where the player appears. From home that is where the last visit ended; after loading, where the game was saved; in a new game, the
/// entrance of the village; after a night, where they lay down; and through an exit, behind it.
/// </summary>
public static class SpawnPoint
{
    // By account, for this run. The master server hears of them too late for the request of the hub.
    private static readonly Dictionary<string, Vector3> s_lastVisits = Statics.Map<string, Vector3>();

    private static Vector3? s_entrance;
    private static Vector3? s_next;

    static SpawnPoint() => Statics.OnReset(static () =>
    {
        s_entrance = null;
        s_next = null;
    });

    /// <summary>For a visit that begins at home; the region connections begin there too.</summary>
    public static Vector3 FromHome(ClientResponseAccount account)
    {
        s_next = null;
        s_entrance = account is { start_x: { } x, start_y: { } y, start_z: { } z } ? new Vector3(x, y, z) : null;
        return s_lastVisits.TryGetValue(account.id!, out var place) ? place : new(account.x, account.y, account.z);
    }

    /// <summary>Call it when the player leaves a scene.</summary>
    public static void RememberVisit()
    {
        if (TheGameplay.Get().isMetaverseScene && PlayerCharacter.GetFirst().IsAlive(out var player))
            s_lastVisits[player.player_id] = player.Position;
    }

    /// <summary>When the scene begins again with a game just loaded. One without a place goes on where the player stands.</summary>
    public static void UseSavedPlace(PlayerData game)
    {
        StayHere();
        if (PlayerCharacter.GetFirst().IsAlive(out var player) && game.player_characters.TryGetValue(player.player_id, out var saved)
            && saved.position != Vector3.Zero) s_next = saved.position;
    }

    /// <summary>When the scene begins again with a new game.</summary>
    public static void UseEntrance()
    {
        StayHere();
        s_next = s_entrance ?? s_next;
    }

    /// <summary>When the scene begins again and nothing else says where.</summary>
    public static void StayHere() => s_next = PlayerCharacter.GetFirst().IsAlive(out var player) ? player.Position : null;

    /// <summary>For the avatar that the network makes.</summary>
    public static Vector3 Take()
    {
        var place = s_next ?? SingletonNetwork.GetSpawnLocation();
        s_next = null;
        return ShopHandler.FindArrival(place);
    }

    public static void Save(PlayerData game, IEnumerable<PlayerCharacter> players)
    {
        foreach (var player in players) player.Data.position = player.Position;
        game.current_scene = SceneNav.GetCurrentScene();
        game.current_entry_index = -1;
    }

    /// <param name="entry">As <see cref="PlayerData.current_entry_index"/> has it.</param>
    public static void Place(PlayerCharacter player, int entry)
    {
        if (entry < 0) Put(player, player.Data.position);

        var exit = entry > 0 ? ExitZone.GetIndex(entry) : null;
        if (exit != null) PutAtExit(player, exit);
        player.Data.position = player.Position;
    }

    private static void PutAtExit(PlayerCharacter player, ExitZone exit)
    {
        var away = exit.entry_offset.Flat();
        player.Position = exit.Position + exit.entry_offset;
        if (away.Length() > 0.1f)
        {
            player.Rotation = Angles.Look(away);
            player.FaceTorward(player.Position + away.Normalized());
        }

        Put(player, player.Position);
    }

    private static void Put(PlayerCharacter player, Vector3 position)
    {
        player.Position = position;
        var camera = TheCamera.Get();
        if (camera != null) camera.MoveToTarget(position);
    }
}
