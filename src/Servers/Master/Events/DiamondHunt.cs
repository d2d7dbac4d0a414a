namespace Quorrin.Servers.Master;

/// <summary>The quest for the diamonds that are hidden on the island. Each counts once; whoever has them all gets the prize.</summary>
internal static class DiamondHunt
{
    // Only the island's own diamonds count, not those that players put up.
    private const string HiddenDiamonds = "map_objects WHERE asset_id = 'Diamond' AND account_id IS NULL AND is_existing";

    public static ClientMinigameDiamondHunterResponseEventData ShowEvent(Visit visit) => new()
    {
        eventStartDate = visit.Season.Start,
        eventEndDate = visit.Season.End,
        eventDuration = Season.Days,
        totalDiamondCount = CountHidden(visit),
    };

    public static ClientMinigameDiamondHunterResponseUserData Show(Visit visit)
    {
        var hunt = ReadHunt(visit);
        return new()
        {
            inProgress = hunt.inProgress,
            finished = hunt.finished,
            diamondCount = hunt.diamondCount,
            diamondIds = hunt.diamondIds,
            prizeType = MachinePrize.Point,
            amount = visit.Server.Rewards.Arcade.diamond_hunt_points,
        };
    }

    public static ClientResponseUpdate Begin(Visit visit)
    {
        var begun = visit.Run("INSERT OR IGNORE INTO diamond_hunts (account_id, season, finished) VALUES (?1, ?2, 0)", visit.Season.Number);
        return Updated.Count(begun, matched: 1);
    }

    public static ClientMinigameDiamondHunterResponseUserData AddDiamond(
        Visit visit, ClientMinigameDiamondHunterRequestUpdateProgress request)
    {
        if (visit.Data.Number($"SELECT count(*) FROM {HiddenDiamonds} AND id = ?1", request.diamondId) == 0)
            throw new Refusal("This diamond is not part of the hunt.");
        if (ReadHunt(visit) is { inProgress: false, finished: false })
            throw new Refusal("Ask at the event stand first, then the hunt begins.");

        var season = visit.Season.Number;
        visit.Run("INSERT OR IGNORE INTO found_diamonds (account_id, season, diamond_id) VALUES (?1, ?2, ?3)", season, request.diamondId);
        if (ReadHunt(visit).diamondCount >= CountHidden(visit)) Finish(visit);
        return Show(visit);
    }

    private static MongoMinigameDiamondHunterUserData ReadHunt(Visit visit)
    {
        var season = visit.Season.Number;
        var found = visit.All(
            "SELECT diamond_id FROM found_diamonds WHERE account_id = ?1 AND season = ?2", row => row.GetString(0), season);
        var (begun, finished) = visit.First(
            "SELECT finished FROM diamond_hunts WHERE account_id = ?1 AND season = ?2", row => (true, row.GetBoolean(0)), season);
        return new()
        {
            userId = visit.AccountId,
            inProgress = begun && !finished,
            finished = finished,
            diamondCount = found.Count,
            diamondIds = found,
        };
    }

    private static int CountHidden(Visit visit) => (int)visit.Data.Number($"SELECT count(*) FROM {HiddenDiamonds}");

    private static void Finish(Visit visit)
    {
        var finished = visit.Run(
            "UPDATE diamond_hunts SET finished = 1 WHERE account_id = ?1 AND season = ?2 AND NOT finished", visit.Season.Number);
        if (finished == 1) WonPoints.Add(visit, visit.Server.Rewards.Arcade.diamond_hunt_points);
    }
}
