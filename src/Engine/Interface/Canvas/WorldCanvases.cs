using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>
/// Canvases that stand in the world. Each is recorded when it changes and played back where the camera sees it, so its letters are sharp at
/// any distance.
/// </summary>
internal static class WorldCanvases
{
    private static readonly Painter s_painter = new();
    private static readonly ConditionalWeakTable<Canvas, Record> s_records = [];
    private static readonly List<Canvas> s_seen = Statics.SceneList<Canvas>();

    /// <summary>From the farthest to the nearest.</summary>
    public static IReadOnlyList<Canvas> FindSeen()
    {
        s_seen.Clear();
        for (var i = 0; i < Canvas.All.Count; i++)
            if (!Canvas.All[i].IsOnScreenSurface && Canvas.All[i].TryProject(out _)) s_seen.Add(Canvas.All[i]);
        if (s_seen.Count > 1) s_seen.Sort(static (a, b) => b.DistanceToEye.CompareTo(a.DistanceToEye));
        return s_seen;
    }

    public static void Paint(SKCanvas screen)
    {
        foreach (var canvas in s_seen)
        {
            canvas.LayOut();
            if (!canvas.TryProject(out var toScreen)) continue;

            screen.Save();
            screen.Concat(toScreen);
            screen.DrawPicture(RecordOf(canvas));
            screen.Restore();
        }
    }

    private static SKPicture RecordOf(Canvas canvas)
    {
        var record = s_records.GetOrCreateValue(canvas);
        if (record.Picture != null && canvas.DirtyRegions.Damages.Length == 0) return record.Picture;

        canvas.DirtyRegions.Clear();
        using var recorder = new SKPictureRecorder();
        var everything = canvas.Seen.All.Grown(1);
        s_painter.Canvas = recorder.BeginRecording(everything.ToSkia());
        canvas.PaintTree(s_painter, everything);
        record.Picture?.Dispose();
        return record.Picture = recorder.EndRecording();
    }

    private sealed class Record
    {
        public SKPicture? Picture;
    }
}
