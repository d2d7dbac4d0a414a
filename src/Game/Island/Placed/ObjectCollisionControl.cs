/*
 * Ties small things on a table to that table, whose ownership and saved record stand in for their
 * own.
 */
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>On props, vehicles, decals, tables and furniture.</summary>
public class ObjectCollisionControl : MapObjectControl
{
    public override bool IsOwn => FindTable().IsAlive(out var table) ? table.Table.IsOwn : base.IsOwn;

    public override bool IsRemovedWith(State tool) => base.IsRemovedWith(tool) && tool != State.WallDecoration;

    public override void SetUp(MakeGrid grid, SavedObject saved)
    {
        base.SetUp(grid, saved);
        if (Get<TableHandler>().IsAlive(out var table)) table.Lay(grid, saved.Items);
    }

    public override void Remove()
    {
        if (!FindTable().IsAlive(out var table))
        {
            base.Remove();
            return;
        }

        // The slot is freed first, so that the list made next holds -1 there.
        table.Take(this);
        if (!table.Table.IsLoose) Grid.Changes.RecordTable(table.Table, table.ListUpdate());
    }

    /// <summary>
    /// Null for a table itself, which therefore goes through the base removal.
    /// </summary>
    private TableHandler? FindTable() => State == State.DesktopItem ? GetAbove<TableHandler>() : null;
}
