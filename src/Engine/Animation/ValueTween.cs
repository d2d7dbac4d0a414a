using System.Numerics;

namespace Quorrin.Engine.Animation;

/// <summary>Takes a value from where it is to another one.</summary>
internal sealed class ValueTween<T>(SceneThing? owner, Func<T> get, Action<T> set, T to, Func<T, T, float, T> blend, float seconds)
    : Tween(owner, seconds)
{
    private T? _from;

    private protected override void Begin() => _from = get();

    private protected override void Show(float part) => set(blend(_from!, to, part));
}

/// <summary>Hops to a place.</summary>
internal sealed class JumpTween(Transform target, Vector3 to, float height, int hops, float seconds) : Tween(target.Object, seconds)
{
    private Vector3 _from;

    private protected override void Begin() => _from = target.Position;

    private protected override void Show(float part)
    {
        var inHop = part * hops % 1f;
        target.Position = Vector3.Lerp(_from, to, part) + new Vector3(0, 4 * height * inHop * (1 - inHop), 0);
    }
}

/// <summary>Lets the size spring out and come to rest where it began.</summary>
internal sealed class PunchTween(Transform target, Vector3 by, float seconds, int vibrato, float elasticity) : Tween(target.Object, seconds)
{
    private Vector3 _from;

    private protected override void Begin() => _from = target.LocalScale;

    // Without elasticity it only swings out, with full elasticity as far to the other side.
    private protected override void Show(float part)
    {
        var swing = MathF.Sin(part * vibrato * MathF.PI) * (1 - part) * (1 - part);
        if (swing < 0) swing *= elasticity;
        target.LocalScale = part >= 1 ? _from : _from + by * swing;
    }
}
