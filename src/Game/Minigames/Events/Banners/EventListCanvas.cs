using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The stack of event banners over the hub. It lives for the whole run and opens by itself once, when they have arrived.</summary>
public class EventListCanvas : Script
{
    private const float StackGap = 24;

    private static EventListCanvas? s_instance;

    /// <summary>From the bottom of the stack to its top.</summary>
    public List<EventListBanner> bannerList = [];
    public Widget bannersParentObject = null!;
    public Button buttonHide = null!;
    public Modal imageBlurBackground = null!;
    public MessageCard panelError = null!;

    /// <summary>The banner that lies on top now.</summary>
    public int currentBannerIndex;

    /// <summary>It has opened by itself. Nobody is there to close it after a sign-in from the command line.</summary>
    public bool firstTimeLoaded = CommandLineSignIn.IsWanted;

    private Widget _nothing = null!;

    /// <summary>Null while there are none.</summary>
    public EventListBanner? currentActiveBanner => currentBannerIndex < bannerList.Count ? bannerList[currentBannerIndex] : null;

    private static bool IsInHub => Scenes.ActiveName is SceneNameConfig.MENU_PC_SCENE or SceneNameConfig.MENU_MOBILE_SCENE;

    /// <summary>Null before the first hub.</summary>
    public static EventListCanvas? Get() => s_instance == null ? null : s_instance;

    /// <summary>The one of this run, with its downloader.</summary>
    public static EventListCanvas Ensure()
    {
        if (s_instance != null) return s_instance;

        SceneObject.Compose(() =>
        {
            var canvas = Modal.AddCanvas(null, "Event banners", order: 15);
            s_instance = canvas.Object.Add<EventListCanvas>(screen => screen.Compose(canvas));
            canvas.Object.Add<EventListSpritesManager>();
        });
        return s_instance!;
    }

    protected override void OnCreate()
    {
        Scenes.Keep(Object);
        AddListeners();
        Init();
    }

    public void Init()
    {
        currentBannerIndex = 0;
        bannerList = [];
    }

    public void AddListeners()
    {
        buttonHide.Clicked.Add(this, OnHideButtonClick);
        EventBus.Listen<BannersLoadingFinishedEvent>(this, arrived => AddBanners(arrived.BannerList));
        Scenes.Loaded.Add(this, _ => HideAllBanners());
    }

    // Not over the loading cover, and not over what the player has opened meanwhile.
    protected override void OnFrame()
    {
        if (firstTimeLoaded || bannerList.Count == 0 || !IsInHub) return;

        var hub = Find.First<MenuCanvas>();
        if (hub != null && !hub.LoadPanel.IsShown && hub.MenuPanel.canvas_group!.Contains(Focus.Current))
        {
            Show();
            // Nobody has asked for them: a press that was meant for the hub opens no page in the browser.
            Focus.Set(buttonHide);
        }
    }

    public void Show()
    {
        firstTimeLoaded |= bannerList.Count > 0;
        currentBannerIndex = Math.Max(0, bannerList.Count - 1);
        Arrange();
        imageBlurBackground.FirstFocus = currentActiveBanner == null ? buttonHide : currentActiveBanner.bannerButton;
        imageBlurBackground.Show();
    }

    /// <summary>Takes the top banner away; after the last one the screen closes.</summary>
    public void Hide()
    {
        if (currentBannerIndex == 0)
        {
            HideAllBanners();
            return;
        }

        var wasChosen = currentActiveBanner!.bannerButton.HasFocus;
        currentBannerIndex--;
        Arrange();
        if (wasChosen) Focus.Set(currentActiveBanner!.bannerButton);
    }

    public void OnHideButtonClick() => Hide();

    public void HideAllBanners()
    {
        panelError.Hide();
        imageBlurBackground.Hide();
    }

    public void ShowErrorPanel() => panelError.Show();

    // In another language they arrive once more.
    private void AddBanners(List<BannerData> records)
    {
        foreach (var old in bannerList)
        {
            old.bannerImage.Sprite?.Texture.Dispose();
            old.Object.Destroy();
        }

        Init();
        foreach (var record in records)
        {
            bannerList.Add(EventListBanner.AddTo(bannersParentObject, this));
            bannerList[^1].SetData(record);
        }

        buttonHide.Object.MoveToLast();
        if (imageBlurBackground.IsShown) Show();
    }

    private void Arrange()
    {
        _nothing.Object.SetActive(bannerList.Count == 0);
        foreach (var (place, banner) in bannerList.Index())
        {
            var depth = currentBannerIndex - place;
            var card = banner.bannerButton;
            card.Object.SetActive(depth >= 0);
            card.AnchoredPosition = new Vector2(-StackGap, StackGap) * depth;
            card.IsInert = banner != currentActiveBanner;
        }
    }

    private void Compose(Widget canvas)
    {
        imageBlurBackground = Modal.AddTo<Modal>(canvas, "Banners");
        imageBlurBackground.Cancelled = Hide;
        imageBlurBackground.BlurWorld();

        bannersParentObject = imageBlurBackground.AddWidget<Widget>("Stack").Sized(900, 500).At(Spot.Center);
        var nothing = bannersParentObject.AddCard(900, 500).At(Spot.Center);
        nothing.TakesKeys = false;
        nothing.Pack = Align.Center;
        nothing.AddSymbol(Icons.Calendar, 96).Aligned(Align.Center).Color = Palette.DarkRim;
        nothing.AddNote("No news has arrived yet.", TextStyle.Label).After(16).TextAlign = TextAlign.Center;
        _nothing = nothing;

        buttonHide = bannersParentObject.AddButton("", icon: Icons.Close).Named("Hide banner").At(Spot.TopRight, 28, 28);
        imageBlurBackground.Content = bannersParentObject;

        panelError = MessageCard.AddError(imageBlurBackground);
        panelError.Text.Text = "The page of this event can't be opened.";
    }
}
