namespace Quorrin.Art.Animals;

/// <summary>The bones of an animal on four legs, and what they carry.</summary>
internal sealed class AnimalRig
{
    private static readonly string[] s_legs = ["FrontLeg", "BackLeg"];

    private readonly FourLegs _body;

    public Skeleton Skeleton { get; }

    public AnimalRig(FourLegs body)
    {
        _body = body;
        Skeleton = new Skeleton()
            .Add("Hips", "Root", 0, body.Hips.Y, body.Hips.Z)
            .Add("Chest", "Hips", 0, body.Chest.Y, body.Chest.Z)
            .Add("Neck", "Chest", 0, body.Neck.Y, body.Neck.Z)
            .Add("Head", "Neck", 0, body.Head.Y, body.Head.Z)
            .Add("Tail", "Hips", 0, body.Tail.Y, body.Tail.Z)
            .AddPair("FrontLeg", "Chest", body.LegX, body.LegTop, body.FrontLegZ)
            .AddPair("FrontFoot", "FrontLeg", body.LegX, body.LegTop / 2, body.FrontLegZ + 0.004f)
            .AddPair("BackLeg", "Hips", body.LegX, body.LegTop, body.BackLegZ)
            .AddPair("BackFoot", "BackLeg", body.LegX, body.LegTop / 2, body.BackLegZ - 0.004f);
    }

    private BoneWeights Bone(string name) => BoneWeights.Only(Skeleton[name]);

    /// <summary>Weights of a trunk with its legs: the back bends between hips and chest, legs bend at their knees.</summary>
    public BoneWeights Body(Vector3 point)
    {
        var trunk = BoneWeights.Between(Bone("Hips"), Bone("Chest"), Vectors.SmoothStep(_body.Hips.Z, _body.Chest.Z, point.Z));
        if (point.Y > _body.LegTop) return BoneWeights.Between(trunk, Bone("Neck"), Vectors.SmoothStep(-0.15f, 0.45f, AlongNeck(point)));

        var kind = s_legs[point.Z > (_body.FrontLegZ + _body.BackLegZ) / 2 ? 0 : 1];
        var side = point.X > 0 ? "R" : "L";
        var knee = _body.LegTop / 2;
        var soft = _body.LegTop * 0.16f;
        var leg = BoneWeights.Between(Bone($"{kind[..^3]}Foot.{side}"), Bone($"{kind}.{side}"),
            Vectors.SmoothStep(knee - soft, knee + soft, point.Y));
        return BoneWeights.Between(leg, trunk, Vectors.SmoothStep(_body.LegTop * 0.72f, _body.LegTop, point.Y));
    }

    /// <summary>0 where the neck begins, 1 where the head does.</summary>
    private float AlongNeck(Vector3 point)
    {
        var neck = Skeleton.Offset(Skeleton["Head"]);
        return Vector3.Dot(point - Skeleton.Bones[Skeleton["Neck"]].Position, neck) / neck.LengthSquared();
    }

    public Mesh OnBody(Mesh mesh) => mesh.Weigh(Body);
    public Mesh OnHead(Mesh mesh) => mesh.Follow(Skeleton["Head"]);
    public Mesh OnNeck(Mesh mesh) => mesh.Follow(Skeleton["Neck"]);
    public Mesh OnTail(Mesh mesh) => mesh.Follow(Skeleton["Tail"]);

    /// <summary>Puts a foot down, so far in front of its place at rest and so high.</summary>
    public void Step(Pose pose, bool isFront, int side, float forward, float height)
    {
        var (leg, foot) = isFront ? ("FrontLeg", "FrontFoot") : ("BackLeg", "BackFoot");
        var letter = side > 0 ? "R" : "L";
        var z = isFront ? _body.FrontLegZ : _body.BackLegZ;
        // Front knees bend back like elbows, hind ones forward.
        pose.Reach($"{leg}.{letter}", $"{foot}.{letter}", new Vector3(0, -_body.LegTop / 2, 0),
            new(_body.LegX * side, height, z + forward), isFront ? -Vector3.UnitZ : Vector3.UnitZ);
    }

    public float LegLength => _body.LegTop;

    /// <summary>Of the trunk, roughly.</summary>
    public float HalfWidth => _body.LegX * 1.65f;

    public float Bow => _body.Bow;
}
