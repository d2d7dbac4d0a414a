/*
 * Builds the egg grab's screen and wires its parts together. The display and the buy panel come
 * first, because the crane and the buttons are given references to them. Eggs and crane share the
 * cabinet's coordinates, so the constants here also set the limits between which CraneHandle
 * moves.
 */
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

public partial class UIEggGrabMachineHandle
{
    private const float RailY = 152;
    private const float CableLength = 50;
    private const float FirstEggX = 222;
    private const float EggGap = 98;
    private const float EggY = 500;
    private const float EggSize = 104;

    // From the end of the cable to the middle of the egg in the claw.
    private const float Grip = 86;

    private Button _grabButton = null!;
    private Bulbs _bulbs = null!;

    protected override void Compose()
    {
        EggGrabANM = EggGrabMachineAnimation.AddTo(this);
        buyTurnPopup = UIEggGrabBuyTurns.AddTo(this);

        var cabinet = Machine.AddPicture("crane_cabinet", 720, 780).At(44, 56);
        // AddEggs runs first, as an argument, because the crane needs the finished row.
        AddCrane(cabinet, AddEggs(cabinet));
        cabinet.AddPicture("crane_front", 720, 780).At(0, 0);
        _bulbs = Bulbs.AddLine(cabinet, 360, 76, 600, 13);

        // The account bar's label doubles as the score, which UpdateUIPlayTurnCount writes.
        score = Balance;
        Turn = AddTurnCard(out var card);
        buyTurnButton = AddGetMore(card);
        buyTurnButton.Clicked.Add(buyTurnPopup.OnBuyTurn);
        AddPrizes("In the eggs");
        _grabButton = AddPlayButton("Grab");
        _grabButton.Clicked.Add(Grab);
        AddHint("One grab costs one turn.");
    }

    private static Image[] AddEggs(Widget cabinet)
    {
        static List<Sprite> Load(string pattern) => [.. MachineWarmUp.Looks(pattern).Select(name => ItemIcons.Get(name))];

        var eggs = cabinet.Object.Add<EggsController>();
        eggs.eggSprites = Load("prize_egg_{0}");
        eggs.halfUpSprites = Load("prize_egg_{0}_up");
        eggs.halfDownSprites = Load("prize_egg_{0}_down");
        // The middles lie at 222, 320, 418, 516 and 614. CraneHandle has room for five distances,
        // so a sixth egg would overrun its array.
        eggs.eggGameObjects = [.. Enumerable.Range(0, 5)
            .Select(i => cabinet.AddWidget<Image>("Egg").Sized(EggSize, EggSize).Around(FirstEggX + i * EggGap, EggY))];
        // CreateEggs expects an EggManager on each egg in its first frame.
        foreach (var egg in eggs.eggGameObjects)
            egg.Object.Add<EggManager>();
        return eggs.eggGameObjects;
    }

    private void AddCrane(Widget cabinet, Image[] eggs)
    {
        var rail = cabinet.AddWidget<Widget>("Crane").Sized(720, 780).At(0, 0);
        // The middle is at 152 + 25 = 177, which puts the cable's upper end on the rail.
        var cable = rail.AddWidget<Panel>("Cable").Sized(8, CableLength).Around(FirstEggX, RailY + CableLength / 2);
        cable.Look = new Look(Palette.SecondInk, default, 0);

        var trolley = cable.AddWidget<Panel>("Trolley").Sized(76, 32).At(Spot.Top, 0, -16);
        trolley.Look = Look.Danger;
        trolley.Corner = 12;

        // 86 + 52 = 138 sets the egg's lower edge, so its middle hangs 86 below the cable's end.
        var egg = cable.AddWidget<Image>("Carried egg").Sized(EggSize, EggSize).At(Spot.Bottom, 0, -Grip - EggSize / 2);
        egg.Enabled = false;
        cable.AddPicture("crane_claw", 140, 130).At(Spot.Bottom, 0, -118);

        crane = rail.Object.Add<CraneHandle>();
        crane.craneImage = cable;
        crane.eggSprite = egg;
        crane.listEggs = [.. eggs];
        crane.displayPoint = EggGrabANM;
        crane.MaxLeft = FirstEggX - 20;
        // 222 + 392 - 4 = 610, just short of the last egg's middle at 614.
        crane.MaxRight = FirstEggX + 4 * EggGap - 4;
        // Must not be less than the cable's length at rest. The cable gets no shorter than that,
        // so the crane would never arrive at the top.
        crane.MaxTop = CableLength;
        // 500 - 86 - 152 = 262. The cable then ends at 414, and the claw's grip 86 below it meets
        // the eggs' middles at 500.
        crane.MaxDown = EggY - Grip - RailY;
        // Lies beyond MaxLeft, which the crane can pass because it doesn't turn round while
        // turnCount is 1.
        crane.positionXEggOut = 112;
        crane.eggSpritePositionBot = -470;
    }
}
