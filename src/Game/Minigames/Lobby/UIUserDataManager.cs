/*
 * Shows the player's name, points and wallet in the lobby's bar and refreshes them from the master
 * server. AddTo builds the bar and binds its labels; OnCreate publishes the instance, listens for
 * point changes and starts FetchAccount, which ends by calling ReadBalance. A later point event
 * reads just the balance once AccountId is known, and otherwise repeats the whole fetch.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The lobby's line about the account: name, points and wallet, and the way out.</summary>
public class UIUserDataManager : Script
{
    public Label Username = null!, WalletID = null!, textUserWonPoint = null!;

    /// <summary>Null outside the lobby.</summary>
    public static UIUserDataManager? Instance { get => field == null ? null : field; private set; }

    /// <summary>Null until the master server has answered.</summary>
    public string? AccountId { get; private set; }

    /// <summary>Gives the back button.</summary>
    public static Button AddTo(Widget menu, Action back)
    {
        var bar = AccountBar.AddTo(menu, back, namesPoints: false);
        bar.Row.Object.Add<UIUserDataManager>(account =>
        {
            account.Username = bar.Username;
            account.textUserWonPoint = bar.Points;
            // "N/A" stays until FetchAccount has an address to put there.
            account.WalletID = bar.Row.AddPill("N/A", Icons.Wallet).Tall(52).GetBelow<Label>()!;
            bar.Row.Parent!.AddButton("", account.OnLogoutButtonClick, icon: Icons.Leave).Named("Log out").At(Spot.TopRight, 32, 28);
        });
        return bar.Back;
    }

    protected override void OnCreate()
    {
        Instance = this;
        SingletonNetwork.Dispose();
        EventBus.Listen<WonPointUpdateEvent>(this, _ => UpdateUserPoint());
        StartRoutine(FetchAccount);
        // Started without waiting, so the account line does not depend on its answer.
        _ = SingletonMasterClient.InventoryDefinitions();
    }

    /// <summary>Reads the account first where the server was silent when the lobby opened.</summary>
    public void UpdateUserPoint() => StartRoutine(AccountId == null ? FetchAccount : ReadBalance);

    public void OnLogoutButtonClick() => Leaving.SignOut();

    private async Task FetchAccount()
    {
        var (account, error) = await SingletonMasterClient.Account();
        // A refusal signs the player out, while another error is shown as a toast. Without an
        // account AccountId stays null, which makes the next point event try again.
        if (MasterServerError.IsRefusal(error)) OnLogoutButtonClick();
        else if (error != null) Toasts.ShowBad(MasterServerError.Explain(error));
        if (account == null) return;

        AccountId = account.id;
        Username.Text = account.username ?? "";
        WalletID.Text = AccountTexts.Shorten(account.address);
        await ReadBalance();
    }

    private async Task ReadBalance()
    {
        // With no result the old text stays, and no error is shown.
        if ((await SingletonMasterClient.GetUserWonPoints()).Result is { } balance)
            textUserWonPoint.Text = AccountTexts.InWords(balance.wonPoint);
    }
}
