namespace KorvelEngine.Editor;

/// <summary>Places tables, which are saved together with what stands on them.</summary>
public class TablePlacer : ObjectPlacer
{
    public override void OnSaveEvent() =>
        Record.tableData = Describe<TableData>(
            (record, table) => record.desktopItems = TableData.RowsOf(table.Get<TableHandler>()!));

    public override void OnLoadEvent() => Restore(Record.tableData);
}
