namespace Quorrin.Art.Nature;

/// <summary>What trees, bushes and many crops are put together from: domes of leaves with scalloped rims, and trunks.</summary>
internal static class Foliage
{
    private static readonly (float, float)[] s_dome = [(0.55f, -0.16f), (0.93f, -0.17f), (1, -0.04f), (0.86f, 0.16f), (0.52f, 0.33f),
        (0, 0.40f)];
    private static readonly (float, float)[] s_plainDome = [(0.96f, -0.17f), (1.05f, -0.03f), (0.66f, 0.28f), (0, 0.40f)];
    private static readonly float[] s_scallopByRow = [0.3f, 1, 1, 0.75f, 0.3f, 0];

    /// <summary>A low dome of leaves, 1 m in radius, that opens downwards. Its rim hangs in so many scallops.</summary>
    public static Mesh Cap(int scallops, float depth = 0.16f, int sidesEach = 3)
    {
        if (Detail.IsFar) return Shapes.Lathe(15, s_plainDome, (angle, row) => row < 3 ? 1 - 0.08f * Notch(angle, 4) : 1, crease: 80);

        return Shapes.Lathe(
            scallops * sidesEach, s_dome, (angle, row) => 1 - depth * s_scallopByRow[row] * Notch(angle, scallops), crease: 75);
    }

    /// <summary>1 between two scallops, 0 in the middle of one.</summary>
    private static float Notch(float angle, int scallops) => 1 - MathF.Pow(MathF.Abs(MathF.Sin(angle * scallops / 2)), 0.55f);

    /// <summary>Puts a cap somewhere on a crown: its top looks that way, and its scallops are turned by an angle.</summary>
    public static Mesh CapAt(Vector3 place, Vector3 facing, float radius, float turn, int scallops, int sidesEach = 3) =>
        Cap(scallops, 0.16f, sidesEach).Transform(
        Matrix4x4.CreateScale(radius, radius * 1.05f, radius) * Matrix4x4.CreateRotationY(turn)
        * Matrix4x4.CreateFromQuaternion(Angles.FromTo(Vector3.UnitY, facing)) * Matrix4x4.CreateTranslation(place));

    /// <summary>Caps over an egg: one on top, the others by the golden angle, looking outwards.</summary>
    public static Mesh Crown(int seed, int caps, Vector3 center, Vector3 halfSize, float capRadius = 0.64f, int scallops = 7)
    {
        var crown = Shapes.Ball(halfSize.X * 0.80f, halfSize.Y * 0.85f, halfSize.Z * 0.80f, 2)
            .Move(center - new Vector3(0, 0.05f * halfSize.Y, 0));
        for (var i = 0; i < caps; i++)
        {
            var height = i == 0 ? 1 : 1 - 1.75f * (i + 0.5f) / caps;
            var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle + seed);
            var around = new Vector3(cos, 0, sin) * (i == 0 ? 0 : MathF.Sqrt(1 - height * height));
            var facing = Vector3.Lerp(Vector3.UnitY, (around + Vector3.UnitY * (height * 0.8f + 0.45f)).Normalized(), 0.87f).Normalized();
            var place = center + (around * 0.62f + Vector3.UnitY * (height * 0.72f)) * halfSize;
            crown.Add(CapAt(place, facing, capRadius * Scatter.Between(0.96f, 1.12f, seed, i) * halfSize.X, i * Directions.GoldenAngle,
                scallops));
        }

        return crown;
    }

    /// <summary>Light from above, deep colour below; faces that look up are lighter.</summary>
    public static Mesh PaintLeaves(this Mesh mesh, LeafColors colors, float from, float to) => mesh.Paint(v =>
        colors.At(0.62f * Vectors.InverseLerp(from, to, v.Position.Y) + 0.38f * (v.Normal.Y * 0.5f + 0.5f)));

    /// <summary>Leaves in the wind, swinging more the higher they are.</summary>
    public static Mesh CoatLeaves(this Mesh mesh, float from, float to, float sway = 0.35f) => mesh.Each(v =>
    {
        v.Finish = Finish.Leaf with { Sway = sway * Vectors.SmoothStep(from, to, v.Position.Y) };
        return v;
    });

    /// <summary>A trunk with a wide foot that leans towards x.</summary>
    public static Mesh Trunk(float height, float foot, float top, float lean, Color low, Color high) => Shapes.Tube(8, Curve.Through(2,
        (new(0, -0.05f, 0), foot * 1.6f), (new(0, 0.09f, 0), foot * 1.1f), (new(lean * 0.25f, height * 0.45f, 0), foot * 0.85f),
        (new(lean, height, 0), top)), roundEnds: false).PaintUp(low, high, 0, height * 0.6f);
}
