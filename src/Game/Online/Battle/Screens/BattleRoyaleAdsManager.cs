using Combat;
using Quorrin.Engine;

namespace KorvelEngine.Analytics;

/// <summary>
/// Loads an advert when a battle begins and shows it after a player's death. Time stands still only around one that is shown.
/// </summary>
public class BattleRoyaleAdsManager : Script
{
    /// <summary>The settings that hold the advertiser's unit ids. Every platform but iOS uses the first.</summary>
    public const string INTERSTITIAL_ADS_KEY_ANDROID = nameof(INTERSTITIAL_ADS_KEY_ANDROID);
    public const string INTERSTITIAL_ADS_KEY_IOS = nameof(INTERSTITIAL_ADS_KEY_IOS);

    private const float DelaySeconds = 1;

    private IAdvert? _interstitialAd;
    private bool _isShowing;

    private static string UnitIdKey => OperatingSystem.IsIOS() ? INTERSTITIAL_ADS_KEY_IOS : INTERSTITIAL_ADS_KEY_ANDROID;

    protected override void OnCreate()
    {
        PlatformServices.InitializeAdverts();
        RequestInterstitial();
        EventBus.Listen<MatchEvent>(this, happened =>
        {
            if (happened.Type == MatchEventType.PlayerDeath && !_isShowing && _interstitialAd is { IsLoaded: true })
                StartRoutine(ShowAdvert);
        });
    }

    protected override void OnDestroy() => _interstitialAd?.Destroy();

    public void RequestInterstitial()
    {
        _interstitialAd?.Destroy();
        _interstitialAd = PlatformServices.MakeAdvert(Settings.GetText(UnitIdKey));
        _interstitialAd.Loaded.Add(this, static () => Log.Info("HandleAdLoaded event received"));
        _interstitialAd.FailedToLoad.Add(this, static why => Log.Info("HandleFailedToReceiveAd event received with message: " + why));
        _interstitialAd.Opening.Add(this, static () => Log.Info("HandleAdOpening event received"));
        _interstitialAd.Closed.Add(this, OnClosed);
        _interstitialAd.Load();
    }

    /// <summary>The game stands still meanwhile, so the seconds are unscaled.</summary>
    public static async Task DelayAds(float seconds) => await Wait.UnscaledSeconds(seconds);

    private async Task ShowAdvert()
    {
        _isShowing = true;
        Time.Scale = 0;
        await DelayAds(DelaySeconds);
        if (_interstitialAd is { IsLoaded: true }) _interstitialAd.Show();
        else Resume();
    }

    private void Resume()
    {
        _isShowing = false;
        Time.Scale = 1;
    }

    private void OnClosed()
    {
        Resume();
        _interstitialAd?.Destroy();
        _interstitialAd = null;
        Log.Info("HandleAdClosed event received");
    }
}
