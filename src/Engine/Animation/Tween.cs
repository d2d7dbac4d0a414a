using System.Runtime.CompilerServices;

namespace Quorrin.Engine.Animation;

/// <summary>What happens after one way of a tween.</summary>
public enum LoopKind
{
    /// <summary>From the start again.</summary>
    Restart,
    BackAndForth,
    /// <summary>The same way once more, from where it ended.</summary>
    GoOn,
}

/// <summary>
/// Changes something over time: <c>Tween.Move(door.Transform, open, seconds: 0.5f).With(Easing.CubicOut)</c>. It plays by itself from the
/// next frame on, ends with what it changes, and can be awaited.
/// </summary>
public abstract partial class Tween
{
    private SceneThing? _owner;
    private List<(Routine.Context? Context, Action Continue)>? _waiting;
    private Easing _easing = Easing.QuadraticOut;
    private LoopKind _loopKind;
    private float _delay, _time;
    private int _loops = 1;
    private bool _hasBegun, _isUnscaled;

    /// <summary>Length of one way.</summary>
    public float Seconds { get; private protected set; }

    /// <summary>Its own clock: 0.5 plays at half speed.</summary>
    public float TimeScale { get; set; } = 1f;

    public bool IsPlaying { get; private set; }

    /// <summary>It has come to its end or was stopped.</summary>
    public bool HasEnded { get; private set; }

    internal SceneThing? Owner => _owner;

    /// <summary>Part of a sequence, which moves it.</summary>
    internal bool IsStep { get; set; }

    /// <summary>With all loops and the delay; endless ones have no end.</summary>
    internal float TotalSeconds => _loops < 0 ? float.PositiveInfinity : _delay + Seconds * _loops;

    private protected bool GoesBack => _loopKind == LoopKind.BackAndForth;

    private protected Tween(SceneThing? owner, float seconds)
    {
        _owner = owner;
        Seconds = MathF.Max(seconds, 0f);
        IsPlaying = true;
        Tweens.Add(this);
    }

    /// <summary>It ends with this component, and with its tweens.</summary>
    public Tween For(Component owner)
    {
        _owner = owner;
        return this;
    }

    public Tween With(Easing easing)
    {
        _easing = easing;
        return this;
    }

    /// <summary>-1 goes on for ever.</summary>
    public Tween Loop(int times = -1, LoopKind kind = LoopKind.Restart)
    {
        _loops = times;
        _loopKind = kind;
        return this;
    }

    public Tween Delayed(float seconds)
    {
        _delay = seconds;
        return this;
    }

    /// <summary>Goes on while the game's time stands still.</summary>
    public Tween Unscaled()
    {
        _isUnscaled = true;
        return this;
    }

    public Tween At(float timeScale)
    {
        TimeScale = timeScale;
        return this;
    }

    /// <summary>Stops the clock and keeps the place.</summary>
    public Tween Pause()
    {
        IsPlaying = false;
        return this;
    }

    public void Play() => IsPlaying = true;

    /// <summary>Ends it where it is.</summary>
    public void Stop() => End();

    /// <summary>Jumps to the end; whoever awaits it goes on within the call. An endless one ends its present way.</summary>
    public void Complete()
    {
        if (HasEnded) return;

        GoTo(_loops < 0 ? _delay + Seconds : TotalSeconds);
        End();
    }

    /// <summary>Ends it back where it started, before its delay.</summary>
    public void Rewind()
    {
        if (HasEnded) return;

        if (_hasBegun) GoTo(_delay);
        End();
    }

    public Awaiter GetAwaiter() => new(this);

    /// <summary>Reads where it starts; comes once, when the delay is over.</summary>
    private protected abstract void Begin();

    /// <summary>Shows a part of the way. It can leave 0 to 1 when loops go on from the end.</summary>
    private protected abstract void Show(float part);

    internal void Move(float seconds, float unscaledSeconds)
    {
        if (HasEnded || !IsPlaying) return;
        if (!ReferenceEquals(_owner, null) && _owner == null)
        {
            End();
            return;
        }

        GoTo(_time + (_isUnscaled ? unscaledSeconds : seconds) * TimeScale);
        if (_time >= TotalSeconds) End();
    }

    /// <summary>Shows the state at a time since the start, delay included.</summary>
    internal void GoTo(float time)
    {
        _time = MathF.Min(time, TotalSeconds);
        if (_time < _delay) return;

        if (!_hasBegun)
        {
            _hasBegun = true;
            Begin();
        }
        Show(PartAt(_time - _delay));
    }

    /// <summary>Ends without a word; for sequences, whose steps are no tweens of their own.</summary>
    internal void End()
    {
        if (HasEnded) return;

        HasEnded = true;
        IsPlaying = false;
        if (_waiting == null) return;
        foreach (var (context, continuation) in _waiting) Routine.Continue(context, continuation);
    }

    private float PartAt(float time)
    {
        if (Seconds <= 0) return 1f;

        var ways = time / Seconds;
        var done = MathF.Floor(ways);
        // The very end of the last way belongs to it, not to one that never comes.
        if (_loops > 0 && done >= _loops) done = _loops - 1;
        var part = ways - done;

        return _loopKind switch
        {
            LoopKind.BackAndForth when (int)done % 2 == 1 => _easing.At(1 - part),
            LoopKind.GoOn => done + _easing.At(part),
            _ => _easing.At(part),
        };
    }

    /// <summary>For <c>await</c>.</summary>
    public readonly struct Awaiter(Tween tween) : INotifyCompletion
    {
        public bool IsCompleted => tween.HasEnded;
        public void GetResult() { }
        public void OnCompleted(Action continuation) =>
            (tween._waiting ??= []).Add((SynchronizationContext.Current as Routine.Context, continuation));
    }
}
