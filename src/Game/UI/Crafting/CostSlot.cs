/*
 * Draws one cost of a recipe as a row with picture, title, amounts and a mark. AddRow builds the
 * widgets once and leaves them empty; ShowCost fills or hides them at each refresh of the panel.
 * Cost holds the numbers and decides whether they are enough, so the row's colours and the panel's
 * missing text follow the same test.
 */
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>One row of what a recipe takes, red while the player lacks it.</summary>
public class CostSlot : ItemSlot
{
    private static readonly Look s_missing = new(Palette.BadTint, default, 0, Color.Parse("#EFA59B"), 4);

    private Row _row = null!;
    private Label _owned = null!;
    private Label _needed = null!;
    private Symbol _mark = null!;

    public static CostSlot AddRow(Widget list)
    {
        var row = list.AddRow(6).Named("Cost").Tall(84);
        row.Corner = 22;
        row.Padding = new Sides(4, 0, 18, 0);
        var slot = AddBare<CostSlot>(row, 76, "Picture");
        slot._row = row;
        slot.title = row.AddLabel("", TextStyle.Label).Growing();
        slot.title.MaxLines = 2;
        slot._owned = row.AddLabel("", TextStyle.Label.WithWeight(Weight.Bold));
        slot._needed = row.AddNote("", TextStyle.Label);
        slot._mark = row.AddSymbol(Icons.Check, 28).After(14);
        return slot;
    }

    /// <summary>Null hides the row.</summary>
    public void ShowCost(Cost? cost)
    {
        // The whole row is switched, not just the picture, so that the labels and the mark go with
        // it.
        _row.Object.SetActive(cost != null);
        if (cost == null) return;

        SetSlotCustom(cost.Picture, cost.Title, 1, false);
        ShowTitle();
        _row.Look = cost.IsMet ? Look.Card : s_missing;
        _owned.Text = cost.IsPlace ? Languages.Translate(cost.IsMet ? "near" : "far") : $"{cost.Owned}";
        _needed.Text = cost.IsPlace ? "" : $"/ {cost.Needed}";
        _mark.Icon = cost.IsMet ? Icons.Check : Icons.Close;
        _owned.Color = cost.IsMet ? Palette.Good : Palette.Bad;
        _mark.Color = _owned.Color;
    }
}

/// <summary>An ingredient, something that has to be there, or the place to stand at.</summary>
public sealed record Cost(Sprite? Picture, string Title, int Owned, int Needed, bool IsPlace = false)
{
    /// <summary>
    /// A place fits the same test, with 0 or 1 owned and 1 needed.
    /// </summary>
    public bool IsMet => Owned >= Needed;

    /// <summary>
    /// With 2 of 5 carrots, {0} is 5 - 2 = 3. The text for a place leaves {0} out. It makes sense
    /// only while the cost is not met.
    /// </summary>
    public string MissingText => string.Format(
        Languages.Translate(IsPlace ? "You need to stand at a {1}" : "You need {0} more {1}"),
        Needed - Owned, Languages.Translate(Title).ToLowerInvariant());
}
