/*
 * Times the main thread for two interfaces in a hidden window: a HUD that stands still or changes
 * its numbers, and a scrolling list. Both go through Measure, which applies a change before each
 * frame and gives the median. The HUD is compared with a canvas of one label, the long list with a
 * short one, so that fixed costs of a frame can be told apart. Each part has its own Loop.Claim
 * and Loop.End.
 */
using System.Diagnostics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace Quorrin.Bench;

/// <summary>What the interface costs the main thread when it stands still, when a little changes, and when a long list scrolls.</summary>
public sealed class InterfaceComparison : Comparison
{
    private const int FrameCount = 120;

    /// <summary>
    /// Opened in the first round and kept for the later ones.
    /// </summary>
    private HiddenWindow? _window;

    public override string Name => "interface";
    public override string Summary => "a HUD of 300 widgets and a list of 10,000 rows (needs a display)";
    public override int Rounds => 3;

    public override void Run(Figures figures)
    {
        Loop.Claim();
        // Without a display the reason from TryOpen becomes the exception's message.
        if (_window == null && !HiddenWindow.TryOpen(1920, 1080, out _window, out var reason)) throw new InvalidOperationException(reason);

        MeasureHud(figures);
        Loop.End();

        // MeasureHud leaves its canvas standing, so the list gets a newly claimed loop and is not
        // measured together with the HUD.
        Loop.Claim();
        var few = MeasureList(100);
        var many = MeasureList(10_000);
        figures.Add("frame in which 10,000 rows scroll", many, "ms", aim: 16);
        // Both lists differ only in their number of rows. A ratio near 1 means that a frame's cost
        // does not grow with the length of the list.
        figures.Add("the same beside 100 rows", many / few, "times", aim: 1.3);
        Loop.End();
    }

    private static void MeasureHud(Figures figures)
    {
        var edges = AddCanvas().AddEdges();

        // Without a GPU the first draw call of a frame costs half a millisecond, whatever it draws.
        // In the game the world pays that.
        edges.AddLabel("Quorrin");
        // The cost of a frame with one label, subtracted from the full HUD's below. It has to be
        // taken before the other widgets are added.
        var least = Measure(_ => { });

        var labels = new List<Label>();
        AddSlots(edges.AddGrid(20, 64, 8, 8).At(Spot.BottomLeft, 32, 32), 100);
        // Two corners with 20 lines each put 40 labels into the list, only the changing one of
        // each line.
        foreach (var corner in (Spot[])[Spot.TopLeft, Spot.TopRight])
            edges.AddColumn(4, column => labels.AddRange(Enumerable.Range(0, 20).Select(line => AddLine(column, line)))).At(corner, 32, 32);

        var still = Measure(_ => { });
        // Counted in a loop of its own, because Measure keeps its times in a growing list, whose
        // allocations would be counted too. The measuring before it has already warmed up these
        // frames.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < FrameCount; i++) Loop.Frame(1 / 60f);
        var allocated = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)FrameCount;
        // The text differs in each frame, so the label really changes each time.
        var one = Measure(frame => labels[0].Text = $"{frame}");
        var all = Measure(frame => labels.ForEach(label => label.Text = $"{frame}"));

        figures.Add("widgets", Find.All<Widget>().Count, "");
        figures.Add("frame in which nothing changes", still, "ms");
        figures.Add("of that for the HUD, beyond a frame with one label", still - least, "ms", aim: 0.3);
        figures.Add("allocated in such a frame", allocated, "bytes", aim: 1);
        figures.Add("frame in which one number changes", one, "ms");
        figures.Add("the same beside 40 numbers", one / all, "times", aim: 1);
    }

    private static Canvas AddCanvas()
    {
        Window.SetSize(1920, 1080);
        return new SceneObject("Canvas").Add<Canvas>();
    }

    private static void AddSlots(Widget grid, int count)
    {
        for (var i = 0; i < count; i++) grid.AddWidget<Slot>().Quantity = i;
    }

    /// <summary>Five widgets.</summary>
    private static Label AddLine(Widget parent, int number)
    {
        var row = parent.AddRow(8);
        row.AddSymbol(Icons.Person);
        row.AddLabel($"Neighbour {number}").Wide(160);
        row.AddWidget<Bar>().Sized(160, 20).FillAmount = number / 20f;
        return row.AddLabel("0").Wide(60);
    }

    private static double MeasureList(int rows)
    {
        var canvas = AddCanvas();
        var list = canvas.AddStage().AddWindow("Neighbours", Icons.Person, 720, 800).AddWidget<RecyclingList>().Growing();
        // The first function makes the label of a row, the second writes the text for an index
        // into it.
        list.Show(rows, parent => parent.AddLabel(""), (label, index) => label.Text = $"Neighbour number {index}");
        // Starts a quarter of the way down, at row 2,500 of 10,000, and moves on by 11 in each
        // frame, so no frame repeats the offset before it.
        var milliseconds = Measure(frame => list.Offset = rows * list.CellHeight / 4 + frame * 11);
        // Removes this list, so that it does not add to the frames of the next one.
        canvas.Object.Destroy();
        return milliseconds;
    }

    /// <summary>
    /// Median milliseconds of the main thread for a frame with a change. Filling the pixels is the GPU's work and is not counted.
    /// </summary>
    private static double Measure(Action<int> change)
    {
        var times = new List<double>();
        for (var frame = 0; frame < 2 * FrameCount; frame++)
        {
            var start = Stopwatch.GetTimestamp();
            change(frame);
            Loop.Frame(1 / 60f);
            // The first 120 of the 240 frames only warm up.
            if (frame >= FrameCount) times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            // Waits for the GPU after the clock is read, so that work left over from this frame
            // does not slow the next one.
            GraphicsDevice.Current!.Finish();
        }

        return Figures.MedianOf(times);
    }
}
