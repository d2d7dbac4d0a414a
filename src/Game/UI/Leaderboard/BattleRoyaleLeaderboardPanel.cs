using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The fifty best of three rankings, each with the player's own place at its foot.</summary>
public class BattleRoyaleLeaderboardPanel : Script
{
    private const int TopPlayerCount = 50;

    private Tabs _tabs = null!;
    private EnhancedScrollRect scrollRect = null!;
    private Page[] _pages = [];

    private Page Richest => _pages[0];
    private Page Victories => _pages[1];
    private Page Points => _pages[2];

    private static string? Username => Singleton.Get<SingletonMasterClient>().Username;

    public static BattleRoyaleLeaderboardPanel AddTo(Column window) => window.Object.Add<BattleRoyaleLeaderboardPanel>(panel =>
    {
        panel._tabs = window.AddWidget<Tabs>("Rankings");
        panel._tabs.AddTab("Richest", Icons.Coin).Growing();
        panel._tabs.AddTab("Victories", Icons.Trophy).Growing();
        panel._tabs.AddTab("Points", Icons.Star).Growing();
        panel._tabs.Changed.Add(panel.Open);
        panel.scrollRect = window.AddWidget<EnhancedScrollRect>("Best").Growing().After(16);
        var foot = window.AddColumn().After(16);
        panel._pages = [new Page(panel.scrollRect, foot), new Page(panel.scrollRect, foot), new Page(panel.scrollRect, foot)];
        panel.OnButtonTopPointsClick();
    });

    /// <summary>Replies to an earlier opening are dropped.</summary>
    public void Show()
    {
        Hide();
        Focus.Set(_tabs.Object.GetChild(_tabs.Value).Get<Tab>());
        StartRoutine(UpdateUI);
    }

    public void Hide()
    {
        StopRoutines();
        foreach (var page in _pages) page.Clear();
    }

    public void OnButtonTopRichestClick() => _tabs.Value = 0;
    public void OnButtonTopVictoriesClick() => _tabs.Value = 1;
    public void OnButtonTopPointsClick() => _tabs.Value = 2;

    private void Open(int tab)
    {
        foreach (var page in _pages) page.SetShown(page == _pages[tab]);
        scrollRect.Content = _pages[tab].List;
        scrollRect.Offset = 0;
    }

    private async Task UpdateUI()
    {
        if ((await SingletonMasterClient.SlotMachineGetLeaderboard(TopPlayerCount)).Result is { } richest)
        {
            Richest.Fill(richest, static (row, best, rank) => row.SetDataWithPoints(best.playerName, best.wonPoint, rank));
            AskOwn(
                SingletonMasterClient.GetSlotMachineUserRanking(), own => Richest.Own.SetDataWithPoints(Username, own.wonPoint, own.rank));
        }

        if ((await SingletonMasterClient.BattleRoyaleGetLeaderboardVictories(TopPlayerCount)).Result is { } victors)
        {
            Victories.Fill(victors, static (row, best, rank) => row.SetDataWithVictories(best.playerName, best.numberOfVictories, rank));
            AskOwn(SingletonMasterClient.GetBattleRoyaleUserRankingVictories(),
                own => Victories.Own.SetDataWithVictories(Username, own.numberOfVictories, own.rank));
        }

        if ((await SingletonMasterClient.BattleRoyaleGetLeaderboardWonPoints(TopPlayerCount)).Result is { } scorers)
        {
            Points.Fill(scorers, static (row, best, rank) => row.SetDataWithPoints(best.playerName, best.wonPoint, rank));
            AskOwn(SingletonMasterClient.GetBattleRoyaleUserRankingWonPoints(),
                own => Points.Own.SetDataWithPoints(Username, own.wonPoint, own.rank));
        }
    }

    private void AskOwn<T>(Task<ResultWrapper<T>> request, Action<T> show) where T : class => StartRoutine(async () =>
    {
        if ((await request).Result is { } own) show(own);
    });

    private sealed class Page
    {
        private readonly List<ItemBattleRoyaleRanking> _rows = new(TopPlayerCount);
        private readonly Label _empty;

        public Column List { get; }
        public ItemBattleRoyaleRanking Own { get; }

        public Page(Widget view, Widget foot)
        {
            List = view.AddColumn(6);
            _empty = List.AddNote("Nobody is listed yet. Be the first!", TextStyle.Body).Tall(200);
            _empty.TextAlign = TextAlign.Center;
            Own = ItemBattleRoyaleRanking.AddTo(foot, isOwn: true);
        }

        public void SetShown(bool shown)
        {
            List.Object.SetActive(shown);
            Own.Object.SetActive(shown);
        }

        public void Fill<T>(List<T> best, Action<ItemBattleRoyaleRanking, T, int> show)
        {
            _empty.Object.SetActive(best.Count == 0);
            foreach (var entry in best.Take(TopPlayerCount))
            {
                _rows.Add(ItemBattleRoyaleRanking.AddTo(List));
                show(_rows[^1], entry, _rows.Count);
            }
        }

        public void Clear()
        {
            _empty.Object.SetActive(false);
            foreach (var row in _rows) row.Object.Destroy();
            _rows.Clear();
        }
    }
}
