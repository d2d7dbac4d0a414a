using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

public enum CanvasKind
{
    /// <summary>In the world: behind everything on the screen, as large as it is made, wherever its object stands.</summary>
    InWorld,

    /// <summary>
    /// Covers the screen like the next one, but stands in the world before a camera, so that things can fly to its widgets.
    /// </summary>
    BeforeCamera,

    /// <summary>Covers the screen. The world position of everything on it is its pixel from the bottom left.</summary>
    OverScreen,
}

/// <summary>The root of widgets.</summary>
public partial class Canvas : Widget
{
    /// <summary>The screen that all sizes are made for.</summary>
    public static readonly Vector2 ReferenceSize = new(1920, 1080);

    private static readonly Rect s_everywhere = new(-1e5f, -1e5f, 2e5f, 2e5f);
    private static readonly List<Canvas> s_all = Statics.List<Canvas>();

    private readonly DirtyRegions _ownDirtyRegions = new(1);

    static Canvas()
    {
        Pointer.Begin();
        InterfaceOverlay.Begin();
        Loop.Drawing.Add(ScreenSurface.LayOut);
    }

    public CanvasKind Kind
    {
        get;
        set
        {
            if (field == value) return;

            Erase();
            field = value;
            if (!IsOnScreenSurface) RestoreOwnPose();
            Sort();
            _pixels = default;
            Rearrange();
        }
    } = CanvasKind.OverScreen;

    /// <summary>Canvases of a kind with higher numbers lie on top; among equals the younger one.</summary>
    public int Order
    {
        get;
        set
        {
            field = value;
            Sort();
            Repaint();
        }
    }

    /// <summary>Pixels of the screen for one canvas unit; 1 in the world.</summary>
    public float Scale { get; private set; } = 1f;

    /// <summary>All active canvases, the topmost last; those in the world come first.</summary>
    internal static IReadOnlyList<Canvas> All => s_all;

    /// <summary>It is painted on the surface that covers the screen.</summary>
    internal bool IsOnScreenSurface => Kind != CanvasKind.InWorld;

    internal DirtyRegions DirtyRegions => IsOnScreenSurface ? ScreenSurface.DirtyRegions : _ownDirtyRegions;

    /// <summary>Nothing has moved since the places on the surface were found out.</summary>
    internal bool IsListed { get; set; }

    protected internal override void OnEnable()
    {
        s_all.Add(this);
        Sort();
        Place();
        base.OnEnable();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        s_all.Remove(this);
    }

    /// <summary>Brings layout and places up to date; without a change it does little.</summary>
    internal void LayOut()
    {
        Place();
        if (IsListed) return;

        // Lists make rows while they are laid out, and those want to be laid out too.
        for (var rounds = 0; rounds < 4 && !IsArranged; rounds++) LayOutTree();
        IsListed = true;
        List(Matrix3x2.Identity, DirtyRegions, isDamaged: false, IsOnScreenSurface
            ? new Rect(0, 0, Window.Width, Window.Height)
            : s_everywhere);
    }

    private protected override bool IsRoot => true;

    private protected override Matrix3x2 LocalMatrix() => Matrix3x2.CreateScale(Scale);

    private static void Sort() => s_all.Sort(static (a, b) =>
        a.Kind != b.Kind ? a.Kind.CompareTo(b.Kind) : a.Order != b.Order ? a.Order.CompareTo(b.Order) : a.Number.CompareTo(b.Number));
}
