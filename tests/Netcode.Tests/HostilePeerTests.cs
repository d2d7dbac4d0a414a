using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Crypto;
using Corvane.Netcode.Transport;

namespace Quorrin.Netcode.Tests;

public class HostilePeerTests
{
    [Fact]
    public void Numbers_far_apart_cost_no_more_than_neighbours()
    {
        static TimeSpan Measure(int step) => Enumerable.Range(0, 5).Min(_ =>
        {
            var window = new ReceiveWindow();
            var clock = Stopwatch.StartNew();
            for (var i = 1; i <= 2000; i++) Assert.True(window.Add((ushort)(i * step)) && !window.Add((ushort)(i * step)));
            return clock.Elapsed;
        });

        // Clearing bit by bit made this a thousand times slower.
        Assert.True(Measure(21_845) < Measure(1) * 50);
    }

    [Fact]
    public void A_small_datagram_does_not_unfold_to_endless_work()
    {
        using var pair = new Pair(config => config.Compression = true);
        var client = pair.Connect(new() { MTU = 60_000, SendDelay = 5000, SendPause = 5000, UnsequencedMax = int.MaxValue });

        for (var i = 0; i < 5000; i++) client.Send(new Message([]));
        client.Flush();

        Pair.Wait(() => !pair.AtServer.Errors.IsEmpty, "the refusal");
        Assert.InRange(pair.AtServer.Received.Count, 256, 1500);
    }

    [Fact]
    public void What_a_small_datagram_unfolds_to_makes_no_garbage()
    {
        using var pair = new Pair(config => config.Compression = true);
        var allocated = new ConcurrentQueue<long>();
        var door = new HostEvents();
        door.OnReceiveUnconnected += (_, _) => allocated.Enqueue(GC.GetAllocatedBytesForCurrentThread());
        pair.Server.SetListener(door);

        for (var i = 0; i < 50; i++) pair.Client.SendUnconnected(pair.ServerAddress, new Message(new byte[100_000]));

        Pair.Wait(() => allocated.Count == 50, "the datagrams");
        Assert.InRange(allocated.Last() - allocated.ElementAt(5), 0, 500_000);
    }

    [Fact]
    public void A_stranger_opens_only_so_many_channels()
    {
        using var pair = new Pair();
        pair.AtServer.Config = new() { HighestChannel = 3 };
        var client = pair.Connect();

        for (var channel = 1; channel <= 5; channel++) client.Send(new Message([(byte)channel]) { Channel = (byte)channel });

        Pair.Wait(() => pair.AtServer.Errors.Count == 2 && pair.AtServer.Received.Count == 3, "three messages and two refusals");
        Assert.Equal([1, 2, 3], pair.AtServer.Received.Select(body => (int)body[0]));
    }

    [Fact]
    public void A_dropped_connection_is_not_kept_until_its_timeout()
    {
        using var pair = new Pair();
        WeakReference? dropped = null;
        var door = new HostEvents();
        var events = new PeerEvents();
        door.OnReceiveRequest += (request, _) => request.Accept(new() { ResendDelayMax = 60_000 }, events);
        events.OnConnect += peer =>
        {
            peer.Dispose();
            dropped ??= new(peer);
        };
        pair.Server.SetListener(door);

        pair.Client.Connect(pair.ServerAddress);

        Pair.Wait(() =>
        {
            GC.Collect();
            return dropped is { IsAlive: false };
        }, "the peer to be collected");
    }

    [Fact]
    public void What_comes_back_to_its_sender_changes_nothing()
    {
        using var pair = new Pair();
        var client = pair.Connect(new() { ConnectDelay = 60000 });

        int CountRefusals() => pair.AtClient.Errors.Count + pair.AtClient.RepeatedRequests.Count;
        void SendBack(byte[] datagram)
        {
            var before = CountRefusals();
            pair.Server.SendDatagram(pair.Other(client).Address, datagram);
            Pair.Wait(() => CountRefusals() > before, "the refusal");
        }

        SendBack(pair.AtServer.Datagrams.First());
        client.Send(new Message([1]) { Reliable = true });
        Pair.Wait(() => !pair.AtServer.Received.IsEmpty, "the message after the request");
        SendBack(pair.AtServer.Datagrams.Last());
        Assert.Empty(pair.AtClient.Received);
    }

