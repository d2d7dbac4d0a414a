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

    /// <summary>See <see cref="Viewpoint.ClearWayTo"/>.</summary>
    public Vector3? ClearWayTo;

    /// <summary>See <see cref="Viewpoint.FadeStep"/>.</summary>
    public float FadeStep;

    /// <summary>From where shadows fall into the picture: casters elsewhere are left out.</summary>
    public Frustum ShadowsInView;

    /// <summary>Leaves out those blocks of large meshes that lie beside the picture, where points cost more than calls.</summary>
    public bool CutsMeshes;
}

/// <summary>One call to the GPU: a run of instances of one mesh.</summary>
/// <param name="IsFading">
/// Only the share of pixels that each instance's alpha tells is drawn; below 0, those that a mesh with the same share leaves out.
/// </param>
internal readonly record struct DrawCall(Batch Batch, Mesh Mesh, int First, int Count, float Distance, bool IsFading = false)
{
    /// <summary>What is drawn of the mesh, among <see cref="VisibleSet.Runs"/>; null for all of it.</summary>
    public MeshPart? Runs { get; init; }
}

/// <summary>The pieces that one camera sees, ready for drawing. Its lists are refilled every frame.</summary>
internal sealed class VisibleSet
{
    private const float SmallThingsAreGoneFrom = 50f;

    // Metres. The ground is larger, and whatever touches a person is no farther from their middle.
    private const float LargestInTheWay = 4f;
    private const float RoomAroundStar = 0.6f;

    // Points that sway in the wind leave the box around their mesh.
    private const float RoomForWind = 0.1f;

    private Instance[] _instances = new Instance[1024];
    private int[] _farOnes = new int[64];
    private readonly List<(int Index, float FarShare)> _between = [];
    private int _picture = 1;   // what was never seen has 0

    public List<DrawCall> Solid { get; } = [];

    /// <summary>In the order of drawing: by queue and order number, then the farthest first.</summary>
    public List<DrawCall> Blended { get; } = [];

    public List<DrawCall> Outlined { get; } = [];

    /// <summary>Outlined even where something hides them.</summary>
    public List<DrawCall> Silhouettes { get; } = [];

    /// <summary>The parts of meshes that some calls draw alone.</summary>
    public List<MeshPart> Runs { get; } = [];

    public bool HasOutlines => Outlined.Count > 0 || Silhouettes.Count > 0;
    public int Count { get; private set; }
    public ReadOnlySpan<Instance> Instances => _instances.AsSpan(0, Count);

    public void Gather(Scenery scenery, in CullingOptions how)
    {
        Count = 0;
        _picture++;
        Solid.Clear();
        Blended.Clear();
        Outlined.Clear();
        Silhouettes.Clear();
        Runs.Clear();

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
        var fades = how.FadeStep > 0 && Fades(batch) ? batch.Fades : [];
        _between.Clear();
        var balls = batch.Balls;
        for (var i = 0; i < balls.Length; i++)
        {
            if (!how.Frustum.Sees(balls[i])) continue;
            if (how.ClearWayTo is { } star && IsInTheWay(balls[i], how.Eye, star)) continue;
            if (how.CastersOnly && !how.ShadowsInView.Sees(balls[i])) continue;

            if (changesWithDistance)
            {
                var distance = DistanceTo(balls[i], how);
                if (distance > mesh.GoneFrom) continue;
                var isFar = mesh.FarMesh != null && (how.FarModelsOnly || distance > mesh.FarFrom);
                if (fades.Length > 0 && fades[i].MoveTo(isFar, how.FadeStep, _picture) is > 0 and < 1 and var farShare)
                {
                    _between.Add((i, farShare));
                    continue;
                }
                if (isFar)
                {
                    _farOnes[far++] = i;
                    continue;
                }
            }
            Add(batch, i);
        }
        AddCalls(batch, mesh, first, how);
        if (how.HasExtras && mesh.Extra != null) AddCalls(batch, mesh.Extra, first, how);

        first = Count;
        for (var i = 0; i < far; i++) Add(batch, _farOnes[i]);
        if (far > 0) AddCalls(batch, mesh.FarMesh!, first, how);
        if (_between.Count > 0) AddBetween(batch, mesh, how);
    }

