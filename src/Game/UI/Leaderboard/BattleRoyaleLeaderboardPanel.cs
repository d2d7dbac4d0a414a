/*
 * Loads three rankings from the master client and shows one at a time under its tab. AddTo builds
 * the tabs, then the pages, and opens the battle points. Show clears old rows, focuses the open
 * tab and starts three requests side by side; each fills its own Page and, if the list arrived,
 * asks for the player's own place. A Page joins the tab, list, own row and row store of one
 * ranking. Its index in _pages must match the tab's value, the text in s_about and the index used
 * by the filling method.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The fifty best of three rankings, each with the player's own place at its foot.</summary>
public class BattleRoyaleLeaderboardPanel : Script
{
    public Tab buttonTopRichest = null!;
    public Tab buttonTopVictories = null!;
    public Tab buttonTopPoints = null!;
    public Column containerTopRichest = null!;
    public Column containerTopVictories = null!;
    public Column containerTopPoints = null!;
    public ItemBattleRoyaleRanking itemPlayerRankingTopRichest = null!;
    public ItemBattleRoyaleRanking itemPlayerRankingTopVictories = null!;
    public ItemBattleRoyaleRanking itemPlayerRankingTopPoints = null!;

    /// <summary>
    /// Used both as the number asked for and as the limit on the rows shown.
    /// </summary>
    private const int TopPlayerCount = 50;

    private static readonly string[] s_about =
        ["Who has won most in the arcade", "Who was the last one standing most often", "Who has won most points in battle"];

    private readonly List<ItemBattleRoyaleRanking> _instantiatedItemsTopRichest = new(TopPlayerCount);
    private readonly List<ItemBattleRoyaleRanking> _instantiatedItemsTopVictories = new(TopPlayerCount);
    private readonly List<ItemBattleRoyaleRanking> _instantiatedItemsTopPoints = new(TopPlayerCount);
    private EnhancedScrollRect _scrollRect = null!;
    private Tabs _tabs = null!;
    private Label _about = null!;
    /// <summary>
    /// Empty until AddPages has run, so clearing before then does nothing.
    /// </summary>
    private Page[] _pages = [];

    private static string? Username => Singleton.Get<SingletonMasterClient>().Username;

    public static BattleRoyaleLeaderboardPanel AddTo(Column window) => window.Object.Add<BattleRoyaleLeaderboardPanel>(panel =>
    {
        panel.AddTabs(window);
        panel.AddPages(window);
        // Comes last, because choosing a tab leads to Open, which needs the pages.
        panel.OnButtonTopPointsClick();
    });

    /// <summary>Replies to an earlier opening are dropped.</summary>
    public void Show()
    {
        // Without this, opening twice would add the new rows below the old ones and go on counting
        // their ranks.
        Hide();
        Focus.Set(_pages[_tabs.Value].Button);
        UpdateUI();
    }

    public void Hide()
    {
        // A request still under way would otherwise put its rows into the emptied list when its
        // reply came.
        StopRoutines();
        DestroyOldItem();
    }

    /// <summary>
    /// The three methods only set the tab's value; Open does the rest through Changed.
    /// </summary>
    public void OnButtonTopRichestClick() => _tabs.Value = 0;
    public void OnButtonTopVictoriesClick() => _tabs.Value = 1;
    public void OnButtonTopPointsClick() => _tabs.Value = 2;

    public void DestroyOldItem()
    {
        foreach (var page in _pages) page.Clear();
    }

    private void AddTabs(Column window)
    {
        _about = window.AddNote("", TextStyle.Body);
        _tabs = window.AddWidget<Tabs>("Rankings").After(12);
        buttonTopRichest = _tabs.AddTab("Richest", Icons.Coin).Growing();
        buttonTopVictories = _tabs.AddTab("Victories", Icons.Trophy).Growing();
        buttonTopPoints = _tabs.AddTab("Battle points", Icons.Star).Growing();
        _tabs.Changed.Add(Open);
    }

    private void AddPages(Column window)
    {
        _scrollRect = window.AddWidget<EnhancedScrollRect>("Best").Growing().After(16);
        // The three lists share one scrolling area, and Open makes the visible one its content.
        containerTopRichest = _scrollRect.AddColumn(6);
        containerTopVictories = _scrollRect.AddColumn(6);
        containerTopPoints = _scrollRect.AddColumn(6);

        var foot = window.AddColumn().After(16);
        // The own rows share the foot in the same way; SetShown leaves only that of the open page
        // active.
        itemPlayerRankingTopRichest = ItemBattleRoyaleRanking.AddTo(foot, isOwn: true);
        itemPlayerRankingTopVictories = ItemBattleRoyaleRanking.AddTo(foot, isOwn: true);
        itemPlayerRankingTopPoints = ItemBattleRoyaleRanking.AddTo(foot, isOwn: true);
        _pages =
        [
            new(buttonTopRichest, containerTopRichest, itemPlayerRankingTopRichest, _instantiatedItemsTopRichest),
            new(buttonTopVictories, containerTopVictories, itemPlayerRankingTopVictories, _instantiatedItemsTopVictories),
            new(buttonTopPoints, containerTopPoints, itemPlayerRankingTopPoints, _instantiatedItemsTopPoints),
        ];
    }

    private void Open(int tab)
    {
        _about.Follow(s_about[tab]);
        foreach (var page in _pages) page.SetShown(page == _pages[tab]);
        _scrollRect.Content = _pages[tab].Container;
        // The offset is shared too, so without this a list would open as far down as the last one
        // was scrolled.
        _scrollRect.Offset = 0;
    }

    // All at once: one after the other, the tab that is open first would fill last.
    private void UpdateUI()
    {
        StartRoutine(FillRichest);
        StartRoutine(FillVictories);
        StartRoutine(FillPoints);
    }

    private async Task FillRichest()
    {
        var richest = (await SingletonMasterClient.SlotMachineGetLeaderboard(TopPlayerCount)).Result;
        _pages[0].Fill(richest, static (row, best, rank) => row.SetDataWithPoints(best.playerName, best.wonPoint, rank));
        // A null list means that the request failed. Fill has already said so in the note, and the
        // own place is not asked for.
        if (richest == null) return;

        AskOwn(SingletonMasterClient.GetSlotMachineUserRanking(),
            own => itemPlayerRankingTopRichest.SetDataWithPoints(Username, own.wonPoint, own.rank));
    }

    private async Task FillVictories()
    {
        var victors = (await SingletonMasterClient.BattleRoyaleGetLeaderboardVictories(TopPlayerCount)).Result;
        // Runs while another tab may be open: the rows go into an inactive list and are there when
        // its tab is chosen.
        _pages[1].Fill(victors, static (row, best, rank) => row.SetDataWithVictories(best.playerName, best.numberOfVictories, rank));
        if (victors == null) return;

        AskOwn(SingletonMasterClient.GetBattleRoyaleUserRankingVictories(),
            own => itemPlayerRankingTopVictories.SetDataWithVictories(Username, own.numberOfVictories, own.rank));
    }

    private async Task FillPoints()
    {
        var scorers = (await SingletonMasterClient.BattleRoyaleGetLeaderboardWonPoints(TopPlayerCount)).Result;
        _pages[2].Fill(scorers, static (row, best, rank) => row.SetDataWithPoints(best.playerName, best.wonPoint, rank));
        if (scorers == null) return;

        AskOwn(SingletonMasterClient.GetBattleRoyaleUserRankingWonPoints(),
            own => itemPlayerRankingTopPoints.SetDataWithPoints(Username, own.wonPoint, own.rank));
    }

    /// <summary>
    /// The request is already under way when it is passed in. Waiting in a routine lets Hide drop
    /// the reply with the others. A null reply leaves the own row as it stands.
    /// </summary>
    private void AskOwn<T>(Task<ResultWrapper<T>> request, Action<T> show) where T : class => StartRoutine(async () =>
    {
        if ((await request).Result is { } own) show(own);
    });

    /// <summary>What the three tabs do alike.</summary>
    private sealed class Page(Tab button, Column container, ItemBattleRoyaleRanking own, List<ItemBattleRoyaleRanking> rows)
    {
        private const string Loading = "Loading...";
        private const string Nobody = "Nobody is listed yet. Be the first!";
        private const string Failed = "The list did not arrive. Please open it again later.";

        /// <summary>
        /// Made together with the page, so the note is in the list before any row.
        /// </summary>
        private readonly Label _note = AddNote(container);

        public Tab Button => button;
        public Column Container { get; } = container;

        public void SetShown(bool shown)
        {
            Container.Object.SetActive(shown);
            own.Object.SetActive(shown);
        }

        /// <param name="best">Null when the request failed.</param>
        public void Fill<T>(List<T>? best, Action<ItemBattleRoyaleRanking, T, int> show)
        {
            _note.Follow(best == null ? Failed : Nobody);
            // Three cases: null shows the failure, an empty list shows that nobody is listed, and
            // one entry or more hides the note, whatever its text.
            _note.Object.SetActive(best is not { Count: > 0 });
            if (best == null) return;

            foreach (var entry in best.Take(TopPlayerCount))
            {
                rows.Add(ItemBattleRoyaleRanking.AddTo(Container));
                // The rank is the row's place in the reply, counted after adding: the first entry
                // gets 1. Equal scores therefore still get different ranks, and the count is right
                // only if Clear ran before.
                show(rows[^1], entry, rows.Count);
            }
        }

        public void Clear()
        {
            // Clear runs just before new requests start, so the note already reads as loading
            // while they are under way.
            _note.Follow(Loading);
            _note.Object.SetActive(true);
            // The list only refers to the rows; their objects must be destroyed before the
            // references are dropped.
            foreach (var row in rows) row.Object.Destroy();
            rows.Clear();
        }

        private static Label AddNote(Column list)
        {
            var note = list.AddNote(Loading, TextStyle.Body).Tall(200);
            note.TextAlign = TextAlign.Center;
            return note;
        }
    }
}
