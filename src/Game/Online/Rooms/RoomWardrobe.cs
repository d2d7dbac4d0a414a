using System.Runtime.CompilerServices;
using System.Text.Json;
using Corvane.Netcode.Transport;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>Decides on a room server what others see of a member's clothes: no prizes that the account does not own.</summary>
public sealed class RoomWardrobe(NetcodeRoom room)
{
    private readonly ConditionalWeakTable<NetcodeRoomPlayer, Task<List<string>>> _foreignPrizes = [];

    /// <summary>Under the member's own id, whatever they claim. Null for somebody who is no member.</summary>
    public async Task<UpdatePlayerStateMessage?> Check(Peer peer, UpdatePlayerStateMessage claim)
    {
        if (room.GetRoomPlayerByPeer(peer) is not { } member) return null;

        var foreign = await _foreignPrizes.GetValue(member, FindForeignPrizes);
        try
        {
            var worn = Json.Read<List<WornItem?>>(claim.JsonPlayerEquippedItem ?? "[]");
            return new(claim.Type, member.playerId, Json.Write(WornItem.FindShown(worn, foreign.Contains).ToList()));
        }
        catch (JsonException)
        {
            return null;   // no game writes such a list
        }
    }

    // Guests own none. A silent master server undresses nobody.
    private static async Task<List<string>> FindForeignPrizes(NetcodeRoomPlayer member) =>
        (await SingletonMasterServer.FindForeignPrizes(member.IsGuest ? "" : member.playerId)).Result ?? [];
}
