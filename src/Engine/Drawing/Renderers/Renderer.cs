using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Shows a mesh at its object's place. It puts pieces on the scenery while it is active and hears when its object moves, so one that stands
/// still costs nothing.
/// </summary>
public abstract class Renderer : Component, ITransformListener
{
    private static readonly List<Renderer> s_moved = Statics.DrawnList<Renderer>(TryForgetMove);

    private readonly List<Piece> _pieces = [];
    private Material[] _materials = [Material.Paint];
    private bool _isShown, _hasMoved;

    /// <summary>One for each part of the mesh, in order. The list is copied, the materials are shared.</summary>
    public IReadOnlyList<Material> Materials
    {
        get => _materials;
        set => Change(ref _materials, [.. value]);
    }

    /// <summary>The first of the materials.</summary>
    public Material Material { get => _materials[0]; set => Materials = [value, .. _materials.AsSpan(1)]; }

    public bool CastsShadows { get; set => Change(ref field, value); } = true;
    public bool ReceivesShadows { get; set => Change(ref field, value); } = true;

    /// <summary>Among see-through things, those with higher numbers are drawn over those with lower ones.</summary>
    public int Order { get; set => Change(ref field, value); }

    /// <summary>A line around it, for what the pointer is on.</summary>
    public bool IsOutlined { get; set => Change(ref field, value); }

    /// <summary>Its silhouette shows through whatever hides it.</summary>
    public bool ShowsThrough { get; set => Change(ref field, value); }

    /// <summary>Multiplies the colour of the material for this renderer alone.</summary>
    public Color Tint
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            ShowTint();
        }
    } = Color.White;

    /// <summary>Below 1, what lies behind shows through. Its shadow stays, until at 0 nothing of it is drawn.</summary>
    public float Opacity
    {
        get;
        set
        {
            if (field == value) return;

            var wasSolid = field >= 1;
            var wasSeen = field > 0;
            field = value;
            if (wasSolid != value >= 1 || wasSeen != value > 0) Refresh();
            else if (!wasSolid) ShowTint();
        }
    } = 1f;

    /// <summary>It is switched on, shows a mesh and is not wholly see-through.</summary>
    public bool IsDrawn => _isShown && Opacity > 0 && ShapeAtRest != null;

    /// <summary>The box around it in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>What is drawn; null for nothing.</summary>
    private protected abstract Mesh? Shape { get; }

    /// <summary>The bind pose, before skinning.</summary>
    private protected virtual Mesh? ShapeAtRest => Shape;

    /// <summary>Null when there is no line around it.</summary>
    internal Material? OutlineMaterial => ShowsThrough ? Material.Silhouette : IsOutlined ? Material.Outline : null;

    private Color ShownTint => Tint with { A = Tint.A * Opacity };

    /// <summary>
    /// Whether any of it is drawn in a box in the world, going by its simplest version at rest. Below an arch there is nothing.
    /// </summary>
    public bool IsDrawnIn(Bounds area)
    {
        if (!IsDrawn || !Bounds.Overlaps(area) || !Matrix4x4.Invert(Transform.WorldMatrix, out var toMesh)) return false;

        var mesh = ShapeAtRest!;
        return CollisionMesh.Of(mesh.FarMesh ?? mesh).Tree.HasAnyIn(area.Transformed(toMesh));
    }

    /// <summary>
    /// Whether the straight way between two points leads into it, going by its simplest version at rest. It needs no collider.
    /// </summary>
    public bool IsCrossedBy(Vector3 from, Vector3 to) =>
        ShapeAtRest is { } mesh
        && CastHit.Enters(CollisionMesh.Of(mesh.FarMesh ?? mesh), Transform.ToLocalPoint(from), Transform.ToLocalPoint(to));

    /// <summary>In metres from the start of a ray to what is drawn; null when the ray passes it by more than a margin.</summary>
    public float? FindDistance(Ray ray, float reach, float margin = 0) =>
        FindDrawnMesh(Vector3.Distance(ray.Origin, Position)) is { } mesh
            ? FindDistance(mesh, ray.Origin, ray.At(1), reach, margin)
            : null;

    void ITransformListener.TransformChanged()
    {
        if (!_isShown || _hasMoved) return;

        _hasMoved = true;
        s_moved.Add(this);
    }

    protected internal override void OnEnable()
    {
        _isShown = true;
        Transform.Listen(this);
        Show();
    }

    protected internal override void OnDisable()
    {
        _isShown = false;
        Transform.StopListening(this);
        Hide();
    }

    internal override void OnLayerChanged() => Refresh();

    /// <summary>Brings the pieces of everything that moved to their new places.</summary>
    internal static void PlaceMoved()
    {
        Figure.UpdateAll();
        foreach (var renderer in s_moved)
        {
            renderer._hasMoved = false;
            if (renderer._isShown) renderer.PlacePieces();
        }
        s_moved.Clear();
    }

    private static bool TryForgetMove(Renderer renderer)
    {
        if (renderer._isShown) return false;

        renderer._hasMoved = false;
        return true;
    }

    private protected virtual float? FindDistance(Mesh mesh, Vector3 from, Vector3 to, float reach, float margin)
    {
        from = Transform.ToLocalPoint(from);
        var way = Transform.ToLocalPoint(to) - from;
        var thickness = margin * way.Length();

        // The first ray that comes near a mesh sorts its triangles.
        if (float.IsPositiveInfinity(new Line(from, way, new Vector3(thickness)).Enter(mesh.Bounds))) return null;
        return CastHit.FindFront(CollisionMesh.Of(mesh), from, way, reach, thickness);
    }

    // Null where it is too far away to be drawn at all.
    private Mesh? FindDrawnMesh(float distance)
    {
        if (!IsDrawn) return null;

        var mesh = ShapeAtRest!;
        distance *= Cameras.Quality.FarModelBias;
        return distance > mesh.GoneFrom ? null : distance > mesh.FarFrom ? mesh.FarMesh ?? mesh : mesh;
    }

    private protected virtual void Place(Piece piece) => piece.Place(Transform.WorldMatrix);

    /// <summary>Takes the pieces off the scenery and puts new ones there, after a change that moves them to another batch.</summary>
    private protected void Refresh()
    {
        if (!_isShown) return;

        Hide();
        Show();
    }

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        Refresh();
    }

    private protected virtual void ShowTint()
    {
        foreach (var piece in _pieces) piece.SetTint(ShownTint);
    }

    private protected virtual void Show()
    {
        if (Shape is not { } mesh || Opacity <= 0) return;

        for (var part = 0; part < Math.Min(mesh.PartCount, _materials.Length); part++)
        {
            AddPiece(mesh, part, Opacity < 1 ? _materials[part].Veil : _materials[part]);
            if (OutlineMaterial is { } outline) AddPiece(mesh, part, outline);
        }
        PlacePieces();
    }

    private void AddPiece(Mesh mesh, int part, Material material)
    {
        var piece = Scenery.Main.Add(mesh, material, Transform.WorldMatrix, new PieceSettings
        {
            Part = part,
            Layer = Object.Layer,
            Order = Order,
            ThrowsNoShadow = !CastsShadows,
            TakesNoShadow = !ReceivesShadows,
        });
        if (ShownTint != Color.White) piece.SetTint(ShownTint);
        _pieces.Add(piece);
    }

    private protected virtual void Hide()
    {
        foreach (var piece in _pieces) Scenery.Main.Remove(piece);
        _pieces.Clear();
    }

    private void PlacePieces()
    {
        foreach (var piece in _pieces) Place(piece);
    }
}
