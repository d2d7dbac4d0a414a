using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What journeys ask about the player's field, and a way to let it grow sooner.</summary>
internal static class FarmQuestions
{
    /// <summary>Of the nearest soil, like "wet"; null without any.</summary>
    [Question("soil")]
    private static string? DescribeSoil(string rest) => Soil.GetNearest(PlayerCharacter.GetFirst()!.Position).IsAlive(out var soil)
        ? soil.IsWatered() ? "wet" : "dry"
        : null;

    /// <summary>Puts up to five of an item into the backpack, to spare a journey the way to the shop.</summary>
    [Question("gain")]
    private static bool Gain(string id)
    {
        var item = ItemData.Get(id)!;
        PlayerCharacter.GetFirst()!.Inventory.GainItem(item, Math.Min(5, item.inventory_max));
        return true;
    }

    /// <summary>Sets the device's clock so many minutes ahead, for this run.</summary>
    [Question("later")]
    private static bool Skip(string minutes)
    {
        Time.Device = new AheadClock(Time.Device, TimeSpan.FromMinutes(int.Parse(minutes)));
        return true;
    }

    private sealed class AheadClock(TimeProvider clock, TimeSpan ahead) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => clock.GetUtcNow() + ahead;
    }
}
