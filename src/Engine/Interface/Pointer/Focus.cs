using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>The one widget that hears the keys, and the way from there to its neighbours.</summary>
public static class Focus
{
    private static readonly List<Widget> s_reachable = Statics.SceneList<Widget>();

    /// <summary>One for each open window that has had the keys, and one without a window for the world.</summary>
    private static readonly List<Memory> s_memories = Statics.SceneList<Memory>();

    private static Widget? s_current;

    static Focus()
    {
        Statics.OnReset(static () => ShowsRing = false);
        Statics.OnSceneEnd(static () => Give(null));
    }

    private enum Cause { Nobody, Code, Player }

    /// <summary>What has the keys while this window is the topmost one, and who gave them to it.</summary>
    private readonly record struct Memory(Widget? Window, Widget? Holder, Cause Cause);

    /// <summary>Null while nothing has the focus.</summary>
    public static Widget? Current => s_current != null && s_current.IsActiveAndEnabled ? s_current : null;

    /// <summary>A text field has the focus, so letters and numbers are text and no commands.</summary>
    public static bool IsTyping => Current is TextField;

    /// <summary>A window, dialog or menu is open, so arrow keys and Return are its own and not the world's.</summary>
    public static bool IsInWindow => Topmost() != null;

    /// <summary>The window that has the keys is this one or lies in it.</summary>
    public static bool IsIn(Widget area) => area.Contains(Topmost());

    /// <summary>The last order came from keys or a gamepad.</summary>
    public static bool ShowsRing { get; internal set; }

    /// <summary>
    /// Behind another window it waits for the keys. What is switched off does not get them, or they would be dead until something else has
    /// them.
    /// </summary>
    public static void Set(Widget? widget) => Set(widget, Cause.Code);

    /// <summary>Gives it the focus as a key would: with the ring, and scrolled into view.</summary>
    public static void Show(Widget widget)
    {
        ShowsRing = true;
        Set(widget);
        widget.Repaint();
        for (var at = widget.Parent; at; at = at.Parent)
            if (at is ScrollView view) view.Show(widget);
    }

    public static void Clear() => Set(null);

    /// <summary>A better place to start, found out after the window has opened. It does nothing once the player has chosen.</summary>
    public static void StartAt(Widget widget)
    {
        if (Recall(WindowOf(widget)).Cause != Cause.Player) Set(widget);
    }

    /// <summary>The player has gone there, so nothing lies over it.</summary>
    internal static void Choose(Widget widget) => Set(widget, Cause.Player);

    /// <summary>Gives the keys to what the topmost window remembers, and forgets the windows that are gone.</summary>
    internal static void Follow()
    {
        s_memories.RemoveAll(static known => !ReferenceEquals(known.Window, null) && !IsOpen(known.Window));
        var holder = Recall(Topmost()).Holder;
        Give(IsReachable(holder) ? holder : null);
    }

    /// <summary>Where an arrow key leads, y up; zero for other keys.</summary>
    public static Vector2 DirectionOf(Key key) => key switch
    {
        Key.LeftArrow => -Vector2.UnitX,
        Key.RightArrow => Vector2.UnitX,
        Key.UpArrow => Vector2.UnitY,
        Key.DownArrow => -Vector2.UnitY,
        _ => Vector2.Zero,
    };

    /// <summary>The nearest widget that can have the focus, in a direction (y up) on the screen; null when there is none.</summary>
    public static Widget? FindNeighbour(Widget from, Vector2 direction)
    {
        var scope = ScopeOf(from);
        var neighbour = FindNeighbour(from, direction, scope);
        return neighbour == null && scope.LetsKeysOut ? FindNeighbour(from, direction, scope.Canvas) : neighbour;
    }

