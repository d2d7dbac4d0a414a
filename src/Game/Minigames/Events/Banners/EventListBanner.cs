/*
 * Builds a clickable card in the banner stack, which is filled afterwards from a downloaded
 * record. AddTo has to come first, because it creates the image that SetData writes to and ties
 * the click to OpenExternalLink. A page that can't be shown is reported on the screen that owns
 * the stack.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The picture of one event. A click opens its page.</summary>
public class EventListBanner : Script
{
    public Image bannerImage = null!;
    public Button bannerButton = null!;
    public string externalUrl = "";
    public bool showOnPC, showOnMobile;
    public EventListCanvas canvasEventList = null!;

    public static EventListBanner AddTo(Widget stack, EventListCanvas screen)
    {
        var card = stack.AddTile(36, 8).Named("Banner").Sized(900, 500).At(Spot.Center);
        return card.Object.Add<EventListBanner>(banner =>
        {
            banner.canvasEventList = screen;
            banner.bannerButton = card;
            banner.bannerImage = card.AddWidget<Image>().Fill(8);
            banner.bannerImage.Corner = 28;
            banner.bannerImage.KeepsShape = false;
            card.Clicked.Add(banner.OpenExternalLink);
        });
    }

    public void SetData(BannerData record)
    {
        bannerImage.Sprite = record.bannerSprite;
        externalUrl = record.externalUrl;
        showOnPC = record.showOnPC;
        showOnMobile = record.showOnMobile;
    }

    public void OpenExternalLink()
    {
        // With showOnPC false the browser isn't even tried; that and a failed Open end in the same
        // panel.
        if (!showOnPC || !Browser.Open(externalUrl)) canvasEventList.ShowErrorPanel();
    }
}
