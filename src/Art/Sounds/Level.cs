namespace Quorrin.Art.Sounds;

/// <summary>How loud sounds of a kind are, in LUFS: the quieter the more often they come.</summary>
internal static class Level
{
    /// <summary>Buttons and ticks.</summary>
    public const float Tick = -28;

    /// <summary>What lies under everything else for minutes.</summary>
    public const float Weather = -30;

    /// <summary>Feet, hands and tools.</summary>
    public const float Hand = -22;

    /// <summary>Animals, and whatever else calls.</summary>
    public const float Voice = -20;

    public const float Fanfare = -16;

    /// <summary>The game plays it at less than half its volume.</summary>
    public const float Music = -13;
}
