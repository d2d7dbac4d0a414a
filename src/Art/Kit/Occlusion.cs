namespace Quorrin.Art.Kit;

/// <summary>Soft shadows in corners and under things, kept in the vertices.</summary>
/// <param name="Reach">How far things shade each other, in metres: 0.25 for small ones, up to 1 for trees.</param>
/// <param name="Strength">From 0 to 1.</param>
/// <param name="Ground">The height of the ground, which shades too; none for what is worn or flies.</param>
public sealed record Occlusion(float Reach, float Strength, float? Ground = 0)
{
    private static readonly Vector3[] s_rays = Directions.Dome(40);

    /// <summary>Bakes one mesh among others, which may contain the mesh itself.</summary>
    public void Bake(Mesh mesh, TriangleTree around)
    {
        var vertices = mesh.Vertices.ToArray();
        Parallel.For(0, vertices.Length, i =>
        {
            ref var vertex = ref vertices[i];
            vertex.Openness = MathF.Min(vertex.Openness, OpennessAt(vertex.Position, vertex.Normal, around));
        });
        for (var i = 0; i < vertices.Length; i++) mesh.Vertices[i] = vertices[i];
    }

    private float OpennessAt(Vector3 point, Vector3 normal, TriangleTree around)
    {
        var (side, up) = Directions.Across(normal);
        var from = point + normal * 0.006f;
        var shade = 0f;
        foreach (var ray in s_rays)
        {
            var direction = side * ray.X + up * ray.Y + normal * ray.Z;
            var distance = around.Reach(from, direction, Reach);
            if (Ground is { } ground && direction.Y < -0.001f)
                distance = MathF.Min(distance, MathF.Max(0, (ground - from.Y) / direction.Y));
            shade += MathF.Sqrt(MathF.Max(0, 1 - distance / Reach));
        }

        return Math.Clamp(1 - Strength * shade / s_rays.Length, 0, 1);
    }
}
