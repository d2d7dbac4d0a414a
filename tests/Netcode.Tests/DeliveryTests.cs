using Corvane.Netcode.Transport;
using Quorrin.Maths;

namespace Quorrin.Netcode.Tests;

public class DeliveryTests
{
    private const int Many = 2000;

    public static TheoryData<string, Action<HostConfig>> Networks => new()
    {
        { "good", _ => { } },
        { "poor", Poor },
        { "poor, bare", config =>
        {
            Poor(config);
            config.Encryption = false;
            config.Compression = false;
            config.CRC32 = false;
        } },
    };

    private static void Poor(HostConfig config)
    {
        config.SimulatorEnabled = true;
        config.SimulatorOutgoingLoss = 0.1f;
        config.SimulatorOutgoingLatency = 10;
        config.SimulatorOutgoingJitter = 30;
    }

    [Theory]
    [MemberData(nameof(Networks))]
    public void Reliable_messages_arrive_once_and_ordered_ones_in_order(string network, Action<HostConfig> configure)
    {
        _ = network;
        using var pair = new Pair(configure);
        var client = pair.Connect();
        for (var i = 0; i < Many; i++)
        {
            client.Send(new Message(i) { Reliable = true, Ordered = true, Channel = 1 });
            client.Send(new Message(i) { Reliable = true, Unique = true });
        }

        Pair.Wait(() => pair.AtServer.Received.Count >= 2 * Many, "all messages", 30);
        Pair.Wait(() => client.Statistics.MessageReceiveAcknowledge >= 2 * Many, "the acknowledgements");
        var arrived = pair.AtServer.Infos.Zip(
            pair.AtServer.Received, (info, bytes) => (info.Channel, Number: BitConverter.ToInt32(bytes))).ToList();
        Assert.Equal(Enumerable.Range(0, Many), arrived.Where(m => m.Channel == 1).Select(m => m.Number));
        Assert.Equal(Enumerable.Range(0, Many), arrived.Where(m => m.Channel == 0).Select(m => m.Number).Order());
        Assert.Empty(pair.AtServer.Errors);
    }

    [Theory]
    [InlineData(0, 100)]    // alike
    [InlineData(255, 20)]   // noise
    public void A_shared_packet_fills_a_datagram_and_spares_its_senders(int noise, int atLeast)
    {
        using var pair = new Pair();
        var peer = pair.Connect();
        var other = pair.Other(peer);
        var packet = new SharedPacket(pair.Server, other.Config);
        var chance = new Random(1);
        for (var i = 0; ; i++)
        {
            var words = Enumerable.Range(0, 30).Select(_ => (byte)chance.Next(noise + 1));
            if (!packet.TryAdd(new Message([.. BitConverter.GetBytes(i), .. words]), i % 10 == 0 ? other : null)) break;
        }

        var count = packet.Seal();
        pair.AtClient.Forget();
        packet.SendTo(other);

        var expected = Enumerable.Range(0, count).Where(i => i % 10 != 0).ToList();
        Pair.Wait(() => pair.AtClient.Received.Count >= expected.Count, "the messages");
        Assert.Equal(expected, pair.AtClient.Received.Select(bytes => BitConverter.ToInt32(bytes)));
        Assert.Single(pair.AtClient.Datagrams, datagram => datagram.Length > 100);
        Assert.InRange(count, atLeast, int.MaxValue);
    }

    [Fact]
    public void Repeats_and_losses_change_nothing()
    {
        using var pair = new Pair();
        var chance = new Chance(3);
        var kept = new List<byte[]>();
        using var postman = new Postman(pair.ServerAddress, datagram =>
        {
            lock (kept)
            {
                kept.Add(datagram);
                return chance.Range(0, 4) switch
                {
                    0 => [],
                    1 => [datagram, kept[chance.Range(0, kept.Count)], datagram],
                    _ => [datagram],
                };
            }
        });
        var client = pair.Client.Connect(postman.Address, null, pair.AtClient);
        Pair.Wait(() => client.Connected, "the connection");
        for (var i = 0; i < 300; i++)
            client.Send(
                new Message([.. BitConverter.GetBytes(i), .. new byte[i % 7 == 0 ? 5000 : 50]]) { Reliable = true, Ordered = true });

        Pair.Wait(() => pair.AtServer.Received.Count >= 300, "all messages", 30);
        Assert.Equal(Enumerable.Range(0, 300), pair.AtServer.Received.Select(bytes => BitConverter.ToInt32(bytes)));
    }

