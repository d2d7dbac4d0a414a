/*
 * Runs the hub: loads the account, opens the other screens and takes the player to the island.
 * OnCreate starts LoadAccount, which keeps the cover up while ShowAccount fills the texts, syncs
 * the backpack and at last sets _count. A _count that is not null is the sign that the account is
 * loaded, and the island button, the backpack and the counts all depend on it. EnterWorld then
 * connects to the region servers, waits for the arrival and leaves the scene.
 */
using System.Diagnostics;
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The hub that a player sees after signing in: who they are, what they own, and the doors to the rest of the game.</summary>
public partial class MenuCanvas : Script
{
    // The region servers need this time to identify the player.
    private const int ArrivalMilliseconds = 3000;

    /// <summary>
    /// Compose sets these and the widgets below.
    /// </summary>
    public UIPanel MenuPanel = null!;
    public LoadingCover LoadPanel = null!;
    public SettingsPanel SettingPanel = null!;
    public Backpack InventoryPanel = null!;
    public AccountTexts Account = null!;
    public BattleRoyaleLeaderboardCanvas CanvasBattleRoyaleLeaderboard = null!;

    public Button MetaverseButton = null!, BattleRoyaleButton = null!, WheelOfFortuneButton = null!;
    public Button MapEditorButton = null!, ItemMakerButton = null!;
    public Button DailyQuestButton = null!, InventoryButton = null!, LeaderboardButton = null!, EventsButton = null!;
    public Button SettingButton = null!, LogoutButton = null!;

    /// <summary>On the card of the check-in.</summary>
    public Label DailyQuestNote = null!;

    /// <summary>Why the last way to the island has failed.</summary>
    public Label Error = null!;

    /// <summary>Where the player last stood on the island.</summary>
    public Vector3 SpawnPosition;

    // The scene answers these two with screens of the arcade.
    public Signal CheckInWanted { get; } = new();
    public Signal EventsWanted { get; } = new();

    // Null until the account is known.
    private BackpackCount? _count;

    private static PlayerCharacter Player => PlayerCharacter.GetFirstLocal()!;

    protected override void OnCreate()
    {
        // EnterWorld starts a connection of its own, so none is kept in the hub.
        SingletonNetwork.Dispose();
        // The counts are put together from a translated pattern, so they have to be built again in
        // the new language.
        Languages.Changed.Add(this, ShowCounts);
        ShowError("");
        LoadAccount();
    }

    protected override void OnFrame()
    {
        // ShowAccount does not write the counts itself. They appear here, when TryRefresh first
        // gives true.
        if (_count != null && _count.TryRefresh()) ShowCounts();
        if (Input.IsPressed(Key.I) && MenuPanel.canvas_group!.Contains(Focus.Current)) OnInventoryButtonClick();
    }

    public void OnMetaverseButtonClick()
    {
        // After a failed load the button tries that again instead of travelling. While the cover
        // is shown a second press does nothing, so EnterWorld does not run twice.
        if (_count == null) LoadAccount();
        else if (!LoadPanel.IsShown) StartRoutine(EnterWorld);
    }

    public void OnBattleRoyaleButtonClick() => BattleChoice.Ask(BattleRoyaleButton, SceneNav.Leave);
    public void OnWheelOfFortuneButtonClick() => SceneNav.Leave(SceneNameConfig.MINIGAME_MENU);
    public void OnMapEditorButtonClick() => SceneNav.Leave(SceneNameConfig.MAP_EDITOR_SCENE);
    public void OnItemMakerButtonClick() => SceneNav.Leave(SceneNameConfig.ITEM_MAKER_MENU);

    public void OnDailyRewardButtonClick() => CheckInWanted.Raise();
    public void OnLeaderboardButtonClick() => CanvasBattleRoyaleLeaderboard.Show();
    public void OnEventsButtonClick() => EventsWanted.Raise();

    public void OnSettingButtonClick() => SettingPanel.Open();
    public void OnSettingBackClick() => SettingPanel.Close();
    public void OnLogoutButtonClick() => Leaving.SignOut();

    public void OnInventoryButtonClick()
    {
        if (_count == null || !MenuPanel.IsVisible()) return;

        MenuPanel.Hide();
        InventoryPanel.Open(Player);
    }

