/*
 * Draws the menu hub with fixed sample data, for looking at and not for playing: its buttons are
 * given no actions. Build puts the logo, the game tiles, the news column and the island button on
 * the stage, and the account, language, version and small buttons on a separate layer for the
 * edges. Tiles on both sides get their two lines of text from AddTexts, which leaves placing them
 * to its caller.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>The menu hub as the design has it, to compare with.</summary>
public class InterfaceGalleryHub : Scene
{
    protected override void Build()
    {
        var canvas = Add<Canvas>("Canvas");
        canvas.Accent = Accent.Home;

        var stage = canvas.AddStage();
        stage.AddWidget<Logo>().Tall(90).At(Spot.Top, 0, 30);
        AddGames(stage);
        AddNews(stage);
        var island = stage.AddButton("Go to the island", kind: ButtonKind.Primary, icon: Icons.Island).Sized(430, 104).At(Spot.Bottom, 0, 56);
        island.Shade = Shade.Card;

        var edges = canvas.AddEdges();
        AddAccount(edges);
        AddSmallButtons(edges);
    }

    /// <summary>
    /// Four tiles of 144 with gaps of 24 take 648, from y 300 to 948. The news column comes to 647
    /// from the same height, so both sides end level; a change to one side calls for a change to
    /// the other.
    /// </summary>
    private static void AddGames(Widget stage)
    {
        stage.AddColumn(24, games =>
        {
            AddGame(games, "Battle", "Last one standing wins", Accent.Battle, Icons.Shield);
            AddGame(games, "Arcade", "Four lucky machines", Accent.Play, Icons.Gamepad);
            AddGame(games, "Map editor", "Shape your own island", Accent.Build, Icons.House);
            AddGame(games, "Item maker", "Design hats and tools", Accent.Goods, Icons.Hat);
        }).At(40, 300);
    }

    private static void AddGame(Widget games, string name, string about, Accent accent, Icon icon)
    {
        // The mask's corner repeats the 28 given to AddTile, and the two belong together. The
        // picture starts at 272 and is 300 wide, so it reaches 572 in a tile of 440 and 168 of it
        // shows. Its corner of 72 is half its height, which makes the visible end a half circle.
        var tile = games.AddTile(28, 6).Sized(440, 144);
        (tile.IsMask, tile.MaskCorner) = (true, 28);
        // Its right half lies beyond the tile, which hides it.
        var picture = tile.AddWidget<Panel>("Picture").Sized(300, 144).At(272, 0);
        (picture.Look, picture.Corner) = (new Look(accent.Tint, default, 0), 72);
        picture.AddSymbol(icon, 84).At(Spot.Left, 46).Color = accent.Base;
        AddTexts(tile, name, about, TextStyle.Heading3).At(Spot.Left, 26);
    }

    /// <summary>
    /// The card of 284, three rows of 100 and three gaps of 21 add up to 647, to match the games on
    /// the other side.
    /// </summary>
    private static void AddNews(Widget stage)
    {
        stage.AddColumn(21, news =>
        {
            AddCheckIn(news);
            AddRow(news, "Backpack", "44 items, 3 gifts", Icons.Backpack);
            AddRow(news, "Leaderboard", "You are 27th this week", Icons.Trophy);
            AddRow(news, "Events", "Lantern parade tonight", Icons.Calendar);
        }).At(1480, 300);
    }

    /// <summary>
    /// Builds the check-in card from the top down. The with expression makes a changed copy of
    /// Look.Card, so other cards keep their own lip.
    /// </summary>
    private static void AddCheckIn(Widget news)
    {
        var card = news.AddColumn().Sized(400, 284);
        (card.Look, card.Shade, card.Corner, card.Padding) = (Look.Card with { Lip = 6 }, Shade.Card, 28, new Sides(26, 24));
        // Set before the days are added, because AddDay reads the accent of its cell while
        // building and sets none itself.
        card.Accent = Accent.Play;
        card.AddRow(0, row =>
        {
            row.AddLabel("Daily check-in", TextStyle.Heading3);
            row.AddSpace();
            row.AddWidget<Badge>().Count = 1;
        });
        card.AddNote("Day 12 is ready for you");
        card.AddRow(8, days =>
        {
            // The strings are the data: a word is a past day, a number a day still to be
            // collected. Six cells of 51 with gaps of 8 take 346 of the card's 400, so a seventh
            // would not fit.
            foreach (var day in (string[])["done", "missed", "done", "done", "12", "13"]) AddDay(days, day);
        }).After(14);
        card.AddButton("Collect 50 points", kind: ButtonKind.Chosen, icon: Icons.Gift).After(22);
    }

    /// <summary>
    /// Tells three cases apart by the text alone: "done" and "missed" show a symbol, "12" is today,
    /// and any other text is a day to come. Today is fixed here and has to agree with the note
    /// about day 12 on the card.
    /// </summary>
    private static void AddDay(Widget days, string day)
    {
        var isMark = day is "done" or "missed";
        var cell = days.AddWidget<Panel>(day).Sized(51, 66);
        // "done" gets the accent's tint and "13" gets Oat, both with a lip of 0; "12" gets Sun and
        // a lip of 4, so today alone stands out.
        cell.Look = new Look(isMark ? cell.Accent.Tint : day == "12" ? Palette.Sun : Palette.Oat, default, 0, Palette.SunLip, day == "12" ? 4 : 0);
        cell.Corner = 16;
        if (isMark) cell.AddSymbol(day == "done" ? Icons.Check : Icons.Close).At(Spot.Center).Color = cell.Accent.Base;
        else cell.AddLabel(day, TextStyle.SmallButton).At(Spot.Center).Color = day == "12" ? Palette.Ink : Palette.OffInk;
    }

    /// <summary>
    /// The symbol reaches from 28 to 60 and the texts start at 78, so a larger symbol needs the
    /// texts moved too.
    /// </summary>
    private static void AddRow(Widget news, string name, string about, Icon icon)
    {
        var tile = news.AddTile(26, 5).Sized(400, 100);
        tile.AddSymbol(icon, 32).At(Spot.Left, 28).Color = tile.Accent.Base;
        AddTexts(tile, name, about, TextStyle.Label.WithWeight(Weight.Bold)).At(Spot.Left, 78);
        tile.AddSymbol(Icons.ChevronRight, 24).At(Spot.Right, 26).Color = Palette.SecondInk;
    }

    /// <summary>
    /// Returns the column without a place, since AddGame and AddRow want it at different distances
    /// from the left.
    /// </summary>
    private static Column AddTexts(Widget tile, string name, string about, TextStyle style)
    {
        var texts = tile.AddColumn();
        texts.AddLabel(name, style);
        texts.AddNote(about);
        return texts;
    }

    private static void AddAccount(Widget edges)
    {
        edges.AddRow(12, row =>
        {
            // The corner of 46 is half the height of 92, which rounds the ends fully, and 37 does
            // the same for the portrait of 74. The left padding of 9 is (92 - 74) / 2, so the
            // portrait sits evenly in the round end.
            var account = row.AddRow(16).Tall(92);
            (account.Look, account.Corner, account.Padding) = (Look.Glass, 46, new Sides(9, 0, 30, 0));
            var portrait = account.AddWidget<Panel>("Portrait").Sized(74, 74);
            (portrait.Look, portrait.Corner) = (new Look(Color.White, default, 0), 37);
            portrait.AddWidget<Symbol>("Face").Fill(4).Artwork = Emotes.Happy;
            account.AddColumn(0, texts =>
            {
                texts.AddLabel("Fennimore", TextStyle.Label.WithWeight(Weight.Bold));
                texts.AddRow(8, wallet =>
                {
                    wallet.AddSymbol(Icons.Wallet, 18);
                    wallet.AddNote("0x3f...a81c9d");
                });
            });
            var points = row.AddMoney(Coins.Star, "3,480", isOnGlass: true);
            // The note is added to the parent of what AddMoney returns, so that the word stands
            // beside the amount. This relies on that widget having a parent.
            points.Parent!.AddNote("Points", TextStyle.Chat);
        }).At(40, 36);
        edges.AddWidget<DropDown>("Language").At(Spot.BottomLeft, 40, 40).WithOptions("English", "Tiếng Việt").IsGlass = true;
        edges.AddPill($"Version {App.Version}").At(Spot.BottomRight, 40, 40);
    }

    private static void AddSmallButtons(Widget edges)
    {
        edges.AddRow(12, row =>
        {
            row.AddButton("", icon: Icons.Help);
            row.AddButton("", icon: Icons.Gear);
            row.AddButton("", icon: Icons.Leave);
        }).At(Spot.TopRight, 40, 36);
    }
}