    [Fact]
    public void A_copy_of_one_message_does_not_stand_in_for_another()
    {
        using var pair = new Pair();
        var count = 0;
        using var postman = new Postman(pair.ServerAddress, datagram => datagram[0] == 0x50 ? [datagram] : ++count switch
        {
            1 => [datagram, datagram],
            2 => [],
            _ => [datagram],
        }, answer => [answer]);
        var client = pair.Client.Connect(postman.Address, new() { ConnectDelay = 60000, ResendDelayMax = 100 }, pair.AtClient);
        Pair.Wait(() => client.Connected, "the connection");

        for (var i = 0; i < 3; i++)
        {
            client.Send(new Message(i) { Reliable = true, Ordered = true });
            client.Flush();
        }

        Pair.Wait(() => pair.AtServer.Received.Count == 3, "all messages");
        Assert.Equal([0, 1, 2], pair.AtServer.Received.Select(bytes => BitConverter.ToInt32(bytes)));
    }

    [Fact]
    public void Messages_of_every_length_arrive_whole()
    {
        using var pair = new Pair();
        var client = pair.Connect();
        int[] lengths = [0, 1, 64, 1290, 1291, 1300, 1305, 1306, 1307, 1311, 1343, 1350, 2700, 16384, 40000, 300000];
        foreach (var length in lengths)
        {
            var noise = new byte[length];
            new Random(length).NextBytes(noise);
            client.Send(new Message(noise) { Reliable = true, Unique = true });
            Pair.Wait(() => !pair.AtServer.Received.IsEmpty, $"{length} bytes");
            Assert.True(pair.AtServer.Received.TryDequeue(out var received) && received.AsSpan().SequenceEqual(noise),
                $"{length} bytes came different");
        }

        Assert.All(pair.AtServer.Datagrams, datagram => Assert.InRange(datagram.Length, 1, client.Config.MTU));
        Assert.Empty(pair.AtServer.Errors);
    }

    [Fact]
    public void A_missing_message_holds_up_only_its_channel_and_not_for_ever()
    {
        var config = new PeerConfig { OrderedDelayTimeout = 300 };
        using var pair = new Pair(Bare);
        pair.AtServer.Config = config;
        var client = pair.Connect(config);

        // Its number is taken, and it never leaves.
        client.Send(new Broken { Ordered = true, Channel = 1 });
        for (var i = 0; i < 20; i++) client.Send(new Message(i) { Reliable = true, Ordered = true, Channel = 1 });
        client.Send(new Message(99) { Reliable = true, Ordered = true, Channel = 2 });

        Pair.Wait(() => pair.AtServer.Received.Count == 21, "the messages behind the gap");
        Assert.Equal([99, .. Enumerable.Range(0, 20)], pair.AtServer.Received.Select(bytes => BitConverter.ToInt32(bytes)));
        // On a slow machine the client asks several times, and hears about each answer after the first.
        Assert.Equal("Broken", Assert.Single(pair.AtClient.Errors, error => error is not FormatException).Message);
        Assert.True(client.Connected);
    }

    [Fact]
    public void Plain_and_ordered_messages_share_a_channel_without_waiting()
    {
        using var pair = new Pair(Bare);
        pair.AtServer.Config = new PeerConfig { OrderedDelayTimeout = 60000 };
        var client = pair.Connect();
        for (var i = 0; i < 200; i++) client.Send(new Message(i) { Reliable = i % 10 == 9, Ordered = i % 10 == 9 });
        Pair.Wait(() => pair.AtServer.Received.Count == 200, "all messages");
    }

