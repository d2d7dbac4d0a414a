/*
 * Lets the ruler tool start a measurement with one click, freeze it with the next and hide it with
 * the third. Every late frame handles a click first, then measures again if the cursor has moved,
 * then shows or hides the bars and label. All three steps depend on ruleractive, which an editor
 * reset sets back to idle.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Counts the cells between two clicks. A third click puts it away.</summary>
public class Ruler : Script
{
    private const int Idle = 0, Measuring = 1, Held = 2;
    private const float Lift = 0.09f, HalfBar = 0.09f, HalfCorner = 0.2f;

    public FollowTime cursor = null!;

    /// <summary>0 idle, 1 measuring, 2 held.</summary>
    public int ruleractive;

    /// <summary>The cell where the measurement began.</summary>
    public (int X, int Z) anchorpoint;

    /// <summary>In cells, from the first one to the last.</summary>
    public int widthx, widthy;

    private MeshRenderer _bars = null!;
    private Vector3? _end;

    /// <summary>Like "4 x 3", both ends included.</summary>
    public string Text { get; private set; } = "";

    protected override void OnCreate()
    {
        _bars = FlatMesh.AddRenderer(Object, Palette.Sun);
        ControlManager.current.onResetEvent.Add(this, () => ruleractive = Idle);
    }

    protected override void OnLateFrame()
    {
        if (InfoHolder.state == State.Ruler && InfoHolder.isMapEditorMode && cursor.IsClicked) Advance();
        // A click that starts a measurement is measured in the same frame. Once held, this is
        // skipped, so the last bars and text stay.
        if (ruleractive == Measuring && cursor.Position != _end) Measure(cursor.Position);
        _bars.Enabled = ruleractive != Idle && InfoHolder.isMapEditorMode;
        if (_bars.Enabled && _end is { } end && Cameras.Main != null) ShowLabel(Cameras.Main.ToScreen(end));
    }

    private void Advance()
    {
        ruleractive = (ruleractive + 1) % (Held + 1);
        if (ruleractive != Measuring) return;

        anchorpoint = ((int)cursor.Position.X, (int)cursor.Position.Z);
        // No position equals null, so the next check measures even if the cursor still rests on
        // the anchor, and replaces the old bars.
        _end = null;
    }

    private void Measure(Vector3 end)
    {
        _end = end;
        var (x, z) = anchorpoint;
        // From cell 2, 5 to cell 5, 3 the widths are 3 and 2, and the text is 4 x 3.
        widthx = Math.Abs((int)end.X - x);
        widthy = Math.Abs((int)end.Z - z);
        Text = $"{widthx + 1} x {widthy + 1}";

        var height = end.Y + Lift;
        // The bars form an L that bends at the anchor's X and the end's Z. All of it lies at the
        // end's height, also where the anchor's differs.
        var bars = new FlatMesh().Add(MathF.Min(x, end.X), end.Z - HalfBar, MathF.Max(x, end.X), end.Z + HalfBar, height)
            .Add(x - HalfBar, MathF.Min(z, end.Z), x + HalfBar, MathF.Max(z, end.Z), height);
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(x, z), new(x, end.Z), new(end.X, end.Z)])
            bars.Add(corner.X - HalfCorner, corner.Y - HalfCorner, corner.X + HalfCorner, corner.Y + HalfCorner, height);
        _bars.Mesh = bars.ToMesh("ruler");
    }

    // Such labels are drawn over everything, menus and dialogs too.
    private void ShowLabel(Vector3 pixel)
    {
        if (Pointer.FindTarget(new(pixel.X, pixel.Y)) != null) return;

        var area = new Rect(pixel.X - 100, Cameras.Main!.PixelHeight - pixel.Y - 80, 200, 100);
        ScreenLabels.Draw(area, Text, 30, ruleractive == Held ? Color.White : Palette.Sun);
    }
}
