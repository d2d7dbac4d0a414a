namespace Quorrin.Engine;

/// <summary>A value that tells when it changes. A new subscriber gets the present value at once.</summary>
public sealed class Reactive<T>(T value)
{
    private readonly Signal<T> _changed = new();
    private T _value = value;

    public T Value
    {
        get => _value;
        set
        {
            if (EqualityComparer<T>.Default.Equals(_value, value)) return;

            _value = value;
            _changed.Raise(value);
        }
    }

    public void Subscribe(Action<T> handler) => Subscribe(handler.Target as Component, handler);

    /// <summary>Ends with its owner.</summary>
    public void Subscribe(Component? owner, Action<T> handler)
    {
        _changed.Add(owner, handler);
        handler(_value);
    }

    public void Unsubscribe(Action<T> handler) => _changed.Remove(handler);
}
