using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>Lets its object spring out a little whenever it is shown.</summary>
public class LoginPunchEffect : Script
{
    public Vector3 punchSize = new(0.03f, 0.03f, 0);
    public float duration = 1f;
    public int vibrato = 1;

    protected override void OnEnable()
    {
        Tween.RewindAll(Object);
        Tween.PunchScale(Transform, punchSize, duration, vibrato).Unscaled();
    }
}