    [Fact]
    public void A_server_that_has_to_prove_itself_cannot_do_without_by_asking_first()
    {
        using var keys = new CryptoRSA();
        using var pair = new Pair();
        using var stranger = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var from = new IPEndPoint(IPAddress.Any, 0);
        var client = pair.Client.Connect(
            (IPEndPoint)stranger.Client.LocalEndPoint!, new() { RemotePublicKey = keys.ExportPublicKey() }, pair.AtClient);

        stranger.Send(stranger.Receive(ref from), from);

        Pair.Wait(() => !pair.AtClient.Errors.IsEmpty, "the refusal");
        Assert.True(client.Connecting);
    }

    [Fact]
    public void An_old_copy_of_a_request_does_not_end_a_connection_with_a_poor_line()
    {
        using var pair = new Pair();
        pair.AtServer.Config = new() { ConnectDelay = 60000, ResendCount = 255, ResendDelayMin = 300, ResendDelayMax = 300 };
        var isCut = false;
        byte[] request = [];
        using var postman = new Postman(pair.ServerAddress, datagram =>
        {
            if (request.Length == 0) request = datagram;
            return [datagram];
        }, answer => Volatile.Read(ref isCut) ? [] : [answer]);
        var client = pair.Client.Connect(postman.Address, new() { ConnectDelay = 60000 }, pair.AtClient);
        Pair.Wait(() => client.Connected, "the connection");
        client.Send(new Message([1]));
        Pair.Wait(() => !pair.AtServer.Received.IsEmpty, "the first message");

        Volatile.Write(ref isCut, true);
        var server = pair.Server.Peers.Single();
        server.Send(new Message([2]) { Reliable = true });
        Pair.Wait(() => server.Statistics.MessageSendDuplicated >= 5, "the resends");
        pair.Client.SendDatagram(client.Address, request);
        Pair.Wait(() => !pair.AtServer.RepeatedRequests.IsEmpty, "the copy");
        var resends = server.Statistics.MessageSendDuplicated;
        Pair.Wait(() => server.Statistics.MessageSendDuplicated > resends, "one more resend");
        Volatile.Write(ref isCut, false);

        Pair.Wait(() => !pair.AtClient.Received.IsEmpty, "the message");
        Assert.True(server.Connected);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_flood_of_requests_from_one_address_does_not_delay_newcomers(bool changesKey)
    {
        using var keys = new CryptoRSA();
        using var pair = new Pair(config => config.PrivateKey = keys.ExportPrivateKey());
        using var stranger = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        for (var i = 0; i < 8000; i++)
        {
            var key = new byte[Curve25519.KeySize];
            BitConverter.TryWriteBytes(key, changesKey ? i + 1 : 1);
            var request = new HandshakePacket(key, new byte[256], []).ToDatagram(PacketType.Request, hasChecksum: true);
            stranger.Send(request, pair.ServerAddress);
        }

        var clock = Stopwatch.StartNew();
        pair.Connect(new() { RemotePublicKey = keys.ExportPublicKey() });
        Assert.InRange(clock.Elapsed.TotalSeconds, 0, 1);
    }

    [Fact]
    public void A_host_that_accepts_nobody_answers_no_request()
    {
        using var pair = new Pair(config => config.AcceptsRequests = false);
        var client = pair.Client.Connect(pair.ServerAddress, new() { ConnectAttempts = 5, ConnectDelay = 20 }, pair.AtClient);

        Pair.Wait(() => !pair.AtClient.Disconnects.IsEmpty, "the end of the attempts");
        Assert.Equal((DisconnectReason.Timeout, false), (pair.AtClient.Disconnects.Single().Reason, pair.Server.Peers.Any()));
    }

    [Fact]
    public void A_request_alone_gets_one_answer_and_no_pings()
    {
        using var pair = new Pair();
        pair.AtServer.Config = new() { ConnectDelay = 10, ResendCount = 4, ResendDelayMin = 50, ResendDelayMax = 50 };
        var requests = 0;
        var answers = 0;
        using var postman = new Postman(pair.ServerAddress, datagram => requests++ == 0 ? [datagram] : [], _ =>
        {
            Interlocked.Increment(ref answers);
            return [];
        });

        pair.Client.Connect(new IPEndPoint(IPAddress.Loopback, postman.Address.Port), null, pair.AtClient);

        Pair.Wait(() => !pair.AtServer.Disconnects.IsEmpty && answers > 0, "the server to give up");
        Assert.Equal((1, DisconnectReason.Timeout), (answers, pair.AtServer.Disconnects.Single().Reason));
    }
}
