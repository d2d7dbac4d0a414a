/*
 * Builds one row of a ranking list and fills it with a player's result. AddTo creates the row with
 * two badges, a name and a value. SetDataWithPoints and SetDataWithVictories differ just in their
 * text and hand over to Show, which writes the labels and picks the badge. Show sets both badges
 * on every call, so a row can be filled again with another rank.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>One row of the leaderboard. The first three places have a golden badge.</summary>
public class ItemBattleRoyaleRanking : Script
{
    public Label textPlayerName = null!;
    public Label textWonPoint = null!;
    public Panel imageGoldenBadge = null!;
    public Label textGoldenBadgeRanking = null!;
    public Panel imageSilverBadge = null!;
    public Label textSilverBadgeRanking = null!;

    public static ItemBattleRoyaleRanking AddTo(Widget list, bool isOwn = false)
    {
        // The player's own row is taller, 68 instead of 58, besides the flag that the list gets.
        var row = list.AddListRow(isOwn, height: isOwn ? 68 : 58);
        row.Gap = 16;
        row.Padding = new Sides(14, 0, 24, 0);
        return row.Object.Add<ItemBattleRoyaleRanking>(item =>
        {
            (item.imageGoldenBadge, item.textGoldenBadgeRanking) = AddBadge(row, Palette.Sun);
            (item.imageSilverBadge, item.textSilverBadgeRanking) = AddBadge(row, Palette.Oat);
            // A new row starts with the silver badge and its dash, as if without a rank, until
            // Show decides.
            item.imageGoldenBadge.Object.SetActive(false);
            item.textPlayerName = row.AddLabel("", TextStyle.Label).Growing();
            item.textWonPoint = row.AddLabel("", TextStyle.Body.WithWeight(Weight.Bold));
        });
    }

    public void SetDataWithPoints(string? playerName, int wonPoint, int ranking) => Show(playerName, wonPoint, "{0:n0} Points", ranking);

    public void SetDataWithVictories(string? playerName, int numberOfVictories, int ranking) =>
        Show(playerName, numberOfVictories, "{0:n0} Victories", ranking);

    // Whoever has not played yet has no rank.
    private void Show(string? playerName, int value, string text, int ranking)
    {
        textPlayerName.Text = playerName ?? "";
        // The text with its placeholder is the key for the translation, so a translation has to
        // keep {0}. The number goes in afterwards.
        textWonPoint.Text = string.Format(Languages.Translate(text), value);

        // Rank 3 is golden and 4 silver. Rank 0 falls out of the range too and gets the silver
        // badge with a dash.
        var isGolden = ranking is >= 1 and <= 3;
        imageGoldenBadge.Object.SetActive(isGolden);
        imageSilverBadge.Object.SetActive(!isGolden);
        (isGolden ? textGoldenBadgeRanking : textSilverBadgeRanking).Text = ranking > 0 ? $"{ranking}" : "–";
    }

    private static (Panel Badge, Label Rank) AddBadge(Widget row, Color color)
    {
        var badge = row.AddRow().Named("Rank").Tall(38);
        badge.Look = new Look(color, default, 0);
        // Half of the height of 38, which makes the ends round.
        badge.Corner = 19;
        badge.Padding = new Sides(14, 0);
        return (badge, badge.AddLabel("–", TextStyle.SmallButton));
    }
}
