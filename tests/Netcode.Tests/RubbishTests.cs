/*
 * Puts hosts under bad traffic and checks that a conversation goes on, that no exception escapes
 * and that memory does not grow. In one test a postman between client and server adds spoiled
 * copies of real datagrams, while strangers send more of them straight to the server. The other
 * mixes in long datagrams and a closed port. Damage makes its rubbish from datagrams seen before,
 * so the connection has to stand before strangers begin.
 */
using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Transport;
using Quorrin.Maths;

namespace Quorrin.Netcode.Tests;

public class RubbishTests
{
    /// <summary>
    /// Strangers and a broken router send random, cut, repeated and damaged datagrams to two hosts that are in the
    /// middle of a conversation. Without checksums the damage may change what they say, but nothing else.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Rubbish_does_no_harm(bool isProtected)
    {
        const int Rounds = 300;
        var escaped = new List<object>();
        void Note(object sender, UnhandledExceptionEventArgs e) => escaped.Add(e.ExceptionObject);
        AppDomain.CurrentDomain.UnhandledException += Note;

        using var pair = new Pair(config =>
        {
            config.CRC32 = isProtected;
            config.Encryption = isProtected;
        });
        var chance = new Chance(11);
        List<byte[]> seen = [], answers = [];
        byte[][] Spoil(byte[] datagram, List<byte[]> earlier)
        {
            // This one lock guards both lists and chance, because SendRubbish draws from them on
            // the test's thread while the postman calls in.
            lock (seen)
            {
                if (earlier.Count < 200) earlier.Add(datagram);
                // The datagram was added first, so Damage has at least one to choose from. About
                // one time in three a spoiled copy goes out ahead of the real one, which is passed
                // on unchanged.
                return chance.Range(0, 3) == 0 ? [Damage(earlier, chance), datagram] : [datagram];
            }
        }

        // Each way has its own repeats: both use one key, so no host can tell its own datagram from the other side's.
        using var postman = new Postman(pair.ServerAddress, datagram => Spoil(datagram, seen), datagram => Spoil(datagram, answers));
        var client = pair.Client.Connect(postman.Address, null, pair.AtClient);
        Pair.Wait(() => client.Connected, "the connection");

        long before = 0;
        for (var i = 0; i < Rounds; i++)
        {
            // Measured after 100 of the 300 rounds, when pools and lists have had time to fill, so
            // that later growth points to a leak.
            if (i == Rounds / 3) before = GC.GetTotalMemory(forceFullCollection: true);
            client.Send(
                new Message([.. BitConverter.GetBytes(i), .. new byte[i % 50 == 0 ? 4000 : 20]]) { Reliable = true, Ordered = true });
            SendRubbish(pair, seen, chance);
            if (i % 10 == 0) Thread.Sleep(1);
        }

        // Without checksums and encryption a flipped bit can pass for real content, so the order
        // of messages and the life of this connection are not asked for then.
        if (isProtected)
        {
            Pair.Wait(() => pair.AtServer.Received.Count(IsOurs) >= Rounds, "the conversation to go on", 30);
            // The numbers must be 0 to 299 in order: a repeat let through, a gap or a swap fails.
            Assert.Equal(Enumerable.Range(0, Rounds), pair.AtServer.Received.Where(IsOurs).Select(bytes => BitConverter.ToInt32(bytes)));
            Assert.True(client.Connected);
        }

        // Otherwise the test could pass because nothing bad came in. The strangers alone send 1500
        // datagrams.
        Assert.True(pair.AtServer.Errors.Count > 100, "The rubbish never arrived");
        using var next = new Host(new HostConfig { BindAddress = IPAddress.Loopback, CRC32 = isProtected, Encryption = isProtected });
        var late = next.Connect(pair.ServerAddress);
        Pair.Wait(() => late.Connected, "the next client");

        // What the two recorders have kept would count as growth, so it is dropped before
        // measuring. The limit is 8388608 bytes.
        pair.AtServer.Forget();
        pair.AtClient.Forget();
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 8 << 20);
        Assert.Empty(escaped);
        // The event belongs to the whole process, so a handler left on it would go on collecting
        // during later tests.
        AppDomain.CurrentDomain.UnhandledException -= Note;
    }

    /// <summary>On Windows both were errors, with a pause for each on the thread that receives for everybody.</summary>
    [Fact]
    public void Long_datagrams_and_those_to_a_program_that_has_gone_hold_nobody_up()
    {
        using var pair = new Pair();
        var client = pair.Connect();
        using var stranger = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        using var gone = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        // Dispose frees the port, after which nobody listens there, so the address has to be read
        // before.
        var formerAddress = (IPEndPoint)gone.Client.LocalEndPoint!;
        gone.Dispose();

        for (var i = 0; i < 500; i++)
        {
            stranger.Send(new byte[4000], pair.ServerAddress);
            if (i % 10 == 0) pair.Server.SendUnconnected(formerAddress);
            client.Send(new Message(BitConverter.GetBytes(i)) { Reliable = true, Ordered = true });
        }

        Pair.Wait(() => pair.AtServer.Received.Count(bytes => bytes.Length == 4) == 500, "the conversation to go on");
        Assert.DoesNotContain(pair.AtServer.Errors, error => error is SocketException);
    }

    private static bool IsOurs(byte[] bytes) => bytes.Length is 24 or 4004;

    /// <summary>From addresses that nobody knows.</summary>
    private static void SendRubbish(Pair pair, List<byte[]> seen, Chance chance)
    {
        using var stranger = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        for (var i = 0; i < 5; i++)
        {
            byte[] datagram;
            lock (seen) datagram = Damage(seen, chance);
            stranger.Send(datagram, pair.ServerAddress);
        }
    }

    /// <summary>
    /// The caller holds the lock on seen, which must not be empty. The work is done on a clone,
    /// since the same array may be chosen again or still be on its way. Four equal chances lead to
    /// a plain repeat, a cut, noise or one flipped bit.
    /// </summary>
    private static byte[] Damage(List<byte[]> seen, Chance chance)
    {
        var datagram = (byte[])seen[chance.Range(0, seen.Count)].Clone();
        switch (chance.Range(0, 4))
        {
            case 0: return datagram;
            case 1: return datagram[..chance.Range(0, datagram.Length)];
            case 2:
                var noise = new byte[chance.Range(0, 1500)];
                new Random(chance.Range(0, int.MaxValue)).NextBytes(noise);
                // Sets the top three bits to 101 and keeps the lower five: 0xFF becomes 0xBF and
                // 0x03 becomes 0xA3.
                if (noise.Length > 0) noise[0] = (byte)(0xA0 | noise[0] & 0x1F);
                return noise;
            default:
                if (datagram.Length > 0) datagram[chance.Range(0, datagram.Length)] ^= (byte)(1 << chance.Range(0, 8));
                return datagram;
        }
    }
}