    // A person would have to be skinned twice, and ground covers too much of the picture.
    private static bool Fades(Batch batch) => batch.Kind.Mesh is { FarMesh: not null, Skinning: null, Extra: null }
        && batch.Kind.Material.State is { Kind: MaterialKind.Surface, IsBlended: false };

    private void AddBetween(Batch batch, Mesh mesh, in CullingOptions how)
    {
        Reserve(2 * _between.Count);
        var first = Count;
        foreach (var (i, farShare) in _between) AddFading(batch, i, 1 - farShare);
        AddCalls(batch, mesh, first, how, isFading: true);

        first = Count;
        foreach (var (i, farShare) in _between) AddFading(batch, i, farShare - 1);
        AddCalls(batch, mesh.FarMesh!, first, how, isFading: true);
    }

    private void Add(Batch batch, int index)
    {
        _instances[Count++] = batch.Instances[index];
    }

    private void AddFading(Batch batch, int index, float share)
    {
        Add(batch, index);
        _instances[Count - 1].Tint.W = share;
    }

    private void AddCalls(Batch batch, Mesh mesh, int first, in CullingOptions how, bool isFading = false)
    {
        if (Count == first) return;

        var state = batch.Kind.Material.State;
        var lines = batch.Kind.Material == Material.Silhouette ? Silhouettes : Outlined;
        if (state.Kind == MaterialKind.Outline) lines.Add(new DrawCall(batch, mesh, first, Count - first, 0));
        else if (!state.IsBlended) AddSolid(new DrawCall(batch, mesh, first, Count - first, 0, isFading), how);
        else if (how.CastersOnly) Solid.Add(new DrawCall(batch, mesh, first, Count - first, 0, IsFading: true));
        else AddBlended(batch, mesh, first, how);
    }

    private void AddSolid(DrawCall call, in CullingOptions how)
    {
        if (how.CutsMeshes && call is { Count: 1, Mesh.Blocks.Length: > 0 })
        {
            call = call with { Runs = FindRuns(call, how) };
            if (call.Runs is { Count: 0 } && call.Batch.Kind.Mesh.Footprint == null) return;
        }
        Solid.Add(call);
    }

    /// <summary>The blocks in view; neighbours become one run.</summary>
    private MeshPart FindRuns(in DrawCall call, in CullingOptions how)
    {
        var first = Runs.Count;
        var end = -1;
        foreach (var (triangles, box) in call.Mesh.Blocks)
        {
            var inWorld = _instances[call.First].Transform(box);
            if (!how.Frustum.Sees(inWorld.Center, inWorld.Extents + new Vector3(RoomForWind))) continue;

            if (triangles.Start == end) Runs[^1] = Runs[^1] with { Count = Runs[^1].Count + triangles.Count };
            else Runs.Add(triangles);
            end = triangles.Start + triangles.Count;
        }
        return new MeshPart(first, Runs.Count - first);
    }

    private void AddBlended(Batch batch, Mesh mesh, int first, in CullingOptions how)
    {
        var together = batch.IsSwarm ? Count - first : 1;
        for (var i = first; i < Count; i += together)
            Blended.Add(new DrawCall(batch, mesh, i, together, Vector3.Distance(how.Eye, _instances[i].Position)));
    }

    private void Reserve(int more)
    {
        if (Count + more > _instances.Length)
            Array.Resize(ref _instances, Math.Max(_instances.Length * 2, Count + more));
        if (more > _farOnes.Length) Array.Resize(ref _farOnes, more);
    }

    private static bool IsInTheWay(Vector4 ball, Vector3 eye, Vector3 star)
    {
        var middle = new Vector3(ball.X, ball.Y, ball.Z);
        var way = star - eye;
        var share = Vector3.Dot(middle - eye, way) / way.LengthSquared();
        return ball.W < LargestInTheWay && share * way.Length() < way.Length() - RoomAroundStar
            && Vector3.Distance(middle, eye + way * MathF.Max(share, 0)) < ball.W + RoomAroundStar;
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
