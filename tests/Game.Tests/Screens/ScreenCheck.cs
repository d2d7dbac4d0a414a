/*
 * Collects layout faults over many calls of See and reports them together in AssertFine. For each
 * window size See lets the world settle and then asks three finders: one for cut texts, one that
 * probes points for things lying over each other, and one that sends a RingWalk through the window
 * in front. They read the live widgets and the current window size, so their results hold only for
 * that moment. IsShown and Name are shared with RingWalk, so both judge and name widgets alike.
 */
using System.Numerics;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Screens;

/// <summary>
/// Looks at whatever is on the screen at several window sizes, and notes each text that is cut, each thing that is partly covered by
/// another although both take clicks, and what a <see cref="RingWalk"/> finds.
/// </summary>
internal sealed class ScreenCheck(TestWorld world)
{
    /// <summary>
    /// The first and the last have the same 16:9 shape at three times the scale; the one between is
    /// 5:4 and has less width for its height.
    /// </summary>
    private static readonly (int Width, int Height)[] s_sizes = [(1280, 720), (1280, 1024), (3840, 2160)];

    private readonly List<string> _faults = [];

    /// <param name="usesArrows">Its arrow keys have work of their own.</param>
    public void See(string screen, bool usesArrows = false)
    {
        var before = Window.Size;
        foreach (var (width, height) in s_sizes)
        {
            Window.SetSize(width, height);
            // Gives the layout time to follow the new size before anything is measured.
            world.Play(0.1f);
            // FindDetours returns a finished list, so the whole walk happens while this chain is
            // put together. The other two are lazy and test the widgets only afterwards, once the
            // ring is back at its start.
            foreach (var fault in FindCutTexts().Concat(FindOverlaps()).Concat(usesArrows ? [] : FindDetours()))
                _faults.Add($"{screen} at {width} x {height}: {fault}");
        }

        Window.SetSize((int)before.X, (int)before.Y);
        world.Play(0.1f);
    }

    /// <summary>
    /// See never fails by itself. Without this call at the end, the faults found are lost.
    /// </summary>
    public void AssertFine() => Assert.True(_faults.Count == 0, string.Join('\n', _faults));

    private static IEnumerable<string> FindCutTexts() =>
        from widget in Find.All<Widget>()
        where IsShown(widget) && widget is Label { IsCut: true } or Button { IsCut: true }
        select $"'{(widget as Label)?.Text ?? ((Button)widget).Text}' is cut";

    // What is covered as a whole is hidden, and what fills the window is the ground for others.
    private static IEnumerable<string> FindOverlaps()
    {
        // The order in this list stands for the order of painting within a canvas, which the test
        // for what lies above relies on.
        var painted = Find.All<Canvas>().SelectMany(canvas => canvas.Object.GetAllBelow<Widget>()).ToList();
        var seen = painted.FindAll(widget => widget.IsTarget || widget is Label { Text.Length: > 0 });
        foreach (var widget in seen.Where(widget => IsShown(widget) && !FillsWindow(widget)))
        {
            var hits = PointsOn(widget).Select(Pointer.FindTarget).ToList();
            // A hit counts as above only if it is neither part of the widget nor around it, and
            // lies on another canvas or later in the painted list.
            var above = hits.FindAll(hit => hit != null && !widget.Contains(hit) && !hit.Contains(widget)
                && (hit.Canvas != widget.Canvas || painted.IndexOf(hit) > painted.IndexOf(widget)));
            // With 49 points on a button, 10 covered ones are a fault, while all 49 mean that it
            // is hidden on purpose.
            if (above.Count > 0 && above.Count < hits.Count) yield return $"{Name(above[0]!)} lies on a part of {Name(widget)}";
        }
    }

    private List<string> FindDetours()
    {
        // The last widget that holds the focus is taken as the window in front. Without one there
        // is nothing to walk through.
        if (Find.All<Widget>().FindLast(Focus.IsIn) is not { } window) return [];

        var clickable = Find.All<Widget>().FindAll(widget => window.Contains(widget) && TakesClicks(widget) && IsShown(widget));
        return clickable.Count == 0 ? [] : new RingWalk(world, window, clickable).FindFaults();
    }

    private static bool TakesClicks(Widget widget)
    {
        // The order decides: what is disabled or no target is out, a control counts only if it can
        // take the focus, and anything else needs a listener for clicks.
        if (!widget.IsTarget || !widget.Enabled) return false;
        if (widget.CanFocus || widget is Button or Toggle or DropDown) return widget.CanFocus;

        foreach (var part in widget.Object.Components)
            if (part is IPointerListener listener && listener.Handles(PointerAct.Click)) return true;
        return false;
    }

    public static bool IsShown(Widget widget)
    {
        // Less than 4 units left in either direction counts as not shown, such as a row scrolled
        // almost out of its list.
        if (!widget.IsActiveAndEnabled || SeenPartOf(widget) is { Width: < 4 } or { Height: < 4 }) return false;

        // Starts at the widget itself, because an inert or fully transparent ancestor hides it
        // just as its own setting would.
        for (var at = widget; at != null; at = at.Parent)
            if (at.IsInert || at.Alpha == 0) return false;
        return true;
    }

    private static bool FillsWindow(Widget widget) =>
        widget.ScreenArea is var area && area.Width >= Window.Width && area.Height >= Window.Height;

    /// <summary>What masks and the edges of the window leave of it.</summary>
    private static Rect SeenPartOf(Widget widget)
    {
        var seen = Overlap(widget.ScreenArea, new Rect(0, 0, Window.Width, Window.Height));
        for (var at = widget.Parent; at != null; at = at.Parent)
            if (at.IsMask) seen = Overlap(seen, at.ScreenArea);
        return seen;
    }

    private static IEnumerable<Vector2> PointsOn(Widget widget)
    {
        // The letters of a text stand in the middle of its rectangle.
        var margin = widget is Label ? 0.3f : 0.05f;
        var area = SeenPartOf(widget);
        // Seven columns by seven rows make 49 points; a label has only the four rows at 0.3, 0.45,
        // 0.6 and 0.75, so 28.
        for (var x = 0.05f; x < 1; x += 0.15f)
            for (var y = margin; y < 1 - margin / 2; y += 0.15f)
                yield return new Vector2(area.X + x * area.Width, area.Y + y * area.Height);
    }

    private static Rect Overlap(Rect a, Rect b)
    {
        var x = MathF.Max(a.X, b.X);
        var y = MathF.Max(a.Y, b.Y);
        // Rectangles that lie apart give a size of zero and never a negative one, so IsShown
        // rejects them by its size test.
        return new Rect(x, y, MathF.Max(0, MathF.Min(a.Right, b.Right) - x), MathF.Max(0, MathF.Min(a.Bottom, b.Bottom) - y));
    }

    public static string Name(Widget widget) => widget switch
    {
        Button { Text.Length: > 0 } button => $"'{button.Text}'",
        Label label => $"'{label.Text}'",
        _ => $"'{widget.Name}'",
    };
}
