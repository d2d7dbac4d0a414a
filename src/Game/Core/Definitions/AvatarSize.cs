namespace KorvelEngine;

/// <summary>Metres from an avatar's feet to the rest of it, for whoever looks for room, for obstacles or for a free view.</summary>
public static class AvatarSize
{
    /// <summary>What ends lower is stepped over.</summary>
    public const float Knee = 0.35f;

    public const float Waist = 0.55f;
    public const float Chest = 0.6f;

    /// <summary>What begins higher is in nobody's way.</summary>
    public const float Forehead = 1.2f;

    public const float Height = 1.4f;
    public const float Radius = 0.28f;
}
