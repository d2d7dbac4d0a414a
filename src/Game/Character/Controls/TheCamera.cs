using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The camera that follows the player.</summary>
public class TheCamera : Script
{
    /// <summary>From the point it looks at to itself.</summary>
    public Vector3 current_offset;

    private static TheCamera? s_instance;

    public static TheCamera? Get() => s_instance;

    protected override void OnCreate() => s_instance = this;

    public void MoveToTarget(Vector3 target) => Position = target + current_offset;

    /// <summary>The point it looks at, moved ahead.</summary>
    public Vector3 GetTargetPosOffsetFace(float dist) => Position - current_offset + Transform.Forward.Flat().Normalized() * dist;
}
