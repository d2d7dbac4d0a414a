using System.Numerics;
using Quorrin.Engine.Pictures;

namespace Quorrin.Engine.Interface;

/// <summary>Short news at the top of the screen that go by themselves.</summary>
public static class Toasts
{
    private const int Most = 3;
    private const int AboveEverything = 1000;

    // Longer ones wrap, or they would cover what stands beside them at the top of the screen.
    private const float WidestText = 350;
    private const int MostLines = 5;
    private const float RoomAboveText = 15;
    private const float SecondsForLetter = 0.06f;

    /// <summary>Where they come in most scenes.</summary>
    public static readonly Vector2 UsualPlace = new(0, 32);

    private static Column? s_column;
    private static Vector2 s_place = UsualPlace;

    static Toasts() => Statics.OnSceneEnd(static () =>
    {
        s_column = null;
        s_place = UsualPlace;
    });

    /// <summary>
    /// To the right and down from the middle of the upper edge. A window that has its title in <see cref="UsualPlace"/> moves them.
    /// </summary>
    public static Vector2 Place
    {
        get => s_place;
        set
        {
            s_place = value;
            if (s_column) s_column.At(Spot.Top, value.X, value.Y);
        }
    }

    /// <summary>Something came in: "+3 Carrot" with its picture.</summary>
    public static Toast Show(string text, Sprite? picture = null) => Add(text, Look.Card, toast =>
    {
        toast.Height = 72;
        toast.Padding = new Sides(picture == null ? 26 : 9, 0, 28, 0);
        if (picture == null) return;

        var disc = toast.AddWidget<Panel>("Picture").Sized(54, 54);
        disc.Look = new Look(Accent.Goods.Tint, default, 0);
        disc.Corner = 27;
        disc.AddWidget<Image>().Fill(6).Sprite = picture;
    });

    public static Toast ShowGood(string text) => ShowPlain(text, Look.Good, Icons.Check);

    public static Toast ShowBad(string text) => ShowPlain(text, Look.Danger, Icons.Warning);

    // Said again, it takes the place of the first one. "+1 Stone" twice is two stones, though.
    private static Toast ShowPlain(string text, Look look, Icon icon)
    {
        foreach (var other in Column().Object.GetAllBelow<Toast>())
            if (other.Text == text) other.Leave();

        return Add(text, look with { Edge = 0 }, toast =>
        {
            toast.Height = 58;
            toast.Padding = new Sides(20, 0, 26, 0);
            toast.AddSymbol(icon);
        });
    }

    private static Toast Add(string text, Look look, Action<Toast> dress)
    {
        var column = Column();
        var toast = column.AddWidget<Toast>();
        toast.Text = text;
        toast.Look = look;
        toast.Corner = 36;
        toast.Gap = 14;
        dress(toast);
        var style = look == Look.Card ? TextStyle.Label : TextStyle.Body.WithWeight(Weight.Bold);
        var label = toast.AddLabel(Languages.Translate(text), style);
        toast.Seconds = MathF.Max(toast.Seconds, label.Text.Length * SecondsForLetter);
        label.MaxWidth = WidestText;
        label.MaxLines = MostLines;
        toast.Height = MathF.Max(toast.Height, label.Measure(WidestText).Y + 2 * RoomAboveText);
        toast.Object.SiblingIndex = 0;
        toast.Begin();

        var shown = 0;
        foreach (var other in column.Object.GetAllBelow<Toast>())
            if (!other.IsLeaving && ++shown > Most) other.Leave();
        return toast;
    }

    private static Column Column()
    {
        if (s_column) return s_column;

        var canvas = new SceneObject("Toasts") { Layer = Layers.UI }.Add<Canvas>();
        canvas.Order = AboveEverything;
        s_column = canvas.AddStage().AddColumn(12).At(Spot.Top, s_place.X, s_place.Y);
        s_column.Across = Align.Center;
        return s_column;
    }
}

/// <summary>One piece of news.</summary>
public sealed class Toast : Row
{
    private const float MoveSeconds = 0.25f;
    private const float DropHeight = 24;

    private readonly Glide _coming;

    /// <summary>How long it can be read; 0 stays until <see cref="Leave"/>.</summary>
    public float Seconds { get; set; } = 2.2f;

    public bool IsLeaving { get; private set; }

    internal string Text { get; set; } = "";

    public Toast() => _coming = new Glide(this, Show);

    public void Leave()
    {
        if (IsLeaving) return;

        IsLeaving = true;
        _coming.Arrived = Object.Destroy;
        _coming.GoTo(0, MoveSeconds, Curve.Even);
    }

    internal void Begin()
    {
        _coming.GoTo(1, MoveSeconds, Curve.Even);
        StartRoutine(async () =>
        {
            // Whoever shows it may set its time afterwards.
            var start = Time.UnscaledNow;
            await Wait.Until(() => Seconds > 0 && Time.UnscaledNow >= start + MoveSeconds + Seconds);
            Leave();
        });
    }

    private void Show(float time)
    {
        Alpha = time;
        Sway = (1, default, new Vector2(0, IsLeaving ? 0 : (Curve.Pop.At(time) - 1) * DropHeight));
    }
}
