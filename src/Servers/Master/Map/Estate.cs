namespace Quorrin.Servers.Master;

/// <summary>
/// The cells of the account behind one request. A free cell belongs to whoever first changes it or builds on it, up to a limit for each
/// account. Each cell is looked up once, however often the request names it.
/// </summary>
internal sealed class Estate(RequestContext context)
{
    private readonly Dictionary<(int Row, int Column), string?> _owners = [];
    private long _owned = context.Number("SELECT count(*) FROM map_cells WHERE account_id = ?1");

    private int Most => context.Server.Settings.MostCells;

    /// <summary>How much the player has, and may have.</summary>
    public static ClientResponseEstate Show(RequestContext context)
    {
        var estate = new Estate(context);
        return new() { usedCells = (int)estate._owned, mostCells = estate.Most };
    }

    public bool Holds((int Row, int Column) cell) => OwnerOf(cell) == context.AccountId;

    /// <summary>Why the cell can never be the player's; null when it is, or is free.</summary>
    public RefusalReason? FindObstacle((int Row, int Column) cell)
    {
        if (!context.Server.Island.FreeCells.Contains(cell)) return new RefusalReason("This part of the island cannot be changed.");

        var isForeign = OwnerOf(cell) is { } owner && owner != context.AccountId;
        return isForeign ? new RefusalReason("This ground belongs to another player.") : null;
    }

    /// <summary>Makes all of these cells the account's own, or none of them. Returns why not, or null when it is done.</summary>
    public RefusalReason? Claim(IEnumerable<(int Row, int Column)> cells)
    {
        List<(int Row, int Column)> wanted = [];
        foreach (var cell in cells)
        {
            if (FindObstacle(cell) is { } obstacle) return obstacle;
            if (!Holds(cell)) wanted.Add(cell);
        }
        return Exchange(wanted, []);
    }

    /// <summary>Takes free cells and gives own ones back, all or nothing. Whoever has too much may still exchange.</summary>
    public RefusalReason? Exchange(List<(int Row, int Column)> taken, List<(int Row, int Column)> returned)
    {
        var growth = taken.Count - returned.Count;
        if (growth > 0 && _owned + growth > Most)
        {
            return new RefusalReason(
                $"You can have {Most} cells of the island. Take back strokes or remove things to free some.", IsWantOfRoom: true);
        }

        foreach (var cell in taken) SetOwner(cell, context.AccountId);
        foreach (var cell in returned) SetOwner(cell, null);
        _owned += growth;
        return null;
    }

    private void SetOwner((int Row, int Column) cell, string? owner)
    {
        context.Data.Run(
            "UPDATE map_cells SET account_id = ?3, idle_since = NULL WHERE map_row = ?1 AND map_column = ?2", cell.Row, cell.Column, owner);
        _owners[cell] = owner;
    }

    private string? OwnerOf((int Row, int Column) cell) => _owners.TryGetValue(cell, out var owner)
        ? owner
        : _owners[cell] = context.Data.Text(
            "SELECT account_id FROM map_cells WHERE map_row = ?1 AND map_column = ?2", cell.Row, cell.Column);
}

/// <summary>Why something cannot be built, in words for the player.</summary>
/// <param name="IsWantOfRoom">It can, as soon as the player has freed some room.</param>
internal sealed record RefusalReason(string Text, bool IsWantOfRoom = false);

/// <summary>What a request with a list has refused.</summary>
internal sealed class RefusedParts
{
    /// <summary>Null when nothing was refused.</summary>
    public string? Reason { get; private set; }

    public int Count { get; private set; }

    /// <inheritdoc cref="ClientResponseCreate.withoutRoom"/>
    public List<string>? WithoutRoom { get; private set; }

    public void Add(RefusalReason obstacle, string uid)
    {
        Count++;

        // The player can do something about want of room, so that is told first.
        if (obstacle.IsWantOfRoom || WithoutRoom == null) Reason = obstacle.Text;
        if (obstacle.IsWantOfRoom) (WithoutRoom ??= []).Add(uid);
    }
}
