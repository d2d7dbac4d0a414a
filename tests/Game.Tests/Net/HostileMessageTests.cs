/*
 * Feeds a running host with bytes that are too short, too long, passed on, out of date or sent to
 * the wrong place, and checks what it makes of them and how much it logs. NetworkWorld holds the
 * host and its components, and a RemotePeer plays the other side. Messages are handled while
 * frames are played, so a test that expects nothing to happen first waits for a later word to
 * arrive, mostly through WaitUntilReceived. Without that wait it would pass before the bytes had
 * been looked at.
 */
using Corvane.Addon;
using Corvane.Netcode.Crypto;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine;

namespace Quorrin.Game.Tests.Net;

public class HostileMessageTests
{
    private const uint Mark = 99;

    /// <summary>
    /// 02 is a grant of ownership and complete in that one byte. A spare byte behind it spoils it,
    /// and so does a single hop, since the message then came by way of somebody else.
    /// </summary>
    [Theory]
    [InlineData("02", 0, true)]
    [InlineData("0200", 0, false)]
    [InlineData("02", 1, false)]
    public void A_grant_counts_only_first_hand_and_at_its_exact_length(string hex, byte hops, bool counts)
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var avatar = world.Add<NetworkAuthority>(7, authority => authority.Authority = false);

        ana.Send(7, new Hex(hex), hops);
        WaitUntilReceived(world, ana);

        Assert.Equal(counts, avatar.IsOwner);
    }

    [Fact]
    public void Malformed_messages_cause_one_warning_for_each_source()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var avatar = world.Add<NetworkAuthority>(7);

        // 04 opens a claim, but nothing follows it here, so reading it runs out of bytes each
        // time.
        for (var i = 0; i < 50; i++) ana.Send(7, new Hex("04"));
        WaitUntilReceived(world, ana);

        Assert.Single(world.WarningsOf(avatar));
    }

    [Fact]
    public void A_mistake_in_a_message_handler_does_not_pass_for_a_damaged_message()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        world.Add<Beginner>(7);

        // Message handlers run off the main thread, where making a SceneObject is an error. The
        // message itself is sound, so the log has to name the thread.
        ana.Send(7, new Word("make something"));
        world.AwaitError("main thread");
    }

    [Fact]
    public void Requests_that_cannot_be_answered_do_not_fill_the_log()
    {
        using var world = new NetworkWorld();
        using var key = new CryptoRSA();
        using var stranger = new Host(RegionConnection.CreateHostConfig());

        // The key was made just now and the host was never given it, so none of the thirty
        // requests can succeed. The test waits for the last of them, or a second warning could
        // still follow.
        var config = new PeerConfig { RemotePublicKey = key.ExportPublicKey(), ConnectAttempts = 30, ConnectDelay = 10 };
        var peer = stranger.Connect(world.Host.GetLoopbackAddress(), config);
        world.PlayUntil(() => !peer.Connecting && world.WarningsOf(world.Host).Length > 0, "the end of thirty requests and a warning");

        Assert.Single(world.WarningsOf(world.Host));
    }

    [Fact]
    public void A_value_that_comes_again_behind_a_newer_one_is_ignored()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var door = new SceneObject("Door");
        door.Add<NetworkAuthority>(authority => authority.Authority = false);
        var hinge = door.Add<Hinge>(added => added.NetworkIDSerialized = 7);
        world.Frame();
        var isOpen = new SyncVarBool();
        isOpen.SubscribeSync(hinge, false);

        ana.Resend(new(new(0, 8, 2, 7), new Hex("01")));
        // The third number of the header is a 16-bit counter that wraps round: 65535, 0, 1, 2.
        // This message is therefore three steps older than the one before it, although its number
        // is larger, and its 00 must not undo the 01.
        ana.Resend(new(new(0, 8, ushort.MaxValue, 7), new Hex("00")));
        WaitUntilReceived(world, ana);

        Assert.True(isOpen.Value);
    }

    [Fact]
    public void The_token_goes_to_nobody_but_region_servers()
    {
        using var world = new NetworkWorld();
        world.Add<NetcodePlayerAuthenticator>(NetworkIds.PlayerAuthenticator);
        using var room = new RemotePeer(world);
        world.Frame();

        // A token for the room would have left before this word, so once the word is there the
        // token can be ruled out.
        world.Add<Parrot>(8).SendNetworkMessage(new Word("last"));
        world.PlayUntil(() => room.HasReceived(8), "the last word");

        Assert.False(room.HasReceived(NetworkIds.PlayerAuthenticator));
    }

    [Fact]
    public void Destroying_the_network_object_says_goodbye_whichever_component_came_first()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        world.Host.Object.Add<NetworkHostHelper>();

        world.Host.Object.Destroy();

        world.PlayUntil(() => ana.HasLeft, "the end");
        Assert.Equal(Corvane.Netcode.Transport.DisconnectReason.Terminated, ana.Reason);
    }

    private static void WaitUntilReceived(NetworkWorld world, RemotePeer side)
    {
        // Mark must stay free of other components. An identity that is taken gets replaced by
        // another, and the word would then miss the parrot.
        var parrot = world.Add<Parrot>(Mark);
        side.Send(Mark, new Word("done"));
        world.PlayUntil(() => parrot.Words.Count > 0, "the last word");
    }

    private sealed class Hinge : NetworkComponentPro;

    private sealed class Beginner : NetworkComponent
    {
        public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info) => _ = new SceneObject(reader.ReadString()!);
    }

    private sealed class Hex(string digits) : ComponentMessage
    {
        /// <summary>
        /// No length goes in front, unlike in Word, so the digits are the whole body.
        /// </summary>
        public override void Write(Writer writer) => writer.WriteBytes(Convert.FromHexString(digits));
    }
}
