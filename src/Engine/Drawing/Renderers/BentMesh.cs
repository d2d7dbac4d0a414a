/*
 * Keeps bent copies of a skinned mesh and of its far model, and bends them only on demand.
 * BonesMoved merely counts; when BringUpToDate is called on a copy, it compares its own stamp with
 * that count, has the matrices filled if they are old, and bends its points. Both copies share the
 * matrices, so the source runs once for each move at most.
 */
using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>Fills in where each bone takes the points that hang on it.</summary>
internal delegate void BoneMatrices(Span<Matrix4x4> matrices);

/// <summary>A skinned mesh as its bones bend it at the moment, with its far model.</summary>
internal sealed class BentMesh
{
    private readonly BoneMatrices _source;
    private readonly Matrix4x4[] _matrices;
    /// <summary>
    /// The stamp starts behind the count, so the first request fills the matrices even if
    /// BonesMoved was never called.
    /// </summary>
    private int _moves, _matricesAt = -1;

    public Mesh Near { get; }

    public BentMesh(Mesh mesh, BoneMatrices source)
    {
        _source = source;
        // Sized by the near skin. The far skin reads the same matrices, so its bone numbers must
        // mean the same bones.
        _matrices = new Matrix4x4[mesh.Skin!.BoneNames.Length];

        Near = Bendable(mesh);
        if (mesh.FarMesh?.Skin == null) return;
        Near.FarMesh = Bendable(mesh.FarMesh);
        Near.FarFrom = mesh.FarFrom;
    }

    public void BonesMoved() => _moves++;

    // Colours and triangles stay those of the mesh at rest; only points and normals are its own.
    private Mesh Bendable(Mesh rest)
    {
        // Bending reads a normal for each point, so missing ones are computed first, on the rest
        // mesh itself.
        if (rest.Normals.Length != rest.Points.Length) rest.ComputeNormals();

        // Captured by the delegate below, so the near and the far copy each remember their own
        // last bend. Three moves between two requests cost one bend.
        var bentAt = -1;
        var bent = new Mesh
        {
            Name = rest.Name,
            Points = new Vector3[rest.Points.Length],
            Normals = new Vector3[rest.Points.Length],
            TextureSpots = rest.TextureSpots,
            Colors = rest.Colors,
            Surfaces = rest.Surfaces,
            Indices = rest.Indices,
            Parts = rest.Parts,
            Runs = rest.Runs,
            GoneFrom = rest.GoneFrom,
            Footprint = rest.Footprint,
        };
        bent.BringUpToDate = () =>
        {
            if (bentAt == _moves) return;

            bentAt = _moves;
            UpdateMatrices();
            Bend(rest, bent);
            bent.ApplyShape();
        };
        return bent;
    }

    private void UpdateMatrices()
    {
        if (_matricesAt == _moves) return;

        _matricesAt = _moves;
        _source(_matrices);
    }

    private void Bend(Mesh rest, Mesh bent)
    {
        // Without runs all points are bent; with runs only theirs, and the others keep their old
        // places.
        if (rest.Runs is not { } runs) Bend(rest, bent, 0, rest.Points.Length);
        else
            foreach (var run in runs) Bend(rest, bent, run.FirstPoint, run.PointCount);
    }

    private void Bend(Mesh rest, Mesh bent, int first, int count)
    {
        var (bones, weights) = (rest.Skin!.Bones, rest.Skin.Weights);
        for (var i = first; i < first + count; i++)
        {
            var matrix = Blend(bones[i], weights[i]);
            bent.Points[i] = Vector3.Transform(rest.Points[i], matrix);
            bent.Normals[i] = Vector3.TransformNormal(rest.Normals[i], matrix);
        }
    }

    private Matrix4x4 Blend(uint bones, Vector4 weights)
    {
        ref var first = ref _matrices[bones & 255];
        if (weights.X > 0.999f) return first;

        var matrix = first * weights.X + _matrices[bones >> 8 & 255] * weights.Y;
        if (weights.Z > 0) matrix += _matrices[bones >> 16 & 255] * weights.Z;
        if (weights.W > 0) matrix += _matrices[bones >> 24] * weights.W;
        return matrix;
    }
}
