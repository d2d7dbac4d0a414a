/*
 * Builds the lobby and fills the fields that the carousel logic reads. Add is the entry: it puts
 * the room, the neighbours' pictures and the menu on one canvas, then composes posters, cards,
 * buttons and account bar in the callback of the new script. The cards are made here, but they get
 * their machines in Init, on the first frame. Later the open and close events call ShowMenu, which
 * swaps the menu for the neighbours' pictures.
 */
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

public partial class UIMinigameManager
{
    /// <summary>
    /// Shared centre line of cards, arrows and posters; the posters sit 24 off it.
    /// </summary>
    private const float CardsY = 485;

    private Widget _menu = null!, _neighbours = null!;

    public static UIMinigameManager Add()
    {
        var canvas = Modal.AddCanvas(null, "Lobby", order: 0);
        canvas.AddWidget<ArcadeRoom>().Fill();
        var neighbours = AddNeighbours(canvas);
        var menu = canvas.AddWidget<Widget>("Menu").Fill();
        menu.TakesKeys = true;

        return menu.Object.Add<UIMinigameManager>(lobby =>
        {
            lobby._menu = menu;
            lobby._neighbours = neighbours;
            var stage = menu.AddStage();
            // 270 and 1650 lie 690 to either side of 960, so the posters hang behind the anchors
            // at -690 and 690 in MovePoint.
            AddPoster(stage, 270);
            AddPoster(stage, 1650);
            lobby.AddCarousel(stage);
            lobby.AddButtons(stage);
            lobby.BackButton = UIUserDataManager.AddTo(menu, lobby.OnBackButtonClick);
            if (!TheGame.IsMobile()) AddKeyHelp(menu.AddEdges());
        });
    }

    // Left and right of an open machine stand two others.
    private static Widget AddNeighbours(Widget canvas)
    {
        var stage = canvas.AddStage("Neighbours");
        stage.AddWidget<Image>().Sized(560, 560).Around(190, 560).Sprite = MachineKind.Slot.Picture;
        stage.AddWidget<Image>().Sized(560, 560).Around(1730, 560).Sprite = MachineKind.Candy.Picture;
        // Hidden at first because the lobby starts with the menu; ShowMenu turns it on when a
        // machine opens.
        stage.Object.SetActive(false);
        return stage;
    }

    // On the wall behind a neighbour's card, and seen where the row of cards ends.
    private static void AddPoster(Widget stage, float x)
    {
        var poster = stage.AddColumn(6).Named("Poster").Sized(290, 380).Around(x, CardsY - 24);
        poster.Look = new Look(Accent.Play.Lip, default, 0);
        poster.Corner = 28;
        poster.Pack = Align.Center;
        poster.Across = Align.Center;
        poster.AddWidget<Glow>("Frame").At(0, 0).Sized(290, 380).Corner = 28;
        poster.GetBelow<Glow>(inactiveToo: true)!.Color = Palette.Sun;
        poster.AddPicture("coins", 170, 170);
        poster.AddLabel("Arcade", TextStyle.Heading2).After(12).Color = Palette.Sun;
        poster.AddLabel("Four lucky machines").Color = Color.White;
    }

    private static void AddKeyHelp(Widget edges) => KeyHelp.AddTo(edges,
        ("Choose a machine", ["←", "→"], "← →"),
        ("Play", ["Enter"], "A"),
        ("Back", ["Esc"], "B")).At(Spot.BottomLeft, 32, 32);

    private void AddCarousel(Widget stage)
    {
        // Centred on 960, so a card's x counts from the middle: the anchor at -1080 puts a 350
        // wide card's right edge at 960 - 1080 + 175 = 55.
        var carousel = stage.AddWidget<Widget>("Carousel").Sized(1920, defaultSize.Y).Around(960, CardsY);
        // One card for each anchor, and the one at 0 is made large. The loops up to Last therefore
        // need five entries in MovePoint.
        MinigameSelectButton = [.. MovePoint.Select(x => MinigameHandler.AddTo(carousel, x == 0 ? defaultSize : scaleSize))];
        for (var position = 0; position <= Last; position++)
            Place(MinigameSelectButton[position].OwnerButton, MovePoint[position]);

        MinigameName = stage.AddLabel("", TextStyle.Heading1).At(Spot.Top, 0, 32);
        MinigameName.Color = Color.White;
    }

    private void AddButtons(Widget stage)
    {
        // The arrows stand in the gaps between cards: the left neighbour ends at 445, the middle
        // card begins at 660, and this button covers 504 to 588.
        SwitchLeft = stage.AddButton("", OnSwitchMinigameLeft, icon: Icons.ChevronLeft).Named("Previous").Sized(84, 84).Around(546, CardsY);
        SwitchRight = stage.AddButton("", OnSwitchMinigameRight, icon: Icons.ChevronRight).Named("Next").Sized(84, 84).Around(1374, CardsY);
        // The two buttons form one group around 960: 648 to 964, a gap of 16, then 980 to 1272.
        // Their heights differ, so their tops do too, which puts both centres at 960 down.
        PlayButton = stage.AddButton("Play", OnOpenMinigame, ButtonKind.Primary, Icons.Play).Sized(316, 96).At(648, 912);
        TurtorialButton = stage.AddButton("How it works", OnOpenTurtorial, icon: Icons.Help).Sized(292, 76).At(980, 922);
    }

    private void ShowMenu(bool shown)
    {
        _menu.Object.SetActive(shown);
        _neighbours.Object.SetActive(!shown);
        if (shown) Focus.Set(PlayButton);
    }
}
