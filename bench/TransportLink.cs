namespace Quorrin.Bench;

/// <summary>A server with connected clients on this machine, over one of the two libraries.</summary>
internal abstract class TransportLink : IDisposable
{
    /// <summary>Gets the client's index and the message.</summary>
    public delegate void Receiver(int client, ReadOnlySpan<byte> message);

    // Ours sends after a millisecond of quiet, and theirs looks that often.
    protected const int QuietMilliseconds = 1;

    // The longest datagram and the buffers of the sockets are the same, too.
    protected const int Mtu = 1350;
    protected const int SocketBuffer = 1 << 20;

    public Receiver OnReceive { get; set; } = (_, _) => { };

    /// <summary>Whether the sender calls <see cref="Flush"/> after each burst.</summary>
    public virtual bool IsFlushed { get; set; }

    /// <summary>From the server to a client.</summary>
    public abstract void Send(int client, byte[] message, bool isReliable);

    /// <summary>Sends what was gathered at once.</summary>
    public abstract void Flush();

    public abstract void Dispose();

    protected static void Wait(Func<bool> isDone, string what)
    {
        var limit = Environment.TickCount64 + 30000;
        while (!isDone())
        {
            if (Environment.TickCount64 > limit) throw new TimeoutException($"Waited in vain for {what}");
            Thread.Sleep(5);
        }
    }
}
