using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>
/// Keeps the houses and trees of sleeping chunks in the picture. Only their looks stand there, without colliders, scripts or lights, so
/// that waking a chunk changes nothing that one can see.
/// </summary>
internal sealed class DistantChunks
{
    private readonly Dictionary<SceneObject, List<Piece>> _pieces = [];
    private readonly HashSet<SceneObject> _changed = [];
    private readonly List<Renderer> _renderers = [];

    /// <summary>The chunk was switched, or what stands in it has changed.</summary>
    public void MarkChanged(SceneObject holder) => _changed.Add(holder);

    public void Update()
    {
        foreach (var holder in _changed)
        {
            if (!_pieces.TryGetValue(holder, out var pieces))
            {
                pieces = [];
                _pieces[holder] = pieces;
            }

            Hide(pieces);
            if (!holder.IsActive) Show(holder, pieces);
        }
        _changed.Clear();
    }

    public void Clear()
    {
        foreach (var pieces in _pieces.Values) Hide(pieces);
    }

    private void Show(SceneObject holder, List<Piece> pieces)
    {
        holder.GetAllBelow(_renderers);
        foreach (var renderer in _renderers)
        {
            var mesh = renderer is MeshRenderer stiff ? stiff.Mesh : renderer is SkinnedRenderer skinned ? skinned.Mesh : null;
            if (mesh == null || !renderer.Enabled || IsGone(renderer)) continue;

            for (var part = 0; part < Math.Min(mesh.PartCount, renderer.Materials.Count); part++)
            {
                var settings = new PieceSettings { Part = part, Layer = renderer.Object.Layer, ThrowsNoShadow = !renderer.CastsShadows };
                pieces.Add(Scenery.Main.Add(mesh, renderer.Materials[part], renderer.Transform.WorldMatrix, settings));
                pieces[^1].SetTint(renderer.Tint);
            }
        }
        _renderers.Clear();
    }

    /// <summary>Things that were taken or felled remove themselves in their first frame, which a sleeping chunk has not had.</summary>
    public static bool IsGone(Component part) =>
        part.Object.GetAbove<UniqueID>().IsAlive(out var id) && PlayerData.Get() is { } game
        && (game.IsObjectRemoved(id.unique_id) || game.IsObjectHidden(id.unique_id));

    private static void Hide(List<Piece> pieces)
    {
        foreach (var piece in pieces) Scenery.Main.Remove(piece);
        pieces.Clear();
    }
}
