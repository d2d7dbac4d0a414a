using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

// What takes time: timed actions, sleep and fishing.
public partial class PlayerCharacter
{
    private const float ShortestBarSeconds = 0.1f;
    private const float CastSeconds = 0.4f;
    private const float BiteSeconds = 3f;

    private bool is_action, can_cancel_action, is_fishing;
    private Routine? action_routine;
    private SceneObject? action_progress;
    private ActionSleep? sleep_target;

    /// <summary>Where the line was last cast.</summary>
    public Vector3 FishingSpot { get; private set; }

    public bool IsDoingAction() => is_action;
    public bool IsFishing() => is_fishing;
    public bool IsSleeping() => sleep_target != null;
    public ActionSleep? GetSleepTarget() => sleep_target;

    /// <summary>Holds the avatar for some seconds, whatever the player does, and then calls back. Ignored while it is busy.</summary>
    public void TriggerAction(float duration, Action? callback = null)
    {
        if (is_action) return;

        is_action = true;
        can_cancel_action = false;
        is_fishing = false;
        action_routine?.Stop();
        action_routine = Delay(duration, () =>
        {
            is_action = false;
            can_cancel_action = false;
            callback?.Invoke();
        });
    }

    /// <summary>The same with a bar that fills. A step or a click cancels it, and nobody is called back.</summary>
    public void TriggerProgressAction(float duration, Action? callback = null)
    {
        if (is_action) return;

        TriggerAction(duration, callback);
        can_cancel_action = true;
        StopMove();
        if (duration <= ShortestBarSeconds || AssetData.Get().action_progress is not { } bar) return;

        action_progress = bar.MakeUnder(Object);
        action_progress.Get<ActionProgress>()!.duration = duration;
    }

    public void CancelAction()
    {
        action_routine?.Stop();
        if (action_progress != null) action_progress.Destroy();
        action_progress = null;
        is_action = false;
        can_cancel_action = false;
        is_fishing = false;
    }

    /// <summary>Sets the avatar busy until it is called with false.</summary>
    public void SetDoingAction(bool action)
    {
        is_action = action;
        can_cancel_action = false;
    }

    /// <summary>The clock runs faster until the sleeper moves or does something.</summary>
    public void Sleep(ActionSleep target)
    {
        if (IsSleeping() || !IsMovementEnabled()) return;

        sleep_target = target;
        auto_move = false;
        auto_move_attack = null;
        SetGameSpeed(target.sleep_speed_mult);
    }

    public void StopSleep()
    {
        if (!IsSleeping()) return;

        sleep_target = null;
        SetGameSpeed(1f);
    }

    /// <summary>Casts a line; whoever stands still for long enough gets something of what the source holds.</summary>
    public void FishItem(ItemProvider? source, int quantity)
    {
        if (source == null || !source.HasItem() || is_fishing || is_action) return;

        FishingSpot = source.Position;
        FaceTorward(source.Position);
        TriggerAction(CastSeconds, () => action_routine = StartRoutine(() => WaitForBite(source, quantity)));
        is_fishing = true;
    }

    private async Task WaitForBite(ItemProvider source, int quantity)
    {
        var bite = Time.Now + BiteSeconds;
        await Wait.Until(() => Time.Now >= bite || IsMoving());

        is_fishing = false;
        if (IsMoving() || source == null || !source.HasItem()) return;

        source.RemoveItem();
        source.GainItem(this, quantity);
    }

    private static void SetGameSpeed(float multiplier)
    {
        var game = TheGame.Get();
        if (game != null) game.SetGameSpeedMultiplier(multiplier);
    }
}
