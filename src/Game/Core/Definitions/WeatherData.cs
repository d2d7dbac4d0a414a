namespace KorvelEngine;

public enum WeatherEffect { None = 0, Rain = 10 }

/// <summary>One kind of day.</summary>
public class WeatherData : SData
{
    public string id = "";
    public float probability = 1f;
    public WeatherEffect effect;

    /// <summary>The name of a template.</summary>
    [TemplateName] public string weather_fx = "";

    public float light_mult = 1f;
}
