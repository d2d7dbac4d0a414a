namespace Quorrin.Engine;

/// <summary>
/// Services of companies that some builds of the game come with. Here each has a stand-in that works without them; a build that has the
/// real one puts it in before its first scene.
/// </summary>
public static class PlatformServices
{
    public static IAnalytics Analytics { get; set; } = new FileAnalytics();

    /// <summary>Starts the advertiser's service; called at the start of each battle.</summary>
    public static Action InitializeAdverts { get; set; } = static () => { };

    /// <summary>A new advert for the unit id that the advertiser gave the game.</summary>
    public static Func<string, IAdvert> MakeAdvert { get; set; } = static _ => new NoAdvert();

    // Null where the device has no such kit.
    public static IGoogleSignInKit? GoogleKit { get; set; }
    public static IFacebookSignInKit? FacebookKit { get; set; }
    public static Func<IAppleAuthManager>? MakeAppleAuthManager { get; set; }
}
