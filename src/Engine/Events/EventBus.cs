namespace Quorrin.Engine;

/// <summary>Small records that concern the whole game, heard by their type, in the order of subscription, on the caller's thread.</summary>
public static class EventBus
{
    public static void Listen<T>(Action<T> handler) => Channel<T>.Signal.Add(handler);

    /// <summary>Ends with its owner.</summary>
    public static void Listen<T>(Component owner, Action<T> handler) => Channel<T>.Signal.Add(owner, handler);

    public static void StopListening<T>(Action<T> handler) => Channel<T>.Signal.Remove(handler);

    public static void Raise<T>(T record) => Channel<T>.Signal.Raise(record);

    private static class Channel<T>
    {
        public static readonly Signal<T> Signal = Make();

        private static Signal<T> Make()
        {
            var signal = new Signal<T>();
            Statics.OnReset(signal.Clear);
            return signal;
        }
    }
}
