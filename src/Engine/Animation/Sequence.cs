namespace Quorrin.Engine.Animation;

/// <summary>
/// Tweens, waits and calls one after the other: <c>new Sequence(owner).Then(up).Wait(1).Then(down).Call(Close)</c>. Each tween reads where
/// it starts when its turn comes.
/// </summary>
public sealed class Sequence : Tween
{
    private readonly record struct Step(float Start, Tween? Tween, Action? Call);

    private readonly List<Step> _steps = [];
    private float _last = -1f;

    /// <summary>It plays evenly; the easing of each tween is its own.</summary>
    public Sequence(SceneThing? owner = null) : base(owner, 0) => With(Easing.Linear);

    public Sequence Then(Tween tween)
    {
        if (float.IsInfinity(tween.TotalSeconds))
            throw new ArgumentException("An endless tween can't be a step; loop the sequence instead.");

        tween.IsStep = true;
        _steps.Add(new Step(Seconds, tween, null));
        Seconds += tween.TotalSeconds;
        return this;
    }

    public Sequence Wait(float seconds)
    {
        Seconds += seconds;
        return this;
    }

    public Sequence Call(Action action)
    {
        _steps.Add(new Step(Seconds, null, action));
        return this;
    }

    private protected override void Begin() { }

    private protected override void Show(float part)
    {
        var time = part * Seconds;
        if (time < _last)
        {
            if (!GoesBack) ShowSteps(Seconds);
            GoBack(time);
        }
        ShowSteps(time);
    }

    private void ShowSteps(float time)
    {
        foreach (var step in _steps)
        {
            if (step.Start > time) continue;

            if (step.Tween != null) step.Tween.GoTo(time - step.Start);
            else if (step.Start > _last) step.Call!();
        }
        _last = time;
    }

    // The last steps first, so that what they changed is undone before the earlier ones show themselves.
    private void GoBack(float time)
    {
        for (var i = _steps.Count - 1; i >= 0; i--)
            if (_steps[i].Start > time && _steps[i].Tween is { } tween) tween.GoTo(0);
        _last = GoesBack ? time : -1f;
    }
}
