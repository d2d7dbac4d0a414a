namespace Quorrin.Art.Kit;

/// <summary>A corner of a mesh: where it is, how it is painted, how it takes light, and which bones carry it.</summary>
public struct Vertex
{
    public Vector3 Position;
    public Vector3 Normal;
    public Color Color;
    public Finish Finish;

    /// <summary>Baked occlusion: 1 sees the whole sky, 0 lies in a hole.</summary>
    public float Openness;

    /// <summary>1 on bevels. They are painted a little lighter when the model is finished.</summary>
    public float Bevel;

    /// <summary>Texture coordinates, (0, 0) at the bottom left.</summary>
    public Vector2 Texture;

    public BoneWeights Bones;

    public Vertex(Vector3 position, Vector3 normal, float bevel = 0)
    {
        Position = position;
        Normal = normal;
        Color = Color.White;
        Openness = 1;
        Bevel = bevel;
    }

    public static Vertex Between(in Vertex a, in Vertex b, float t) => new()
    {
        Position = Vector3.Lerp(a.Position, b.Position, t),
        Normal = Vector3.Lerp(a.Normal, b.Normal, t).Normalized(),
        Color = Color.Lerp(a.Color, b.Color, t),
        Finish = Finish.Between(a.Finish, b.Finish, t),
        Openness = Vectors.Lerp(a.Openness, b.Openness, t),
        Bevel = Vectors.Lerp(a.Bevel, b.Bevel, t),
        Texture = Vector2.Lerp(a.Texture, b.Texture, t),
        Bones = BoneWeights.Between(a.Bones, b.Bones, t),
    };
}
