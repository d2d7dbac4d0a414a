/*
 * Holds the data of one offer and the widgets that show it. AddShelf makes a tile that can be
 * clicked and ringed, AddDetails the large view without either, and both share Compose for
 * picture, title, price and stock. The canvas fills an item with SetData and then calls Show; a
 * click on a tile goes back to the canvas, which copies its data into the large item.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.Game;

/// <summary>One offer of the event shop, on a shelf or large beside them. It is hidden until it has data.</summary>
public class EventShopItem : Script
{
    public Image imageIcon = null!;
    public Label textAmount = null!, textCost = null!, textTitle = null!;

    /// <summary>The master server's number of the offer.</summary>
    public int slotIndex;

    /// <summary>How many are left, of how many.</summary>
    public int amount, startAmount;
    public int cost;
    public string title = "";
    public Sprite? iconSprite;
    /// <summary>
    /// Given to shelf items alone. The large item has no click handler, so OnThisItemClick must not
    /// be called on it.
    /// </summary>
    public EventShopCanvas canvasEventShop = null!;

    /// <summary>
    /// Made by AddShelf alone, so ShowChosen is for shelf items; on the large one this is null.
    /// </summary>
    private Glow _ring = null!;

    public static EventShopItem AddShelf(Widget shelves, EventShopCanvas shop)
    {
        var tile = shelves.AddButton("").Named("Offer");
        tile.Look = Look.Card;
        tile.Corner = 24;
        return tile.Object.Add<EventShopItem>(item =>
        {
            item.canvasEventShop = shop;
            item.Compose(tile.AddColumn().Fill(14), 132, TextStyle.Body.WithWeight(Weight.Bold));
            // The ring reaches 2 beyond the tile on three sides and 6 on the fourth. Its corner of
            // 26 is the tile's 24 and those 2, which keeps the curves side by side.
            item._ring = tile.AddWidget<Glow>().Fill(new Sides(-2, -2, -2, -6));
            item._ring.Corner = 26;
            item._ring.Thickness = 4;
            item._ring.Color = Accent.Play.Base;
            tile.Clicked.Add(item.OnThisItemClick);
        });
    }

    public static EventShopItem AddDetails(Column card)
    {
        card.Look = new Look(Accent.Play.Tint, default, 0);
        card.Corner = 28;
        card.Padding = 28;
        return card.Object.Add<EventShopItem>(item => item.Compose(card, 270, TextStyle.Heading2));
    }

    public int GetSlotIndex() => slotIndex;

    /// <param name="iconSprite">Null leaves the picture as it is.</param>
    public void SetData(int slotIndex, int amount, int startAmount, int cost, string title, Sprite? iconSprite)
    {
        this.slotIndex = slotIndex;
        this.amount = amount;
        this.startAmount = startAmount;
        this.cost = cost;
        this.title = title;
        // The field is kept as well as the image, because the canvas reads it to fill the large
        // item and the success card.
        this.iconSprite = iconSprite ?? this.iconSprite;

        imageIcon.Sprite = this.iconSprite;
        // Three left of ten reads "3/10".
        textAmount.Text = $"{amount}/{startAmount}";
        textCost.Text = $"{cost}";
        textTitle.Text = title;
    }

    public void Show() => Object.SetActive(true);

    public void Hide() => Object.SetActive(false);

    public void ShowChosen(bool chosen) => _ring.Enabled = chosen;

    /// <summary>
    /// The canvas lights the ring, not this item, as the ring of the earlier choice has to go out
    /// too.
    /// </summary>
    public void OnThisItemClick() => canvasEventShop.SetCurrentItem(this);

    /// <summary>
    /// Serves both sizes: the picture is 132 tall on a shelf and 270 in the large view.
    /// </summary>
    private void Compose(Column column, float picture, TextStyle style)
    {
        imageIcon = column.AddWidget<Image>("Picture").Tall(picture);
        textTitle = column.AddLabel("", style).After(10);
        textTitle.TextAlign = TextAlign.Center;

        column.AddRow(8, price =>
        {
            price.Pack = Align.Center;
            price.AddWidget<Symbol>("Star").Sized(30, 30).Artwork = Coins.Star;
            textCost = price.AddLabel("", TextStyle.Heading3);
        }).After(8);
        column.AddRow(6, stock =>
        {
            stock.Pack = Align.Center;
            stock.AddNote("In stock:");
            textAmount = stock.AddNote("");
        }).After(6);
        // Switches off the whole tile or card, not just the column. SetData does not undo this, so
        // the caller has to call Show as well.
        Hide();
    }
}
