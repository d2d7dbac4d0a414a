/*
 * Runs the diamond hunt of a season: diamond_hunts holds who has begun and finished,
 * found_diamonds what each player has found, and reached_diamonds where a region server has seen
 * them. A player calls Begin and then AddDiamond for each find; the find that completes the set
 * leads to Finish, which pays the points. NoteReached supplies the proof on which AddDiamond may
 * insist. The hidden diamonds are counted on the map at each call, so the goal can move during a
 * season.
 */
namespace Quorrin.Servers.Master;

/// <summary>The quest for the diamonds that are hidden on the island. Each counts once; whoever has them all gets the prize.</summary>
internal static class DiamondHunt
{
    // Only the island's own diamonds count, not those that players put up.
    private const string HiddenDiamonds = "map_objects WHERE asset_id = 'Diamond' AND account_id IS NULL AND is_existing";

    public static ClientMinigameDiamondHunterResponseEventData ShowEvent(RequestContext context) => new()
    {
        eventStartDate = context.Season.Start,
        eventEndDate = context.Season.End,
        eventDuration = Season.Days,
        totalDiamondCount = CountHidden(context),
    };

    public static ClientMinigameDiamondHunterResponseUserData Show(RequestContext context)
    {
        var hunt = ReadHunt(context);
        return new()
        {
            inProgress = hunt.inProgress,
            finished = hunt.finished,
            diamondCount = hunt.diamondCount,
            diamondIds = hunt.diamondIds,
            prizeType = MachinePrize.Point,
            amount = context.Server.Rewards.Arcade.diamond_hunt_points,
        };
    }

    public static ClientResponseUpdate Begin(RequestContext context)
    {
        // A second call in the same season finds the row and reports 0 of 1, so a finished hunt is
        // not opened again.
        var begun = context.Run(
            "INSERT OR IGNORE INTO diamond_hunts (account_id, season, finished) VALUES (?1, ?2, 0)", context.Season.Number);
        return Updated.Count(begun, matched: 1);
    }

    public static ClientMinigameDiamondHunterResponseUserData AddDiamond(
        RequestContext context, ClientMinigameDiamondHunterRequestUpdateProgress request)
    {
        // context.Data does not put the account in ?1, as the calls on context itself do, so the
        // diamond takes that place.
        if (context.Data.Number($"SELECT count(*) FROM {HiddenDiamonds} AND id = ?1", request.diamondId) == 0)
            throw new Refusal("This diamond is not part of the hunt.");
        // Only a hunt that was never begun is refused. A finished one passes, and its further
        // finds are stored without a second payment.
        if (ReadHunt(context) is { inProgress: false, finished: false })
            throw new Refusal("Ask at the event stand first, then the hunt begins.");

        var season = context.Season.Number;
        var hasWalkedThere = context.Number(
            "SELECT count(*) FROM reached_diamonds WHERE account_id = ?1 AND season = ?2 AND diamond_id = ?3",
            season, request.diamondId) > 0;
        // While HaveReported is false, a find counts without a row in reached_diamonds. Once it is
        // true, NoteReached must have stored this diamond for this player and season first.
        if (context.Server.Regions.HaveReported && !hasWalkedThere)
            throw Refusal.NotYours("Nobody has seen you at this diamond. Please wait a moment and try again.");

        context.Run("INSERT OR IGNORE INTO found_diamonds (account_id, season, diamond_id) VALUES (?1, ?2, ?3)", season, request.diamondId);
        // At least as many, not exactly as many, because found rows stay when a diamond leaves the
        // map: with 10 found and 9 still hidden, the hunt is complete.
        if (ReadHunt(context).diamondCount >= CountHidden(context)) Finish(context);
        return Show(context);
    }

    public static List<DiamondPlace> FindPlaces(DatabaseConnection data)
    {
        // The map stores whole numbers. A float constant keeps the fractions of a metre, which a
        // division of integers would cut off.
        const float Metre = PlacedObject.QuartersInMetre;
        return data.All(
            $"SELECT id, x, y, z FROM {HiddenDiamonds}",
            row => new DiamondPlace(row.GetString(0), row.GetInt32(1) / Metre, row.GetInt32(2) / Metre, row.GetInt32(3) / Metre));
    }

    /// <summary>A region server has seen the player walk there.</summary>
    public static ClientResponseUpdate NoteReached(MasterServer server, DatabaseConnection data, ReachedDiamonds reached)
    {
        var season = server.SeasonAt(server.Now).Number;
        // Diamonds noted before add 0 to the sum, so a report of 5 of which 2 are known gives 3
        // added and 5 matched. A region server may thus send the same ones again.
        var added = reached.diamondIds.Sum(diamond => data.Run(
            "INSERT OR IGNORE INTO reached_diamonds (account_id, season, diamond_id) VALUES (?1, ?2, ?3)",
            reached.accountId, season, diamond));
        return Updated.Count(added, reached.diamondIds.Count);
    }

    private static MongoMinigameDiamondHunterUserData ReadHunt(RequestContext context)
    {
        var season = context.Season.Number;
        var found = context.All(
            "SELECT diamond_id FROM found_diamonds WHERE account_id = ?1 AND season = ?2", row => row.GetString(0), season);
        // The row yields true as its first value, so begun is false only when there is no row for
        // this season.
        var (begun, finished) = context.First(
            "SELECT finished FROM diamond_hunts WHERE account_id = ?1 AND season = ?2", row => (true, row.GetBoolean(0)), season);
        return new()
        {
            userId = context.AccountId,
            inProgress = begun && !finished,
            finished = finished,
            diamondCount = found.Count,
            diamondIds = found,
        };
    }

    private static int CountHidden(RequestContext context) => (int)context.Data.Number($"SELECT count(*) FROM {HiddenDiamonds}");

    private static void Finish(RequestContext context)
    {
        // NOT finished lets only one call change the row, so the points are paid once a season.
        var finished = context.Run(
            "UPDATE diamond_hunts SET finished = 1 WHERE account_id = ?1 AND season = ?2 AND NOT finished", context.Season.Number);
        if (finished == 1) WonPoints.Add(context, context.Server.Rewards.Arcade.diamond_hunt_points);
    }
}

/// <summary>Where a hidden diamond lies, in metres.</summary>
internal sealed record DiamondPlace(string id, float x, float y, float z);

internal sealed record ReachedDiamonds(string accountId, List<string> diamondIds);
