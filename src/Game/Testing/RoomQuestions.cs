using KorvelEngine.MatchmakingSystem;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What journeys ask about battle rooms.</summary>
internal static class RoomQuestions
{
    /// <summary>The names of the members; null without a room.</summary>
    [Question("room")]
    private static object? ListMembers(string rest) =>
        Find.First<NetcodeRoom>().IsAlive(out var room) ? room.Players.Select(member => member.playerName).ToList() : null;
}
