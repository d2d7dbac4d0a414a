using System.Numerics;

namespace Quorrin.Engine.Interface;

/// <summary>One pointer, a mouse or a finger: what it is over, what it holds down, and what it drags.</summary>
internal sealed class PointerState(bool isTouch)
{
    // A pointer that presses is never quite still.
    private const float DragPixels = 8f;
    private const float DoubleClickPixels = 16f;

    // From the first half, or from when one could see what that has changed, which may take the second time in long frames.
    internal const double DoubleClickSeconds = 0.3;
    internal const double ChangeSeconds = 1;

    private readonly List<SceneObject> _over = [];
    private readonly List<SceneObject> _nowOver = [];
    private readonly PointerEvent _event = new() { IsTouch = isTouch };
    private readonly PressState[] _presses = new PressState[3];
    private Widget? _target;
    private SceneObject? _dragged;
    private Vector2 _position;
    private Vector2 _pressedAt;
    private PointerButton _dragButton;
    private PressState _lastPress;
    private double _lastPressTime = double.NegativeInfinity;
    private double _changeTime = double.NegativeInfinity;
    private bool _hasMovedOn;

    /// <summary>
    /// What a button of the pointer went down on: who heard it, who would hear a click, where a drag begins, what it said, and which window
    /// had the keys.
    /// </summary>
    private record struct PressState(SceneObject? Pressed, SceneObject? Clickable, Widget? Target, string? Text, Widget? Window);

    public CursorShape Cursor => _target ? _target.Cursor : CursorShape.Arrow;

    /// <summary>
    /// The last press began on the interface, wherever the pointer is now. A bare plate over the whole window leaves it to the world.
    /// </summary>
    public bool HasPressedWidget { get; private set; }

    /// <inheritdoc cref="PointerEvent.ClickCount"/>
    public int ClickCount => _event.ClickCount;

    public void Move(Vector2 position)
    {
        _event.Moved = position - _position;
        _position = position;
        _hasMovedOn |= Vector2.Distance(position, _pressedAt) > DoubleClickPixels;
        _target = Pointer.FindTarget(position);
        NoticeChange();
        Hover();
        if (_event.Moved != Vector2.Zero) Drag();
    }

    /// <summary>
    /// False for the second half of a double click on what has only just appeared there, in the interface or in the world: it reaches
    /// nobody.
    /// </summary>
    public bool TryPress(PointerButton button)
    {
        var isNew = Time.UnscaledNow - _changeTime < DoubleClickSeconds;
        if (isNew && button == _dragButton && !_hasMovedOn)
        {
            HasPressedWidget = true;
            return false;
        }

        Press(button);
        return true;
    }

    public void Press(PointerButton button)
    {
        var press = PressAt(_target);
        _event.ClickCount = IsRepeat(press, button) ? _event.ClickCount + 1 : 1;
        _pressedAt = _position;
        _hasMovedOn = false;
        _dragButton = button;
        _dragged = null;
        _presses[(int)button] = press;
        _lastPress = press;
        _lastPressTime = Time.UnscaledNow;
        _changeTime = double.NegativeInfinity;
        HasPressedWidget = press.Pressed || press.Clickable || FindListener(PointerAct.Drag, _target) || _target && !FillsWindow(_target);
        var focusBefore = Focus.Current;
        Send(PointerAct.Down, _target, button);
        // What the press has opened keeps the keys that it took.
        if (Focus.Current && !ReferenceEquals(Focus.Current, focusBefore)) return;

        // A press elsewhere ends writing; a button keeps the ring until another one takes it.
        if (Focus.Current is TextField writing && !IsWithin(_target, writing)) Focus.Clear();
        if (button == PointerButton.Left && _target.IsAlive(out var wanted) && wanted.CanFocus && Focus.StaysAfterClick(wanted))
            Focus.Choose(wanted);
    }

    public void Release(PointerButton button)
    {
        var press = _presses[(int)button];
        _presses[(int)button] = default;
        if (press.Pressed) Notify(press.Pressed, PointerAct.Up, button);

        if (_dragged)
        {
            Notify(_dragged, PointerAct.DragEnd, button);
            _dragged = null;
        }
        else if (press.Clickable && !Input.IsCancelled && ReferenceEquals(FindListener(PointerAct.Click, _target), press.Clickable))
        {
            Notify(press.Clickable, PointerAct.Click, button);
        }
    }

    public void Turn(float notches)
    {
        _event.Wheel = notches;
        Send(PointerAct.Wheel, _target, PointerButton.Middle);
        _event.Wheel = 0;
    }

    public void Leave()
    {
        _target = null;
        Hover();
    }

    public void Forget()
    {
        _lastPress = default;
        _lastPressTime = double.NegativeInfinity;
        _changeTime = double.NegativeInfinity;
        _over.Clear();
        Array.Clear(_presses);
        _target = null;
        _dragged = null;
    }

