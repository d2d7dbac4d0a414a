namespace Quorrin.Art.People;

/// <summary>Which bones carry a point of the body or of clothes, by where it lies. Joints bend over 5 to 9 cm.</summary>
internal static class Weights
{
    // From here up, measured from the arm's axis, everything follows the arm.
    private const float BelowArm = -0.040f;

    private static readonly BoneWeights s_hips = Bone("Hips");
    private static readonly BoneWeights s_spine = Bone("Spine");
    private static readonly BoneWeights s_chest = Bone("Chest");
    private static readonly BoneWeights s_neck = Bone("Neck");
    private static readonly BoneWeights s_head = Bone("Head");
    private static readonly Side s_right = new("R");
    private static readonly Side s_left = new("L");

    private sealed class Side(string side)
    {
        public readonly BoneWeights UpperArm = Bone($"UpperArm.{side}");
        public readonly BoneWeights LowerArm = Bone($"LowerArm.{side}");
        public readonly BoneWeights Hand = Bone($"Hand.{side}");
        public readonly BoneWeights UpperLeg = Bone($"UpperLeg.{side}");
        public readonly BoneWeights LowerLeg = Bone($"LowerLeg.{side}");
        public readonly BoneWeights Foot = Bone($"Foot.{side}");
    }

    private static BoneWeights Bone(string name) => BoneWeights.Only(Body.Skeleton[name]);

    /// <summary>From one to the other while a measure runs between two values.</summary>
    private static BoneWeights Run(BoneWeights a, BoneWeights b, float from, float to, float at) =>
        BoneWeights.Between(a, b, Vectors.SmoothStep(from, to, at));

    /// <summary>Trunk, arms and legs: everything that fits the body closely.</summary>
    public static BoneWeights Whole(Vector3 point) => Whole(point, BelowArm);

    private static BoneWeights Whole(Vector3 point, float belowArm, float sleeve = float.PositiveInfinity)
    {
        var (along, above) = Body.OnArm(point);
        // The flank hangs below the arm and must not follow it.
        var isArm = Vectors.SmoothStep(-0.105f, belowArm, above) * Vectors.SmoothStep(-0.055f, 0.085f, along);
        if (isArm > 0 && along < sleeve) return BoneWeights.Between(Trunk(point), Arm(point), isArm);
        return Run(Leg(point), Trunk(point), 0.36f, 0.45f, point.Y);
    }

    public static BoneWeights Trunk(Vector3 point) => point.Y switch
    {
        < 0.56f => Run(s_hips, s_spine, 0.44f, 0.56f, point.Y),
        < 0.72f => Run(s_spine, s_chest, 0.57f, 0.70f, point.Y),
        _ => Run(s_chest, s_neck, 0.815f, 0.86f, point.Y),
    };

    public static BoneWeights Arm(Vector3 point)
    {
        var side = point.X > 0 ? s_right : s_left;
        var (along, _) = Body.OnArm(point);
        return along < 0.20f
            ? Run(side.UpperArm, side.LowerArm, 0.105f, 0.165f, along)
            : Run(side.LowerArm, side.Hand, 0.235f, 0.275f, along);
    }

    /// <summary>Below the crotch each side belongs to its own leg alone, or cloth would span between them.</summary>
    public static BoneWeights Leg(Vector3 point)
    {
        var shared = 0.0001f + 0.025f * Vectors.SmoothStep(0.32f, 0.40f, point.Y);
        return BoneWeights.Between(Leg(point, s_left), Leg(point, s_right), Vectors.SmoothStep(-shared, shared, point.X));
    }

    private static BoneWeights Leg(Vector3 point, Side side) => point.Y > 0.16f
        ? Run(side.LowerLeg, side.UpperLeg, 0.205f, 0.285f, point.Y)
        : Run(side.Foot, side.LowerLeg, 0.07f, 0.12f, point.Y);

    /// <summary>The neck, between chest and head.</summary>
    public static BoneWeights Throat(Vector3 point) =>
        point.Y < 0.86f ? Run(s_chest, s_neck, 0.80f, 0.85f, point.Y) : Run(s_neck, s_head, 0.86f, 0.90f, point.Y);

    /// <summary>A skirt swings with the legs below it; its middle, between them, follows both.</summary>
    public static BoneWeights Skirt(Vector3 point)
    {
        var legs = BoneWeights.Between(s_left.UpperLeg, s_right.UpperLeg, Vectors.SmoothStep(-0.09f, 0.09f, point.X));
        var share = 0.88f * Vectors.SmoothStep(0.48f, 0.35f, point.Y);
        return BoneWeights.Between(Trunk(point), legs, share);
    }

    public static Mesh OnHead(this Mesh mesh) => mesh.Weigh(_ => s_head);
    public static Mesh OnChest(this Mesh mesh) => mesh.Weigh(_ => s_chest);

    /// <summary>Shoes: the toes follow the foot, the shaft follows the leg in it.</summary>
    public static Mesh OnFeet(this Mesh mesh) => mesh.Weigh(p =>
    {
        var side = p.X > 0 ? s_right : s_left;
        var isBehindToes = MathF.Max(Vectors.SmoothStep(0.055f, 0.030f, p.Z), Vectors.SmoothStep(0.115f, 0.140f, p.Y));
        var shaft = isBehindToes * Vectors.SmoothStep(0.085f, 0.135f, p.Y);
        return BoneWeights.Between(side.Foot, side.LowerLeg, shaft);
    });

    public static Mesh OnBody(this Mesh mesh) => mesh.Weigh(Whole);

    /// <summary>The lower side of a sleeve follows the arm, though the flank lies close to it.</summary>
    /// <param name="sleeve">Where it ends on the arm. The flank below a short one would cover its hem when the arm goes up.</param>
    public static Mesh OnBodyAndSleeves(this Mesh mesh, float sleeve) => mesh.Weigh(p =>
        Whole(p, Vectors.Lerp(BelowArm, -0.068f, Vectors.SmoothStep(0.04f, 0.09f, Body.OnArm(p).Along)), sleeve));
}
