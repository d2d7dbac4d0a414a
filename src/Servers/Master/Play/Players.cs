namespace Quorrin.Servers.Master;

/// <summary>What region servers ask and report about the players who are with them.</summary>
internal static class Players
{
    /// <summary>Who sent a token. Says no when the token is not valid (any more).</summary>
    public static ClientResponseAccount Find(MasterServer server, DatabaseConnection data, PlayerQuestion question)
    {
        var (account, _) = Sessions.Find(data, question.token ?? "", server.Now) ?? throw Refusal.SignedOut();
        GameAccess.RefuseDuringMaintenance(server);
        GameAccess.RefuseUnconfirmed(server, data, account);
        server.Folk.NoteArrival();
        server.Arrivals.Note(account);
        return Accounts.Read(server, data, account);
    }

    public static PlayerRights FindRights(MasterServer server, DatabaseConnection data, RightsQuestion question) =>
        new(
            movesFolk: FolkProcess.FindAccount(data) is { } folk && folk == question.accountId, pets: server.Items.Pets,
            sharesIsland: server.Settings.Regions.Count > 1, session: Sessions.Find(data, question.token ?? "", server.Now)?.Session,
            diamonds: DiamondHunt.FindPlaces(data));

    /// <summary>Those in which nobody is signed in any more.</summary>
    public static List<string> FindEndedSessions(MasterServer server, DatabaseConnection data, SessionsQuestion question) =>
        [.. question.sessions.Where(session => !Sessions.IsOpen(data, session, server.Now))];

    /// <summary>Keeps where players stand, so that they find themselves there next time.</summary>
    public static ClientResponseUpdate Move(MasterServer server, DatabaseConnection data, PlayerPlaces places)
    {
        foreach (var place in places.places) server.CopyClaims.Renew(place.accountId);
        var known = places.places.Sum(place => data.Run(
            "UPDATE accounts SET x = ?2, y = ?3, z = ?4 WHERE id = ?1", place.accountId, place.x, place.y, place.z));
        return Updated.Count(known, known);
    }

    /// <summary>Wears or takes off an item for its owner, and returns the item as other players may see it.</summary>
    public static MongoInventoryItem UpdateItem(MasterServer server, DatabaseConnection data, PlayerItemUpdate update)
    {
        Inventory.Update(server, data, update.accountId, update.item);
        return Inventory.FindRecord(server, data, update.accountId, update.item.inventoryItemId!)!;
    }
}

internal sealed record PlayerQuestion(string? token);

internal sealed record AccountQuestion(string accountId);

internal sealed record RightsQuestion(string accountId, string? token);

internal sealed record SessionsQuestion(List<string> sessions);

/// <param name="movesFolk">The account is that of the process that moves the island's walkers.</param>
/// <param name="pets">The item that each equipment spawner makes.</param>
/// <param name="sharesIsland">There are other region servers, so that each copy has to be claimed.</param>
/// <param name="session">What the player's token belongs to. Games get a new token now and then, but the session stays.</param>
/// <param name="diamonds">Where the region server has to look out for the player.</param>
internal sealed record PlayerRights(
    bool movesFolk, IReadOnlyList<string> pets, bool sharesIsland, string? session = null, List<DiamondPlace>? diamonds = null);

internal sealed record PlayerPlaces(List<PlayerPlace> places);

internal sealed record PlayerPlace(string accountId, float x, float y, float z);

internal sealed record PlayerItemUpdate(string accountId, ClientRequestInventoryUpdateItem item);

internal sealed record MapChangesQuestion(long after);
