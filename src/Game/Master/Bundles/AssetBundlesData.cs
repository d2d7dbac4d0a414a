using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Which pictures, models and sounds this game fetches before it begins.</summary>
public class AssetBundlesData
{
    /// <summary>Of the published bundles. Another number fetches them again.</summary>
    public uint Version = 1;

    /// <summary>Without bundles the game plays with what lies beside the program.</summary>
    public bool Use;

    /// <summary>Where the bundles are published, or a folder of this machine.</summary>
    public string Address = "";

    /// <summary>Starts a content host of the game's own and gives its address; null when the address is known.</summary>
    public Func<Task<string>>? OpenHost;

    /// <summary>"--bundles ADDRESS" or "--bundles local" switches them on, "--bundle-version 7" says which ones.</summary>
    public static AssetBundlesData FromArguments()
    {
        var address = App.GetArgument("--bundles") ?? "";
        if (address == "local") return new() { Use = true, Version = LocalContentHost.Version, OpenHost = LocalContentHost.Open };

        return new()
        {
            Use = address != "",
            Address = address.TrimEnd('/'),
            Version = uint.TryParse(App.GetArgument("--bundle-version"), out var version) ? version : 1,
        };
    }
}
