using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Where players left the island in this run. The master server gets that too late for the request of the hub.</summary>
public static class LastVisit
{
    private static readonly Dictionary<string, Vector3> s_places = Statics.Map<string, Vector3>();

    public static void Remember()
    {
        if (TheGameplay.Get().isMetaverseScene && PlayerCharacter.GetFirst().IsAlive(out var player))
            s_places[player.player_id] = player.Position;
    }

    public static Vector3? FindPlace(string accountId) => s_places.TryGetValue(accountId, out var place) ? place : null;
}
