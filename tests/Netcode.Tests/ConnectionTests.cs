/*
 * Runs real hosts over loopback UDP and checks how connections begin, carry messages, fail and
 * end. Pair holds a server and a client host with a listener for each, and Postman sits between
 * two hosts where a test has to drop, count or double datagrams. Listeners collect events while
 * the hosts work in the background, so a test first waits for a condition with Pair.Wait and only
 * then asserts. Delays set to 60000 keep a timer out of the test, while short ones bring an end
 * about quickly.
 */
using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Crypto;
using Corvane.Netcode.Transport;

namespace Quorrin.Netcode.Tests;

public class ConnectionTests
{
    /// <summary>
    /// Gives up after three short attempts, so a test can see a timeout without a long wait.
    /// </summary>
    private static readonly PeerConfig s_impatient = new() { ConnectAttempts = 3, ConnectDelay = 20, DisconnectDelay = 20 };

    [Fact]
    public void Two_hosts_connect_talk_and_say_goodbye()
    {
        using var pair = new Pair();
        pair.AtServer.Config = new() { ConnectDelay = 60000, DisconnectDelay = 20 };   // no ping crosses the goodbye
        var client = pair.Connect(pair.AtServer.Config, words: "Ana");
        Assert.Equal("Ana", Assert.Single(pair.AtServer.Requests));
        Assert.True(Host.IsLocal(client.Remote));

        client.Send(new Message([1, 2, 3]) { Reliable = true });
        pair.Other(client).Send(new Message([4]));
        // The two messages travel in opposite directions and may arrive in either order, so the
        // wait is for their sum.
        Pair.Wait(() => pair.AtServer.Received.Count + pair.AtClient.Received.Count == 2, "the messages");
        Assert.Equal([1, 2, 3], pair.AtServer.Received.First());
        Assert.Equal([4], pair.AtClient.Received.First());

        client.Disconnect(new Words("Bye"));
        // The connection counts as closed as soon as Disconnect returns, before the other side has
        // answered. Sending after that doesn't throw; it reaches the client's listener as the
        // error "Not connected".
        Assert.False(client.Connected);
        client.Send(new Message([5]) { Reliable = true });
        Pair.Wait(() => !pair.AtClient.Disconnects.IsEmpty && !pair.AtServer.Disconnects.IsEmpty, "the goodbye");
        // Each side hears its own reason: the one who left gets Disconnected without words, the
        // other Terminated with the words that were sent.
        Assert.Equal((DisconnectReason.Disconnected, null, null), Assert.Single(pair.AtClient.Disconnects));
        Assert.Equal((DisconnectReason.Terminated, "Bye", null), Assert.Single(pair.AtServer.Disconnects));
        Assert.Equal("Not connected", Assert.Single(pair.AtClient.Errors).Message);
        Assert.Empty(pair.AtServer.Errors);
        // The peers are let go some time after the events, so this needs a wait of its own.
        Pair.Wait(() => client.Disposed && !pair.Server.Peers.Any(), "the end");
    }

    [Fact]
    public void A_goodbye_that_nobody_answers_holds_up_no_other_connection()
    {
        using Pair closing = new(), talking = new();
        // With resends put off by 60000, the goodbye stays unanswered and pending for the whole
        // test, while the ping after 100 still falls due.
        var leaver = closing.Connect(new PeerConfig { ConnectDelay = 100, ResendDelayMin = 60000, ResendDelayMax = 60000 });
        // The server has to vanish before the goodbye, or it would answer.
        closing.Server.Dispose();
        leaver.Disconnect();
        Thread.Sleep(150);   // its first ping falls due

        talking.Connect().Send(new Message([1]));
        Pair.Wait(() => !talking.AtServer.Received.IsEmpty, "the message");
    }

    [Fact]
    public void A_refused_client_hears_why()
    {
        using var pair = new Pair();
        pair.AtServer.OnRequest = request => request.Reject(new Words("Full"));
        pair.Client.Connect(pair.ServerAddress, null, pair.AtClient);
        Pair.Wait(() => !pair.AtClient.Disconnects.IsEmpty, "the refusal");
        Assert.Equal((DisconnectReason.Rejected, "Full", null), Assert.Single(pair.AtClient.Disconnects));
    }

