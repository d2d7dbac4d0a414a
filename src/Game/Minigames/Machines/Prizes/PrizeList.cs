/*
 * Builds a two-column grid of cells from a machine's prize table and hands the grid back to the
 * caller. AddTo makes a cell for each prize that has a picture, AddPictures fills in its pile of
 * pictures and Describe words the prize. Nothing is kept between calls.
 */
using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Shows a machine's prize table, two prizes in a row.</summary>
internal static class PrizeList
{
    private static readonly Look s_cell = new(Palette.Oat, default, 0);

    /// <param name="showsChances">Each prize also says how often it comes.</param>
    public static Grid AddTo(Widget parent, MachineTable table, float cellWidth = 231, bool showsChances = false)
    {
        var grid = parent.AddGrid(2, 0, 14, 10);
        grid.CellSize = new Vector2(cellWidth, table.prizes.Count > 6 ? 80 : 84);

        // Prizes without a picture get no cell but count here, so a chance is the share of the
        // whole table: 5 tickets of 40 show as 12.5 %.
        var tickets = table.prizes.Sum(prize => prize.tickets);
        foreach (var prize in table.prizes.Where(prize => prize.picture != ""))
        {
            var cell = grid.AddRow(12);
            cell.Look = s_cell;
            cell.Corner = 20;
            cell.Padding = new Sides(14, 0, 8, 0);
            AddPictures(cell, prize);

            var texts = cell.AddColumn().Growing();
            texts.AddLabel(Describe(prize.type, prize.amount), TextStyle.SmallStrong).MaxLines = 2;
            if (showsChances)
                texts.AddNote(string.Format(Languages.Translate("Chance: {0:0.#} %"), prize.tickets * 100f / tickets), TextStyle.Note);
        }

        return grid;
    }

    public static string Describe(string? type, int amount) => string.Format(Languages.Translate(type switch
    {
        MachinePrize.Point => "{0} points",
        MachinePrize.Gold => "{0} gold",
        MachinePrize.Item => "A surprise item",
        _ => "No luck",
    }), amount);

    // Three alike lie on each other like cards.
    private static void AddPictures(Row cell, MachinePrize prize)
    {
        var count = prize.slots?.Length ?? 1;
        var side = count > 1 ? 42 : 52;
        // Each picture after the first sticks out by 21, half of 42. Three alike take 42 + 2 * 21
        // = 84, and a prize with null slots gets one picture of 52.
        var pile = cell.AddWidget<Widget>("Pictures").Sized(side + (count - 1) * 21, side);
        for (var i = 0; i < count; i++)
            pile.AddPicture(prize.picture, side, side).At(i * 21, 0);
    }
}
