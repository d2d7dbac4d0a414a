/*
 * Tests that the leaderboard's tabs show only their own replies, and only those to the current
 * opening. One reply is held back until the panel has been closed and opened again, while the
 * others are answered at once. Rows turns what the list shows into plain strings, so that order,
 * number format and missing values are checked together.
 */
using KorvelEngine;
using Quorrin.Engine.Interface;

namespace Quorrin.Game.Tests.Hub;

public sealed class LeaderboardTests
{
    private const string Fifty = "?topPlayerCount=50";

    [Fact]
    public void Each_reply_fills_its_own_tab_and_one_to_an_earlier_opening_fills_none()
    {
        using var game = new SignedIn().EnterHub();
        var late = new TaskCompletionSource();
        game.Server.Answer("/minigame_leaderboard" + Fifty, 200, """[{"playerName":"stale","wonPoint":9}]""", late.Task);
        game.Server.Answer("/battleroyale_leaderboard_victories" + Fifty, 200, "[]");
        game.Server.Answer("/battleroyale_current_user_ranking_victories", 200, "{}");
        game.Server.Answer("/minigame_current_user_ranking", 200, "{}");
        game.Server.Answer("/battleroyale_leaderboard" + Fifty, 200, """[{"playerName":"cleo","wonPoint":1234567},{"playerName":"dan"}]""");
        game.Server.Answer("/battleroyale_current_user_ranking", 200, """{"rank":61,"wonPoint":3}""");
        game.Click("Leaderboard tile");
        // The held reply must be tied to a request before the panel closes and the answer for this
        // path is replaced below. Otherwise no stale reply would ever arrive.
        game.World.PlayUntil(() => game.Server.Asked.Any(path => path.Contains("minigame_leaderboard")), "the first request");
        game.Press(Key.Escape);

        game.Server.Answer("/minigame_leaderboard" + Fifty, 200, """[{"playerName":"ben","wonPoint":40}]""");
        game.Click("Leaderboard tile");
        // Releases the reply to the first opening while the second is showing. Its row "stale"
        // must turn up in no tab.
        late.SetResult();
        game.WaitFor("dan");
        game.WaitFor("61");
        // Ranks follow the order of the reply, thousands are grouped, and "dan", who comes without
        // points, counts as 0.
        Assert.Equal(["1 cleo 1,234,567 Points", "2 dan 0 Points"], Rows());

        Find.First<BattleRoyaleLeaderboardPanel>()!.OnButtonTopRichestClick();
        game.WaitFor("ben");
        Assert.Equal(["1 ben 40 Points"], Rows());
        Find.First<BattleRoyaleLeaderboardPanel>()!.OnButtonTopVictoriesClick();
        // Checked without waiting: the rows of the tab before must go at once, not linger until
        // something replaces them.
        Assert.Empty(Rows());
    }

    [Fact]
    public void What_it_says_of_an_empty_list_is_in_the_players_language()
    {
        GameContent.OpenLanguages();
        Languages.Selected = Languages.All[1];
        using var game = new SignedIn().EnterHub();
        game.Server.Answer("/battleroyale_leaderboard" + Fifty, 200, "[]");
        game.Click("Leaderboard tile");
        game.WaitFor("Chưa có ai. Hãy là người đầu tiên!");
    }

    /// <summary>
    /// Joins the labels of each row in the order in which they are found, for example "1 ben 40
    /// Points".
    /// </summary>
    private static IEnumerable<string> Rows() => Find.First<EnhancedScrollRect>()!.Object.GetAllBelow<ItemBattleRoyaleRanking>()
        .Select(row => string.Join(' ', row.Object.GetAllBelow<Label>().Select(label => label.Text)));
}
