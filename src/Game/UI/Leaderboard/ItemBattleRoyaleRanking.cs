using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>One row of the leaderboard. The first three places have a golden badge.</summary>
public class ItemBattleRoyaleRanking : Script
{
    public Label textPlayerName = null!;
    public Label textWonPoint = null!;
    public Label textRanking = null!;
    public Panel imageBadge = null!;

    private static readonly Look s_golden = new(Palette.Sun, default, 0);
    private static readonly Look s_silver = new(Palette.Oat, default, 0);

    public static ItemBattleRoyaleRanking AddTo(Widget list, bool isOwn = false)
    {
        var row = list.AddListRow(isOwn, height: isOwn ? 68 : 58);
        row.Gap = 16;
        row.Padding = new Sides(14, 0, 24, 0);
        return row.Object.Add<ItemBattleRoyaleRanking>(item =>
        {
            item.imageBadge = row.AddRow().Named("Rank").Tall(38);
            item.imageBadge.Look = s_silver;
            item.imageBadge.Corner = 19;
            item.imageBadge.Padding = new Sides(14, 0);
            item.textRanking = item.imageBadge.AddLabel("–", TextStyle.SmallButton);
            item.textPlayerName = row.AddLabel("", TextStyle.Label).Growing();
            item.textWonPoint = row.AddLabel("", TextStyle.Body.WithWeight(Weight.Bold));
        });
    }

    public void SetDataWithPoints(string? playerName, int wonPoint, int ranking) => Show(playerName, wonPoint, "Points", ranking);

    public void SetDataWithVictories(string? playerName, int numberOfVictories, int ranking) =>
        Show(playerName, numberOfVictories, "Victories", ranking);

    // Whoever has not played yet has no rank.
    private void Show(string? playerName, int value, string unit, int ranking)
    {
        textPlayerName.Text = playerName ?? "";
        textWonPoint.Text = $"{value:n0} {Languages.Translate(unit)}";
        textRanking.Text = ranking > 0 ? $"{ranking}" : "–";
        imageBadge.Look = ranking is >= 1 and <= 3 ? s_golden : s_silver;
    }
}
