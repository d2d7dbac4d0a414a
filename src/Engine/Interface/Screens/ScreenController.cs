namespace Quorrin.Engine.Interface;

/// <summary>What a screen does at each step of its life. It stands on the object of the screen's widget.</summary>
public abstract class ScreenController : Script
{
    // Nobody waits longer for a movement that forgets to tell its end.
    private const float LongestTransition = 1;

    private Routine? _closing;

    /// <summary>The frame it is registered with.</summary>
    public ScreenFrame? Frame { get; internal set; }

    /// <summary>Under which it is registered.</summary>
    public virtual string ScreenId => Name;

    /// <summary>Windows replace each other, panels do not.</summary>
    public virtual bool IsWindow => false;

    /// <summary>A window that leaves the one below it in sight.</summary>
    public virtual bool IsPopup => false;

    /// <summary>False as soon as it begins to close.</summary>
    public bool IsVisible => Object.IsActive && _closing == null;

    /// <summary>How it appears and goes; null does it at once.</summary>
    public ScreenTransition? Opening { get; set; } = ScreenMoves.Pop;

    /// <inheritdoc cref="Opening"/>
    public ScreenTransition? Closing { get; set; } = ScreenMoves.Leave;

    /// <summary>Closes this window. The one below it is seen again.</summary>
    public void Close()
    {
        if (Frame.IsAlive(out var frame)) frame.CloseWindow(this);
    }

    internal void Show(object? payload)
    {
        ShowAgain();
        Take(payload);
    }

    internal void ShowAgain()
    {
        if (IsVisible) return;

        if (_closing != null) _closing.Stop();
        _closing = null;
        SetInert(false);
        Object.SetActive(true);
        if (Opening != null && Get<Widget>().IsAlive(out var widget)) Opening(widget, static () => { });
    }

    internal void Hide()
    {
        if (!IsVisible) return;

        WhileHiding();
        SetInert(true);
        if (Closing != null && Object.IsActiveInHierarchy && Get<Widget>().IsAlive(out var widget))
            _closing = StartRoutine(() => Close(widget, Closing));
        else Object.SetActive(false);
    }

    /// <summary>It begins to close.</summary>
    protected virtual void WhileHiding() { }

    private protected virtual void Take(object? payload) { }

    // While it goes, the keys belong to what is below it.
    private void SetInert(bool isInert)
    {
        if (Get<Widget>().IsAlive(out var widget)) widget.IsInert = isInert;
    }

    private async Task Close(Widget widget, ScreenTransition closing)
    {
        var isDone = false;
        var end = Time.UnscaledNow + LongestTransition;
        closing(widget, () => isDone = true);
        await Wait.Until(() => isDone || Time.UnscaledNow >= end);
        _closing = null;
        Object.SetActive(false);
    }
}

/// <summary>A screen that is told what it is about when it is shown, and again when it is shown while it can be seen.</summary>
public abstract class ScreenController<TPayload> : ScreenController where TPayload : class
{
    /// <summary>Null before the first one.</summary>
    protected TPayload? Payload { get; private set; }

    /// <summary>There is a new payload.</summary>
    protected virtual void OnPayload(TPayload payload) { }

    private protected override void Take(object? payload)
    {
        if (payload == null) return;
        if (payload is not TPayload known)
            throw new ArgumentException($"Screen '{ScreenId}' takes a {typeof(TPayload).Name}, not a {payload.GetType().Name}.");

        Payload = known;
        OnPayload(known);
    }
}

/// <summary>Moves a screen's widget in or out and calls back when it is done. It runs in time that a pause does not stop.</summary>
public delegate void ScreenTransition(Widget screen, Action done);
