namespace Quorrin.Art.People;

/// <summary>
/// The shape of a person, which clothes follow a little further out. Big head, small feet; arms rest 45 degrees down.
/// Fields are the right half or whole; left mirrors right.
/// </summary>
internal static class Body
{
    public static readonly Skeleton Skeleton = new Skeleton()
        .Add("Hips", "Root", 0, 0.43f, 0)
        .Add("Spine", "Hips", 0, 0.53f, 0)
        .Add("Chest", "Spine", 0, 0.66f, 0)
        .Add("Neck", "Chest", 0, 0.835f, -0.005f)
        .Add("Head", "Neck", 0, 0.88f, 0)
        .AddPair("UpperArm", "Chest", 0.118f, 0.775f, 0)
        .AddPair("LowerArm", "UpperArm", 0.212f, 0.681f, 0)
        .AddPair("Hand", "LowerArm", 0.300f, 0.593f, 0)
        .AddPair("UpperLeg", "Hips", 0.078f, 0.41f, 0)
        .AddPair("LowerLeg", "UpperLeg", 0.082f, 0.245f, 0.004f)
        .AddPair("Foot", "LowerLeg", 0.084f, 0.085f, -0.005f);

    /// <summary>The head without ears, nose and hair.</summary>
    public static readonly Field Skull = Field.Join(0.10f,
        Field.Egg(new(0, 1.130f, -0.008f), new(0.262f, 0.240f, 0.246f)),
        Field.Egg(new(0, 1.040f, 0.022f), new(0.238f, 0.168f, 0.205f)),
        Field.Egg(new(0, 0.955f, 0.035f), new(0.120f, 0.075f, 0.110f)));

    public static readonly Field Trunk = Field.Join(0.07f,
        Field.Egg(new(0, 0.50f, -0.004f), new(0.150f, 0.135f, 0.122f)),
        Field.Egg(new(0, 0.66f, 0), new(0.128f, 0.155f, 0.104f)),
        Field.Egg(new(0, 0.765f, -0.004f), new(0.122f, 0.065f, 0.088f)));

    private static readonly Vector3 s_shoulder = new(0.118f, 0.775f, 0);
    private static readonly Vector3 s_alongArm = Vector3.Normalize(new(1, -1, 0));

    /// <summary>A point on the axis of the right arm, so many metres from the shoulder. The wrist is at 0.257.</summary>
    public static Vector3 ArmAt(float distance) => s_shoulder + s_alongArm * distance;

    /// <summary>How far along an arm a point of either side lies, and how far above the arm's axis.</summary>
    public static (float Along, float Above) OnArm(Vector3 point)
    {
        var away = new Vector2(MathF.Abs(point.X) - s_shoulder.X, point.Y - s_shoulder.Y) * 0.70710678f;
        return (away.X - away.Y, away.X + away.Y);
    }

    /// <summary>A sleeve on both arms: from the shoulder to a distance, with a radius at each end.</summary>
    public static Field Sleeve(float to, float shoulderRadius, float endRadius) =>
        Field.Limb(ArmAt(-0.01f), ArmAt(to + 0.04f), shoulderRadius, endRadius)
            .Within(0.010f, Field.Behind(ArmAt(to), s_alongArm))
            .OnBothSides();

    /// <summary>A trouser leg on both legs, down to a height.</summary>
    public static Field TrouserLeg(float to, float hipRadius, float endRadius) =>
        Field.Limb(new(0.077f, 0.40f, 0), new(0.085f, to, 0), hipRadius, endRadius).Within(0.010f, Field.Above(to)).OnBothSides();

    private static Field Arm() => Field.Join(0.02f,
        Field.Limb(ArmAt(-0.02f), ArmAt(0.133f), 0.046f, 0.0415f),
        Field.Limb(ArmAt(0.133f), ArmAt(0.275f), 0.0415f, 0.037f));

    /// <summary>A mitten with a thumb in front.</summary>
    private static Field Hand()
    {
        var at = ArmAt(0.300f);
        return Field.Join(0.022f,
            Field.Egg(Vector3.Zero, new(0.036f, 0.052f, 0.046f)).Turned(0, 0, 45).Moved(at),
            Field.Limb(at + new Vector3(-0.012f, 0.006f, 0.030f), at + new Vector3(0.002f, -0.018f, 0.062f), 0.019f, 0.016f));
    }

    private static Field Leg() => Field.Join(0.02f,
        Field.Limb(new(0.078f, 0.40f, 0), new(0.082f, 0.25f, 0.003f), 0.063f, 0.052f),
        Field.Limb(new(0.082f, 0.25f, 0.003f), new(0.084f, 0.07f, -0.005f), 0.052f, 0.045f));

    private static Field Foot() => Field.Join(0.03f,
        Field.Egg(new(0.084f, 0.045f, 0.030f), new(0.048f, 0.044f, 0.078f)),
        Field.Ball(new(0.084f, 0.06f, -0.01f), 0.048f)).Within(0.008f, Field.Above(0.002f));

    /// <summary>Everything below the neck.</summary>
    public static Field BelowNeck() => Field.Join(0.035f,
        Trunk.Within(0.02f, Field.Below(0.832f)),
        Field.Join(0.012f, Arm(), Hand()).OnBothSides(),
        Field.Join(0.02f, Leg(), Foot()).OnBothSides());

    private static readonly Field s_nose = Field.Egg(new(0, 1.030f, 0.236f), new(0.023f, 0.019f, 0.020f));

    /// <summary>The head with its nose; eyes and mouths are pressed onto it.</summary>
    public static readonly Field Head = Field.Join(0.012f, Skull, s_nose);

    /// <summary>A plain body that shades the clothes on it.</summary>
    public static readonly Lazy<Mesh> Shape = new(() =>
        Skull.ToMesh(0.03f, 300).Add(BelowNeck().ToMesh(0.025f, 700)));
}
