using Quorrin.Engine;

namespace Combat;

/// <summary>A present and a previous state, and a notice when they change.</summary>
public sealed class StateMachine<T> where T : struct, Enum
{
    public T Current { get; private set; }
    public T Previous { get; private set; }

    public Signal<T> Changed { get; } = new();

    public void Change(T state)
    {
        if (!EqualityComparer<T>.Default.Equals(state, Current)) ChangeStateForUsingSkill(state);
    }

    /// <summary>Counts as a change also when the state stays the same.</summary>
    public void ChangeStateForUsingSkill(T newState)
    {
        Previous = Current;
        Current = newState;
        Changed.Raise(newState);
    }
}