    [Fact]
    public void A_client_gives_up_when_nobody_answers()
    {
        using var pair = new Pair();
        // Neither accepts nor rejects, so the client hears nothing and asks again until its
        // attempts are used up.
        pair.AtServer.OnRequest = _ => { };
        pair.Client.Connect(pair.ServerAddress, s_impatient, pair.AtClient);
        // The client's timeout and the server's third request are noted by different hosts, so
        // both are waited for.
        Pair.Wait(() => !pair.AtClient.Disconnects.IsEmpty && pair.AtServer.Requests.Count >= 3, "the end of patience");
        Assert.Equal(DisconnectReason.Timeout, Assert.Single(pair.AtClient.Disconnects).Reason);
        Assert.Equal(3, pair.AtServer.Requests.Count);
    }

    [Fact]
    public void A_client_connects_only_to_the_server_whose_key_it_knows()
    {
        using var keys = new CryptoRSA();
        using var others = new CryptoRSA();
        using var pair = new Pair(config => config.PrivateKey = keys.ExportPrivateKey());
        var friend = pair.Connect(new PeerConfig { RemotePublicKey = keys.ExportPublicKey() });
        friend.Dispose();

        // The second client expects a key that the server doesn't hold. The server does answer,
        // but its signature doesn't match, and the connection ends before the listener hears of a
        // connect.
        using var stranger = new Host(new HostConfig { BindAddress = IPAddress.Loopback });
        var heard = new Listener();
        stranger.Connect(pair.ServerAddress, new PeerConfig { RemotePublicKey = others.ExportPublicKey() }, heard);
        Pair.Wait(() => !heard.Disconnects.IsEmpty, "the doubt");
        Assert.Equal(DisconnectReason.BadSignature, Assert.Single(heard.Disconnects).Reason);
        Assert.Empty(heard.Connected);
    }

    // The first answer is still on its way when the next attempt starts, whose first request gets lost.
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void Who_gives_up_connecting_can_connect_again(bool saysGoodbye, bool wantsProof)
    {
        using var keys = new CryptoRSA();
        using var pair = new Pair(config =>
        {
            config.PrivateKey = keys.ExportPrivateKey();
            // Holding the server's datagrams back by 60 leaves time to give up after the server
            // has accepted and before its answer arrives.
            config.SimulatorEnabled = true;
            config.SimulatorOutgoingLatency = 60;
        });
        var requests = 0;
        // Counts the datagrams that start with 0x50, the connection requests, and swallows the
        // second, which is the first request of the new attempt. An empty list drops a datagram.
        using var postman = new Postman(pair.ServerAddress, datagram => datagram[0] == 0x50 && ++requests == 2 ? [] : [datagram]);
        var config = new PeerConfig { RemotePublicKey = wantsProof ? keys.ExportPublicKey() : null };
        var first = pair.Client.Connect(postman.Address, config, pair.AtClient);
        // This is the server's view: it has accepted, but the client can't know yet.
        Pair.Wait(() => !pair.AtServer.Connected.IsEmpty, "the first answer");
        if (saysGoodbye) first.Disconnect();
        else first.Dispose();

        var second = pair.Client.Connect(postman.Address, config, pair.AtClient);
        // A new attempt to the same address must get a peer of its own, not the one that was given
        // up.
        Assert.NotSame(first, second);
        Pair.Wait(() => second.Connected, "the second connection");
        second.Send(new Message([7]) { Reliable = true });
        // A message has to get through as well: a client that took the late first answer for its
        // own could look connected and yet not share keys with the server.
        Pair.Wait(() => !pair.AtServer.Received.IsEmpty, "a message over the second connection");
    }

