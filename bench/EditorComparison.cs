/*
 * Plays the map editor frame by frame with a simulated pointer and measures how long strokes,
 * drags and an import take. Open has to come first, since it signs in, loads the scene and sets
 * the zoom by which PointAt finds its pixels. Every wait runs through Frame, which notes the
 * working time of each frame in _frames and then sleeps for the rest of it. MeasureStrokes and
 * Drag read their results from that list, and Loop.End closes the run.
 */
using System.Diagnostics;
using KorvelEngine;
using KorvelEngine.Editor;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;

namespace Quorrin.Bench;

/// <summary>The real map editor on the starting island, worked with the mouse at 60 frames a second and without drawing.</summary>
public sealed class EditorComparison : Comparison
{
    private const float FrameSeconds = 1 / 60f;

    private readonly List<double> _frames = [];
    private BenchMaster? _master;
    private int _builders;

    public override string Name => "editor";
    public override string Summary => "the map editor: from a stroke to its picture, frames of a drag, an import";

    private static MakeGrid Grid => MakeGrid.current!;

    public override void Run(Figures figures)
    {
        Open();
        // Every stroke and drag in this run has a column of its own, since CheckPainted can only
        // tell a change on ground that was flat before.
        MeasureStrokes(figures, State.Path, column: 22, aim: 50);
        MeasureStrokes(figures, State.Cliff, column: 5, aim: 50);
        MeasureStrokes(figures, State.Water, column: 19, aim: 100);
        foreach (var (tool, column) in new[] { (State.Path, 16), (State.Water, 13), (State.Cliff, 8) })
            figures.Add($"longest frame of a drag across 40 cells, {tool}", Drag(tool, column), "ms", aim: 8);

        var picture = new Texture(Assets.Get<Texture>(ImageLoadManager.Sample)!.Picture!);
        var start = Stopwatch.GetTimestamp();
        EditorHub.Get().ReadMapWebGL(picture);
        PlayUntil(() => !Grid.Streamer.IsOn && !Grid.IsBusy);
        figures.Add(
            "an import stands, with its half second of waiting", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms", aim: 1000);
        Loop.End();
    }

    private void Open()
    {
        _master ??= new BenchMaster();
        // Each run signs in under a new name, builder0, builder1 and so on, at the same master.
        _master.SignIn($"builder{_builders++}");

        Scenes.Add<MapEditorScene>(SceneNameConfig.MAP_EDITOR_SCENE);
        Scenes.Load(SceneNameConfig.MAP_EDITOR_SCENE);
        PlayUntil(() => Island.IsWhole);
        Grid.Budget.HurryUntil = 0;

        // The whole meadow has to be in view, clear of the menus.
        Find.First<CameraMove>()!.zoom = 60;
        Frame();
    }

    /// <summary>From the frame of the click to the end of the frame in which the new meshes stand.</summary>
    private void MeasureStrokes(Figures figures, State tool, int column, double aim)
    {
        Choose(tool);
        var times = new List<double>();
        for (var row = 86; row < 106; row += 2)
        {
            PointAt(row, column);
            var start = Stopwatch.GetTimestamp();
            InputFeed.Press(Key.Mouse0);
            Frame();
            InputFeed.Release(Key.Mouse0);
            while (Grid.IsBusy) Frame();
            // The last frame's sleep comes after the picture stands, so it is taken off: a last
            // frame of 5 ms leaves 11.7 ms to subtract. The sleeps of earlier frames stay in, as a
            // user would wait through them too.
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds - Math.Max(0, FrameSeconds * 1000 - _frames[^1]));
            CheckPainted(row, column);
            // The editor gets a frame with the button up before the pointer moves on to the next
            // cell.
            Frame();
        }
        // Of ten sorted times this takes the sixth, the upper of the two in the middle.
        figures.Add($"from a stroke to its picture, {tool}, median of 10", times.Order().ElementAt(times.Count / 2), "ms", aim);
        figures.Add($"from a stroke to its picture, {tool}, slowest of 10", times.Max(), "ms", aim);
    }

    private double Drag(State tool, int column)
    {
        Choose(tool);
        PointAt(76, column);
        // Drops the frames of choosing the tool and of pointing, so that the maximum covers only
        // the drag and the work left after it.
        _frames.Clear();
        InputFeed.Press(Key.Mouse0);
        Frame();
        for (var row = 77; row < 116; row++) PointAt(row, column);
        InputFeed.Release(Key.Mouse0);
        PlayUntil(() => !Grid.IsBusy);
        CheckPainted(95, column);
        return _frames.Max();
    }

    /// <summary>The pictures of a tool's catalogue are drawn once, when it is first chosen.</summary>
    private void Choose(State tool)
    {
        EditorHub.Get().Choose(tool);
        for (var i = 0; i < 10; i++) Frame();
    }

    private static void CheckPainted(int row, int column)
    {
        // A stroke that missed the ground would leave the grid idle and give splendid times, so it
        // ends the run instead.
        if (Grid.cubeArray[row, column] is { state: State.Ground, height: 0 })
            throw new InvalidOperationException($"The stroke has not changed the cell {row}, {column}.");
    }

    private void PointAt(int row, int column)
    {
        // Rows run along x and columns along z. The frame afterwards shows the editor the new
        // place before a button changes.
        var pixel = Cameras.Main!.ToScreen(new(row, 0, column));
        InputFeed.MovePointer(new(pixel.X, pixel.Y));
        Frame();
    }

    private void PlayUntil(Func<bool> condition)
    {
        var start = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new TimeoutException("The editor does not come to rest.");
            Frame();
        }
    }

    private void Frame()
    {
        var start = Stopwatch.GetTimestamp();
        Loop.Frame(FrameSeconds);
        _frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        // The loop is told 1/60 s however long the frame took. One of 4.2 ms sleeps 12 ms; one
        // beyond 16.7 ms does not sleep.
        Thread.Sleep((int)Math.Max(0, FrameSeconds * 1000 - _frames[^1]));
    }
}
