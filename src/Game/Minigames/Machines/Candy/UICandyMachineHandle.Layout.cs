/*
 * Builds the candy machine's screen and fills the fields that its play uses. The order in Compose
 * matters: the sprites are loaded before the cabinet passes them to the globe, and the cabinet
 * creates the animation script that AddReveal later completes. The knob, the capsule and the
 * reveal are tied to DropPrize, OpenPrize and FinishOpenPrize as they are made.
 */
using System.Numerics;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

public partial class UICandyMachineHandle
{
    private Image _capsule = null!;
    private Glow _knobLight = null!;
    private Label _hint = null!;

    protected override void Compose()
    {
        // The three lists run in parallel: one index picks the whole capsule and both its halves.
        elipseSprites = Load("capsule_{0}");
        halfLeftSprite = Load("capsule_{0}_left");
        halfRightSprite = Load("capsule_{0}_right");
        pointText = Balance;

        AddCabinet();
        AddTurns();
        AddPrizes("In the capsules");
        Window.AddLink("Chances", OnPrizeInfo).At(Spot.TopRight, 44, 248);
        playButton = AddPlayButton("Play");
        playButton.Clicked.Add(Play);
        _hint = AddHint("");
        _hint.Style = TextStyle.Label;
        AddChances();
        AddReveal();
    }

    /// <summary>
    /// Keeps the order of the names, because the server's value is used as an index into the list.
    /// </summary>
    private static List<Sprite> Load(string pattern) => [.. MachineWarmUp.Looks(pattern).Select(name => ItemIcons.Get(name))];

    private void AddCabinet()
    {
        var cabinet = Machine.AddPicture("candy_back", 560, 800).At(112, 30);
        // The Animator goes on before CandyMachineAnimation, whose OnCreate looks for it on the
        // same object.
        cabinet.Object.Add<Animator>();
        candyMachineAnimation = cabinet.Object.Add<CandyMachineAnimation>();
        // Added after the back picture and before the front one, so that the capsules lie between
        // them.
        candyMachineAnimation.globe = cabinet.AddWidget<CandyGlobe>().Sized(420, 420).Around(280, 280);
        candyMachineAnimation.globe.Looks = elipseSprites;
        cabinet.AddPicture("candy_front", 560, 800).At(0, 0);
        candyMachineAnimation.bulbs = Bulbs.AddLine(cabinet, 280, 481, 310, 9);

        _knobLight = cabinet.AddWidget<Glow>().Sized(156, 156).Around(280, 584);
        // Half of 156, which makes the glow a circle; it extends 12 beyond the knob on each side.
        _knobLight.Corner = 78;
        _knobLight.Thickness = 14;
        dropButton = cabinet.AddHandle("Knob", 132, 132, DropPrize).Around(280, 584);
        dropButton.AddPicture("candy_knob", 132, 132).At(Spot.Center);

        // A tiny anchor at the chute's mouth. The drop animation sets the capsule's position
        // relative to it, so moving the chute moves the whole drop.
        var chute = cabinet.AddWidget<Widget>("Chute").Sized(2, 2).Around(280, 700);
        elipsePrize = chute.AddHandle("Capsule", 130, 130, OpenPrize).At(Spot.Center);
        _capsule = elipsePrize.AddWidget<Image>().Fill();
        candyMachineAnimation.capsule = elipsePrize;
    }

    private void AddTurns()
    {
        turnDisplay = AddTurnCard(out var card);
        var turns = card.Object.Add<UIMinigameCandyMachine_UITurn>();
        turns.uICandyMachineHandle = this;
        // The same label that UpdateUIPlayTurnCount writes through turnDisplay.
        turns.textTurnCount = turnDisplay;
        turns.buttonGetMoreTurn = AddGetMore(card);
        turns.uiBuyTurn = BuyTurnDialog.AddTo<UIMinigameCandyMachine_UIBuyTurn>(this, turns);
    }

    private void AddChances()
    {
        var card = MessageCard.AddTo(Screen, "Chances card", null, "Chances", "The rarer the colour, the more is inside.");
        PrizeList.AddTo(card.Card, Kind.Table, cellWidth: 227, showsChances: true).After(20);
        card.AddAnswer("OK", OffPrizeInfo);
        PrizeInfo = card;
    }

    private void AddReveal()
    {
        prizeDisPlay = Reveal.AddTo(Screen, "Opened capsule", new Vector2(220, 0), FinishOpenPrize);
        // The animation poses this reveal in its opening state, so the cabinet has to exist by
        // now.
        candyMachineAnimation.reveal = prizeDisPlay;
        pointTextPrize = prizeDisPlay.Amount;
        mainElipse = prizeDisPlay.Whole;
        halfLeftElipse = prizeDisPlay.FirstHalf;
        halfRightElipse = prizeDisPlay.SecondHalf;
    }
}