    public void OnInventoryBackClick()
    {
        InventoryPanel.Close();
        MenuPanel.Show();
        Focus.Set(InventoryButton);
    }

    private void LoadAccount() => StartRoutine(async () =>
    {
        LoadPanel.Show("Opening your backpack", 0, 0.9f, seconds: 1);
        var (account, error) = await SingletonMasterClient.Account();
        if (MasterServerError.IsRefusal(error))
        {
            // Returns with the cover still up, so the hub does not show before the scene changes.
            OnLogoutButtonClick();
            return;
        }

        // Without an account or an id _count stays null, and the hub opens with its island button
        // set to load again.
        if (account is { id.Length: > 0 }) await ShowAccount(account, account.id);

        // The hub would take the keys from the question, and lay the event banners under it.
        await Wait.Until(() => !QuitCanvas.IsOpen);
        LoadPanel.Hide();
        MenuPanel.Show(instant: true);
        Focus.Set(MetaverseButton);
        // Any failure but a refusal leaves the player in the hub, and answering the dialog starts
        // the load anew.
        if (error != null) Dialog.ShowError(MetaverseButton, MasterServerError.Explain(error), answered: LoadAccount);
        else SaveNotice.Show(MetaverseButton);
    });

    // The cover stays until the avatar is dressed.
    private async Task ShowAccount(ClientResponseAccount account, string id)
    {
        SpawnPosition = SpawnPoint.FromHome(account);
        SettingsPanel.SetVolume(PlayerData.OpenAccount(id).master_volume);
        Account.Show(account);
        InventoryPanel.Account.Show(account);
        // A failed sync comes back as a value and only shows a toast. The steps below still run,
        // so the island stays open to the player.
        if (await ServerInventory.Sync(id) is { } failure) Toasts.ShowBad(MasterServerError.Explain(failure));
        Player.player_id = id;
        _count = new BackpackCount(Player);
        Autosave.Add();
    }

    private async Task EnterWorld()
    {
        ShowError("");
        LoadPanel.Show("Looking for the island", 0, 0.25f, seconds: 1);
        if (await Connect() is { } failure)
        {
            ShowError(MasterServerError.Explain(failure));
            TheAudio.SFX("UI", GameSounds.Get("failure"));
            LoadPanel.Hide();
            Focus.Set(MetaverseButton);
            return;
        }

        // The bar takes 3000 / 1000 = 3 seconds from where the last step ended, as long as the
        // wait below.
        LoadPanel.Show("Rowing over", 0.25f, 0.75f, ArrivalMilliseconds / 1000f);
        await WaitForArrival();
        SceneNav.Leave(SceneNameConfig.METAVERSE_SCENE);
    }

    // Game time falls behind in long frames, such as that of the warm-up. They count in full.
    private static async Task WaitForArrival()
    {
        // Whichever clock gets there first ends the wait. If a frame hangs for two seconds and
        // game time gains only a fraction of that, the stopwatch still ends it after three.
        var clock = Stopwatch.StartNew();
        var arrival = Time.Now + ArrivalMilliseconds / 1000.0;
        await Wait.Until(() => Time.Now >= arrival || clock.ElapsedMilliseconds >= ArrivalMilliseconds);
    }

    /// <summary>What went wrong, or null.</summary>
    private async Task<Exception?> Connect()
    {
        var (servers, error) = await SingletonMasterClient.Servers();
        if (error != null) return error;

        try
        {
            // Failures are returned for EnterWorld to show. A cancellation is let through, as it
            // is no error to tell the player.
            await SingletonNetwork.StartClientAwaitable(SpawnPosition, servers);
            return null;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            return failure;
        }
    }

    private void ShowError(string text)
    {
        Error.Text = Languages.Translate(text);
        // An empty text hides the whole notice with its sign.
        Error.Parent!.Object.SetActive(text != "");
    }

    private void ShowCounts()
    {
        if (_count == null) return;

        // Twelve items and three gifts give "Items: 12, gifts: 3". Without gifts the pattern has
        // no {1}, and Format ignores the spare value.
        _backpackNote.Text = string.Format(
            Languages.Translate(_count.Gifts > 0 ? "Items: {0}, gifts: {1}" : "Items: {0}"), _count.Items, _count.Gifts);
        _giftNotice.Count = _count.Gifts;
    }
}
