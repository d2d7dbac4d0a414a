/*
 * Searches a window breadth first with real key presses. FindFaults settles where the ring starts,
 * Walk tries the four arrows from each widget it reaches and stores the number of steps, and
 * NoteJump judges single presses on the way. Afterwards the steps are compared with what
 * StepsOfAPerson allows. The faults and steps are never cleared, so an instance serves for one
 * walk.
 */
using System.Numerics;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Screens;

/// <summary>
/// Walks over the topmost window with the arrow keys, from where the ring starts. Notes a start on the way out, an arrow that jumps past
/// what lies straight ahead, and what is not found within the steps that a person would take.
/// </summary>
internal sealed class RingWalk(TestWorld world, Widget window, List<Widget> clickable)
{
    private static readonly Key[] s_arrows = [Key.DownArrow, Key.RightArrow, Key.UpArrow, Key.LeftArrow];

    private readonly List<string> _faults = [];
    /// <summary>
    /// The fewest presses from the start to each widget. A key in here also marks the widget as
    /// reached.
    /// </summary>
    private readonly Dictionary<Widget, int> _steps = [];

    public List<string> FindFaults()
    {
        // If the ring is not in this window yet, one press should bring it. If there is no focus
        // even then, nothing else can be measured and that is the only fault returned.
        if (Focus.Current == null || !window.Contains(Focus.Current)) Press(Key.DownArrow);
        if (Focus.Current is not { } start) return ["no arrow key brings the ring"];

        // A window whose clickable things are all ways out may start on one.
        if (IsWayOut(start) && clickable.Exists(widget => !IsWayOut(widget))) _faults.Add("the ring starts on the way out");
        Walk(start);
        foreach (var widget in clickable.Where(ScreenCheck.IsShown))
        {
            var most = StepsOfAPerson(start.ScreenArea, widget.ScreenArea);
            if (!_steps.TryGetValue(widget, out var steps)) _faults.Add($"no arrow key leads to {ScreenCheck.Name(widget)}");
            else if (steps > most) _faults.Add($"{steps} steps lead to {ScreenCheck.Name(widget)}, and {most} should do");
        }

        // The walk has moved the ring about, so it is put back for whoever looks at the screen
        // next.
        Focus.Show(start);
        return _faults;
    }

    private void Walk(Widget start)
    {
        var reached = new List<Widget> { start };
        _steps[start] = 0;
        // The list grows while it is read and so serves as the queue. Widgets are handled in the
        // order of their distance, which makes the first count stored for each the smallest.
        for (var i = 0; i < reached.Count; i++)
        {
            foreach (var arrow in s_arrows)
            {
                var from = reached[i];
                if (from == null) break;

                // Each arrow has to start from the same widget, and the press before may have
                // moved the ring away.
                Focus.Show(from);
                // The areas are taken before the press, because the press itself may scroll a list
                // and shift everything in it.
                var areas = clickable.Where(ScreenCheck.IsShown).ToDictionary(widget => widget, widget => widget.ScreenArea);
                Press(arrow);
                if (Focus.Current is not { } next || next == from) continue;

                // A list may have scrolled to it.
                if (areas.ContainsKey(next) && areas.ContainsKey(from)) NoteJump(from, next, arrow, areas);

                // Nobody presses left or right for what lies in another row.
                var isAside = arrow is Key.LeftArrow or Key.RightArrow;
                // TryAdd runs only if the sideways test has not already ruled the step out. It
                // fails for a widget that was reached before, so neither kind is queued.
                if (isAside && !IsInLine(from.ScreenArea, next.ScreenArea, isAside) || !_steps.TryAdd(next, _steps[from] + 1)) continue;
                reached.Add(next);
            }
        }
    }

    private void NoteJump(Widget from, Widget next, Key arrow, Dictionary<Widget, Rect> areas)
    {
        var isAside = arrow is Key.LeftArrow or Key.RightArrow;
        var start = areas[from];
        // A step to something in the same row or column is no jump, whatever it passes.
        if (IsInLine(start, areas[next], isAside)) return;

        var ahead = Focus.DirectionOf(arrow);
        foreach (var (widget, area) in areas)
        {
            // Straight ahead means sharing the row for a sideways arrow, or the column for the
            // others, without overlapping along the way, and with its centre on the arrow's side.
            var isStraightAhead = IsInLine(start, area, isAside) && !IsInLine(start, area, !isAside)
                && Vector2.Dot(area.Center - start.Center, ahead) > 0;
            if (isStraightAhead && widget.CanFocus && Gap(start, area) < Gap(start, areas[next]))
                _faults.Add($"{arrow} from {ScreenCheck.Name(from)} leads to {ScreenCheck.Name(next)} past {ScreenCheck.Name(widget)}");
        }
    }

    // Over the rows between, and along one of the two rows; each of the two ways ends with a step onto something.
    private int StepsOfAPerson(Rect start, Rect goal)
    {
        var areas = clickable.ConvertAll(widget => widget.ScreenArea);
        var inRows = areas.FindAll(area => IsInLine(area, start, isAside: true) || IsInLine(area, goal, isAside: true));
        // A neighbour in the same row with nothing between gets 2 steps, although one press should
        // do; with one widget between them it gets 3.
        return 2 + CountBetween(areas.Select(area => (area.Y, area.Bottom)), start.Center.Y, goal.Center.Y)
            + CountBetween(inRows.Select(area => (area.X, area.Right)), start.Center.X, goal.Center.X);
    }

    // Those that lie beside each other count once.
    private static int CountBetween(IEnumerable<(float From, float To)> spans, float start, float goal)
    {
        // From 5 to 27 over the spans 0-10, 12-20, 13-21 and 24-30 the count is 1: 12-20 is
        // counted and moves the mark to 20, the middle of 13-21 lies before that, and the outer
        // two hold the ends.
        var passed = MathF.Min(start, goal);
        var count = 0;
        foreach (var (from, to) in spans.OrderBy(span => span.From + span.To))
        {
            var middle = (from + to) / 2;
            if (middle <= passed || middle >= MathF.Max(start, goal)) continue;

            count++;
            passed = to;
        }

        return count;
    }

    /// <summary>
    /// Sideways compares heights, otherwise widths. Edges that only touch do not count.
    /// </summary>
    private static bool IsInLine(Rect one, Rect other, bool isAside) => isAside
        ? one.Y < other.Bottom && other.Y < one.Bottom
        : one.X < other.Right && other.X < one.Right;

    /// <summary>
    /// The distance between the nearest edges, 0 if they overlap. An area 3 to the right and 4
    /// below is 5 away.
    /// </summary>
    private static float Gap(Rect one, Rect other) =>
        Vector2.Max(Vector2.Zero, Vector2.Max(
            new Vector2(other.X - one.Right, other.Y - one.Bottom), new Vector2(one.X - other.Right, one.Y - other.Bottom))).Length();

    private static bool IsWayOut(Widget widget) =>
        widget is Button { Text: "" } button && (button.Icon == Icons.Close || button.Icon == Icons.ArrowLeft);

    /// <summary>
    /// The frame lets the key take effect, so Focus.Current is up to date on return.
    /// </summary>
    private void Press(Key arrow)
    {
        InputFeed.Type(new Typed(TypedKind.Key, arrow, KeyModifiers.None));
        world.Frame();
    }
}