    private static Widget? FindNeighbour(Widget from, Vector2 direction, Widget? scope)
    {
        Collect(scope);
        var best = (Widget?)null;
        var nearest = float.MaxValue;
        var start = from.ScreenArea;
        foreach (var other in s_reachable)
        {
            if (ReferenceEquals(other, from)) continue;

            var area = SeenArea(other, from);
            if (area.IsEmpty) continue;

            var distance = Distance(start, area, direction, IsWayOut(other));
            if (distance < nearest)
            {
                best = other;
                nearest = distance;
            }
        }

        return best;
    }

    /// <summary>
    /// Buttons that lie over the world do not keep the keys, or Return and Space would press them again instead of talking and jumping.
    /// </summary>
    internal static bool StaysAfterClick(Widget clicked) => clicked is TextField || ScopeOf(clicked).TakesKeys;

    /// <summary>The one after it in reading order, or before it; from the last on to the first.</summary>
    internal static Widget? FindNext(Widget? from, int step)
    {
        if (!from) return FindFirst();

        Collect(ScopeOf(from));
        var index = s_reachable.IndexOf(from);
        return index < 0 ? FindFirst() : s_reachable[(index + step + s_reachable.Count) % s_reachable.Count];
    }

    /// <summary>
    /// Where the ring starts: on the yellow button, else on the first choice. A way out, and what can't be undone, have it only where
    /// nothing else can.
    /// </summary>
    internal static Widget? FindFirst()
    {
        Collect(Topmost());
        return s_reachable.MinBy(RankOf);
    }

    /// <summary>
    /// Puts the ring on the first choice of a window that has opened, and of one that has lost what had the ring. Choices may arrive after
    /// their window: until then the ring waits on the way out.
    /// </summary>
    internal static void StartRing()
    {
        var window = Topmost();
        var memory = Recall(window);
        var isCleared = ReferenceEquals(memory.Holder, null) && ShowsRing;
        if (memory.Cause != Cause.Nobody && (isCleared || Current)) return;

        var first = FindFirst();
        if (!first || ReferenceEquals(first, Current)) return;

        Show(first);
        if (RankOf(first) > 1) Remember(window, first, Cause.Nobody);
    }

    /// <summary>The topmost window, dialog or menu that takes the keys, or null when they belong to the world.</summary>
    internal static Widget? Topmost()
    {
        for (var i = Canvas.All.Count - 1; i >= 0; i--)
            if (Topmost(Canvas.All[i]).IsAlive(out var found)) return found;
        return null;
    }

    private static Widget? Topmost(Widget at)
    {
        if (at.IsInert) return null;

        for (var i = at.Listed.Count - 1; i >= 0; i--)
            if (Topmost(at.Listed[i]).IsAlive(out var found)) return found;

        // What was switched off is listed until the next layout.
        return at.TakesKeys && at.Object.IsActiveInHierarchy ? at : null;
    }

    // An X or an arrow back without a word.
    private static bool IsWayOut(Widget widget) =>
        widget is Button { Text.Length: 0 } button && (button.Icon == Icons.Close || button.Icon == Icons.ArrowLeft);

    // Of two presses in a row, the second one closes rather than buys.
    private static int RankOf(Widget widget) => widget switch
    {
        Button { CannotBeUndone: true } => 3,
        _ when IsWayOut(widget) => 2,
        Button { Kind: ButtonKind.Primary } => 0,
        _ => 1,
    };

    private static void Set(Widget? widget, Cause cause)
    {
        if (widget && !widget.Object.IsActiveInHierarchy) return;

        var own = widget ? WindowOf(widget) : null;
        Remember(own, widget, cause);
        if (!own || cause == Cause.Player) Remember(Topmost(), widget, cause);

        // A window that has opened in this frame is listed at its end.
        if (own && !own.Seen.IsListed) Give(widget);
        else Follow();
    }

    private static Memory Recall(Widget? window)
    {
        foreach (var known in s_memories)
            if (ReferenceEquals(known.Window, window)) return known;
        return default;
    }

