namespace Quorrin.Art.Animals;

/// <summary>
/// Where the joints of an animal on four legs are, in metres of height and forward. One of these makes its skeleton,
/// its weights and all its movements.
/// </summary>
internal sealed record FourLegs
{
    public required (float Y, float Z) Hips { get; init; }
    public required (float Y, float Z) Chest { get; init; }
    public required (float Y, float Z) Neck { get; init; }
    public required (float Y, float Z) Head { get; init; }
    public required (float Y, float Z) Tail { get; init; }

    /// <summary>Half the distance between left and right legs.</summary>
    public required float LegX { get; init; }

    public required float FrontLegZ { get; init; }
    public required float BackLegZ { get; init; }

    /// <summary>How far the neck bends down to the grass, in degrees.</summary>
    public float Bow { get; init; } = 38;

    /// <summary>Height of the upper leg joint; the lower one is halfway down.</summary>
    public required float LegTop { get; init; }

    /// <summary>The joints of the same animal in another size.</summary>
    public FourLegs Scaled(float by)
    {
        return this with
        {
            Hips = Times(Hips),
            Chest = Times(Chest),
            Neck = Times(Neck),
            Head = Times(Head),
            Tail = Times(Tail),
            LegX = LegX * by,
            FrontLegZ = FrontLegZ * by,
            BackLegZ = BackLegZ * by,
            LegTop = LegTop * by,
        };

        (float, float) Times((float Y, float Z) joint) => (joint.Y * by, joint.Z * by);
    }
}
