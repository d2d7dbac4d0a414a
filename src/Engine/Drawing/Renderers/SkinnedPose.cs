using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>Fills in where each bone takes the points that hang on it.</summary>
internal delegate void BoneMatrices(Span<Matrix4x4> matrices);

/// <summary>A skinned mesh in its present pose, with its far model.</summary>
internal sealed class SkinnedPose
{
    private readonly BoneMatrices _source;
    private readonly Matrix4x4[] _matrices;
    private int _matricesAt = -1;

    public Mesh Near { get; }

    /// <summary>Counts the changes of the pose.</summary>
    public int Moves { get; private set; }

    public int BoneCount => _matrices.Length;

    public ReadOnlySpan<Matrix4x4> Matrices
    {
        get
        {
            if (_matricesAt != Moves) _source(_matrices);
            _matricesAt = Moves;
            return _matrices;
        }
    }

    public SkinnedPose(Mesh mesh, BoneMatrices source)
    {
        _source = source;
        _matrices = new Matrix4x4[mesh.Skin!.BoneNames.Length];

        Near = Skinnable(mesh);
        if (mesh.FarMesh?.Skin == null) return;
        Near.FarMesh = Skinnable(mesh.FarMesh);
        Near.FarFrom = mesh.FarFrom;
    }

    public void BonesMoved() => Moves++;

    // It shares everything with the mesh at rest until the processor has to skin it.
    private Mesh Skinnable(Mesh rest)
    {
        if (rest.Normals.Length != rest.Points.Length) rest.ComputeNormals();

        return new Mesh
        {
            Name = rest.Name,
            Points = rest.Points,
            Normals = rest.Normals,
            TextureSpots = rest.TextureSpots,
            Colors = rest.Colors,
            Surfaces = rest.Surfaces,
            Indices = rest.Indices,
            Parts = rest.Parts,
            Runs = rest.Runs,
            GoneFrom = rest.GoneFrom,
            Footprint = rest.Footprint,
            Skinning = new Skinning(rest, this),
        };
    }
}