    [Fact]
    public void The_first_message_after_a_silence_does_not_wait_for_company()
    {
        using var pair = new Pair();
        var client = pair.Connect(new PeerConfig { ConnectDelay = 60000, SendPause = 20000, SendDelay = 60000 });

        client.Send(new Message([1]));

        Pair.Wait(() => pair.AtServer.Received.Count == 1, "the message");
    }

    // What other programs send and expect, byte for byte. The first four fields of a packet are its header byte,
    // checksum and time of sending.
    [Fact]
    public void Messages_have_their_fixed_form()
    {
        using var pair = new Pair(Bare);
        const int Never = 60000;
        pair.AtServer.Config = new() { ConnectDelay = Never };

        // Nothing leaves before a flush, nothing twice, and no ping comes between.
        var client = pair.Connect(
            new() { ConnectDelay = Never, SendPause = Never, SendDelay = Never, ResendDelayMin = Never, ResendDelayMax = Never });
        for (var i = 0; i < 8; i++) client.Send(new Message([0]));
        client.Send(new Message([0xAA, 0xBB]) { Reliable = true, Unique = true });
        client.Flush();
        Pair.Wait(() => pair.AtServer.Received.Count == 9 && client.Statistics.MessageReceiveAcknowledge == 1, "the batch");
        client.Send(new Message([0xCC])
        {
            Reliable = true,
            Unique = true,
            Channel = 1,
            Timed = true,
            Timestamp = HostTimestamp.FromTicks(0x71234, 1000),
        });
        client.Flush();
        Pair.Wait(() => pair.AtServer.Received.Count == 10, "the single message");
        Pair.Wait(() => client.Statistics.MessageReceiveAcknowledge == 2, "the acknowledgement");

        var batch = pair.AtServer.Datagrams.ElementAt(1);
        Assert.Equal("98", Convert.ToHexString(batch, 0, 1).Replace('B', '9'));
        Assert.EndsWith("02000000800006000000960900" + "00AABB", Convert.ToHexString(batch));
        var single = pair.AtServer.Datagrams.ElementAt(2);
        Assert.Equal("B1", Convert.ToHexString(single, 0, 1));
        Assert.Equal("B73412010000" + "01CC", Convert.ToHexString(single, 7, single.Length - 7));
        var acknowledge = pair.AtClient.Datagrams.Last();
        Assert.Equal((13, "B1", "63", "010001"), (acknowledge.Length, Convert.ToHexString(acknowledge, 0, 1),
            Convert.ToHexString(acknowledge, 7, 1), Convert.ToHexString(acknowledge, 10, 3)));
    }

    /// <summary>Both hosts have the same clock here, so their difference is measured now above and now below zero.</summary>
    [Fact]
    public void The_two_sides_agree_on_the_time()
    {
        var config = new PeerConfig { ConnectAttempts = 3000, ConnectDelay = 5, PingDelay = 5 };
        using var pair = new Pair(c =>
        {
            c.SimulatorEnabled = true;
            c.SimulatorOutgoingLatency = 10;
            c.SimulatorOutgoingJitter = 20;
        });
        pair.AtServer.Config = config;
        var client = pair.Connect(config);
        Pair.Wait(() => client.Statistics.MessageReceivePing > 20, "the pings");
        Assert.InRange(client.RTT, 15, 5000);

        for (var i = 0; i < 5; i++)
        {
            var message = new Message([1]) { Timed = true, Reliable = true };
            client.Send(message);
            Pair.Wait(() => pair.AtServer.Infos.Count > i, "the message");

            // A pause during a ping counts into the way. What is wrong at the seam is wrong by half a minute.
            Assert.InRange((pair.AtServer.Infos.Last().Timestamp - message.Timestamp).Seconds, -2, 2);
        }
    }

    private static void Bare(HostConfig config)
    {
        config.Encryption = false;
        config.Compression = false;
    }

    private sealed record Broken : IMessage
    {
        public HostTimestamp Timestamp => Host.Now;
        public byte Channel { get; init; }
        public bool Timed => false;
        public bool Reliable => false;
        public bool Ordered { get; init; }
        public bool Unique => false;

        public void Write(Corvane.Netcode.Util.Writer writer) => throw new InvalidOperationException("Broken");
    }
}
