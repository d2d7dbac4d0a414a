/*
 * Merges the skinned parts of a figure into one mesh with one list of bones, so that a single set
 * of matrices bends them all. The constructor numbers the bones, then lays points, indices and
 * paint behind each other, once for the near and once for the far mesh. Show then picks the
 * visible stretches as runs, which are empty until it is called. HasAll and HasNewColors compare
 * the parts with what was merged; when they have changed, Figure drops this object and makes
 * another.
 */
using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>The meshes of all parts of a figure laid one behind the other, with their colours painted in.</summary>
internal sealed class FigureMesh
{
    /// <summary>
    /// These three arrays go by the same index. The meshes and material states are those of the
    /// moment of merging, kept for later comparison.
    /// </summary>
    private readonly SkinnedRenderer[] _parts;
    private readonly Mesh[] _meshes;
    private readonly MaterialState[] _painted;
    private readonly List<(Transform Bone, Matrix4x4 BindPose)> _bones = [];

    /// <summary>At rest; its runs are the parts that show.</summary>
    public Mesh Mesh { get; }

    public Transform[] Bones => [.. _bones.Select(static bone => bone.Bone)];

    public FigureMesh(SkinnedRenderer[] parts)
    {
        _parts = parts;
        _meshes = [.. parts.Select(static part => part.Mesh!)];
        _painted = [.. parts.Select(static part => part.Material.State)];
        // Called only to fill the list of bones. It has to be complete before the first Merge,
        // which copies it into the skin, and near and far must agree on the numbers.
        foreach (var part in parts)
        {
            NewNumbers(part, part.Mesh!.Skin!);
            if (part.Mesh.FarMesh != null) NewNumbers(part, part.Mesh.FarMesh.Skin!);
        }
        Mesh = Merge(static mesh => mesh);
        if (Array.Exists(parts, static part => part.Mesh!.Footprint != null)) Mesh.Footprint = Mesh.Bounds;
        if (!Array.Exists(parts, static part => part.Mesh!.FarMesh != null)) return;

        // A part without a far mesh lends its near one, so that nothing is missing from afar.
        Mesh.FarMesh = Merge(static mesh => mesh.FarMesh ?? mesh);
        // The largest distance wins: with parts at 20 and 35 the figure changes at 35, so no part
        // turns coarse too early.
        Mesh.FarFrom = parts.Where(static part => part.Mesh!.FarMesh != null).Max(static part => part.Mesh!.FarFrom);
    }

    /// <summary>Whether a material is mere paint, which can be mixed into the colours of the points.</summary>
    public static bool CanPaint(MaterialState material) =>
        material.Kind == MaterialKind.Surface && (material.Features & ~ShaderFeatures.Polished) == 0 && material.Polish.X == 0;

    /// <summary>False when one of them is new, or has got another mesh or material.</summary>
    public bool HasAll(HashSet<SkinnedRenderer> parts)
    {
        foreach (var part in parts)
        {
            var index = Array.IndexOf(_parts, part);
            // A part's own tint is not compared here; Figure.Repaint covers that.
            if (index < 0 || _meshes[index] != part.Mesh || _painted[index] != part.Material.State) return false;
        }
        return true;
    }

    /// <summary>Somebody has changed a material since it was painted in.</summary>
    public bool HasNewColors()
    {
        // Hidden parts are checked too, since their paint is in the mesh as well.
        for (var i = 0; i < _parts.Length; i++)
            if (!_parts[i].IsDestroyed && _parts[i].Material.State != _painted[i]) return true;
        return false;
    }

    public void Show(HashSet<SkinnedRenderer> visible)
    {
        Show(Mesh, visible, static mesh => mesh);
        if (Mesh.FarMesh != null) Show(Mesh.FarMesh, visible, static mesh => mesh.FarMesh ?? mesh);
    }

    /// <summary>
    /// The choice of meshes must be the one that Merge used, or the offsets would point into other
    /// parts. Hidden parts still move them on: with parts of 100, 40 and 60 points and the second
    /// hidden, the runs start at 0 and 140.
    /// </summary>
    private void Show(Mesh merged, HashSet<SkinnedRenderer> visible, Func<Mesh, Mesh> choose)
    {
        merged.Runs!.Clear();
        var point = 0;
        var index = 0;
        for (var i = 0; i < _parts.Length; i++)
        {
            var mesh = choose(_meshes[i]);
            if (visible.Contains(_parts[i])) AddRun(merged.Runs, point, mesh.Points.Length, index, mesh.Indices.Length);
            point += mesh.Points.Length;
            index += mesh.Indices.Length;
        }
    }

