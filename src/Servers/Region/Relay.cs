using Corvane.Netcode.Transport;
using Corvane.Scene.Core;

namespace Quorrin.Servers.Region;

/// <summary>
/// Sends messages to the players, in batches on a thread of its own. Among a few players, each message is sent at once; the more there are,
/// the longer a batch is filled, so that its datagrams are full.
/// </summary>
internal sealed class Relay : IDisposable
{
    /// <summary>Milliseconds from the start of one batch to that of the next, with the most players.</summary>
    public const int LongestPause = 15;

    private const int PlayersForEachMillisecond = 16;
    private const int PlayersForEachThread = 100;
    private const byte MostHops = 8;

    private readonly object _gate = new();
    private readonly Thread _thread;
    private readonly QueuedMessage _single = new();
    private volatile Player[] _players = [];
    private RelayBatch _filling, _leaving;
    private bool _hasWork, _isStopped;
    private ushort _sequence = (ushort)Random.Shared.Next();

    public Relay(Host host, PeerConfig config)
    {
        _filling = new(host, config);
        _leaving = new(host, config);
        _thread = new Thread(Run) { IsBackground = true, Name = "Region relay" };
        _thread.Start();
    }

    /// <summary>Everybody who is signed in.</summary>
    public IReadOnlyList<Player> Players => _players;

    public void Add(Player player) => _players = [.. _players, player];
    public void Remove(Player player) => _players = Array.FindAll(_players, other => other != player);

    /// <summary>To everybody else, or to one player alone.</summary>
    public void Forward(in Envelope message, Player sender, Player? receiver = null) => Post(message, sender, receiver);

    /// <summary>In the server's own name, to everybody or to one player alone.</summary>
    public void Send(uint address, byte channel, byte[] body, Player? receiver = null)
    {
        var info = new MessageReceived { Flags = MessageFlags.Reliable | MessageFlags.Unique, Channel = channel, Timestamp = Host.Now };
        lock (_gate) Post(new(new NetworkMessageHeader(0, MostHops, ++_sequence, address), body, info), null, receiver);
    }

    /// <inheritdoc cref="Send(uint, byte, byte[], Player)"/>
    public void Send(uint address, IMessage message) => Send(address, message.Channel, Envelope.BytesOf(message));

    /// <summary>What was posted before still leaves.</summary>
    public void Dispose()
    {
        lock (_gate)
        {
            _isStopped = true;
            Monitor.Pulse(_gate);
        }

        _thread.Join();
    }

    private void Post(in Envelope message, Player? sender, Player? receiver)
    {
        lock (_gate)
        {
            if (receiver == null) _filling.Add(message, sender);
            else if (receiver.Peer.Connected) receiver.Peer.Send(_single.Pack(message, sender));

            if (!_hasWork) Monitor.Pulse(_gate);
            _hasWork = true;
        }
    }

    private void Run()
    {
        while (TryTakeBatch())
        {
            var start = Host.Now;
            var players = _players;
            _leaving.Pack();
            Deliver(players);
            _leaving.Clear();

            var pause = Math.Min(players.Length / PlayersForEachMillisecond, LongestPause) - (int)start.Elapsed.Milliseconds;
            if (pause > 0) Thread.Sleep(pause);
        }
    }

    private bool TryTakeBatch()
    {
        lock (_gate)
        {
            while (!_hasWork && !_isStopped) Monitor.Wait(_gate);
            if (!_hasWork) return false;

            (_filling, _leaving, _hasWork) = (_leaving, _filling, false);
            return true;
        }
    }

    private void Deliver(Player[] players)
    {
        var threads = Math.Min(players.Length / PlayersForEachThread, Environment.ProcessorCount / 2);
        if (threads > 1) DeliverTogether(players, threads);
        else foreach (var player in players) _leaving.Deliver(player);
    }

    private void DeliverTogether(Player[] players, int threads) =>
        Parallel.For(0, players.Length, new ParallelOptions { MaxDegreeOfParallelism = threads }, i => _leaving.Deliver(players[i]));
}
