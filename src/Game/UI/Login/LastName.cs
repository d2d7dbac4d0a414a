using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The name with which somebody last signed in here. Each server has accounts of its own, and so a name of its own.</summary>
internal static class LastName
{
    private const string Setting = "username";

    private static string Key => MasterServerAddress.SettingFor(Setting);

    /// <summary>Somebody has played alone, and has never signed in at this host.</summary>
    public static bool IsNewAtHost => !MasterServerAddress.IsOnThisMachine && LocalMaster.HasAccounts && !Settings.Has(Key);

    /// <summary>Somebody has signed in at this server before, be it without a name.</summary>
    public static bool IsKnownHere => Settings.Has(Key) || Get() != "";

    /// <summary>Empty before the first time.</summary>
    public static string Get()
    {
        // Older games kept one name, which belongs to the host when nobody has played alone.
        var key = Settings.Has(Key) || LocalMaster.HasAccounts ? Key : Setting;
        return Settings.GetText(key);
    }

    public static void Set(string name) => Settings.Set(Key, name);
}
