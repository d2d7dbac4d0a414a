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
        Transform.SetLocalPose(_rest + Vector3.UnitY * 0.03f * (float)Math.Sin(wave), _heading * tilt);
    }
}
