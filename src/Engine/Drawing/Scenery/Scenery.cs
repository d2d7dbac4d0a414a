using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Everything that can be drawn, kept in batches of equal mesh and material.
/// Renderers put pieces on it and move them; nobody walks over all objects in a frame.
/// </summary>
public sealed class Scenery
{
    /// <summary>What the scenes of the game put their renderers on.</summary>
    public static Scenery Main { get; private set; } = new();

    static Scenery() => Statics.OnReset(static () => Main = new Scenery());

    private readonly Dictionary<BatchKind, Batch> _batches = [];
    private readonly List<Batch> _inOrder = [];
    private bool _isSorted = true;

    public Atmosphere Air { get; } = new();

    internal List<Lamp> Lamps { get; } = [];
    internal List<Water> Waters { get; } = [];

    /// <summary>
    /// What is drawn with the same shader and material follows each other, so that drawing changes them as seldom as possible.
    /// </summary>
    internal List<Batch> Batches
    {
        get
        {
            if (!_isSorted) _inOrder.Sort(static (a, b) => Compare(a.Kind, b.Kind));
            _isSorted = true;
            return _inOrder;
        }
    }

    public Piece Add(Mesh mesh, Material material, in Matrix4x4 matrix, PieceSettings settings = default)
    {
        var batch = BatchOf(new BatchKind(
            mesh, settings.Part, material, settings.Layer, settings.Order, !settings.ThrowsNoShadow, !settings.TakesNoShadow));
        var piece = batch.Add();
        piece.Place(matrix);
        return piece;
    }

    public void Remove(Piece piece)
    {
        var batch = piece.Batch;
        batch.Remove(piece);
        if (batch.Count > 0) return;

        _batches.Remove(batch.Kind);
        _inOrder.Remove(batch);
    }

    public Lamp AddLamp(Vector3 place, float radius, Vector3 light)
    {
        var lamp = new Lamp { Place = place, Radius = radius, Light = light };
        Lamps.Add(lamp);
        return lamp;
    }

    public void Remove(Lamp lamp) => Lamps.Remove(lamp);
    public void Add(Water water) => Waters.Add(water);
    public void Remove(Water water) => Waters.Remove(water);

    internal Batch AddSwarm(Mesh mesh, Material material, int layer)
    {
        var swarm = new Batch(new BatchKind(mesh, 0, material, layer, 0, CastsShadows: false, ReceivesShadows: true), isSwarm: true);
        _inOrder.Add(swarm);
        _isSorted = false;
        return swarm;
    }

    internal void RemoveSwarm(Batch swarm) => _inOrder.Remove(swarm);

    private static int Compare(in BatchKind a, in BatchKind b)
    {
        var byMaterial = a.Material.Number.CompareTo(b.Material.Number);
        return byMaterial != 0 ? byMaterial : a.Mesh.Sways.CompareTo(b.Mesh.Sways);
    }

    private Batch BatchOf(BatchKind kind)
    {
        if (_batches.TryGetValue(kind, out var batch)) return batch;

        batch = new Batch(kind);
        _batches.Add(kind, batch);
        _inOrder.Add(batch);
        _isSorted = false;
        return batch;
    }
}

/// <summary>What a piece may have that most pieces lack.</summary>
public readonly record struct PieceSettings
{
    public int Part { get; init; }
    public int Layer { get; init; }

    /// <summary>Among see-through pieces, higher ones are drawn over lower ones.</summary>
    public int Order { get; init; }

    public bool ThrowsNoShadow { get; init; }
    public bool TakesNoShadow { get; init; }
}

/// <summary>A light with a place and a reach.</summary>
public sealed class Lamp
{
    public Vector3 Place { get; set; }

    /// <summary>Where its light ends, in metres.</summary>
    public float Radius { get; set; }

    /// <summary>Linear colour times strength.</summary>
    public Vector3 Light { get; set; }
}
