/*
 * Runs a round of the candy machine. Play starts the mixing, EnableDropButton offers the knob
 * after a delay, DropPrize asks the server and lets a capsule fall, OpenPrize starts the reveal,
 * and FinishOpenPrize closes it. GetReady is the shared resting state, entered on Show, after a
 * reveal and when no capsule can be dropped. The order is kept by enabling or showing the control
 * for the next step.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The candy machine's play: mix, turn the knob, take the capsule, open it.</summary>
public partial class UICandyMachineHandle : MachineScreen
{
    /// <summary>
    /// The wait before the knob is offered; the mixing itself goes on until the knob is turned.
    /// </summary>
    private const float MixSeconds = 2;

    public CandyMachineAnimation candyMachineAnimation = null!;
    public Button playButton = null!, dropButton = null!;

    /// <summary>The capsule that drops out.</summary>
    public Button elipsePrize = null!;
    public Label pointText = null!, turnDisplay = null!, pointTextPrize = null!;
    public Reveal prizeDisPlay = null!;
    public Modal PrizeInfo = null!;
    public Image mainElipse = null!, halfLeftElipse = null!, halfRightElipse = null!;

    /// <summary>By the value that the master server sends.</summary>
    public List<Sprite> elipseSprites = [], halfLeftSprite = [], halfRightSprite = [];

    /// <summary>The knob was turned and the reply is not there yet.</summary>
    public bool isDropButtonClicked;
    /// <summary>
    /// True from the turn of the knob until the capsule is opened or the machine reset; meanwhile
    /// OnFrame sets the knob's angle.
    /// </summary>
    public bool isGetPrize;
    public ClientMinigameCandyMachineResponsePrize? responsePrize;

    // From the play button until the opened capsule is closed.
    private bool _isPlaying;
    /// <summary>
    /// Kept so that GetReady can stop it; otherwise reopening the screen during the mixing would
    /// still bring up the knob.
    /// </summary>
    private Routine? _mixing;

    protected override MachineKind Kind => MachineKind.Candy;

    protected override void OnFrame()
    {
        // Held at -60 while the reply is awaited, and back at 0 once it is there.
        if (isGetPrize) dropButton.TurnTo(isDropButtonClicked ? -60 : 0);
        // The light pulses between 0.3 and 1 in alpha, about once in 0.7 seconds.
        if (dropButton.IsInteractable) _knobLight.Color = Color.White.WithAlpha(0.65f + 0.35f * MathF.Sin((float)Time.Now * 9));
    }

    public override void Show()
    {
        base.Show();
        GetReady();
    }

    public void UpdateUIPlayTurnCount() => Read(SingletonMasterClient.CandyMachineGetUserData(), data =>
    {
        pointText.Text = $"{data.wonPoint}";
        turnDisplay.Text = $"{data.availablePlayTurnCount}";
        // A reply that arrives during a round may refresh the numbers, but must not enable Play or
        // replace the hint.
        if (_isPlaying) return;

        playButton.IsInteractable = data.availablePlayTurnCount > 0;
        ShowHint(playButton.IsInteractable ? "Every capsule wins." : "You have no turns left. Please buy some.");
    });

    public void Play()
    {
        _isPlaying = true;
        candyMachineAnimation.OnPlayAni();
        elipsePrize.Object.SetActive(false);
        playButton.IsInteractable = false;
        ShowHint("Mixing the capsules ...");
        PlaySound("coin");
        _mixing = Delay(MixSeconds, EnableDropButton);
    }

    public void EnableDropButton()
    {
        Log.Info("can be drop prize");
        OfferKnob(true);
        ShowHint("Turn the knob!");
        Focus.Set(dropButton);
    }

    public void DropPrize() => StartRoutine(async () =>
    {
        // Comes before the capsule's state is played, since the OnPlay flag would pull the
        // animator back to mixing.
        candyMachineAnimation.OffPlayAni();
        isDropButtonClicked = true;
        isGetPrize = true;
        // Withdrawn before the first await, so a second turn cannot send another request for this
        // round.
        OfferKnob(false);
        PlaySound("arcade_lever");
        ShowHint("Here it comes ...");

        // Held in a variable because it is used twice: Draw converts its reply to the common prize
        // type, and the await below takes the candy reply itself.
        var request = SingletonMasterClient.CandyMachinePlay(new());
        var prize = await Draw(request, reply => new()
        {
            slotValues = reply.slotValues,
            prizeType = reply.prizeType,
            prizeReferenceId = reply.prizeReferenceId,
            amount = reply.amount,
        });
        isDropButtonClicked = false;
        (responsePrize, _) = await request;

        // Fails on null or empty slotValues as well as on a first value out of range: with six
        // sprites, 0 to 5 pass and 6 does not.
        if (prize.slotValues is [var look, ..] && look >= 0 && look < elipseSprites.Count)
        {
            DropCapsule(look, prize);
            return;
        }

        // A refusal, or a prize that no capsule can show.
        GetReady();
        // Comes after the reset, so the outcome is shown over a machine that is ready again.
        ShowPrize(prize, null);
    });

    public void OpenPrize()
    {
        MarkSeen();
        prizeDisPlay.Show();
        elipsePrize.Object.SetActive(false);
        candyMachineAnimation.ONOpenPrizeAni();
        // From here OnFrame leaves the knob's angle alone.
        isGetPrize = false;
    }

    public void FinishOpenPrize()
    {
        prizeDisPlay.Hide();
        GetReady();
    }

    public void OnPrizeInfo() => PrizeInfo.Show();

    public void OffPrizeInfo() => PrizeInfo.Hide();

    /// <summary>
    /// Expects an index that is valid in all three sprite lists. The reveal is filled now, while
    /// the capsule is still closed, so OpenPrize just has to show it.
    /// </summary>
    private void DropCapsule(int look, ClientMinigameSlotMachineResponsePrize prize)
    {
        Log.Info($"{look}");
        prizeDisPlay.Fill(prize);
        _capsule.Sprite = elipseSprites[look];
        mainElipse.Sprite = elipseSprites[look];
        halfLeftElipse.Sprite = halfLeftSprite[look];
        halfRightElipse.Sprite = halfRightSprite[look];

        // Active again before it is animated and focused, as Play and GetReady switch it off.
        elipsePrize.Object.SetActive(true);
        candyMachineAnimation.OnShowPrize();
        PlaySound("arcade_roll");
        ShowHint("Tap the capsule to open it.");
        Focus.Set(elipsePrize);
    }

    private void GetReady()
    {
        // Null until the first round.
        _mixing?.Stop();
        _isPlaying = false;
        isGetPrize = false;
        // With these flags off the animator can go from opening or mixing back to idle.
        candyMachineAnimation.OffOpenPrizeAni();
        candyMachineAnimation.OffPlayAni();
        candyMachineAnimation.OffShowPrize();
        elipsePrize.Object.SetActive(false);
        dropButton.TurnTo(0);
        OfferKnob(false);

        // Until the turns are known; a silent server must not lock the machine.
        playButton.IsInteractable = true;
        ShowHint("Every capsule wins.");
        Focus.Set(playButton);
        // Last, because its reply corrects the button and hint set above, and does so just while
        // _isPlaying is false.
        UpdateUIPlayTurnCount();
    }

    /// <summary>
    /// Button and light change together, so the knob glows exactly when it can be turned.
    /// </summary>
    private void OfferKnob(bool offer)
    {
        dropButton.IsInteractable = offer;
        _knobLight.Object.SetActive(offer);
    }

    private void ShowHint(string text) => _hint.Text = Languages.Translate(text);
}
