using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.Engine.Animation;

public abstract partial class Tween
{
    /// <summary>Moves in the world.</summary>
    public static Tween Move(Transform target, Vector3 to, float seconds) =>
        Of(target.Object, () => target.Position, value => target.Position = value, to, seconds);

    public static Tween MoveLocalX(Transform target, float to, float seconds) =>
        Of(target.Object, () => target.LocalPosition.X, value =>
            target.LocalPosition = target.LocalPosition with { X = value }, to, seconds);

    public static Tween MoveLocalY(Transform target, float to, float seconds) =>
        Of(target.Object, () => target.LocalPosition.Y, value =>
            target.LocalPosition = target.LocalPosition with { Y = value }, to, seconds);

    public static Tween Scale(Transform target, Vector3 to, float seconds) =>
        Of(target.Object, () => target.LocalScale, value => target.LocalScale = value, to, seconds);

    /// <summary>Turns about z to an angle in degrees. More than 360 are full turns on the way.</summary>
    public static Tween Turn(Transform target, float degrees, float seconds) => Of(
        target.Object, () => target.LocalEuler.Z, value => target.LocalEuler = target.LocalEuler with { Z = value }, degrees, seconds);

    public static Tween Tint(Renderer target, Color to, float seconds) =>
        Of(target, () => target.Tint, value => target.Tint = value, to, seconds);

    /// <summary>Counts from one number to another and tells each value.</summary>
    public static Tween Count(float from, float to, float seconds, Action<float> set, SceneThing? owner = null) =>
        new ValueTween<float>(owner, () => from, set, to, Blends.Number, seconds);

    /// <summary>Hops to a place in arcs of a height.</summary>
    public static Tween Jump(Transform target, Vector3 to, float height, int hops, float seconds) =>
        new JumpTween(target, to, height, hops, seconds).With(Easing.Linear);

    /// <summary>Springs out by a part of the size and back, so often, ever less.</summary>
    public static Tween PunchScale(Transform target, Vector3 by, float seconds, int vibrato = 10, float elasticity = 1f) =>
        new PunchTween(target, by, seconds, vibrato, elasticity).With(Easing.Linear);

    /// <summary>Any number of anything; it ends with its owner.</summary>
    public static Tween Of(SceneThing? owner, Func<float> get, Action<float> set, float to, float seconds) =>
        new ValueTween<float>(owner, get, set, to, Blends.Number, seconds);

    public static Tween Of(SceneThing? owner, Func<Vector2> get, Action<Vector2> set, Vector2 to, float seconds) =>
        new ValueTween<Vector2>(owner, get, set, to, Vector2.Lerp, seconds);

    public static Tween Of(SceneThing? owner, Func<Vector3> get, Action<Vector3> set, Vector3 to, float seconds) =>
        new ValueTween<Vector3>(owner, get, set, to, Vector3.Lerp, seconds);

    public static Tween Of(SceneThing? owner, Func<Color> get, Action<Color> set, Color to, float seconds) =>
        new ValueTween<Color>(owner, get, set, to, Blends.Colors, seconds);

    /// <summary>Ends all tweens of an object or component where they are; null ends every one.</summary>
    public static void StopAll(SceneThing? owner) => Tweens.ForEach(owner, static tween => tween.Stop());

    public static void CompleteAll(SceneThing? owner) => Tweens.ForEach(owner, static tween => tween.Complete());

    public static void RewindAll(SceneThing? owner) => Tweens.ForEach(owner, static tween => tween.Rewind());
}

/// <summary>Ways between two values that may go on beyond them.</summary>
internal static class Blends
{
    public static readonly Func<float, float, float, float> Number = Vectors.LerpUnclamped;

    public static readonly Func<Color, Color, float, Color> Colors = static (a, b, t) =>
    {
        var mixed = Vector4.Lerp(a.ToVector4(), b.ToVector4(), t);
        return new Color(mixed.X, mixed.Y, mixed.Z, mixed.W);
    };
}
