/*
 * Plays the item maker in a hidden window with simulated input and measures it. Run opens every
 * scene once and ends in the Item Maker, whose LiveryCreator the stroke and fill measurements then
 * use. Stroke feeds the pointer and plays frames, and Frame steps the loop and finishes the
 * drawing. The memory part comes last and goes through all the scenes again. App data goes to a
 * temporary folder, deleted after the loop has ended.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.ItemMaker;
using Quorrin.Maths;

namespace Quorrin.Bench;

/// <summary>The item maker's real scenes: how soon they open, what a stroke and a fill cost, and what stays in memory.</summary>
public sealed class PainterComparison : Comparison
{
    private const int StrokeFrames = 120;

    /// <summary>
    /// The order matters: the last scene must be the Item Maker, because Painter is looked up there
    /// after the round.
    /// </summary>
    private static readonly string[] s_scenes = ["Item Maker Menu", "Wardrobe", "Model Selection", "Item Maker"];

    private HiddenWindow? _window;

    public override string Name => "painter";
    public override string Summary => "strokes, fills, scene changes and memory of the item maker (needs a display)";
    public override int Rounds => 1;

    private static LiveryCreator Painter => Find.First<LiveryCreator>()!;

    public override void Run(Figures figures)
    {
        Loop.Claim();
        Log.WritesToConsole = false;
        // The window is kept in the field, so a later run on the same object uses it again.
        if (_window == null && !HiddenWindow.TryOpen(1280, 720, out _window, out var reason)) throw new InvalidOperationException(reason);

        App.DataFolder = Directory.CreateTempSubdirectory("quorrin-bench-").FullName;
        GameModels.OpenWorks();
        GameContent.OpenLanguages();
        Scenes.AddAll(typeof(ItemMakerScene).Assembly);

        foreach (var scene in s_scenes) figures.Add($"'{scene}' opens for the first time", Open(scene), "ms", aim: 1000);
        MeasureStroke(figures);
        MeasureFill(figures);
        MeasureMemory(figures);

        var folder = App.DataFolder;
        Loop.End();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Until its first picture is drawn.</summary>
    private static double Open(string scene)
    {
        // A ModelManager may stay only on the way into the Item Maker, and a MaterialManager only
        // into the Wardrobe. The frame after this lets their removal take effect before the load.
        if (scene != "Item Maker" && Find.First<ModelManager>().IsAlive(out var models)) models.DestroyModelManager();
        if (scene != "Wardrobe" && Find.First<MaterialManager>().IsAlive(out var materials)) materials.DestroyMaterialManager();
        Loop.Frame(1 / 60f);

        Scenes.Load(scene);
        return Milliseconds(Frame);
    }

    private static void MeasureStroke(Figures figures)
    {
        Painter.OnMirrorFeature();
        for (var i = 0; i < 60; i++) Frame();
        // An unmeasured stroke first, so that the costs of the very first one don't count.
        Stroke(StrokeFrames, Frame);

        // Sized in advance: a list that grew during the stroke would allocate within the measured
        // bytes.
        List<double> times = new(StrokeFrames), bytes = new(StrokeFrames);
        var readBacks = RenderTarget.ReadCount;
        Stroke(StrokeFrames, () =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            times.Add(Milliseconds(Frame));
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
        });

        // Taken after Stroke has returned, so the frame that follows the release counts here,
        // though not in the times and bytes.
        figures.Add("times that pixels were read back in a mirrored stroke", RenderTarget.ReadCount - readBacks, "", aim: 1);
        figures.Add("allocated in a frame of it", Figures.MedianOf(bytes), "bytes", aim: 1);
        figures.Add("allocated in its worst frame", bytes.Max(), "bytes");
        figures.Add("a whole frame of it, drawn", Figures.MedianOf(times), "ms");
        figures.Add(
            "a whole frame without a stroke, drawn", Figures.MedianOf(Enumerable.Range(0, 30).Select(_ => Milliseconds(Frame))), "ms");
    }

    private static void MeasureFill(Figures figures)
    {
        for (var i = 0; i < 7; i++)
        {
            // A new colour for each fill, with 0, 1/7, 2/7 and so on as its first part.
            Painter.bodyPaintPicker.resultColor = new Color(i / 7f, 0.5f, 0.5f);
            figures.Add("a fill with its snapshot", Milliseconds(Painter.bodypaintFinal), "ms", aim: 50);
            figures.Add("the frame that shows it, drawn", Milliseconds(Frame), "ms");
        }
    }

    // The runtime's own caches move by some hundred kilobytes, which is less than any texture of the painter.
    private static void MeasureMemory(Figures figures)
    {
        // One visit, eight short ones and a last one make ten. What a visit fails to give back
        // adds up over nine of them: 0.2 MB each would show as 1.8 MB, above the aim.
        var once = Visit(strokes: 30);
        for (var i = 0; i < 8; i++) Visit(strokes: 3);
        var tenTimes = Visit(strokes: 100);

        figures.Add("memory after 30 strokes and one visit", once, "MB");
        figures.Add("more after 100 strokes and ten visits", tenTimes - once, "MB", aim: 1);
    }

    private static double Visit(int strokes)
    {
        foreach (var scene in s_scenes) Open(scene);
        for (var i = 0; i < strokes; i++) Stroke(frames: 1, Frame);
        // Each stroke must leave one undo step, up to the capacity; fewer means that the pointer
        // didn't touch the model, and the memory figure would be worthless.
        if (Painter.undoTex.Count != Math.Min(strokes, UndoHistory.Capacity))
            throw new InvalidOperationException("A stroke missed the model.");

        GraphicsDevice.Current!.FreeUnused();
        return GC.GetTotalMemory(forceFullCollection: true) / 1e6;
    }

    private static void Stroke(int frames, Action playFrame)
    {
        var start = Cameras.Main!.ToScreen(Studio.ShowSpot + new Vector3(-0.3f, 0.1f, 0));
        InputFeed.MovePointer(new Vector2(start.X, start.Y));
        InputFeed.Press(Key.Mouse0);
        for (var i = 0; i < frames; i++)
        {
            // Sweeps 0 to 156 pixels to the right in steps of 4, then jumps back at every 40th
            // frame, so 120 frames make three sweeps.
            InputFeed.MovePointer(new Vector2(start.X + i % 40 * 4, start.Y));
            playFrame();
        }

        InputFeed.Release(Key.Mouse0);
        // Lets the painter see the release before the next stroke presses again.
        Frame();
    }

    private static void Frame()
    {
        Loop.Frame(1 / 60f);
        GraphicsDevice.Current!.Finish();
    }
}