    private static void Remember(Widget? window, Widget? holder, Cause cause)
    {
        s_memories.RemoveAll(known => ReferenceEquals(known.Window, window));
        s_memories.Add(new Memory(window, holder, cause));
    }

    private static void Give(Widget? widget)
    {
        if (ReferenceEquals(s_current, widget)) return;

        var before = s_current;
        s_current = widget;
        if (before)
        {
            before.OnFocusLost();
            before.Repaint();
        }

        // Whoever lost it may have given it to somebody else.
        if (!widget || !ReferenceEquals(s_current, widget)) return;

        widget.OnFocusGained();
        widget.Repaint();
    }

    private static bool IsOpen(Widget window) => IsReachable(window) && window.TakesKeys;

    private static bool IsReachable([NotNullWhen(true)] Widget? widget)
    {
        if (!widget || !widget.Object.IsActiveInHierarchy) return false;

        for (var at = widget; at; at = at.Parent)
            if (at.IsInert) return false;
        return true;
    }

    private static Widget? WindowOf(Widget widget) => ScopeOf(widget) is var scope && scope.TakesKeys ? scope : null;

    internal static Widget ScopeOf(Widget widget)
    {
        var at = widget;
        while (!at.TakesKeys && at.Parent.IsAlive(out var above)) at = above;
        return at;
    }

    private static void Collect(Widget? scope)
    {
        s_reachable.Clear();
        if (scope) CollectBelow(scope);
    }

    private static void CollectBelow(Widget at)
    {
        if (at.IsInert) return;

        if (at.CanFocus && at.Enabled) s_reachable.Add(at);
        foreach (var child in at.Listed) CollectBelow(child);
    }

    // A list scrolls to its own rows, but from beside it only those can be chosen that are seen.
    private static Rect SeenArea(Widget widget, Widget from)
    {
        var area = widget.ScreenArea;
        for (var at = widget.Parent; at; at = at.Parent)
            if (at.IsMask && !at.Contains(from)) area = area.Within(at.ScreenArea);
        return area;
    }

    // Whatever lies straight ahead comes first: the next window's slots before this one's close button, and the buttons above this one
    // before those at the far side of the screen. Up and down, a row that ends before the column goes on may be nearer all the same.
    private static float Distance(Rect from, Rect to, Vector2 direction, bool isWayOut)
    {
        if (!IsAhead(from, to, direction)) return float.MaxValue;

        var isUpright = direction.X == 0;
        var ahead = isUpright ? MathF.Max(to.Y - from.Bottom, from.Y - to.Bottom) : MathF.Max(to.X - from.Right, from.X - to.Right);
        var gap = isUpright ? MathF.Max(to.X - from.Right, from.X - to.Right) : MathF.Max(to.Y - from.Bottom, from.Y - to.Bottom);
        var aside = isUpright ? to.Center.X - from.Center.X : to.Center.Y - from.Center.Y;
        var distance = MathF.Max(0, ahead) + MathF.Abs(aside) * (isUpright ? 0.05f : 0.2f);
        if (gap <= 0) return distance;

        // What begins beside it is neither above nor below, and what lies over or under it is not beside it.
        if (ahead < -(isUpright ? to.Height : to.Width) / 2) return float.MaxValue;
        if (isUpright) return distance + to.Height + gap;

        // Whoever goes on to the next column does not want to leave.
        return distance + Window.Width * (isWayOut ? 2 : 1) + gap * 3;
    }

    // It begins beyond the middle; what this one lies on is ahead where most of it is.
    private static bool IsAhead(Rect from, Rect to, Vector2 direction)
    {
        if (to.Contains(from.Center)) return Vector2.Dot((to.Center - from.Center) / to.Size, direction) > 0.25f;

        return direction switch
        {
            { X: < 0 } => to.Right <= from.Center.X,
            { X: > 0 } => to.X >= from.Center.X,
            { Y: < 0 } => to.Bottom <= from.Center.Y,
            _ => to.Y >= from.Center.Y,
        };
    }
}
