using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What the weathers of <c>weathers.json</c> name as their effect.</summary>
[Templates]
public static class WeatherTemplates
{
    public static readonly Template Rain = new("rain", root =>
    {
        root.Add<CameraFX>();
        root.Add<Rain>(rain => rain.Compose());
    });
}
