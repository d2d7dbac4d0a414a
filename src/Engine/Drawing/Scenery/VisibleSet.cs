using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>Which pieces a <see cref="VisibleSet"/> takes, and for whom.</summary>
internal struct CullingOptions
{
    public Frustum Frustum;
    public int LayerMask;

    /// <summary>Distances to far models are measured from here, longer ones with a wide lens.</summary>
    public Vector3 Eye;
    public float DistanceScale;

    /// <summary>Shadows and mirrors leave out what is small.</summary>
    public bool IsRough;

    /// <summary>Far models at any distance. Not for shadows: a near model would lie in that of its own far model.</summary>
    public bool FarModelsOnly;
    public bool CastersOnly;
    public bool HasExtras;

    /// <summary>What the camera sees, and which way shadows fall: casters whose shadow stays out of the picture are left out.</summary>
    public Frustum Picture;
    public Vector3 ShadowWay;
}

/// <summary>One call to the GPU: a run of instances of one mesh.</summary>
internal readonly record struct DrawCall(Batch Batch, Mesh Mesh, int First, int Count, float Distance);

/// <summary>The pieces that one camera sees, ready for drawing. Its lists are refilled every frame.</summary>
internal sealed class VisibleSet
{
    private const float SmallThingsAreGoneFrom = 50f;

    private Instance[] _instances = new Instance[1024];
    private int[] _farOnes = new int[64];

    public List<DrawCall> Solid { get; } = [];

    /// <summary>In the order of drawing: by queue and order number, then the farthest first.</summary>
    public List<DrawCall> Blended { get; } = [];

    public List<DrawCall> Outlined { get; } = [];
    public int Count { get; private set; }
    public ReadOnlySpan<Instance> Instances => _instances.AsSpan(0, Count);

    public void Gather(Scenery scenery, in CullingOptions how)
    {
        Count = 0;
        Solid.Clear();
        Blended.Clear();
        Outlined.Clear();

        foreach (var batch in scenery.Batches)
            if (IsWanted(batch, how)) Gather(batch, how);

        Blended.Sort(static (a, b) => CompareBlended(a, b));
    }

    private static bool IsWanted(Batch batch, in CullingOptions how)
    {
        var kind = batch.Kind;
        if ((how.LayerMask >> kind.Layer & 1) == 0) return false;
        if (how.IsRough && kind.Mesh.GoneFrom < SmallThingsAreGoneFrom) return false;

        return !how.CastersOnly || kind.CastsShadows && kind.Material.State.CastsShadows;
    }

    private void Gather(Batch batch, in CullingOptions how)
    {
        var mesh = batch.Kind.Mesh;
        var changesWithDistance = mesh.FarMesh != null || float.IsFinite(mesh.GoneFrom);
        Reserve(batch.Count);

        var first = Count;
        var far = 0;
        var balls = batch.Balls;
        var instances = batch.Instances;
        for (var i = 0; i < balls.Length; i++)
        {
            if (!how.Frustum.Sees(balls[i])) continue;
            if (how.CastersOnly && !how.Picture.SeesShadow(balls[i], how.ShadowWay)) continue;

            if (changesWithDistance)
            {
                var distance = DistanceTo(balls[i], how);
                if (distance > mesh.GoneFrom) continue;
                if (mesh.FarMesh != null && (how.FarModelsOnly || distance > mesh.FarFrom))
                {
                    _farOnes[far++] = i;
                    continue;
                }
            }
            _instances[Count++] = instances[i];
        }
        AddCalls(batch, mesh, first, how);
        if (how.HasExtras && mesh.Extra != null) AddCalls(batch, mesh.Extra, first, how);

        first = Count;
        for (var i = 0; i < far; i++) _instances[Count++] = instances[_farOnes[i]];
        if (far > 0) AddCalls(batch, mesh.FarMesh!, first, how);
    }

    private void AddCalls(Batch batch, Mesh mesh, int first, in CullingOptions how)
    {
        if (Count == first) return;

        var state = batch.Kind.Material.State;
        if (state.Kind == MaterialKind.Outline) Outlined.Add(new DrawCall(batch, mesh, first, Count - first, 0));
        else if (!state.IsBlended || how.CastersOnly) Solid.Add(new DrawCall(batch, mesh, first, Count - first, 0));
        else AddBlended(batch, mesh, first, how);
    }

    private void AddBlended(Batch batch, Mesh mesh, int first, in CullingOptions how)
    {
        var together = batch.IsSwarm ? Count - first : 1;
        for (var i = first; i < Count; i += together)
            Blended.Add(new DrawCall(batch, mesh, i, together, Vector3.Distance(how.Eye, _instances[i].Position)));
    }

    private void Reserve(int more)
    {
        if (Count + more > _instances.Length) Array.Resize(ref _instances, Math.Max(_instances.Length * 2, Count + more));
        if (more > _farOnes.Length) Array.Resize(ref _farOnes, more);
    }

    private static float DistanceTo(Vector4 ball, in CullingOptions how) =>
        Vector3.Distance(how.Eye, new Vector3(ball.X, ball.Y, ball.Z)) * how.DistanceScale;

    private static int CompareBlended(in DrawCall a, in DrawCall b)
    {
        var byQueue = a.Batch.Kind.Material.State.Queue.CompareTo(b.Batch.Kind.Material.State.Queue);
        if (byQueue != 0) return byQueue;

        var byOrder = a.Batch.Kind.Order.CompareTo(b.Batch.Kind.Order);
        return byOrder != 0 ? byOrder : b.Distance.CompareTo(a.Distance);
    }
}
