/*
 * Builds the widgets of the hub in code and stores those that the other half of the class needs in
 * its fields. Add makes the canvas and has Compose fill it: first the menu with its buttons, then
 * the backpack, the settings, the leaderboard and the loading cover. Clicks are tied to the
 * handlers here, while texts that depend on the account start empty and are written later. Sizes
 * and offsets are fixed numbers that depend on one another, so a change to one often asks for a
 * change to its neighbours.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

public partial class MenuCanvas
{
    private Label _backpackNote = null!;
    private Badge _giftNotice = null!;

    public static MenuCanvas Add()
    {
        var ui = TheUI.AddCanvas();
        // Compose is handed to Add as a callback because OnCreate already writes to Error and
        // shows LoadPanel, both of which are set here.
        return ui.Object.Add<MenuCanvas>(hub => hub.Compose(ui));
    }

    private void Compose(TheUI ui)
    {
        // The avatar is turned by a drag over the interface, so all of the screen has to count as that.
        ui.gameplay_ui.IsTarget = true;
        AddMenu(ui.gameplay_ui.AddWidget<Widget>("Menu").Fill());
        // A sibling of the menu and not a part of it, since OnInventoryButtonClick hides the menu
        // before it opens the backpack.
        InventoryPanel = Backpack.AddTo(ui.gameplay_ui);
        InventoryPanel.BackWanted.Add(OnInventoryBackClick);
        PlayerUI.AddTo(ui.gameplay_ui);
        WorldPanels.AddOnTop(ui.canvas);
        SettingPanel = SettingsPanel.AddOver(ui.canvas, OnSettingBackClick);
        CanvasBattleRoyaleLeaderboard = BattleRoyaleLeaderboardCanvas.AddTo(ui.canvas);
        LoadPanel = LoadingCover.AddTo(ui.canvas);
    }

    private void AddMenu(Widget menu)
    {
        // Sits on the menu's own object, so hiding this panel takes the stage and the edges with
        // it and nothing else of the canvas.
        MenuPanel = menu.Object.Add<UIPanel>();
        menu.TakesKeys = true;
        var stage = menu.AddStage();
        stage.AddWidget<Logo>().Tall(90).At(Spot.Top, 0, 30);
        AddIslandButton(stage);
        stage.AddColumn(24, AddGames).At(40, 300);
        stage.AddColumn(21, AddNews).At(1480, 300);

        var edges = menu.AddEdges();
        edges.AddRow(12, AddAccount).At(40, 36);
        edges.AddRow(12, AddSmallButtons).At(Spot.TopRight, 40, 36);
        LocalizationDropdown.AddTo(edges, isOnGlass: true).At(Spot.BottomLeft, 40, 40);
        VersionDisplay.AddPill(edges).At(Spot.BottomRight, 40, 40);
    }

    private void AddIslandButton(Widget stage)
    {
        MetaverseButton = stage.AddButton("Go to the island", OnMetaverseButtonClick, ButtonKind.Primary, Icons.Island);
        MetaverseButton.Sized(430, 104).At(Spot.Bottom, 0, 56).Shade = Shade.Card;

        // The button below reaches from 56 to 56 + 104 = 160, so at 184 the notice stays 24 above
        // it.
        var notice = stage.AddRow(14).At(Spot.Bottom, 0, 184);
        notice.Look = Look.Danger with { Edge = 0 };
        notice.Corner = 29;
        notice.Padding = new Sides(20, 16, 26, 16);
        notice.AddSymbol(Icons.Warning);
        // ShowError switches the label's parent on and off. The label has to stay a direct child
        // of this row, or the warning sign would remain without a text.
        Error = notice.AddLabel("", TextStyle.Body.WithWeight(Weight.Bold)).Named("Error");
        Error.MaxWidth = 860;
        Error.MaxLines = 3;
    }

    private void AddGames(Column games)
    {
        BattleRoyaleButton = AddGame(games, "Battle", "Last one standing wins", Accent.Battle, "star_shield", OnBattleRoyaleButtonClick);
        WheelOfFortuneButton = AddGame(games, "Arcade", "Four lucky machines", Accent.Play, "prize_wheel", OnWheelOfFortuneButtonClick);
        MapEditorButton = AddGame(games, "Map editor", "Build on the island", Accent.Build, "cottage_blue", OnMapEditorButtonClick);
        ItemMakerButton = AddGame(games, "Item maker", "Paint, dress up, take photos", Accent.Goods, "cap", OnItemMakerButtonClick);
    }

    private static Button AddGame(Widget games, string name, string about, Accent accent, string model, Action clicked)
    {
        var tile = games.AddTile(28, 6, clicked).Named($"{name} tile").Sized(440, 144);
        tile.IsMask = true;
        tile.MaskCorner = 28;
        // Its right half lies beyond the tile, which hides it.
        var picture = tile.AddWidget<Panel>("Picture").Sized(300, 144).At(272, 0);
        picture.Look = new Look(accent.Tint, default, 0);
        picture.Corner = 72;
        // The tile shows 440 - 272 = 168 of the picture's width. The image spans 30 to 150 of
        // that, so it is not cut.
        picture.AddWidget<Image>().Sized(120, 120).At(Spot.Left, 30).Sprite = ItemIcons.Get(model);
        var note = AddTexts(tile, name, about, TextStyle.Heading3);
        note.MaxLines = 2;
        // The parent is the column made by AddTexts. From 26 it runs to 26 + 240 = 266, just short
        // of the picture at 272.
        note.Parent!.Wide(240).At(Spot.Left, 26);
        return tile;
    }

    private void AddNews(Column news)
    {
        AddCheckIn(news);
        (InventoryButton, _backpackNote) = AddLine(news, "Backpack", "", Icons.Backpack, OnInventoryButtonClick);
        // The chevron takes 26 to 50 from the right edge, so the badge at 60 clears it. ShowCounts
        // sets its number, and the empty note beside it, once the account is known.
        _giftNotice = InventoryButton.AddWidget<Badge>("Gift notice").At(Spot.Right, 60);
        LeaderboardButton = AddLine(news, "Leaderboard", "The fifty best players", Icons.Trophy, OnLeaderboardButtonClick).Tile;
        EventsButton = AddLine(news, "Events", "What is on", Icons.Calendar, OnEventsButtonClick).Tile;
    }

    private void AddCheckIn(Widget news)
    {
        var card = news.AddColumn().Sized(400, 284);
        card.Look = Look.Card with { Lip = 6 };
        card.Shade = Shade.Card;
        card.Corner = 28;
        card.Padding = new Sides(26, 24);
        card.Accent = Accent.Play;
        // This note and the label of the button below start empty, and nothing in this class fills
        // them. Both are public for the code that does.
        DailyQuestNote = AddTexts(card, "Daily check-in", "", TextStyle.Heading3);
        card.AddRow(8, presents =>
        {
            // Four cells of 81 and three gaps of 8 make 348, which is the card's 400 less 26 of
            // padding on both sides. Another present needs smaller cells.
            foreach (var model in (string[])["coin", "star", "gift", "diamond"])
            {
                var cell = presents.AddWidget<Panel>(model).Sized(81, 81);
                cell.Look = new Look(Accent.Play.Tint, default, 0);
                cell.Corner = 20;
                cell.AddWidget<Image>().Fill(12).Sprite = ItemIcons.Get(model);
            }
        }).After(14);
        DailyQuestButton = card.AddButton("", OnDailyRewardButtonClick, ButtonKind.Chosen, Icons.Gift).Named("Check in").After(18);
    }

    private static (Button Tile, Label Note) AddLine(Widget news, string name, string about, Icon icon, Action clicked)
    {
        var tile = news.AddTile(26, 5, clicked).Named($"{name} tile").Sized(400, 100);
        tile.AddSymbol(icon, 32).At(Spot.Left, 28).Color = Accent.Home.Base;
        tile.AddSymbol(Icons.ChevronRight, 24).At(Spot.Right, 26).Color = Palette.SecondInk;
        var note = AddTexts(tile, name, about, TextStyle.Label.WithWeight(Weight.Bold));
        // The symbol ends at 28 + 32 = 60, which leaves 18 before the texts.
        note.Parent!.At(Spot.Left, 78);
        return (tile, note);
    }

    /// <summary>Gives the second line.</summary>
    private static Label AddTexts(Widget tile, string name, string about, TextStyle style)
    {
        // Callers that place the column reach it as the note's Parent, so the note has to stay its
        // direct child.
        var texts = tile.AddColumn();
        texts.AddLabel(name, style);
        return texts.AddNote(about);
    }

    private void AddAccount(Row row)
    {
        // The component gets its three labels here, and ShowAccount fills them through
        // Account.Show. Until then they are empty.
        Account = row.Object.Add<AccountTexts>();
        var plate = row.AddRow(16).Tall(92);
        plate.Look = Look.Glass;
        plate.Corner = 46;
        // The 9 on the left equals what the portrait leaves free of the height, (92 - 74) / 2, so
        // its margin is even within the round end.
        plate.Padding = new Sides(9, 0, 30, 0);
        Portrait.AddTo(plate, 74);
        var texts = plate.AddColumn();
        Account.Username = texts.AddLabel("", TextStyle.Label.WithWeight(Weight.Bold));
        texts.AddRow(8, wallet =>
        {
            wallet.AddSymbol(Icons.Wallet, 18);
            Account.WalletID = wallet.AddNote("");
        });
        Account.textUserWonPoint = row.AddMoney(Coins.Star, "", isOnGlass: true);
    }

    private void AddSmallButtons(Row row)
    {
        var help = row.AddButton("", icon: Icons.Help).Named("Help");
        // Tutorial opens its popup from the widget on its own object, so it is added to the help
        // button and not to the canvas.
        help.Clicked.Add(help.Object.Add<Tutorial>().OnTutorialButtonClick);
        SettingButton = row.AddButton("", OnSettingButtonClick, icon: Icons.Gear).Named("Settings");
        LogoutButton = row.AddButton("", OnLogoutButtonClick, icon: Icons.Leave).Named("Log out");
    }
}
