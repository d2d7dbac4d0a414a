/*
 * Measures one kind of message on an open link. Measure warms up, sends at full speed between two
 * readings of the counters, lets the rest arrive and then sends sparsely for the latencies. The
 * sender shares _onTheWay, _received, _room and _latencies with Receive, which the link may call
 * on other threads. One byte of the message tells the parts apart: at 0 Receive gives room back to
 * the sender, at 1 it notes a latency. Each run takes over the link's OnReceive, so runs on one
 * link may not overlap.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Quorrin.Bench;

/// <summary>What one library did with one kind of message.</summary>
internal readonly record struct TransportResult(
    double MicrosecondsPerMessage, double ProcessorPerMessage, double BytesPerMessage, double Latency50, double Latency99);

/// <summary>Sends one kind of message, first as fast as it goes, then now and then.</summary>
internal sealed class TransportRun
{
    private const double WarmUpSeconds = 0.1;
    private const double BusySeconds = 0.2;
    private const double CalmSeconds = 0.45;

    // The byte behind the time tells a message of the calm part from a straggler of the busy one.
    private const int CalmMark = sizeof(long);

    // So much may be on its way to all clients together: half of what the socket of one holds.
    private const int MostOnTheWay = 512 * 1024;
    private const int Overhead = 32;

    private readonly TransportLink _link;
    private readonly int[] _onTheWay;
    private readonly byte[] _message;
    private readonly bool _isReliable;
    private readonly int _mostForOne;
    private readonly AutoResetEvent _room = new(false);
    private readonly List<double> _latencies = new(100000);
    private long _received;

    private TransportRun(TransportLink link, int clients, int length, bool isReliable)
    {
        _link = link;
        _onTheWay = new int[clients];
        _message = new byte[length];
        new Random(1).NextBytes(_message);
        // The mark is the ninth byte, so a message needs at least 9.
        _message[CalmMark] = 0;
        _isReliable = isReliable;
        // For 32 bytes that is 524,288 / 64 = 8,192 for one client and 40 for each of 200. For
        // 1,000 bytes and 200 clients it is 2, the least allowed; at 0 nothing would be sent.
        _mostForOne = Math.Max(MostOnTheWay / (length + Overhead) / clients, 2);
        link.OnReceive = Receive;
    }

    public static TransportResult Measure(TransportLink link, int clients, int length, bool isReliable, bool isFlushed)
    {
        link.IsFlushed = isFlushed;
        var run = new TransportRun(link, clients, length, isReliable);
        run.SendBusily(WarmUpSeconds);

        // Processor time and allocations are those of the whole process, so they hold the server's
        // work and the clients' together.
        var processor = Environment.CpuUsage.TotalTime;
        var bytes = GC.GetTotalAllocatedBytes(precise: true);
        var received = run._received;
        var clock = Stopwatch.StartNew();
        run.SendBusily(BusySeconds);
        var seconds = clock.Elapsed.TotalSeconds;
        processor = Environment.CpuUsage.TotalTime - processor;
        bytes = GC.GetTotalAllocatedBytes(precise: true) - bytes;
        // Counts what arrived in the window, not what was sent. 100,000 messages in 0.2 s make 2
        // microseconds each.
        var count = (double)(Volatile.Read(ref run._received) - received);

        run.WaitForTheRest();
        run.SendCalmly();
        return new TransportResult(
            seconds * 1e6 / count, processor.TotalMicroseconds / count, bytes / count, run.Latency(0.5), run.Latency(0.99));
    }

    private void SendBusily(double seconds)
    {
        var end = Stopwatch.GetTimestamp() + (long)(seconds * Stopwatch.Frequency);
        while (Stopwatch.GetTimestamp() < end)
        {
            var sent = 0;
            for (var client = 0; client < _onTheWay.Length; client++)
                for (; Volatile.Read(ref _onTheWay[client]) < _mostForOne; sent++)
                {
                    // Counted before sending, as the message may arrive before Send returns.
                    Interlocked.Increment(ref _onTheWay[client]);
                    _link.Send(client, _message, _isReliable);
                }

            if (sent == 0) WaitForRoom();
            else if (_link.IsFlushed) _link.Flush();
        }
    }

    private void WaitForRoom()
    {
        var received = Volatile.Read(ref _received);
        // After 100 ms without a signal or any arrival, all that is under way counts as lost.
        // Without the reset, lost messages would fill the limit for good and stop the sender.
        if (!_room.WaitOne(100) && Volatile.Read(ref _received) == received) Array.Clear(_onTheWay);   // lost
    }

    private void WaitForTheRest()
    {
        // Waits 5 s at most. Unreliable messages are given up after the first 10 ms in which none
        // arrives.
        for (var i = 0; i < 500 && Array.Exists(_onTheWay, count => count > 0); i++)
        {
            var received = Volatile.Read(ref _received);
            Thread.Sleep(10);
            if (!_isReliable && Volatile.Read(ref _received) == received) return;   // the rest is lost
        }
    }

    private void SendCalmly()
    {
        _message[CalmMark] = 1;
        var sent = 0;
        var chance = new Random(2);
        var end = Stopwatch.GetTimestamp() + (long)(CalmSeconds * Stopwatch.Frequency);
        while (Stopwatch.GetTimestamp() < end)
        {
            Thread.Sleep(chance.Next(1, 4));
            // One message for a single client, 8 for 200, after each pause of 1 to 3 ms.
            for (var i = 0; i < Math.Max(1, _onTheWay.Length / 25); i++, sent++)
            {
                // The same array is written again for each message, so Send must have taken the
                // bytes when it returns.
                MemoryMarshal.Write(_message, Stopwatch.GetTimestamp());
                _link.Send(chance.Next(_onTheWay.Length), _message, _isReliable);
            }

            if (_link.IsFlushed) _link.Flush();
        }

        for (var i = 0; i < 60 && _latencies.Count < sent; i++) Thread.Sleep(1);
    }

    private void Receive(int client, ReadOnlySpan<byte> message)
    {
        // Taken first, so that counting and waiting for the lock do not add to the latency.
        var now = Stopwatch.GetTimestamp();
        Interlocked.Increment(ref _received);
        if (message[CalmMark] == 1)
        {
            lock (_latencies) _latencies.Add((now - MemoryMarshal.Read<long>(message)) * 1000.0 / Stopwatch.Frequency);
            return;
        }

        // Signals only when the count falls to exactly half, 4,096 of 8,192, so the sender wakes
        // to a batch of work and not for each message.
        if (Interlocked.Decrement(ref _onTheWay[client]) == _mostForOne / 2) _room.Set();
    }

    private double Latency(double part)
    {
        lock (_latencies)
        {
            _latencies.Sort();
            // Takes the value at the rank, rounded down: of 101 latencies, 0.5 gives index 50 and
            // 0.99 gives 99. There must be at least one.
            return _latencies[(int)(part * (_latencies.Count - 1))];
        }
    }
}
