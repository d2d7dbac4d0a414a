namespace Quorrin.Engine.Interface;

/// <summary>A number of a widget that takes its time to change. A pause of the game does not stop it.</summary>
public sealed class Glide(Widget owner, Action<float>? changed = null)
{
    private static readonly List<Glide> s_running = Statics.List<Glide>();

    private readonly Widget _owner = owner;
    private float _from;
    private float _time;
    private float _seconds;
    private Curve _curve = Curve.Even;
    private bool _isRunning;

    static Glide() => Loop.Motion.Add(MoveAll);

    public float Value { get; private set; }
    public float Target { get; private set; }

    /// <summary>Called once when it has arrived; another order before that takes it back.</summary>
    public Action? Arrived { get; set; }

    public void GoTo(float target, float seconds, Curve curve)
    {
        if (Target == target && (_isRunning || Value == target)) return;
        if (seconds <= 0)
        {
            Set(target);
            return;
        }

        _from = Value;
        _time = 0;
        _seconds = seconds;
        _curve = curve;
        Target = target;
        if (_isRunning) return;

        _isRunning = true;
        s_running.Add(this);

        // Its first step comes after the next picture, which shows the beginning and not what was there before.
        NotifyChanged();
    }

    public void Set(float value)
    {
        Value = value;
        Target = value;
        _from = value;
        _time = _seconds;
        NotifyChanged();
    }

    /// <summary>Stays where it is and calls nobody.</summary>
    public void Stop()
    {
        _isRunning = false;
        s_running.Remove(this);
    }

    private static void MoveAll()
    {
        for (var i = s_running.Count - 1; i >= 0; i--)
        {
            // Whoever arrived may have stopped others.
            if (i >= s_running.Count) continue;

            var glide = s_running[i];
            if (glide.Move(Time.UnscaledDelta)) continue;

            glide.Stop();
            if (glide.Arrived != null && !glide._owner.IsDestroyed) MainThread.Run(glide.Arrived);
        }
    }

    /// <summary>False when it has arrived.</summary>
    private bool Move(float seconds)
    {
        if (_owner.IsDestroyed) return false;

        _time += seconds;
        var isThere = _time >= _seconds;
        Value = isThere ? Target : _from + (Target - _from) * _curve.At(_time / _seconds);
        NotifyChanged();
        return !isThere;
    }

    private void NotifyChanged()
    {
        if (changed != null) changed(Value);
        else _owner.Repaint();
    }
}