    [Fact]
    public void An_answer_that_comes_twice_is_no_reason_to_ask_again()
    {
        using var pair = new Pair();
        var requests = 0;
        // Requests pass once and are counted, while each answer is delivered twice.
        using var postman = new Postman(pair.ServerAddress, datagram =>
        {
            if (datagram[0] == 0x50) requests++;
            return [datagram];
        }, answer => [answer, answer]);
        // The long delay rules out a repeated request by timer, so a second one could only come
        // from the doubled answer.
        var client = pair.Client.Connect(postman.Address, new() { ConnectDelay = 60000 }, pair.AtClient);
        // The surplus answer shows up as an error at the client's listener, which proves that it
        // arrived before the requests are counted.
        Pair.Wait(() => !pair.AtClient.Errors.IsEmpty, "the second answer");

        client.Send(new Message([1]) { Reliable = true });
        Pair.Wait(() => !pair.AtServer.Received.IsEmpty, "the message");
        Assert.Equal(1, requests);
    }

    [Fact]
    public void Who_left_without_a_word_can_come_back()
    {
        using var pair = new Pair();
        pair.AtServer.Config = new() { ResendCount = 255, ResendDelayMax = 100 };
        var first = pair.Connect();
        first.Send(new Message([1]) { Reliable = true });
        Pair.Wait(() => !pair.AtServer.Received.IsEmpty, "the message");
        // Dispose sends no goodbye, so the server still holds the old peer when a request comes
        // from the same address. It has to let the newcomer in and report the old peer's end as
        // Timeout, not as Terminated.
        first.Dispose();

        var second = pair.Client.Connect(pair.ServerAddress, null, pair.AtClient);
        Pair.Wait(() => second.Connected, "the second connection");
        Pair.Wait(() => pair.AtServer.Disconnects.Any(end => end.Reason == DisconnectReason.Timeout), "the end of the first");
    }

    [Fact]
    public void A_listener_that_takes_long_holds_up_nobody_else()
    {
        using var pair = new Pair();
        using var isDone = new ManualResetEventSlim();
        // Both guests share one event: the handler for message 1 blocks until the handler for
        // message 2 sets it. That can happen only if the two peers' handlers run at the same time.
        pair.AtServer.OnRequest = request =>
        {
            var guest = new PeerEvents();
            guest.OnReceive += (_, reader, _) =>
            {
                if (reader.ReadByte() == 1) isDone.Wait(60000);
                else isDone.Set();
            };
            request.Accept(listener: guest);
        };
        using var other = new Host(new HostConfig { BindAddress = IPAddress.Loopback });
        var slow = pair.Client.Connect(pair.ServerAddress);
        var quick = other.Connect(pair.ServerAddress);
        Pair.Wait(() => slow.Connected && quick.Connected, "the connections");
        slow.Send(new Message([1]));
        // Makes sure that the blocking message is sent before the other one.
        Pair.Wait(() => slow.Statistics.PacketSendCount > 0, "the first message");
        quick.Send(new Message([2]) { Reliable = true });
        // Waits for less time than the blocked handler does, 15000 against 60000, so a server that
        // handles one peer at a time fails here and isn't rescued by the handler's own timeout.
        Assert.True(isDone.Wait(15000));
    }

    // What other programs send and expect, byte for byte.
    [Theory]
    [InlineData(true, false, "50", "20000000", 41)]
    [InlineData(true, true, "50", "20000001", 297)]
    [InlineData(false, false, "40", "20000000", 37)]
    public void A_request_and_its_answer_have_their_fixed_form(bool hasChecksum, bool wantsProof, string header, string lengths, int length)
    {
        using var keys = new CryptoRSA();
        using var pair = new Pair(config =>
        {
            config.CRC32 = hasChecksum;
            config.PrivateKey = keys.ExportPrivateKey();
        });
        // A bare socket first plays the server to catch the client's request, then sends the same
        // bytes to the real server, which answers to this socket.
        using var wire = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        wire.Client.ReceiveTimeout = 15000;
        var from = new IPEndPoint(IPAddress.Any, 0);
        pair.Client.Connect(
            (IPEndPoint)wire.Client.LocalEndPoint!, new PeerConfig { RemotePublicKey = wantsProof ? keys.ExportPublicKey() : null });
        var request = wire.Receive(ref from);
        // A checksum takes four bytes after the header byte, which is also the difference between
        // lengths 41 and 37.
        var start = hasChecksum ? 5 : 1;
        Assert.Equal(length, request.Length);
        Assert.Equal(header, Convert.ToHexString(request, 0, 1));
        Assert.Equal(lengths, Convert.ToHexString(request, start, 4));

        wire.Send(request, pair.ServerAddress);
        var answer = wire.Receive(ref from);
        // The answer is as long as the request, even when it carries a signature: asking for proof
        // adds 256 bytes to both, 41 to 297.
        Assert.Equal(length, answer.Length);
        // The answer's header is the request's plus 0x40: 0x50 becomes 0x90, and 0x40 becomes
        // 0x80.
        Assert.Equal(request[0] + 0x40, answer[0]);
        Assert.Equal(lengths, Convert.ToHexString(answer, start, 4));
    }

