using System.Runtime.CompilerServices;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Somebody with everything they wear, drawn as one mesh: skin, hair, face and clothes follow the same bones, and twenty draw calls become
/// one. The parts stay renderers of their own; showing and hiding them only changes which runs of the mesh are drawn.
/// </summary>
internal sealed class Figure : ITransformListener
{
    private static readonly ConditionalWeakTable<SceneObject, Figure> s_figures = [];
    private static readonly List<Figure> s_shown = Statics.DrawnList<Figure>(TryEnd);
    private static int s_materialChanges;

    private readonly SceneObject _root;
    private readonly HashSet<SkinnedRenderer> _visible = [];
    private FigureMesh? _mesh;
    private BoneFollower? _follower;
    private Piece? _piece, _outline;
    private Material? _outlineMaterial;
    private bool _isStale, _hasMoved;
    private Color _tint = Color.White;

    private Figure(SceneObject root) => _root = root;

    /// <summary>Null for a part that needs to be drawn by itself, because its material or its switches are special.</summary>
    public static Figure? Join(SkinnedRenderer part)
    {
        if (part.Root == null || !CanJoin(part)) return null;

        var figure = s_figures.GetValue(part.Root, static root => new Figure(root));
        if (figure._visible.Count == 0 && !s_shown.Contains(figure)) s_shown.Add(figure);
        figure._visible.Add(part);
        figure._isStale = true;
        return figure;
    }

    /// <summary>Multiplies the colours of all parts on a skeleton without making a new mesh.</summary>
    public static void SetTint(SceneObject root, Color tint)
    {
        var figure = s_figures.GetValue(root, static root => new Figure(root));
        figure._tint = tint;
        figure._piece?.SetTint(tint);
    }

    public void Leave(SkinnedRenderer part)
    {
        _visible.Remove(part);
        _isStale = true;
    }

    /// <summary>After a change of a part's colours.</summary>
    public void Repaint() => Forget();

    /// <summary>Brings all figures to the state of their parts, bones and materials.</summary>
    public static void UpdateAll()
    {
        var hasNewMaterials = s_materialChanges != Material.Changes;
        s_materialChanges = Material.Changes;
        for (var i = s_shown.Count - 1; i >= 0; i--)
        {
            if (hasNewMaterials) s_shown[i].CheckMaterials();
            s_shown[i].Update();
            if (s_shown[i]._visible.Count == 0) s_shown.RemoveAt(i);
        }
    }

    void ITransformListener.TransformChanged() => _hasMoved = true;

    private static bool CanJoin(SkinnedRenderer part) =>
        part.CastsShadows && part.ReceivesShadows && part.Order == 0 && part.Opacity >= 1 && part.Object.Layer == part.Root!.Layer
        && part.Materials.Count == 1 && part.Mesh!.PartCount == 1 && FigureMesh.CanPaint(part.Material.State);

    private static bool TryEnd(Figure figure)
    {
        if (figure._visible.Count > 0) return false;

        figure.Rebuild();
        return true;
    }

    private void Update()
    {
        if (_isStale) Rebuild();
        if (!_hasMoved || _piece == null) return;

        _hasMoved = false;
        _follower!.Place(_piece);
        if (_outline != null) _follower.Place(_outline);
    }

    private void Rebuild()
    {
        _isStale = false;
        if (_visible.Count == 0)
        {
            RemovePieces();
            return;
        }

        if (_mesh == null || !_mesh.HasAll(_visible)) Merge();
        if (_piece == null) AddPiece();
        _mesh!.Show(_visible);
        ShowOutline();
        _hasMoved = true;
    }

    // Parts that are hidden now come too: a face that blinks must not cost a new mesh each time.
    private void Merge()
    {
        Forget();
        _mesh = new FigureMesh([.. _root.GetAllBelow<SkinnedRenderer>(inactiveToo: true)
            .Where(part => part.Root == _root && part.Mesh != null && CanJoin(part))]);
        _follower = new BoneFollower(_mesh.Mesh, _root.Transform, _mesh.Bones);
    }

    private void AddPiece()
    {
        _follower!.Follow(this);
        _root.Transform.Listen(this);
        _piece = Scenery.Main.Add(_follower.Mesh, Material.Paint, _root.Transform.WorldMatrix, new PieceSettings { Layer = _root.Layer });
        _piece.SetTint(_tint);
    }

    private void ShowOutline()
    {
        Material? wanted = null;
        foreach (var part in _visible)
            if (wanted != Material.Silhouette) wanted = part.OutlineMaterial ?? wanted;
        if (wanted == _outlineMaterial) return;

        if (_outline != null) Scenery.Main.Remove(_outline);
        _outlineMaterial = wanted;
        _outline = wanted != null
            ? Scenery.Main.Add(_follower!.Mesh, wanted, _root.Transform.WorldMatrix, new PieceSettings { Layer = _root.Layer })
            : null;
    }

    private void CheckMaterials()
    {
        if (_mesh == null || !_mesh.HasNewColors()) return;

        Forget();
        foreach (var part in _visible.ToArray())
            if (!CanJoin(part)) part.ShowAgain();
    }

    /// <summary>The next update makes a new mesh.</summary>
    private void Forget()
    {
        RemovePieces();
        _mesh = null;
        _follower = null;
        _isStale = true;
    }

    // The mesh is kept: somebody who steps out of the picture and back must not cost a new one.
    private void RemovePieces()
    {
        if (_piece == null) return;

        Scenery.Main.Remove(_piece);
        if (_outline != null) Scenery.Main.Remove(_outline);
        _follower!.Release(this);
        _root.Transform.StopListening(this);
        _piece = null;
        _outline = null;
        _outlineMaterial = null;
    }
}
