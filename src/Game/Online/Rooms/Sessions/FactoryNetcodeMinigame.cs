/*
 * Turns a mode's name into a session in two steps: an exact, case-sensitive match picks the type,
 * null included under the empty one, and a second call instantiates it.
 */
namespace KorvelEngine.MatchmakingSystem;

/// <summary>Finds the session for the name of a mode.</summary>
public static class FactoryNetcodeMinigame
{
    /// <summary>Any other name gives the empty session.</summary>
    public static Type GetTypeNetcodeMinigameByName(string? gameName) => gameName switch
    {
        NetcodeMinigameSoccer.Mode => typeof(NetcodeMinigameSoccer),
        NetcodeMinigameBattleRoyale.Mode => typeof(NetcodeMinigameBattleRoyale),
        _ => typeof(NetcodeMinigameEmpty),
    };

    /// <summary>
    /// The type must be concrete with a public parameterless constructor; one that is no session
    /// fails at the cast.
    /// </summary>
    public static NetcodeAbstractMinigame CreateNetcodeMinigame(Type type) => (NetcodeAbstractMinigame)Activator.CreateInstance(type)!;

    public static T CreateNetcodeMinigame<T>() where T : NetcodeAbstractMinigame, new() => new();
}

public class NetcodeMinigameBattleRoyale : NetcodeAbstractMinigame
{
    /// <summary>
    /// It has to stay a constant, since the switch in the factory uses it as a pattern.
    /// </summary>
    public const string Mode = "MinigameBattleRoyale";

    public override string GameName => Mode;
}

public class NetcodeMinigameSoccer : NetcodeAbstractMinigame
{
    public const string Mode = "MinigameSoccer";

    public override string GameName => Mode;
}

public class NetcodeMinigameEmpty : NetcodeAbstractMinigame
{
    /// <summary>
    /// No case matches this name, so looking it up leads back to this class.
    /// </summary>
    public override string GameName => "Unknown";
}
