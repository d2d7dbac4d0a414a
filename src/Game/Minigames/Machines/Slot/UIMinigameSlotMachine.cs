/*
 * Runs one play of the slot machine from click to popup. OnButtonPlay_Clicked locks the screen and
 * calls Play, which spins the reels while it waits for the server, has StopReelsOn halt them on
 * the reply's values, and calls Reset to unlock before the prize is shown. _tweenSlotRolls holds
 * the spin of each reel at the same index as slotRolls, and OnFrame ticks while the last of them
 * runs. The tabs are apart from this: OpenTab shows one page and hides the other two.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Spins three reels until the master server has answered, and stops them one by one on its values.</summary>
public partial class UIMinigameSlotMachine : MachineScreen
{
    /// <summary>
    /// Tied to two other numbers: 5 * slotStepPositionMultiplier (170) must equal 2 *
    /// slotEndPositionValue (425), or the loop would visibly jump.
    /// </summary>
    private const int Symbols = 5;

    // A reel begins to brake this far before its symbol.
    private const float BrakingWay = 16;

    public SceneObject panelBlockClick = null!;
    public Button buttonPlay = null!;
    public Transform slotMachineHandle = null!;

    /// <summary>In the order in which they stop.</summary>
    public Transform[] slotRolls = [];
    public Button buttonTabPrizeInfo = null!, buttonTabBuyTurn = null!, buttonTabLeaderboard = null!;

    public float buttonPlayPressedAnimationTime = 0.1f;
    public float slotInfiniteAnimationTime = 0.2f;
    public float slotFinishedAnimationTime = 0.5f;

    /// <summary>The height of one symbol.</summary>
    public float slotStepPositionMultiplier = 170;

    /// <summary>Half of all symbols, so that the jump from top to bottom cannot be seen.</summary>
    public float slotEndPositionValue = 425;
    public Color colorFlicker = Color.Parse("#EC6A9C");
    public float flickerIntervalTime = 0.2f;

    public bool isAPIRequestDone;
    public ClientMinigameSlotMachineResponsePrize? responsePrize;

    public UIMinigameSlotMachine_UIScoreAndTurn uiScoreAndTurn = null!;
    public UIMinigameSlotMachine_UIBuyTurn uiBuyTurn = null!;
    public UIMinigameSlotMachine_UIPrizeInfo uiPrizeInfo = null!;
    public UIMinigameSlotMachine_UILeaderboard uiLeaderboard = null!;

    private Tween[] _tweenSlotRolls = [];
    private float _untilTick;

    protected override MachineKind Kind => MachineKind.Slot;

    protected override void OnCreate()
    {
        base.OnCreate();
        // OpenTab needs the buttons and pages that Compose stores, so they must exist by now.
        OnButtonTabPrizeInfo_Clicked();
    }

    protected override void OnFrame()
    {
        // Before the first play the array is empty and the pattern does not match.
        if (_tweenSlotRolls is not [.., { HasEnded: false } last]) return;

        // At half speed the ticks slow down with the reels, from 0.06 to 0.12 seconds apart.
        _untilTick -= Time.Delta * last.TimeScale;
        if (_untilTick > 0) return;

        _untilTick = 0.06f;
        PlaySound("arcade_tick");
    }

    public override void Show()
    {
        base.Show();
        uiScoreAndTurn.UpdateUIPlayTurnCountAndScore();
    }

    public UIPopupInfo GetUIPopupInfo() => uiPopupInfo;

    public UIMinigameSlotMachine_UIScoreAndTurn GetUIScoreAndTurn() => uiScoreAndTurn;

    public void SetButtonPlayInteractable(bool flag) => buttonPlay.IsInteractable = flag;

    public void OnButtonTabPrizeInfo_Clicked() => OpenTab(buttonTabPrizeInfo);

    public void OnButtonTabBuyTurn_Clicked() => OpenTab(buttonTabBuyTurn);

    public void OnButtonTabLeaderboard_Clicked() => OpenTab(buttonTabLeaderboard);

    public void Play() => StartRoutine(async () =>
    {
        // Taken before StartReels moves each reel to the bottom, so that PutReels can restore
        // them.
        var heights = Array.ConvertAll(slotRolls, reel => reel.LocalPosition.Y);
        StartReels();
        isAPIRequestDone = false;
        responsePrize = await Draw(SingletonMasterClient.PlaySlotMachine(new()), reply => reply);
        isAPIRequestDone = true;
        uiScoreAndTurn.UpdateUIPlayTurnCount();

        var values = responsePrize.slotValues ?? [];
        // The first three values must be from 0 to 4. With [1, 1, 5] or no array at all,
        // StopReelsOn is skipped and the old heights come back.
        var canShow = values.Length >= slotRolls.Length && values.Take(slotRolls.Length).All(value => value is >= 0 and < Symbols);
        if (canShow) await StopReelsOn(values);

        var picture = canShow && MinigamePrizeHandler.IsWin(responsePrize) ? _symbols[values[0]] : null;
        // Reset clears responsePrize, so the reply is kept here. Reset must also stop the loops
        // before PutReels, or they would go on moving the reels.
        var prize = responsePrize;
        Reset();
        if (!canShow) PutReels(heights);
        ShowPrize(prize, picture);
        // Left until now, since a new score during the spin would give the result away.
        uiScoreAndTurn.UpdateUIScore();
    });

    /// <summary>
    /// Play locks nothing itself, so button and blocker are set before it; Reset releases both.
    /// </summary>
    private void OnButtonPlay_Clicked()
    {
        Dip(buttonPlay.Transform, 20);
        Dip(slotMachineHandle, 100);
        PlaySound("arcade_lever");
        SetButtonPlayInteractable(false);
        panelBlockClick.SetActive(true);
        Play();
    }

    private void Dip(Transform part, float depth)
    {
        // A refusal can be back, and the next click made, before the last dip has ended.
        Tween.CompleteAll(part.Object);
        // Two legs, down and up again, of 0.1 seconds each. The depth counts from the present
        // height, so the part must be at rest here.
        Tween.MoveLocalY(part, part.LocalPosition.Y - depth, buttonPlayPressedAnimationTime).Loop(2, LoopKind.BackAndForth);
    }

    private void StartReels()
    {
        foreach (var reel in slotRolls)
            reel.LocalPosition = reel.LocalPosition with { Y = -slotEndPositionValue };
        // One pass covers 850 in 0.2 seconds, or 25 symbols a second, and repeats until stopped.
        // Linear easing keeps the speed even across the jump.
        _tweenSlotRolls = Array.ConvertAll(slotRolls,
            reel => Tween.MoveLocalY(reel, slotEndPositionValue, slotInfiniteAnimationTime).With(Easing.Linear).Loop());

        Tween.Of(_flicker, () => Color.White, color => _flicker.Color = color, colorFlicker, flickerIntervalTime)
            .Loop(kind: LoopKind.BackAndForth);
        RunBulbs(true);
    }

    private async Task StopReelsOn(int[] values)
    {
        await Wait.Milliseconds(1000);
        foreach (var spin in _tweenSlotRolls)
            spin.TimeScale = 0.5f;
        await Wait.Milliseconds(1000);

        for (var i = 0; i < slotRolls.Length; i++)
        {
            // The height that centres the value: 0 gives -340, 2 gives 0 and 4 gives 340.
            var target = slotStepPositionMultiplier * (values[i] - 2);
            await WaitForPosition(slotRolls[i], target);
            // The loop must end first, or two tweens would set the same height. The new one
            // settles the reel from wherever it was caught.
            _tweenSlotRolls[i].Stop();
            await Tween.MoveLocalY(slotRolls[i], target, slotFinishedAnimationTime);
            PlaySound("arcade_stop");
        }
    }

    // In a long frame the reel may pass the top and begin again; waiting on could then last for ever.
    private static async Task WaitForPosition(Transform reel, float target)
    {
        var highest = reel.LocalPosition.Y;
        // A reel already at or above the target is not waited for; the final tween brings it down.
        if (target <= highest) return;

        await Wait.Until(() =>
        {
            var height = reel.LocalPosition.Y;
            var hasPassed = height >= target - BrakingWay || height < highest;
            highest = height;
            return hasPassed;
        });
    }

    // They spin side by side, so wherever a refusal stops them they show three alike.
    private void PutReels(float[] heights)
    {
        foreach (var (reel, height) in slotRolls.Zip(heights)) reel.LocalPosition = reel.LocalPosition with { Y = height };
    }

    private void Reset()
    {
        // After StopReelsOn the spins are stopped already; this is what halts them when a reply
        // could not be shown.
        foreach (var spin in _tweenSlotRolls)
            spin.Stop();
        Tween.StopAll(_flicker);
        _flicker.Color = Color.White;
        RunBulbs(false);

        responsePrize = null;
        SetButtonPlayInteractable(true);
        StartRoutine(uiBuyTurn.RefreshState);
        panelBlockClick.SetActive(false);
    }

    private void RunBulbs(bool run)
    {
        foreach (var bulbs in Machine.Object.GetAllBelow<Bulbs>(inactiveToo: true))
            bulbs.IsRunning = run;
    }

    private void OpenTab(Button open)
    {
        foreach (var tab in (Button[])[buttonTabPrizeInfo, buttonTabBuyTurn, buttonTabLeaderboard])
            tab.Kind = tab == open ? ButtonKind.Chosen : ButtonKind.Quiet;

        if (open == buttonTabPrizeInfo) uiPrizeInfo.Show();
        else uiPrizeInfo.Hide();

        if (open == buttonTabBuyTurn) uiBuyTurn.Show();
        else uiBuyTurn.Hide();

        if (open == buttonTabLeaderboard) uiLeaderboard.Show();
        else uiLeaderboard.Hide();
    }
}
