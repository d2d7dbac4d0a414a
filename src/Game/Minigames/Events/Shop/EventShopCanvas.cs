/*
 * Shows the event shop's offers on shelves, the chosen one large beside them, and buys it for won
 * points. Switching the screen on runs RefreshData, which fetches balance and offers side by side;
 * FetchOffers fills the shelves and ends in ShowDetails, which keeps or replaces the choice. A
 * click on a shelf leads to SetCurrentItem. Buying sends the slot number of the large item and, on
 * success, refreshes everything, so stock and balance come from the server and are not reckoned
 * here.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>A few things for won points. The master server keeps the stock and decides every purchase.</summary>
public class EventShopCanvas : Script
{
    /// <summary>
    /// The grid has three columns, so these make two rows. Offers past the sixth in a reply are not
    /// shown.
    /// </summary>
    private const int Shelves = 6;

    public EventShopItem[] items = [];

    /// <summary>Shows the chosen offer large.</summary>
    public EventShopItem currentItem = null!;
    public Button buttonBuyItem = null!;
    public MessageCard panelSuccess = null!, panelError = null!;
    public Label textUserWonPoint = null!;

    private Image _bought = null!;

    public static EventShopCanvas AddTo(Widget canvas)
    {
        var screen = Modal.AddTo<Modal>(canvas, "Event shop screen");
        return screen.Object.Add<EventShopCanvas>(shop => shop.Compose(screen));
    }

    /// <summary>
    /// Runs whenever the object is switched on, so Show needs no refresh of its own.
    /// </summary>
    protected override void OnEnable() => RefreshData();

    public void Show() => Object.SetActive(true);

    public void Hide() => Object.SetActive(false);

    public void RefreshData()
    {
        // The two do not wait for each other: either may end first, and each reports its own
        // error.
        StartRoutine(FetchBalance);
        StartRoutine(FetchOffers);
    }

    public void SetCurrentItem(EventShopItem item)
    {
        // The large item holds a copy of the offer, not the shelf itself. Its slotIndex is what
        // leads back to the shelf later.
        currentItem.SetData(item.slotIndex, item.amount, item.startAmount, item.cost, item.title, item.iconSprite);
        currentItem.Show();
        foreach (var shelf in items)
            shelf.ShowChosen(shelf == item);
    }

    public void OnButtonBuyItemClick() => StartRoutine(async () =>
    {
        buttonBuyItem.IsWaiting = true;
        // Taken before the request, because the player may choose another offer while it runs.
        _bought.Sprite = currentItem.iconSprite;
        var error = await SingletonMasterClient.EventShopBuyItem(new() { slotIndex = currentItem.GetSlotIndex() });
        buttonBuyItem.IsWaiting = false;
        if (error != null)
        {
            ShowErrorPanel(MasterServerError.Explain(error));
            return;
        }

        ShowSuccessPanel();
        RefreshData();
    });

    public void ShowSuccessPanel()
    {
        // The card gives the focus back when it closes, and a second "OK" must not buy again.
        if (FindChosenShelf().IsAlive(out var shelf)) Focus.Set(shelf.Get<Button>());
        panelSuccess.Show();
        GameSounds.Play("success");
    }

    public void ShowErrorPanel(string message) => panelError.Show(message);

    private async Task FetchBalance()
    {
        var (balance, error) = await SingletonMasterClient.GetUserWonPoints();
        if (error != null) ShowErrorPanel(MasterServerError.Explain(error));
        // Without a balance the number shown before stays.
        if (balance != null) textUserWonPoint.Text = $"{balance.wonPoint}";
    }

    private async Task FetchOffers()
    {
        var (reply, error) = await SingletonMasterClient.EventShopGetData();
        if (error != null) ShowErrorPanel(MasterServerError.Explain(error));
        // The shelves keep what they showed before.
        if (reply == null) return;

        // The loop below reads names and pictures from PrizeItems, so these have to be fetched
        // first.
        await PrizeItems.Fetch();
        foreach (var (shelf, item) in items.Index())
        {
            // The place in the reply picks the shelf, while slotIndex is carried along as the
            // offer's own number. With four offers, shelves 0 to 3 are filled and 4 and 5 are
            // hidden.
            if (reply.prizeDefinitions?.ElementAtOrDefault(shelf) is not { } offer)
            {
                item.Hide();
                continue;
            }

            var id = offer.prizeReferenceId;
            item.SetData(offer.slotIndex, offer.amount, offer.startAmount, offer.cost, PrizeItems.NameOf(id), PrizeItems.PictureOf(id));
            item.Show();
        }

        ShowDetails();
    }

    // What the player has chosen stays chosen, or "Buy" would mean something else.
    private void ShowDetails()
    {
        // If the chosen offer is no longer on a shelf, the first visible shelf takes its place.
        // With no visible shelf "Buy" is switched off and the large item hidden.
        var wanted = FindChosenShelf();
        if (wanted == null) wanted = Array.Find(items, item => item.Object.IsActive);
        buttonBuyItem.IsInteractable = wanted != null;
        if (wanted != null) SetCurrentItem(wanted);
        else currentItem.Hide();
    }

    /// <summary>
    /// A hidden large item means that nothing is chosen, whatever slotIndex it still holds. The
    /// search goes by slotIndex because a refresh may put the same offer on another shelf.
    /// </summary>
    private EventShopItem? FindChosenShelf() => !currentItem.Object.IsActive ? null
        : Array.Find(items, item => item.Object.IsActive && item.slotIndex == currentItem.slotIndex);

    private void Compose(Modal screen)
    {
        var window = screen.AddWindow("Event shop", Icons.Gift, 1240, 730, Hide).At(Spot.Center);
        screen.Content = window;
        textUserWonPoint = window.AddMoney(Coins.Star, "–");
        textUserWonPoint.Parent!.At(Spot.TopRight, 96, 20);

        var shelves = window.AddGrid(3, 0, 18, 22).At(36, 112);
        shelves.CellSize = new Vector2(232, 276);
        items = [.. Enumerable.Range(0, Shelves).Select(_ => EventShopItem.AddShelf(shelves, this))];

        var details = window.AddColumn().Sized(404, 574).At(Spot.TopRight, 36, 112);
        currentItem = EventShopItem.AddDetails(details);
        details.AddSpace();
        buttonBuyItem = details.AddButton("Buy", OnButtonBuyItemClick, ButtonKind.Primary).Tall(76);
        buttonBuyItem.CannotBeUndone = true;
        // Stays off until ShowDetails has found an offer, so nothing can be bought before the data
        // is there.
        buttonBuyItem.IsInteractable = false;

        panelSuccess = MessageCard.AddTo(screen, "Bought", null, "It is yours!", "The present waits among your gifts.");
        // Has no picture yet; OnButtonBuyItemClick sets that of the offer being bought.
        _bought = panelSuccess.AddPicture();
        panelSuccess.AddAnswer("OK", panelSuccess.Hide);
        panelError = MessageCard.AddError(screen);
    }
}
