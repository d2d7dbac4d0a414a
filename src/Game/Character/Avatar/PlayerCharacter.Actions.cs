using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

// What takes time: timed actions, sleep and fishing.
public partial class PlayerCharacter
{
    private const float ShortestBarSeconds = 0.1f;
    private const float CastSeconds = 0.4f;
    private const float BiteSeconds = 3f;

    private bool _isAction, _canCancelAction, _isFishing;
    private Routine? _actionRoutine;
    private SceneObject? _actionProgress;
    private ActionSleep? _sleepTarget;
    private float _asleepSince;

    /// <summary>Where the line was last cast.</summary>
    public Vector3 FishingSpot { get; private set; }

    public bool IsDoingAction() => _isAction;
    public bool IsFishing() => _isFishing;
    public bool IsSleeping() => _sleepTarget != null;
    public ActionSleep? GetSleepTarget() => _sleepTarget;

    /// <summary>Holds the avatar for some seconds, whatever the player does, and then calls back. Ignored while it is busy.</summary>
    public void TriggerAction(float duration, Action? callback = null)
    {
        if (_isAction) return;

        _isAction = true;
        _canCancelAction = false;
        _isFishing = false;
        _actionRoutine?.Stop();
        _actionRoutine = StartRoutine(async () =>
        {
            await TheGame.Played(duration);
            _isAction = false;
            _canCancelAction = false;
            callback?.Invoke();
        });
    }

    /// <summary>The same with a bar that fills. A step or a click cancels it, and nobody is called back.</summary>
    public void TriggerProgressAction(float duration, Action? callback = null)
    {
        if (_isAction) return;

        TriggerAction(duration, callback);
        _canCancelAction = true;
        StopMove();
        if (duration <= ShortestBarSeconds || AssetData.Get().action_progress is not { } bar) return;

        _actionProgress = bar.MakeUnder(Object);
        _actionProgress.Get<ActionProgress>()!.duration = duration;
    }

    public void CancelAction()
    {
        _actionRoutine?.Stop();
        if (_actionProgress != null) _actionProgress.Destroy();
        _actionProgress = null;
        _isAction = false;
        _canCancelAction = false;
        _isFishing = false;
    }

    /// <summary>Cancels only what a step or a click may cancel.</summary>
    public void CancelProgressAction()
    {
        if (_canCancelAction) CancelAction();
    }

    /// <summary>Sets the avatar busy until it is called with false.</summary>
    public void SetDoingAction(bool action)
    {
        _isAction = action;
        _canCancelAction = false;
    }

    /// <summary>The clock runs faster until the sleeper moves or does something.</summary>
    public void Sleep(ActionSleep target)
    {
        if (IsSleeping() || !IsMovementEnabled()) return;

        _sleepTarget = target;
        _asleepSince = GameClock.Hours;
        StopAutoMove();
        SetGameSpeed(target.sleep_speed_mult);
    }

    /// <summary>By the clock of the game, which runs faster meanwhile.</summary>
    public float GetHoursSlept() => IsSleeping() ? GameClock.Hours - _asleepSince : 0;

    public void StopSleep()
    {
        if (!IsSleeping()) return;

        _sleepTarget = null;
        SetGameSpeed(1f);
    }

    /// <summary>Whoever was asleep when the last visit ended begins the next one beside the bed.</summary>
    public void LeaveBed() => ActionSleep.GetUp(this);

    /// <summary>Casts a line; whoever stands still for long enough gets something of what the source holds.</summary>
    public void FishItem(ItemProvider? source, int quantity)
    {
        if (source == null || !source.HasItem() || _isFishing || _isAction) return;

        FishingSpot = source.Position;
        FaceTorward(source.Position);
        TriggerAction(CastSeconds, () => _actionRoutine = StartRoutine(() => WaitForBite(source, quantity)));
        _isFishing = true;
    }

    private async Task WaitForBite(ItemProvider source, int quantity)
    {
        for (var left = BiteSeconds; left > 0 && !IsMoving(); left -= TheGame.IsPausedNow() ? 0 : Time.Delta) await Wait.NextFrame();

        _isFishing = false;
        if (IsMoving() || source == null || !source.HasItem()) return;

        source.RemoveItem();
        source.GainItem(this, quantity);
        source.PlayTakeSound();
    }

    private static void SetGameSpeed(float multiplier)
    {
        var game = TheGame.Get();
        if (game != null) game.SetGameSpeedMultiplier(multiplier);
    }
}
