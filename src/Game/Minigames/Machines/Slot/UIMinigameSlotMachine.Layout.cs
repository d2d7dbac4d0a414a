/*
 * Composes the slot machine's screen: the cabinet with lever and reels, and beside it the turn
 * card, tabs, play button and hint. Compose stores the widgets that a play or a tab later moves,
 * switches or reads. Order counts in AddCabinet, where the symbol pictures are chosen before
 * AddReel lays them out. Each reel is a strip behind a masked opening, and its height decides
 * which symbol shows.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

public partial class UIMinigameSlotMachine
{
    private const float ReelWidth = 210;
    private const float ReelHeight = 300;

    private Sprite[] _symbols = [];
    private Glow _flicker = null!;

    protected override void Compose()
    {
        AddCabinet();

        var turns = AddTurnCard(out var card);
        uiScoreAndTurn = card.Object.Add<UIMinigameSlotMachine_UIScoreAndTurn>();
        uiScoreAndTurn.textTurnCount = turns;
        uiScoreAndTurn.textScore = Balance;
        AddGetMore(card).Clicked.Add(OnButtonTabBuyTurn_Clicked);
        AddTabs();

        _flicker = Window.AddWidget<Glow>().Sized(SideWidth + 16, 134).At(SideLeft - 8, 658);
        _flicker.Corner = 45;
        _flicker.Thickness = 8;
        buttonPlay = AddPlayButton("Play");
        buttonPlay.Clicked.Add(OnButtonPlay_Clicked);
        AddHint("Three alike win. Items land in your gifts.");
        panelBlockClick = AddClickBlocker();
    }

    private void AddCabinet()
    {
        // A symbol takes the picture of the first prize whose slots begin with it, or a star if
        // there is none. Null slots are passed over, but an array needs a first value.
        _symbols = [.. Enumerable.Range(0, Symbols)
            .Select(symbol => ItemIcons.Get(Kind.Table.prizes.Find(prize => prize.slots?[0] == symbol)?.picture ?? "star"))];

        var cabinet = Machine.AddWidget<Widget>("Cabinet").Sized(720, 780).At(28, 52);
        cabinet.Transform.LocalScale = new Vector3(0.96f);
        AddLever(cabinet);
        slotRolls = [AddReel(cabinet, 0), AddReel(cabinet, 1), AddReel(cabinet, 2)];
        cabinet.AddPicture("slot_front", 720, 780).At(0, 0);
        Bulbs.AddLine(cabinet, 360, 199, 600, 13);
        Bulbs.AddLine(cabinet, 360, 596, 640, 15);
    }

    /// <summary>
    /// The lever clicks the play button, so both share one handler. The lambda reads buttonPlay
    /// only when used, since Compose makes that button after the cabinet.
    /// </summary>
    private void AddLever(Widget cabinet)
    {
        // The rod sinks out of sight into its socket.
        var way = cabinet.AddHandle("Lever", 76, 240, () => buttonPlay.Click()).At(700, 170);
        way.IsMask = true;

        var handle = way.AddWidget<Widget>("Handle").Sized(76, 240).At(0, 0);
        AddMetal(handle, 16, 200).At(30, 40);
        handle.AddPicture("slot_knob", 64, 64).At(6, 0);
        slotMachineHandle = handle.Transform;
        AddMetal(cabinet, 62, 84).At(696, 384);
    }

    private static Panel AddMetal(Widget parent, float width, float height)
    {
        var part = parent.AddWidget<Panel>("Metal").Sized(width, height);
        part.Look = Look.On(Color.Parse("#A9B2C4"), Color.Parse("#737C94"));
        part.Corner = 18;
        return part;
    }

    private Transform AddReel(Widget cabinet, int index)
    {
        // The centres lie at 142, 360 and 578, the second one in the middle of the 720 wide
        // cabinet.
        var opening = cabinet.AddWidget<Panel>("Opening").Sized(ReelWidth, ReelHeight).Around(142 + index * 218, 386);
        opening.Look = new Look(Palette.Milk, default, 0);
        opening.IsMask = true;

        // Two more symbols at each end fill the opening wherever the reel stands.
        var reel = opening.AddWidget<Widget>($"Reel {index}").Sized(ReelWidth, ReelHeight).At(Spot.Center);
        for (var place = -2; place < Symbols + 2; place++)
        {
            // Symbol 2 lies in the middle and symbol 4 two steps below it, so raising the reel by
            // 170 * (4 - 2) = 340 brings symbol 4 into the opening.
            var symbol = reel.AddWidget<Image>("Symbol").Sized(136, 136).At(Spot.Center, 0, slotStepPositionMultiplier * (place - 2));
            // Adding Symbols keeps the remainder from going negative: place -2 gives symbol 3, and
            // place 6 gives symbol 1.
            symbol.Sprite = _symbols[(place + Symbols) % Symbols];
        }

        // Before the first spin the reels stand on symbols 1, 2 and 3, so they do not show three
        // alike.
        reel.AnchoredPosition = new Vector2(0, slotStepPositionMultiplier * (index - 1));
        return reel.Transform;
    }

    private void AddTabs()
    {
        var tabs = Window.AddRow(10).Wide(SideWidth).At(SideLeft, 236);
        buttonTabPrizeInfo = AddTab(tabs, "Prizes", Icons.Gift, OnButtonTabPrizeInfo_Clicked);
        buttonTabBuyTurn = AddTab(tabs, "Turns", Icons.Ticket, OnButtonTabBuyTurn_Clicked);
        buttonTabLeaderboard = AddTab(tabs, "Top ten", Icons.Trophy, OnButtonTabLeaderboard_Clicked);

        // AddTo returns the grid, so Parent leads back to the page, and the script sits on the
        // object that AddPage has switched off.
        uiPrizeInfo = PrizeList.AddTo(AddPage("Prize page"), Kind.Table).Parent!.Object.Add<UIMinigameSlotMachine_UIPrizeInfo>();
        uiBuyTurn = UIMinigameSlotMachine_UIBuyTurn.AddTo(AddPage("Turn page"), this);
        uiLeaderboard = UIMinigameSlotMachine_UILeaderboard.AddTo(AddPage("Leaderboard page"));
    }

    private static Button AddTab(Row tabs, string text, Icon icon, Action clicked) =>
        tabs.AddButton(text, clicked, icon: icon).Named($"{text} tab").Tall(Button.SmallHeight).Growing();

    private Column AddPage(string name)
    {
        var page = Window.AddColumn().Named(name).Sized(SideWidth, 336).At(SideLeft, 308);
        page.Object.SetActive(false);
        return page;
    }
}
