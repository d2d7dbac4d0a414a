using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Triangles that renderers draw and colliders touch. Seen from the front their corners run clockwise.
/// Whoever changes the arrays calls <see cref="Apply"/> afterwards.
/// </summary>
public sealed class Mesh
{
    private Bounds? _bounds;
    private bool? _sways;
    private MeshBlock[]? _blocks;

    public string Name { get; init; } = "";

    public Vector3[] Points { get; set; } = [];
    public int[] Indices { get; set; } = [];

    /// <summary>May be empty; then they are worked out from the triangles when the mesh is drawn.</summary>
    public Vector3[] Normals { get; set; } = [];

    public Vector4[] Tangents { get; set; } = [];
    public Vector2[] TextureSpots { get; set; } = [];

    /// <summary>Colour of each point, sRGB, one byte each; the last one is baked occlusion. Empty means white.</summary>
    public uint[] Colors { get; set; } = [];

    /// <summary>Gloss, emission, sway in the wind and translucency of each point, one byte each. Empty means none.</summary>
    public uint[] Surfaces { get; set; } = [];

    /// <summary>The runs of indices that each take a material of their own. Empty means one for all.</summary>
    public MeshPart[] Parts { get; set; } = [];

    /// <summary>Which bones pull at each point; null for a stiff mesh.</summary>
    public Skin? Skin { get; set; }

    /// <summary>Replaces this mesh from <see cref="FarFrom"/> metres on, and in the water's mirror.</summary>
    public Mesh? FarMesh { get; set; }
    public float FarFrom { get; set; } = float.PositiveInfinity;

    /// <summary>Not drawn at all beyond so many metres. What vanishes before 50 m throws no shadows.</summary>
    public float GoneFrom { get; set; } = float.PositiveInfinity;

    /// <summary>Drawn together with this mesh, but never with its far one, where <see cref="Quality.HasExtras"/> allows it.</summary>
    public Mesh? Extra { get; set; }

    /// <summary>The box around a thing that stands on the ground, which gets a dark spot below it when the sun throws no shadows.</summary>
    public Bounds? Footprint { get; set; }

    public Bounds Bounds => _bounds ??= Bounds.Of(Points);
    public int PartCount => Math.Max(1, Parts.Length);

    /// <summary>Some of its points move in the wind.</summary>
    internal bool Sways => _sways ??= Array.Exists(Surfaces, static surface => (surface >> 16 & 255) != 0);

    /// <summary>Large meshes are drawn only where they are in view. One that changes its shape has none.</summary>
    internal MeshBlock[] Blocks => _blocks ??= MeshBlock.Cut(this);

    internal int Version { get; private set; }
    internal int ShapeVersion { get; private set; }
    internal MeshBuffers? Buffers { get; set; }

    /// <summary>When there are any, only these runs of the mesh are drawn.</summary>
    internal List<MeshRun>? Runs { get; set; }

    /// <summary>Of a mesh that stands for the result of skinning another.</summary>
    internal Skinning? Skinning { get; set; }

    /// <summary>Shows the changes made to the arrays.</summary>
    public void Apply()
    {
        Version++;
        _bounds = null;
        _sways = null;
        _blocks = null;
    }

    /// <summary>Shows changed points and normals; cheaper when nothing else has changed.</summary>
    public void ApplyShape()
    {
        ShapeVersion++;
        _bounds = null;
        _blocks = [];
    }

    public MeshPart GetPart(int index) => Parts.Length == 0 ? new MeshPart(0, Indices.Length) : Parts[index];

    /// <summary>Smooth normals: each point faces like the triangles around it, larger ones counting more.</summary>
    public void ComputeNormals()
    {
        Normals = new Vector3[Points.Length];
        for (var i = 0; i + 2 < Indices.Length; i += 3)
        {
            var a = Indices[i];
            var b = Indices[i + 1];
            var c = Indices[i + 2];
            var normal = Vector3.Cross(Points[b] - Points[a], Points[c] - Points[a]);
            Normals[a] += normal;
            Normals[b] += normal;
            Normals[c] += normal;
        }
        for (var i = 0; i < Normals.Length; i++) Normals[i] = Normals[i].Normalized();
    }
}

/// <summary>Some neighbouring points of a mesh and the triangles between them.</summary>
internal readonly record struct MeshRun(int FirstPoint, int PointCount, MeshPart Triangles);

/// <summary>A run of indices in a mesh.</summary>
public readonly record struct MeshPart(int Start, int Count);
