using System.Diagnostics.CodeAnalysis;

namespace Quorrin.Engine;

/// <summary>
/// What scene objects and components have in common: once destroyed they equal null, for <c>==</c>, <c>!=</c> and as a condition, from
/// any thread. <c>?.</c>, <c>??</c> and <c>is null</c> look past these operators, so the build refuses them here.
/// </summary>
public abstract class SceneThing
{
    private volatile bool _destroyed;

    /// <summary>Set from the call of Destroy until the end of the frame, while the thing still works.</summary>
    public bool IsPendingDestroy { get; internal set; }

    public bool IsDestroyed => _destroyed;

    /// <summary>Made one after the other over the whole run; lower numbers are older.</summary>
    internal long Number { get; init; } = Interlocked.Increment(ref s_lastNumber);

    private static long s_lastNumber;

    public static bool operator ==(SceneThing? a, SceneThing? b) =>
        ReferenceEquals(a, b) || (a is null or { _destroyed: true } && b is null or { _destroyed: true });

    public static bool operator !=(SceneThing? a, SceneThing? b) => !(a == b);

    public static implicit operator bool([NotNullWhen(true)] SceneThing? thing) => thing is { _destroyed: false };

    public override bool Equals(object? other) => ReferenceEquals(this, other) || (other is null && _destroyed);

    public override int GetHashCode() => Number.GetHashCode();

    internal void MarkDestroyed() => _destroyed = true;

    /// <summary>Throws an error that names this thing when it is gone.</summary>
    private protected void DemandAlive()
    {
        if (_destroyed) throw new DestroyedException($"{this} was destroyed and is still used. Test it with '== null' first.");
    }
}

/// <summary>Somebody read a scene object or component that is gone.</summary>
public class DestroyedException(string message) : InvalidOperationException(message);