    // Neighbours that both show become one run.
    private static void AddRun(List<MeshRun> runs, int point, int points, int index, int indices)
    {
        // Comparing points is enough, because the indices lie in the same order of parts. A run of
        // 100 points from 0 and a part of 40 from 100 become one run of 140.
        if (runs.Count > 0 && runs[^1] is var last && last.FirstPoint + last.PointCount == point)
            runs[^1] = new MeshRun(
                last.FirstPoint, last.PointCount + points, new MeshPart(last.Triangles.Start, last.Triangles.Count + indices));
        else
            runs.Add(new MeshRun(point, points, new MeshPart(index, indices)));
    }

    private Mesh Merge(Func<Mesh, Mesh> choose)
    {
        var meshes = Array.ConvertAll(_meshes, mesh => choose(mesh));
        var count = meshes.Sum(static mesh => mesh.Points.Length);
        var merged = new Mesh
        {
            Name = "figure",
            Points = new Vector3[count],
            Normals = new Vector3[count],
            Colors = new uint[count],
            Surfaces = new uint[count],
            Indices = new int[meshes.Sum(static mesh => mesh.Indices.Length)],
            Runs = [],
            Skin = new Skin
            {
                BoneNames = [.. _bones.Select(static bone => bone.Bone.Object.Name)],
                BindPoses = [.. _bones.Select(static bone => bone.BindPose)],
                Bones = new uint[count],
                Weights = new Vector4[count],
            },
        };

        var point = 0;
        var index = 0;
        for (var i = 0; i < meshes.Length; i++)
        {
            CopyShape(meshes[i], NewNumbers(_parts[i], meshes[i].Skin!), merged, point);
            Paint(_parts[i], meshes[i], merged, point);
            // Corners count from the start of their own mesh, so corner 2 of a mesh laid at 100
            // becomes 102.
            foreach (var corner in meshes[i].Indices) merged.Indices[index++] = point + corner;
            point += meshes[i].Points.Length;
        }
        return merged;
    }

    private static void CopyShape(Mesh mesh, uint[] numbers, Mesh merged, int at)
    {
        if (mesh.Normals.Length != mesh.Points.Length) mesh.ComputeNormals();

        mesh.Points.CopyTo(merged.Points, at);
        mesh.Normals.CopyTo(merged.Normals, at);
        mesh.Skin!.Weights.CopyTo(merged.Skin!.Weights, at);
        // Renumbers the four bones packed in each point. If 0, 1 and 2 become 3, 7 and 12, then
        // 0x00000201 turns into 0x03030C07. Each new number has to fit a byte, so a figure can
        // have 256 bones at most.
        foreach (var four in mesh.Skin.Bones)
            merged.Skin.Bones[at++] = numbers[four & 255] | numbers[four >> 8 & 255] << 8 | numbers[four >> 16 & 255] << 16
                | numbers[four >> 24] << 24;
    }

    /// <summary>The places of a part's bones among those of the whole figure.</summary>
    private uint[] NewNumbers(SkinnedRenderer part, Skin skin)
    {
        var numbers = new uint[skin.BoneNames.Length];
        for (var i = 0; i < numbers.Length; i++) numbers[i] = NumberOf((part.Bones[i]!, skin.BindPoses[i]));
        return numbers;
    }

    /// <summary>
    /// A bone is shared only if its bind pose is equal too, since the pose is part of its matrix;
    /// otherwise the same transform is listed twice.
    /// </summary>
    private uint NumberOf((Transform, Matrix4x4) bone)
    {
        var index = _bones.IndexOf(bone);
        if (index >= 0) return (uint)index;

        _bones.Add(bone);
        return (uint)_bones.Count - 1;
    }

    private static void Paint(SkinnedRenderer part, Mesh mesh, Mesh merged, int at)
    {
        var tint = part.Material.Color * part.Tint;
        var gloss = (uint)(part.Material.State.Polish.Y * 255f);
        for (var i = 0; i < mesh.Points.Length; i++)
        {
            var color = mesh.Colors.Length > 0 ? mesh.Colors[i] : uint.MaxValue;
            // The point keeps its own alpha, because that of the tint is replaced by 1. A white
            // tint skips the unpacking.
            merged.Colors[at + i] = tint == Color.White ? color : Picture.Pack(Picture.Unpack(color) * tint with { A = 1 });

            var surface = mesh.Surfaces.Length > 0 ? mesh.Surfaces[i] : 0;
            // The lowest byte takes the stronger gloss and the other three stay. A polish of 0.5
            // gives 127, which lifts 40 to 127 but leaves 200 alone.
            merged.Surfaces[at + i] = surface & 0xFFFFFF00 | Math.Max(surface & 255, gloss);
        }
    }
}
