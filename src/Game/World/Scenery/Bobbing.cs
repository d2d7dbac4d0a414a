using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Rocks on the waves where it was put.</summary>
public class Bobbing : Script
{
    private Vector3 _rest;
    private Quaternion _heading;

    protected override void OnFirstFrame()
    {
        _rest = Transform.LocalPosition;
        _heading = Transform.LocalRotation;
    }

    protected override void OnFrame()
    {
        var wave = Time.Now * 1.1 + _rest.X + _rest.Z;
        var tilt = Angles.FromEuler(1.5f * (float)Math.Sin(wave * 0.7), 0, 3f * (float)Math.Cos(wave));
        Transform.SetLocalPose(_rest + Vector3.UnitY * WaveHeightAt(Position), _heading * tilt);
    }

    // The waves of water.vert, or flat things would dip under them.
    private static float WaveHeightAt(Vector3 place) => (float)(0.018 * Math.Sin(place.X * 0.9 + Time.Now * 0.9)
        + 0.015 * Math.Sin(place.Z * 1.1 - Time.Now * 0.8 + place.X * 0.4));
}
