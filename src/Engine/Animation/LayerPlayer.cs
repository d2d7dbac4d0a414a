/*
 * Keeps the clock of one layer's current state and turns it into a pose and a weight. Move
 * advances the clock, raises marks and takes at most one change; Sample then computes the pose,
 * which Skeleton reads together with Weight. Every switch of state runs through Enter, which
 * freezes the last sampled pose as the start of the fade.
 */
namespace Quorrin.Engine.Animation;

/// <summary>Plays one layer for one figure: which state, how far, and what still flows out of the last one.</summary>
internal sealed class LayerPlayer
{
    private readonly AnimationLayer _layer;
    private readonly Animator _animator;
    private readonly AnimatorValues _values;
    private BonePose[] _pose = [], _from = [];
    private float _fadeSeconds, _fadedSeconds, _fromWeight;

    public AnimationState State { get; private set; }

    /// <summary>The one before, while it still shows.</summary>
    public AnimationState? Last { get; private set; }

    /// <summary>1 is the end of the motion; loops count on.</summary>
    public float Time { get; private set; }
    public float LastTime { get; private set; }

    /// <summary>How much of the layers below it covers.</summary>
    public float Weight { get; private set; }

    public ReadOnlySpan<BonePose> Pose => _pose;

    public LayerPlayer(AnimationLayer layer, Animator animator, AnimatorValues values)
    {
        if (layer.States.Count == 0) throw new InvalidOperationException($"Layer '{layer.Name}' has no state to begin with.");

        _layer = layer;
        _animator = animator;
        _values = values;
        State = layer.States[0];
    }

    /// <summary>
    /// False means that the layer has no such state. Without a time, a state that is still running
    /// is left alone; an explicit time restarts it.
    /// </summary>
    public bool TryPlay(int hash, float? time)
    {
        if (_layer.Find(hash) is not { } state) return false;
        if (time == null && state == State && !HasFinished) return true;

        // Before the first Sample there is no pose to fade from, so the state starts at once.
        Enter(state, time ?? 0, _pose.Length == 0 ? 0 : Animator.PlaySeconds);
        return true;
    }

    public void Move(float seconds)
    {
        MoveTime(seconds);
        _fadedSeconds += seconds;
        // Clearing Last here keeps the division by _fadeSeconds in Sample above zero and its share
        // below 1.
        if (_fadedSeconds >= _fadeSeconds) Last = null;

        if (FindChange() is not { } change) return;
        change.Take(_values);
        Enter(change.Target, 0, change.Seconds);
    }

    /// <summary>Works out the pose of this layer alone.</summary>
    public void Sample(ReadOnlySpan<BonePose> rest)
    {
        if (_pose.Length != rest.Length)
        {
            _pose = new BonePose[rest.Length];
            _from = new BonePose[rest.Length];
        }

        var isMoving = State.Motion != null;
        if (isMoving)
        {
            rest.CopyTo(_pose);
            // A finished clip is held at 1, since 1 % 1 would show its start again.
            State.Motion!.Sample(_values, HasFinished ? 1f : Time % 1f, _pose);
        }
        Weight = isMoving ? 1f : 0f;
        if (Last == null) return;

        var share = _fadedSeconds / _fadeSeconds;
        // Eases the fade at both ends: a share of 0.25 becomes 0.0625 * 2.5 = 0.156.
        share = share * share * (3 - 2 * share);
        Weight = _fromWeight + (Weight - _fromWeight) * share;
        // Without a motion the old pose stays and only its weight sinks. If nothing showed before,
        // the new pose appears unmixed and only its weight rises.
        if (!isMoving || _fromWeight == 0) return;
        for (var i = 0; i < _pose.Length; i++) _pose[i] = BonePose.Blend(_from[i], _pose[i], share);
    }

    private bool HasFinished => Time >= 1f && State.Motion is { } motion && !motion.FindMainClip(_values).Loops;

    private void MoveTime(float seconds)
    {
        if (State.Motion is not { } motion) return;

        var speed = State.Speed * (State.SpeedParameter < 0 ? 1f : _values[State.SpeedParameter]);
        var before = Time;
        // Time counts rounds, not seconds: 0.1 s of a 0.5 s motion at speed 1 adds 0.2. The lower
        // limit avoids dividing by zero.
        Time += seconds * speed / MathF.Max(motion.Seconds(_values), 0.001f);
        var clip = motion.FindMainClip(_values);
        if (!clip.Loops) Time = MathF.Min(Time, 1f);
        // Marks are raised only while time runs forward, so a clip resting at its end raises none.
        if (clip.Marks.Length > 0 && Time > before) RaiseMarks(clip, before, Time);
    }

    private void RaiseMarks(Clip clip, float from, float to)
    {
        foreach (var mark in clip.Marks)
        {
            // With a mark at 0.2, a step from 1.9 to 2.3 gives Ceiling(1.7) + 0.2 = 2.2, which
            // lies within the step.
            var at = mark.Second / clip.Seconds;
            // The next time that the mark is passed, counted in whole rounds.
            var next = MathF.Ceiling(from - at) + at;
            // A loop leaves a mark exactly at the end of a step to the next one. A clip that
            // doesn't loop stops at 1, so a mark there needs the equality.
            if (next >= from && next < to || next == to && !clip.Loops) _animator.Marked.Raise(mark.Name);
        }
    }

    private AnimationChange? FindChange()
    {
        // Changes from any state go before the state's own, and the first one due wins.
        foreach (var change in _layer.FromAny)
            if ((change.MayRepeat || change.Target != State) && change.IsDue(_values, Time)) return change;
        foreach (var change in State.Changes)
            if (change.IsDue(_values, Time)) return change;
        return null;
    }

    // The old pose stands still while the new movement flows out of it, whatever was being blended before.
    private void Enter(AnimationState state, float time, float seconds)
    {
        // _pose already holds the mix of a running fade, so interrupting one causes no jump.
        _pose.CopyTo(_from, 0);
        _fromWeight = Weight;
        (Last, LastTime) = seconds > 0 ? (State, Time) : (null, 0);
        _fadeSeconds = seconds;
        _fadedSeconds = 0;

        if (State != state && State.Held != null) State.Held(_animator, false);
        var isNew = State != state;
        State = state;
        Time = time;
        // Called after State and Time are set, so the callback sees the new state. Entering the
        // same state again calls neither side.
        if (isNew && state.Held != null) state.Held(_animator, true);
    }
}
