/*
 * Checks how the game freezes when the player dies and runs on afterwards, with a fake advert in
 * place of the platform's. The constructor swaps the static factory in PlatformServices before it
 * adds the ads manager, and Dispose puts the old factory back for whatever runs next. Both tests
 * then set whether the advert is loaded, kill the player, play time on and read Time.Scale with
 * the count of showings.
 */
using Combat;
using KorvelEngine.Analytics;

namespace Quorrin.Game.Tests.Battle;

public sealed class AdvertTests : IDisposable
{
    private readonly BattleWorld _world = new();
    private readonly Func<string, IAdvert> _makeAdvert = PlatformServices.MakeAdvert;
    private readonly FakeAdvert _advert = new();

    public AdvertTests()
    {
        PlatformServices.MakeAdvert = _ => _advert;
        _world.Add<BattleRoyaleAdsManager>();
    }

    public void Dispose()
    {
        PlatformServices.MakeAdvert = _makeAdvert;
        _world.Dispose();
    }

    [Fact]
    public void Time_stands_still_from_a_players_death_until_the_advert_closes()
    {
        _advert.IsLoaded = true;
        _world.AddDummy(3, 0).Kill();
        Assert.Equal(1, Time.Scale);

        _world.Health.Kill();
        // The advert comes up later than 0.9 seconds after the death while Time.Scale is 0, so the
        // wait must not run on scaled time.
        _world.Play(0.9f);
        Assert.Equal((0f, 0), (Time.Scale, _advert.TimesShown));

        // Online, a second player may fall meanwhile.
        MatchEvent.Trigger(MatchEventType.PlayerDeath);
        _world.Play(2);
        Assert.Equal((0f, 1), (Time.Scale, _advert.TimesShown));

        _advert.Closed.Raise();
        Assert.Equal(1, Time.Scale);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Time_goes_on_when_the_advert_never_loaded_or_expires_before_it_is_shown(bool wasLoaded, float scaleAtDeath)
    {
        _advert.IsLoaded = wasLoaded;
        _world.Health.Kill();
        Assert.Equal(scaleAtDeath, Time.Scale);

        // Expiry falls between the death and the showing; the wait must then end in running time,
        // not in a freeze that no closing advert would lift.
        _advert.IsLoaded = false;
        _world.Play(1.2f);
        Assert.Equal((1f, 0), (Time.Scale, _advert.TimesShown));
    }

    private sealed class FakeAdvert : IAdvert
    {
        public bool IsLoaded { get; set; }
        public int TimesShown { get; private set; }
        public Signal Loaded { get; } = new();
        public Signal<string> FailedToLoad { get; } = new();
        public Signal Opening { get; } = new();
        public Signal Closed { get; } = new();

        public void Load() { }
        public void Destroy() { }

        public void Show()
        {
            IsLoaded = false;
            TimesShown++;
        }
    }
}
