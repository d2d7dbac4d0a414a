using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>What a dedicated battle server reads from "appsettings.json". Secrets may stand in the environment instead.</summary>
public sealed class AppSettings
{
    public string? MasterServerUrl;
    public string? GetPublicIPv4Url;

    /// <summary>Where players reach this machine, when that is known and needs no look-up.</summary>
    public string? PublicIPv4;

    /// <summary>Proves the server to the master server; or <c>QUORRIN_DEV_TOKEN</c>.</summary>
    public string? DevToken;

    /// <summary>Proves the server to clients that know its public key; or <c>QUORRIN_PRIVATE_KEY</c>.</summary>
    public string? PrivateKey;

    /// <summary>The UDP port to listen on.</summary>
    public int AwsPort;

    /// <summary>False when nothing tells an address for other machines.</summary>
    public bool IsPublic() => !string.IsNullOrEmpty(GetPublicIPv4Url) || PublicIPv4 is not (null or "" or "127.0.0.1");
}

/// <inheritdoc cref="AppSettings"/>
public static class AppSettingsReader
{
    /// <summary>Beside the program.</summary>
    public static string DefaultPath => Path.Combine(AppContext.BaseDirectory, "appsettings.json");

    /// <summary>
    /// A room that the master server has started gets its settings from the environment; one started by hand reads the file.
    /// </summary>
    public static AppSettings Load() => int.TryParse(Environment.GetEnvironmentVariable("QUORRIN_ROOM_PORT"), out var port)
        ? AddSecrets(new()
        {
            AwsPort = port,
            MasterServerUrl = Environment.GetEnvironmentVariable("QUORRIN_MASTER"),
            PublicIPv4 = Environment.GetEnvironmentVariable("QUORRIN_ROOM_ADDRESS"),
        })
        : LoadAppSettings(DefaultPath);

    public static AppSettings LoadAppSettings(string appSettingsFilePath) => AddSecrets(
        Json.Read<AppSettings>(File.ReadAllText(appSettingsFilePath)) ?? throw new FormatException($"{appSettingsFilePath} is empty."));

    private static AppSettings AddSecrets(AppSettings settings)
    {
        settings.DevToken = Environment.GetEnvironmentVariable("QUORRIN_DEV_TOKEN") ?? settings.DevToken;
        settings.PrivateKey = Environment.GetEnvironmentVariable("QUORRIN_PRIVATE_KEY") ?? settings.PrivateKey;
        return settings;
    }
}
