using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Draws the weather once a day and shows it. The date is the seed, so players side by side stand in the same rain.</summary>
public class WeatherSystem : Script
{
    /// <summary>Until the first draw, and when a draw picks none. Without it there is no weather.</summary>
    public WeatherData? default_weather;
    public List<WeatherData> weathers = [];

    /// <summary>Scenes of one group share their weather in the saved game.</summary>
    public string group = "";

    /// <summary>The hour from which a new day gets its weather.</summary>
    public float weather_change_time = 6f;
    public WeatherData? current_weather;

    private const float CheckSeconds = 1f;
    private const string FixingOption = "--weather";

    private static WeatherSystem? s_instance;

    private SceneObject? _currentWeatherFx;
    private string _weatherKey = "", _dayKey = "";
    private bool _isFixed;

    // The first look comes at once, or yesterday's rain would fall for a moment.
    private float _updateTimer = CheckSeconds;

    public static WeatherSystem? Get() => s_instance == null ? null : s_instance;

    /// <summary>With all weathers of the content. Starting the game with "--weather rainy" keeps that one.</summary>
    public static WeatherSystem Add(string group) => new SceneObject("Weather").Add<WeatherSystem>(sky =>
    {
        sky.group = group;
        sky.weathers = GameContent.Get().Weathers;
        sky.default_weather = sky.weathers[0];

        // Any later hour would leave those who come before it with the weather of their last visit.
        sky.weather_change_time = 0;
    });

    public float GetLightMult() => current_weather?.light_mult ?? 1f;

    public WeatherEffect GetWeatherEffect() => current_weather?.effect ?? WeatherEffect.None;

    public bool HasWeatherEffect(WeatherEffect effect) => current_weather != null && current_weather.effect == effect;

    public WeatherData? GetWeather(string? id) => weathers.Find(weather => weather.id == id);

    protected override void OnCreate()
    {
        s_instance = this;
        _weatherKey = $"weather_{group}";
        _dayKey = $"weather_day_{group}";
        Enabled = default_weather != null;
    }

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        var wanted = GetWeather(App.GetArgument(FixingOption));
        _isFixed = wanted != null;
        ChangeWeather(wanted ?? (game.HasCustomString(_weatherKey) ? GetWeather(game.GetCustomString(_weatherKey)) : default_weather));
    }

    protected override void OnFrame()
    {
        _updateTimer += Time.Delta;
        if (_updateTimer <= CheckSeconds || _isFixed) return;

        _updateTimer = 0;
        var game = PlayerData.LoadLast();
        if (game.GetCustomInt(_dayKey) >= game.day || game.day_time < weather_change_time) return;

        ChangeWeatherRandom();
        game.SetCustomInt(_dayKey, game.day);
    }

    public void ChangeWeatherRandom()
    {
        if (weathers.Count == 0) return;

        var ticket = HashOf(DateOnly.FromDateTime(Time.Local)) * weathers.Sum(weather => weather.probability);
        foreach (var weather in weathers)
        {
            if (ticket < weather.probability)
            {
                ChangeWeather(weather);
                return;
            }

            ticket -= weather.probability;
        }

        ChangeWeather(default_weather);
    }

    public void ChangeWeather(WeatherData? weather)
    {
        if (weather == null || weather == current_weather) return;

        current_weather = weather;
        if (!_isFixed) PlayerData.LoadLast().SetCustomString(_weatherKey, weather.id);
        if (_currentWeatherFx != null) _currentWeatherFx.Destroy();

        var place = TheCamera.Get().IsAlive(out var camera) ? camera.GetTargetPos() : Vector3.Zero;
        _currentWeatherFx = Template.Get(weather.weather_fx)?.Make(place);
    }

    // From 0 up to 1. A hash, since the first numbers of neighbouring seeds run in step.
    private static float HashOf(DateOnly date)
    {
        var hash = (uint)date.DayNumber * 0x9E3779B1u;
        hash = (hash ^ hash >> 16) * 0x85EBCA6Bu;
        hash = (hash ^ hash >> 13) * 0xC2B2AE35u;
        return ((hash ^ hash >> 16) >> 8) / (float)(1 << 24);
    }
}
