using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Light and air of the scene. <see cref="Set"/> sets everything at once; ambient light, fog and sun can be changed afterwards, also
/// every frame.
/// </summary>
public sealed class Atmosphere
{
    // Fog grows softly and is as good as complete at this product of distance and density.
    private const float FullFog = 2.25f;

    private Daylight _hour = Daylight.Day;
    private Daylight _light = Daylight.Day;
    private Vector3? _sunLight, _sunDirection;

    /// <summary>Every number of the light, for whoever wants to set more than the usual ones.</summary>
    public ref Daylight Light => ref _light;

    /// <summary>Light from above; the weaker light from the sides and the ground follows it.</summary>
    public Color AmbientColor
    {
        get => Color.FromLinear(_light.Sky);
        set
        {
            _light.Sky = value.ToLinear();
            var change = Brightness(_light.Sky) / MathF.Max(Brightness(_hour.Sky), 0.0001f);
            _light.Side = _hour.Side * change;
            _light.Ground = _hour.Ground * change;
        }
    }

    /// <summary>The air far away. The sky above takes a part of the same change, so that fog and sky always meet.</summary>
    public Color FogColor
    {
        get => Color.FromLinear(_light.Horizon);
        set
        {
            _light.Horizon = value.ToLinear();
            var change = _light.Horizon / Vector3.Max(_hour.Horizon, new Vector3(0.0001f));
            _light.Middle = _hour.Middle * Vector3.Lerp(Vector3.One, change, 0.7f);
            _light.Zenith = _hour.Zenith * Vector3.Lerp(Vector3.One, change, 0.4f);
        }
    }

    public float FogStart
    {
        get => _light.FogStart;
        set
        {
            _light.FogStart = value;
            _light.FogDensity = FullFog / MathF.Max(FogEnd - value, 1f);
        }
    }

    public float FogEnd
    {
        get => _light.FogStart + FullFog / _light.FogDensity;
        set => _light.FogDensity = FullFog / MathF.Max(value - _light.FogStart, 1f);
    }

    /// <summary>Light of the sun, linear and with its strength; the hour's until somebody sets another one.</summary>
    public Vector3 SunLight { get => _sunLight ?? _light.Sun; set => _sunLight = value; }

    /// <summary>Towards the sun.</summary>
    public Vector3 SunDirection { get => _sunDirection ?? _light.SunDirection; set => _sunDirection = value; }

    /// <summary>Gives the sun back to the hour.</summary>
    public void ClearSun()
    {
        _sunLight = null;
        _sunDirection = null;
    }

    public void Set(in Daylight light)
    {
        _hour = light;
        _light = light;
    }

    private static float Brightness(Vector3 light) => Vector3.Dot(light, new Vector3(0.299f, 0.587f, 0.114f));
}