    /// <summary>What lasts beyond the scene still has to hear that the pointer leaves it.</summary>
    public void ForgetDestroyed()
    {
        _nowOver.Clear();
        _over.RemoveAll(static over => over.IsDestroyed);
        _target = _target.IsAlive(out var target) ? target : null;
        _dragged = _dragged.IsAlive(out var dragged) ? dragged : null;
        foreach (ref var press in _presses.AsSpan())
            if (press.Target == null) press = default;
        _lastPress = default;
        if (Time.UnscaledNow - _lastPressTime <= ChangeSeconds) _changeTime = double.PositiveInfinity;
    }

    // Each press is noticed up to a frame late. On a widget any place will do: fingers are less exact than a mouse.
    private bool IsRepeat(in PressState press, PointerButton button) =>
        button == _dragButton && Time.UnscaledNow - _lastPressTime < DoubleClickSeconds + Time.UnscaledDelta
        && ReferenceEquals(press.Pressed, _lastPress.Pressed) && (press.Pressed || !_hasMovedOn);

    // Of the place of the last press, or who misses a button by a little could not hit it at once.
    private void NoticeChange()
    {
        // A new scene was seen only after its first picture, which may take long.
        if (double.IsPositiveInfinity(_changeTime)) _changeTime = Scenes.SeenAt;
        if (_changeTime > _lastPressTime || Time.UnscaledNow - _lastPressTime > ChangeSeconds) return;

        if (!IsOnSame(PressAt(Pointer.FindTarget(_pressedAt)), _lastPress)) _changeTime = Time.UnscaledNow;
    }

    private static PressState PressAt(Widget? target) => new(
        FindListener(PointerAct.Down, target), FindListener(PointerAct.Click, target), target,
        target switch { MenuRow row => row.Text, Button button => button.Text, _ => null }, Focus.Topmost());

    // Lists use their rows again, for something else, and what a button has begun or opened it may end with the next click.
    private static bool IsOnSame(in PressState one, in PressState other) =>
        ReferenceEquals(one.Pressed, other.Pressed) && ReferenceEquals(one.Clickable, other.Clickable)
        && ReferenceEquals(one.Target, null) == ReferenceEquals(other.Target, null) && one.Text == other.Text
        && ReferenceEquals(one.Window, other.Window);

    // Whoever lies around what is hit is hovered too: a list stays hovered over its rows.
    private void Hover()
    {
        _nowOver.Clear();
        for (var at = _target; at; at = at.Parent)
            if (Handles(at.Object, PointerAct.Enter)) _nowOver.Add(at.Object);

        for (var i = _over.Count - 1; i >= 0; i--)
        {
            var left = _over[i];
            if (_nowOver.Contains(left)) continue;

            _over.RemoveAt(i);
            // Also what was switched off under the pointer, or it would still be lit when it is shown again.
            Notify(left, PointerAct.Exit, PointerButton.Left);
        }

        foreach (var entered in _nowOver)
        {
            if (_over.Contains(entered)) continue;

            _over.Add(entered);
            Notify(entered, PointerAct.Enter, PointerButton.Left);
        }
    }

    private void Drag()
    {
        if (_dragged)
        {
            Notify(_dragged, PointerAct.Drag, _dragButton);
            return;
        }

        ref var press = ref _presses[(int)_dragButton];
        if (!press.Target || Vector2.Distance(_position, _pressedAt) < DragPixels) return;

        _dragged = FindListener(PointerAct.Drag, press.Target);
        if (!_dragged) return;

        // A list that is pulled takes the press away from the button on it.
        if (press.Pressed && !ReferenceEquals(_dragged, press.Pressed)) Notify(press.Pressed, PointerAct.Up, _dragButton);
        press = default;
        _event.ClickCount = 0;
        Notify(_dragged, PointerAct.DragBegin, _dragButton);
    }

    private void Send(PointerAct act, Widget? target, PointerButton button)
    {
        if (FindListener(act, target).IsAlive(out var listener)) Notify(listener, act, button);
    }

    private void Notify(SceneObject listener, PointerAct act, PointerButton button)
    {
        if (listener == null) return;

        _event.Act = act;
        _event.Button = button;
        _event.Position = _position;
        _event.Target = _target;
        for (var i = 0; i < listener.ComponentCount; i++)
        {
            if (listener.Components[i] is not IPointerListener part || !part.Handles(act)) continue;
            try
            {
                part.OnPointer(_event);
            }
            catch (Exception error)
            {
                Log.Exception(error, listener);
            }

            if (listener.IsDestroyed) break;
        }

        _event.Target = null;
    }

    private static SceneObject? FindListener(PointerAct act, Widget? from)
    {
        for (var at = from; at; at = at.Parent)
            if (Handles(at.Object, act)) return at.Object;
        return null;
    }

    private static bool Handles(SceneObject place, PointerAct act)
    {
        foreach (var component in place.Components)
            if (component is IPointerListener listener && component.Enabled && listener.Handles(act)) return true;
        return false;
    }

    private static bool FillsWindow(Widget widget) =>
        widget.ScreenArea is var area && area.Width >= Window.Width && area.Height >= Window.Height;

    private static bool IsWithin(Widget? inner, SceneThing outer)
    {
        for (var at = inner; at; at = at.Parent)
            if (ReferenceEquals(at, outer) || ReferenceEquals(at.Object, outer)) return true;
        return false;
    }
}
