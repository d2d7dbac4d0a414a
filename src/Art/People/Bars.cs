namespace Quorrin.Art.People;

/// <summary>Where riders put hands and feet, shared by the vehicles and the clips that ride them.</summary>
internal static class Bars
{
    /// <summary>The middle of the right grip of a moped.</summary>
    public static readonly Vector3 Moped = new(0.165f, 0.665f, 0.265f);

    /// <summary>The middle of the right grip of a scooter.</summary>
    public static readonly Vector3 Scooter = new(0.125f, 0.745f, 0.225f);

    /// <summary>The height of a scooter's board.</summary>
    public const float Board = 0.095f;
}