    [Fact]
    public void Datagrams_reach_a_host_without_a_connection()
    {
        using var pair = new Pair();
        pair.Client.SendUnconnected(pair.ServerAddress, new Message([9]));
        Pair.Wait(() => pair.AtServer.Received.Count == 1, "the datagram");
        // The payload starts at index 5, after the header byte and four bytes of checksum. The
        // pattern always matches and only gives the datagram a name.
        Assert.Equal([0xD0, 9], pair.AtServer.Datagrams.Single() is var d ? [d[0], d[5]] : []);

        pair.Client.SendUnconnected(pair.ServerAddress, new Message(new byte[500]));
        Pair.Wait(() => pair.AtServer.Received.Count == 2, "the long datagram");
        Assert.Equal(500, pair.AtServer.Received.Last().Length);
        // 500 equal bytes arrive whole although at most 40 crossed the wire, so the message was
        // compressed. Six is header, checksum and one byte.
        Assert.InRange(pair.AtServer.Datagrams.Last().Length, 6, 40);
    }

    [Fact]
    public void A_host_that_shuts_down_tells_its_peers_and_frees_its_port()
    {
        using var pair = new Pair();
        pair.AtServer.Config.DisconnectDelay = 10;
        var client = pair.Connect();
        var ended = pair.Server.ShutdownAsync();
        // The host refuses new connections from the moment shutdown is called, not just once the
        // task has ended.
        Assert.Throws<ObjectDisposedException>(() => pair.Server.Connect(pair.ServerAddress));
        Pair.Wait(() => ended.IsCompleted && client.Disposed && pair.AtClient.Disconnects.Count > 0, "the shutdown");
        Assert.Equal(DisconnectReason.Terminated, Assert.Single(pair.AtClient.Disconnects).Reason);
        Assert.False(Host.IsLocal(pair.ServerAddress));
        // Binding the same port again throws if the old socket still holds it.
        using var next = new Host(new HostConfig { BindAddress = IPAddress.Loopback, Port = pair.ServerAddress.Port });
    }

    [Fact]
    public void A_host_with_both_families_finds_its_peers_by_either_address()
    {
        // Without IPv6 on the machine the test passes without checking anything.
        if (!Host.SupportsIPv6) return;

        using var server = new Host(new HostConfig { BindAddress = IPAddress.Loopback }, new Listener());
        using var client = new Host(new HostConfig { DualMode = true });
        var peer = client.Connect(new IPEndPoint(IPAddress.Loopback, server.BindAddress.Port));
        Pair.Wait(() => peer.Connected, "the connection");
        // A dual-mode socket sees IPv4 peers under mapped IPv6 addresses, so the lookup has to
        // treat the plain IPv4 address as the same peer.
        Assert.Same(peer, client.FindPeer(server.BindAddress));
        Assert.Null(server.FindPeer(new IPEndPoint(IPAddress.IPv6Loopback, 1)));
        // The server is bound to IPv4 alone: looking for an IPv6 peer merely finds none, but
        // connecting to one is an error of the caller.
        Assert.Throws<ArgumentException>(() => server.Connect(new IPEndPoint(IPAddress.IPv6Loopback, 1)));
    }
}
