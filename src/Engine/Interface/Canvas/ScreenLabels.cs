using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>
/// Texts over everything that last for one frame: <c>ScreenLabels.Draw(area, "3 x 4")</c> in every frame in which it should be seen. For
/// measurements and other tools; what players read all the time is a <see cref="Label"/>.
/// </summary>
public static class ScreenLabels
{
    private static readonly List<Entry> s_wanted = Statics.SceneList<Entry>();
    private static readonly List<Entry> s_shown = Statics.List<Entry>();
    private static long s_updatedIn;

    static ScreenLabels() => InterfaceOverlay.Begin();

    private readonly record struct Entry(Rect Area, string Text, float Size, Color Color, TextAlign Align);

    internal static bool Any => s_wanted.Count + s_shown.Count > 0;

    /// <param name="area">In pixels from the top left of the screen.</param>
    public static void Draw(Rect area, string text, float size = 30, Color? color = null, TextAlign align = TextAlign.Center) =>
        s_wanted.Add(new Entry(area, text, size, color ?? Color.White, align));

    internal static void Update(DirtyRegions surface)
    {
        if (s_updatedIn == Time.FrameCount) return;

        s_updatedIn = Time.FrameCount;
        if (!s_wanted.SequenceEqual(s_shown))
        {
            Damage(surface);
            s_shown.Clear();
            s_shown.AddRange(s_wanted);
            Damage(surface);
        }

        s_wanted.Clear();
    }

    internal static void Paint(Painter painter)
    {
        foreach (var label in s_shown)
            painter.Text(label.Text, TextStyle.Body.WithSize(label.Size).WithWeight(Weight.SemiBold), label.Area, label.Color,
                label.Align, label.Size / 6);
    }

    internal static void AddCovered(DirtyRegions covered) => Damage(covered);

    private static void Damage(DirtyRegions surface)
    {
        foreach (var label in s_shown) surface.Damage(label.Area.Grown(label.Size / 4));
    }
}
