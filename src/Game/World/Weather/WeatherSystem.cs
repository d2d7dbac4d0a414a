using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Sun and rain over a scene.</summary>
public class WeatherSystem : Script
{
    public WeatherData? current_weather;

    private static WeatherSystem? s_instance;

    public static WeatherSystem? Get() => s_instance;

    protected override void OnCreate() => s_instance = this;

    public bool HasWeatherEffect(WeatherEffect effect) => current_weather != null && current_weather.effect == effect;
    public float GetLightMult() => current_weather?.light_mult ?? 1f;
}
