/*
 * Ages the saved game in each frame that is not paused: OnFrame calls UpdateDurability after it
 * has set game_speed_per_sec and the date and hour. The hours of wear go to dropped items,
 * inventories, buildings and bonuses, while regrowth and the end of the day go by the clock. Where
 * a step may remove what it finds, it mostly gathers uids in _due first and acts on them after the
 * walk.
 */
using Quorrin.Engine;

namespace KorvelEngine;

// What time does to things, in every scene at once: food spoils, tools and buildings wear, bonuses end, trees grow back, days end.
public partial class TheGame
{
    private const string DayEndedKey = "clock_ended_day";

    // So much later a tree tries again to grow where somebody stands or has built.
    private const float RegrowthPauseHours = 0.02f;

    /// <summary>
    /// Shared by three steps, each of which clears it first. Uids wait here until the walk is over,
    /// so that spoiling, killing or removing can't change the collection under it.
    /// </summary>
    private readonly List<string> _due = [];
    private Portions _hoursAhead = new(0.002f);
    private Portions _hoursOfWear = new(0.002f);

    private void UpdateDurability(PlayerData game)
    {
        // Only the hours beyond real time are added to the clock: at speed 1 the difference is 0,
        // at speed 3 it is 2 / 3600 hour for each second. This comes before Regrow, which reads
        // GameClock.Hours.
        var ahead = _hoursAhead.Take((game_speed_per_sec - 1 / SecondsPerHour) * Time.Delta);
        if (ahead > 0) GameClock.RunAhead(ahead);

        var hours = _hoursOfWear.Take(game_speed_per_sec * Time.Delta);
        SpoilDroppedItems(game, hours);
        foreach (var inventory in game.inventories.Values) inventory.UpdateAllDurability(hours);
        WearOutConstructions(game, hours);
        foreach (var player in game.player_characters.Values) EndBonuses(player, hours);
        Regrow(game);
        if (IsDayOver(game.day_time)) EndDay(game);
    }

    private void SpoilDroppedItems(PlayerData game, float hours)
    {
        _due.Clear();
        foreach (var (uid, dropped) in game.dropped_items)
        {
            if (ItemData.Get(dropped.item_id) is not { } item) continue;
            if (item.durability_type == DurabilityType.Spoilage) dropped.durability -= hours;
            // Only spoilage loses hours here, but any item with durability that stands at 0 or
            // less is due. Without an object in the scene it stays in the data and is due again
            // next time.
            if (dropped.durability <= 0f && item.HasDurability()) _due.Add(uid);
        }

        foreach (var uid in _due)
        {
            var item = Item.GetByUID(uid);
            if (item != null) item.SpoilItem();
        }
    }

    private void WearOutConstructions(PlayerData game, float hours)
    {
        _due.Clear();
        foreach (var (uid, built) in game.built_constructions)
        {
            if (ConstructionData.Get(built.construction_id) is not { } construction) continue;
            if (construction.durability_type is DurabilityType.UsageTime or DurabilityType.Spoilage) built.durability -= hours;
            if (built.durability <= 0f && construction.HasDurability()) _due.Add(uid);
        }

        foreach (var uid in _due)
        {
            var construction = Construction.GetByUID(uid);
            if (construction != null) construction.Kill();
        }
    }

    private static void EndBonuses(PlayerCharacterData player, float hours)
    {
        foreach (var (type, bonus) in player.timed_bonus_effects)
        {
            bonus.time -= hours;
            if (bonus.time <= 0f) player.RemoveTimedBonus(type);
        }
    }

    private void Regrow(PlayerData game)
    {
        var now = GameClock.Hours;
        _due.Clear();
        foreach (var (uid, regrowth) in game.world_regrowth)
        {
            // A start that is negative or ahead of the clock becomes now, so after the clock was
            // set back the wait begins anew.
            if (regrowth.since < 0 || regrowth.since > now) regrowth.since = now;
            if (Regrowth.IsDue(regrowth, now)) _due.Add(uid);
        }

        foreach (var uid in _due)
        {
            var regrowth = game.GetWorldRegrowth(uid)!;
            if (Regrowth.IsPlaceTaken(regrowth))
            {
                // The entry stays, with a new wait of 0.02 hours (72 seconds) from now; only a
                // regrowth that was spawned is removed.
                regrowth.since = now;
                regrowth.time = RegrowthPauseHours;
                continue;
            }

            Regrowth.SpawnRegrowth(regrowth);
            game.RemoveWorldRegrowth(uid);
        }
    }

    /// <summary>
    /// With a day from 8 to 22, 22.5 is over and 1 is not. With a day from 6 to 2, 2.5 is over, but
    /// 23 and 6 are not. When start and end lie within half an hour of each other, no time counts
    /// as over.
    /// </summary>
    private static bool IsDayOver(float time)
    {
        var (start, end) = (GameData.Get().start_day_time, GameData.Get().end_day_time);
        if (end > start + 0.5f) return time > end;

        // The day goes on past midnight.
        return start > end + 0.5f && time > end && time < start;
    }

    // The device's clock stays past the end of the day after the reload, so each date ends one day only.
    private void EndDay(PlayerData game)
    {
        var date = DateOnly.FromDateTime(game.currentTime).DayNumber;
        if (scene_transition || game.GetCustomInt(DayEndedKey) == date) return;

        // Noted before the transition starts, so that later frames of this date return above.
        game.SetCustomInt(DayEndedKey, date);
        TransitionToNextDay();
    }
}
