using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The prize tables and rewards that the master server pays by, so that the screens show what can be won.</summary>
public static class ArcadeContent
{
    private static readonly Lazy<ArcadeFile> s_machines = new(() => Read<ArcadeFile>("arcade.json"));
    private static readonly Lazy<Rewards> s_rewards = new(() => Read<Rewards>("rewards.json"));

    public static ArcadeFile Machines => s_machines.Value;

    /// <summary>The item for a whole week of check-ins; the first week is 0.</summary>
    public static ItemData? WeeklyPrize(int week) =>
        ItemData.Get(s_rewards.Value.weekly_prizes[week % s_rewards.Value.weekly_prizes.Count]);

    private static T Read<T>(string file) => Json.Read<T>(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "content", file)))!;

    private sealed class Rewards
    {
        public List<string> weekly_prizes = [];
    }
}
