namespace KorvelEngine;

/// <summary>Start options that look into the game or make it easier. Those who pack it for players keep them to themselves.</summary>
internal static class TestOptions
{
    /// <summary>In the environment of a packed game that is being tested.</summary>
    public const string Switch = "QUORRIN_DEVELOPMENT";

    private static readonly string[] s_options = ["--witness", "--speed", "--quick-battle", "--computers-fall"];

    /// <summary>The first of them that a packed game does not take, or null.</summary>
    public static string? FindRefused(string[] arguments) =>
        Environment.GetEnvironmentVariable(Switch) == "on" ? null : Array.Find(arguments, s_options.Contains);
}
