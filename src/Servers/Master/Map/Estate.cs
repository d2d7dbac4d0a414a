namespace Quorrin.Servers.Master;

/// <summary>
/// The cells of the account behind one request. A free cell belongs to whoever first changes it or builds on it, up to a limit for each
/// account. Each cell is looked up once, however often the request names it.
/// </summary>
internal sealed class Estate(RequestContext context)
{
    private readonly Dictionary<(int Row, int Column), string?> _owners = [];
    private long? _owned;
    private bool _isFull;

    /// <summary>Why <see cref="TryClaim"/> said no, in words for the player; null while it did not.</summary>
    public string? Reason { get; private set; }

    /// <summary>Whether a cell that was claimed is the account's.</summary>
    public bool Holds((int Row, int Column) cell) => _owners.GetValueOrDefault(cell) == context.AccountId;

    /// <summary>Makes all of these cells the account's own, or none of them.</summary>
    public bool TryClaim(IEnumerable<(int Row, int Column)> cells)
    {
        List<(int Row, int Column)> wanted = [];
        foreach (var cell in cells)
        {
            if (!context.Server.Island.FreeCells.Contains(cell)) return Refuse("This part of the island cannot be changed.");

            var owner = OwnerOf(cell);
            if (owner == null) wanted.Add(cell);
            else if (owner != context.AccountId) return Refuse("This ground belongs to another player.");
        }
        if (wanted.Count == 0) return true;

        var most = context.Server.Settings.MostCells;
        _owned ??= context.Number("SELECT count(*) FROM map_cells WHERE account_id = ?1");
        if (_owned + wanted.Count > most)
        {
            Reason = $"You can have {most} cells of the island. Take back strokes or remove things to free some.";
            _isFull = true;
            return false;
        }

        foreach (var cell in wanted)
        {
            context.Run(
                "UPDATE map_cells SET account_id = ?1, idle_since = NULL WHERE map_row = ?2 AND map_column = ?3", cell.Row, cell.Column);
            _owners[cell] = context.AccountId;
        }
        _owned += wanted.Count;
        return true;
    }

    private string? OwnerOf((int Row, int Column) cell) => _owners.TryGetValue(cell, out var owner)
        ? owner
        : _owners[cell] = context.Data.Text(
            "SELECT account_id FROM map_cells WHERE map_row = ?1 AND map_column = ?2", cell.Row, cell.Column);

    // A full estate matters most to the player.
    private bool Refuse(string why)
    {
        if (!_isFull) Reason = why;
        return false;
    }
}
