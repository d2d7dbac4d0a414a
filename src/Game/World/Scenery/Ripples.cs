/*
 * Cycles four ring models made once in OnCreate. Each ring has an age from 0 to 1 and a centre;
 * OnLateFrame advances the age and derives size and opacity from it. A ring takes a new centre
 * only when its age wraps, so rings stay where they began.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Rings that spread on the water from wherever its object is, and stay behind when it moves on.</summary>
public class Ripples : Script
{
    private const int Count = 4;
    private const float LifeSeconds = 1.5f;
    private const float AboveWaves = 0.04f;

    private readonly Renderer[] _rings = new Renderer[Count];
    private readonly Vector3[] _centres = new Vector3[Count];
    private readonly float[] _ages = new float[Count];

    protected override void OnCreate()
    {
        for (var i = 0; i < Count; i++)
        {
            _rings[i] = GameModels.Get("ripple")!.AddTo(Object).GetBelow<Renderer>()!;
            _rings[i].CastsShadows = false;
        }
    }

    protected override void OnEnable()
    {
        for (var i = 0; i < Count; i++)
        {
            // Ages start at 0, 0.25, 0.5 and 0.75, so a ring begins every 0.375 seconds rather
            // than all four together.
            _ages[i] = (float)i / Count;
            _centres[i] = Position;
        }
    }

    protected override void OnLateFrame()
    {
        for (var i = 0; i < Count; i++)
        {
            _ages[i] += Time.Delta / LifeSeconds;
            if (_ages[i] >= 1) _centres[i] = Position;
            _ages[i] %= 1;

            var size = 0.6f + 1.3f * MathF.Sqrt(_ages[i]);
            // Only X and Z stay fixed; the height follows the object.
            _rings[i].Position = _centres[i] with { Y = Position.Y + AboveWaves };
            _rings[i].Transform.LocalScale = new Vector3(size, 1, size);
            _rings[i].Opacity = 0.9f * (1 - _ages[i]) + 0.01f;
        }
    }
}
