namespace KorvelEngine;

/// <summary>Which pictures, models and sounds this game fetches before it begins.</summary>
public class AssetBundlesData
{
    /// <summary>Of the published bundles. Another number fetches them again.</summary>
    public uint Version = 1;

    /// <summary>Without bundles the game plays with what lies beside the program.</summary>
    public bool Use;
}
