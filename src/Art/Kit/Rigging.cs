/*
 * Stores bone weights in vertices, which Posed later uses to blend the pose's matrices and bend a
 * copy, leaving the mesh at rest unchanged.
 */
namespace Quorrin.Art.Kit;

/// <summary>Ties meshes to bones.</summary>
public static class Rigging
{
    /// <summary>The whole mesh follows one bone.</summary>
    public static Mesh Follow(this Mesh mesh, int bone) => mesh.Weigh(_ => BoneWeights.Only(bone));

    public static Mesh Weigh(this Mesh mesh, Func<Vector3, BoneWeights> weights) => mesh.Each(v =>
    {
        v.Bones = weights(v.Position);
        return v;
    });

    /// <summary>The mesh as a pose bends it.</summary>
    public static Mesh Posed(this Mesh mesh, Pose pose)
    {
        var matrices = pose.Matrices();
        return mesh.Copy().Each(v =>
        {
            var matrix = new Matrix4x4();
            // Weights should add up to 1: a sum of 0.5 would pull the point halfway to the origin.
            foreach (var (bone, weight) in v.Bones)
                if (weight > 0) matrix += matrices[bone] * weight;
            // Without weights the zero matrix would throw the vertex onto the origin.
            if (matrix == default) return v;

            v.Position = Vector3.Transform(v.Position, matrix);
            v.Normal = Vector3.TransformNormal(v.Normal, matrix).Normalized();
            return v;
        });
    }
}
