using System.Net;
using System.Net.Sockets;

namespace Corvane.Netcode.Transport;

/// <summary>
/// Takes the datagrams off a host's socket, one after the other, so that they are handled in the order in which
/// they came. When a listener keeps the thread for long, another one takes over.
/// </summary>
internal sealed class ReceiveWorker
{
    private const int LongMilliseconds = 50;

    // Windows throws for a datagram that does not fit, where others cut it. Room for the longest saves thousands of exceptions a second.
    private const int LongestDatagram = 65_535;

    // Datagrams that come singly, but with hardly a pause, wake the thread for each one, which costs more than
    // handling it. After so many it sleeps for a moment and finds a heap of them.
    private const int SinglesBeforeSleep = 16;
    private static readonly long s_shortestPause = HostTimespan.FromMilliseconds(0.004).Ticks;
    private static readonly long s_longestPause = HostTimespan.FromMilliseconds(0.1).Ticks;

    private readonly Host _host;
    private readonly Socket _socket;
    private readonly Alarm _watch;
    private readonly int _mtu;
    private volatile bool _isStopped;
    private long _busySince;   // when the datagram in hand came; 0 without one
    private int _threads;

    public ReceiveWorker(Host host, Socket socket)
    {
        _host = host;
        _socket = socket;
        _mtu = Math.Max(host.Config.ReceiveMTU, 1);
        _watch = new Alarm(Watch);
        Start();
    }

    /// <summary>The socket is closed next, which wakes the thread.</summary>
    public void Stop() => _isStopped = true;

    private void Start()
    {
        Interlocked.Increment(ref _threads);
        new Thread(Run) { IsBackground = true, Name = "Netcode receive" }.Start();
    }

    private void Run()
    {
        var buffer = new byte[OperatingSystem.IsWindows() ? Math.Max(_mtu, LongestDatagram) : _mtu];
        var from = new SocketAddress(_socket.AddressFamily);
        var singles = 0;
        var idleSince = 0L;
        while (!_isStopped)
        {
            if (!TryReceive(buffer, from, out var length)) continue;

            var now = Alarm.Now;
            singles = CountSingles(singles, now - idleSince);
            Interlocked.Exchange(ref _busySince, now);
            _watch.SetBy(now + Alarm.Milliseconds(LongMilliseconds));
            _host.OnDatagram(from, buffer, length, now);
            if (Interlocked.CompareExchange(ref _busySince, 0, now) != now) break;   // another thread has taken over

            if (singles >= SinglesBeforeSleep) Thread.Sleep(1);
            idleSince = Alarm.Now;
        }

        Interlocked.Decrement(ref _threads);
    }

    /// <summary>Half of them are forgotten after a nap, so that a steady stream soon brings the next.</summary>
    private static int CountSingles(int singles, long pause)
    {
        if (singles >= SinglesBeforeSleep) singles /= 2;
        if (pause < s_shortestPause) return singles;
        return pause < s_longestPause ? singles + 1 : 0;
    }

    private bool TryReceive(byte[] buffer, SocketAddress from, out int length)
    {
        length = 0;
        try
        {
            length = Math.Min(_socket.ReceiveFrom(buffer, SocketFlags.None, from), _mtu);
            return true;
        }
        catch (SocketException error) when (error.SocketErrorCode is SocketError.ConnectionReset or SocketError.NetworkReset)
        {
            // An earlier datagram found nobody. Whoever waits behind this report waits no longer for it.
            return false;
        }
        catch (Exception error)
        {
            if (_isStopped) return false;

            // A broken network may go on like this.
            _host.Report(null, error);
            Thread.Sleep(1);
            return false;
        }
    }

    private long Watch(long now)
    {
        var since = Volatile.Read(ref _busySince);
        if (since == 0 || _isStopped) return Alarm.Never;

        var end = since + Alarm.Milliseconds(LongMilliseconds);
        if (end > now) return end;
        if (Volatile.Read(ref _threads) >= _host.Config.ReceiveCount) return now + Alarm.Milliseconds(LongMilliseconds);

        // Not when it has just finished: both threads would go on receiving.
        if (Interlocked.CompareExchange(ref _busySince, 0, since) == since) Start();
        return Alarm.Never;
    }
}
