using System.Numerics;

namespace Quorrin.Engine.Interface;

/// <summary>
/// The root of widgets. By default it covers the screen, and the world position of everything on it is its screen pixel from the bottom left.
/// </summary>
public class Canvas : Widget
{
    /// <summary>The screen that all sizes are made for.</summary>
    public static readonly Vector2 ReferenceSize = new(1920, 1080);

    // On very wide screens the corners of the interface stay within reach of the eye.
    private const float WidestEdges = 2560;

    private static readonly List<Canvas> s_all = Statics.List<Canvas>();

    private Vector2 _pixels;

    static Canvas()
    {
        Pointer.Begin();
        WindowSheet.Begin();
    }

    /// <summary>Canvases with higher numbers lie on top; among equals the younger one.</summary>
    public int Order
    {
        get;
        set
        {
            field = value;
            s_all.Sort(ByOrder);
            Repaint();
        }
    }

    /// <summary>Pixels of the screen for one canvas unit.</summary>
    public float Scale { get; private set; } = 1f;

    /// <summary>All active canvases, the topmost last.</summary>
    internal static IReadOnlyList<Canvas> All => s_all;

    internal Paper Paper => Sheet.Paper;

    /// <summary>Nothing has moved since the places on the paper were found out.</summary>
    internal bool IsListed { get; set; }

    /// <summary>An area of 1920 x 1080 in the middle. Everything keeps its place in it on every screen.</summary>
    public Widget AddStage(string name = "Stage")
    {
        var stage = Object.AddWidget<Widget>(name);
        stage.Size = ReferenceSize;
        return stage;
    }

    /// <summary>An area for what holds on to the sides of the screen.</summary>
    public Widget AddEdges(string name = "Edges")
    {
        var edges = Object.AddWidget<Edges>(name);
        (edges.MinAnchor, edges.MaxAnchor) = (new Vector2(0.5f, 0), new Vector2(0.5f, 1));
        return edges;
    }

    protected internal override void OnEnable()
    {
        s_all.Add(this);
        s_all.Sort(ByOrder);
        FitScreen();
        base.OnEnable();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        s_all.Remove(this);
    }

    /// <summary>Brings layout and places up to date; without a change it does nothing.</summary>
    internal void LayOut()
    {
        if (_pixels != Window.Size) FitScreen();
        if (IsListed) return;

        LayOutTree();
        IsListed = true;
        List(Matrix3x2.Identity, Paper, isDamaged: false);
    }

    private void FitScreen()
    {
        _pixels = Window.Size;
        Scale = MathF.Min(_pixels.X / ReferenceSize.X, _pixels.Y / ReferenceSize.Y);
        Transform.SetPose(new Vector3(_pixels / 2, 0), Quaternion.Identity);
        Transform.LocalScale = new Vector3(Scale);
        Size = _pixels / Scale;
    }

    private protected override bool IsRoot => true;

    private protected override Matrix3x2 LocalMatrix() => Matrix3x2.CreateScale(Scale);

    private static int ByOrder(Canvas a, Canvas b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : a.Number.CompareTo(b.Number);

    private sealed class Edges : Widget
    {
        protected override Vector2 OnMeasure(float room) => new(MathF.Min(room, WidestEdges), 0);
    }
}
