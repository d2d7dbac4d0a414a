using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Asks the master server for a prize, then turns the wheel until its segment lies under the pointer.</summary>
public partial class UIMinigameWheelOfFortune : MachineScreen
{
    // The pointer never rests nearer than this to the edge of a segment.
    private const float EdgeDegrees = 2.5f;

    public Button buttonSpin = null!;
    public Label textScore = null!;
    public SceneObject panelBlockClick = null!;
    public UIMinigameWheelOfFortune_UITurn uiTurn = null!;

    /// <summary>Its children are the segments, clockwise; the first child of each is its picture.</summary>
    public Widget wheelPrize = null!;

    /// <summary>A spin takes 14.5 times as long.</summary>
    public float rotateAnimationTime = 0.5f;
    public float anglePerSlot;
    public ClientMinigameSlotMachineResponsePrize? responsePrize;

    // The lobby makes a new machine each time, which goes on from where the last one stood.
    private static float s_angle;

    private Sequence? _sequenceSpinWheelAnimation;
    private int _segmentAtPointer;
    private float _flap;

    static UIMinigameWheelOfFortune() => Statics.OnReset(static () => s_angle = 0);

    /// <summary>Counter-clockwise, from 0 up to 360.</summary>
    public float Angle
    {
        get => s_angle;
        set
        {
            s_angle = (value % 360 + 360) % 360;
            wheelPrize.TurnTo(s_angle);
        }
    }

    protected override MachineKind Kind => MachineKind.Wheel;

    private int? WonSegment => responsePrize?.slotValues is [var segment, ..] && segment >= 0 && segment < wheelPrize.Object.ChildCount
        ? segment
        : null;

    // Every edge of a segment knocks the pointer aside.
    protected override void OnLateFrame()
    {
        var segment = FindSegmentAtPointer();
        if (segment != _segmentAtPointer)
        {
            _segmentAtPointer = segment;
            _flap = 1;
            PlaySound("arcade_tick");
        }

        if (_flap == 0) return;

        _flap = MathF.Max(0, _flap - Time.Delta * 7);
        _pointer.TurnTo(-26 * _flap);
    }

    public void Init() => anglePerSlot = 45;

    public override void Show()
    {
        base.Show();
        UpdateUITurnCount();
        UpdateWonPoint();
    }

    /// <summary>A running spin jumps to its end.</summary>
    public override void Hide()
    {
        base.Hide();
        _sequenceSpinWheelAnimation?.Complete();
    }

    public void UpdateUITurnCount() => uiTurn.UpdateUIPlayTurnCount();

    public void UpdateWonPoint() => Read(SingletonMasterClient.GetUserWonPoints(), balance => textScore.Text = $"{balance.wonPoint}");

    /// <summary>At least half a turn away, so that the wheel has room to gather speed.</summary>
    public float CalculateInitialAngleToSpinSmoothly() => Angle >= 180 ? 720 : 360;

    public float CalculateFinalAngleOfPrize()
    {
        var leeway = anglePerSlot / 2 - EdgeDegrees;
        var final = anglePerSlot * WonSegment!.Value + Chance.Shared.Range(-leeway, leeway);
        if (MathF.Abs(final - Angle) <= 360) final += 360;

        Log.Info($"{final}");
        return final;
    }

    public void ResetToInitialState()
    {
        responsePrize = null;
        panelBlockClick.SetActive(false);
        _bulbs.IsRunning = false;
    }

    private int FindSegmentAtPointer() => (int)((Angle + anglePerSlot / 2) % 360 / anglePerSlot);

    private void OnButtonSpin_Clicked()
    {
        // The blocker stops the pointer, but not the keys.
        if (panelBlockClick.IsActive) return;

        panelBlockClick.SetActive(true);
        _bulbs.IsRunning = true;
        PlaySound("arcade_lever");
        StartRoutine(Play);
    }

    private async Task Play()
    {
        responsePrize = await Draw(SingletonMasterClient.PlayWheelOfFortune(new()), reply => reply);
        if (responsePrize.prizeType != "error") UpdateUITurnCount();
        if (WonSegment != null) await Spin();

        ShowResult(responsePrize);
        ResetToInitialState();
    }

    private Sequence Spin()
    {
        var time = rotateAnimationTime;
        var final = CalculateFinalAngleOfPrize();
        var spin = new Sequence(this)
            .Then(Turn(Angle, CalculateInitialAngleToSpinSmoothly(), 1.25f * time, Easing.CubicIn))
            .Then(Turn(0, 360, 0.5f * time, Easing.Linear).Loop(10, LoopKind.GoOn));
        for (var step = 0; step < 5; step++)
            spin.Then(Turn(72 * step, 72 * (step + 1), (0.15f + 0.05f * step) * time, Easing.Linear));

        // Below 0 the wheel would stop dead and creep backwards.
        spin.Then(Turn(0, final < 0 ? final + 360 : final, 7 * time, Easing.CubicOut));
        if (!Screen.IsShown) spin.Complete();
        return _sequenceSpinWheelAnimation = spin;
    }

    private Tween Turn(float from, float to, float seconds, Easing easing) =>
        Tween.Count(from, to, seconds, angle => Angle = angle, this).With(easing);

    private void ShowResult(ClientMinigameSlotMachineResponsePrize prize)
    {
        if (prize.prizeType == MachinePrize.Point)
        {
            WonPointUpdateEvent.Trigger();
            UpdateWonPoint();
        }

        var picture = WonSegment is { } segment ? wheelPrize.Object.GetChild(segment).GetChild(0).Get<Image>()!.Sprite : null;
        ShowPrize(prize, picture);
    }
}
