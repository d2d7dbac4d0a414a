/*
 * Checks how synced values travel between a component in the world and a remote peer. The tests
 * subscribe a value to a component with identity 7, record its callbacks in a list, and read or
 * write raw messages for that identity through RemotePeer. Whether an incoming value counts
 * depends on authority, channel, an intact body and trust in the sender. Where a message must
 * change nothing, the test first waits for another sign that it was handled and only then compares
 * the list.
 */
using System.Numerics;
using Corvane.Addon;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Quorrin.Engine.Storage;

namespace Quorrin.Game.Tests.Net;

public class SharedValueTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_value_follows_the_side_with_authority(bool isOurs)
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var hinge = AddHinge(world, isOurs);
        var heard = new List<int>();
        var angle = new SyncVarInt { Channel = 3 };
        angle.SubscribeSync(hinge, 10, heard.Add);
        angle.Value = 20;
        angle.Value = 20;
        // Subscribing has already reported and sent the start value, 10 or 0A000000. Setting 20
        // twice is reported once. Our changes go out in both cases, with authority and without.
        ana.Receive(7, "0A000000");
        Assert.Equal(3, ana.Receive(7, "14000000").Channel);

        ana.Send(7, new Number(30, channel: 0));
        ana.Send(7, new Number(40, channel: 3));
        // With our own authority no value changes, so the hinge's count is the only sign that both
        // numbers have come. Otherwise 40 is taken and 30 is not, because it came on channel 0
        // while the angle uses channel 3.
        if (isOurs) world.PlayUntil(() => hinge.Messages == 2, "both numbers");
        else world.PlayUntil(() => angle.Value == 40, "the other side's angle");
        Assert.Equal(isOurs ? [10, 20] : [10, 20, 40], heard);
    }

    [Fact]
    public void A_record_is_shared_as_a_graph_and_a_broken_one_changes_nothing()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var quest = new SyncVarProperty<Quest?>();
        var heard = new List<Quest?>();
        quest.SubscribeSync(AddHinge(world), null, heard.Add);
        ana.Receive(7, "0A");

        var egg = new Quest("Find the egg", new Vector3(1, 2, 3), Reward: 5);
        quest.Value = egg;
        var told = ana.Receive(7, "00").Body;
        Assert.Equal(egg, Quest.Graph.Read<Quest>(told));

        // Two graphs are cut short by 20 and 30 bytes, and a whole one follows them. Had a broken
        // one been taken, the list would hold an entry between egg and milk.
        ana.Send(7, new Bytes(told[..^20]));
        ana.Send(7, new Bytes(told[..^30]));
        var milk = new Quest("Fetch milk", default, Reward: 1);
        ana.Send(7, new Bytes(Quest.Graph.ToBytes(milk)));
        world.PlayUntil(() => quest.Value != egg, "another quest");
        Assert.Equal([null, egg, milk], heard);
    }

    [Fact]
    public void A_list_from_others_replaces_ours_and_is_not_sent_on()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var basket = new SyncVarCollection<string>();
        var heard = new List<string>();
        basket.SubscribeSync(AddHinge(world), count => heard.Add($"{count}"), item => heard.Add($"+{item}"), item => heard.Add($"-{item}"));
        var graph = ObjectGraph.ForMessages<List<string>>("Quorrin", maxBytes: 1000);
        List<string> HearList() => graph.ReadValue<List<string>>(new MemoryStream(ana.Receive(7).Body));

        basket.Add("egg");
        Assert.Equal(["egg"], HearList());
        basket.Add("milk");
        Assert.Equal(["egg", "milk"], HearList());

        ana.Send(7, new Bytes(graph.ToBytes(new List<string> { "milk", "flour" })));
        world.PlayUntil(() => basket.Value.Contains("flour"), "flour in the basket");
        // Going from egg and milk to milk and flour, only the differences are reported. The count
        // stays at 2 and is not reported again.
        Assert.Equal(["+egg", "1", "+milk", "2", "-egg", "+flour"], heard);

        basket.Remove("milk");
        // HearList takes the oldest waiting message. Had the peer's list been sent on, this would
        // read milk and flour instead.
        Assert.Equal(["flour"], HearList());
    }

    [Fact]
    public void A_peer_that_the_component_does_not_trust_changes_no_value()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var asked = 0;
        var isTrusted = false;
        // The question may come on another thread than the test's, so both captured locals are
        // reached through Interlocked and Volatile.
        var gate = world.Add<Gate>(7, added => added.IsTrusted = _ =>
        {
            Interlocked.Increment(ref asked);
            return Volatile.Read(ref isTrusted);
        });
        var heard = new List<int>();
        var width = new SyncVarInt();
        width.SubscribeSync(gate, 1, heard.Add);

        ana.Send(7, new Number(2, channel: 0));
        // Without this wait, trust could be switched on before the 2 is judged, and the 2 would
        // then be taken.
        world.PlayUntil(() => Volatile.Read(ref asked) > 0, "a question about Ana");
        Volatile.Write(ref isTrusted, true);
        ana.Send(7, new Number(3, channel: 0));
        world.PlayUntil(() => width.Value == 3, "a wider gate");
        Assert.Equal([1, 3], heard);
    }

    private sealed class Gate : NetworkBehaviour;

    /// <summary>
    /// The authority sits on the same object as the hinge and decides which side's values count. By
    /// default it is not ours, so what the peer sends is taken.
    /// </summary>
    private static Hinge AddHinge(NetworkWorld world, bool isOurs = false)
    {
        var door = new SceneObject("Door");
        door.Add<NetworkAuthority>(authority => authority.Authority = isOurs);
        var hinge = door.Add<Hinge>(added => added.NetworkIDSerialized = 7);
        world.Frame();
        return hinge;
    }

    private sealed record Quest(string Name, Vector3 Place, int Reward)
    {
        public static readonly ObjectGraph Graph = ObjectGraph.ForMessages<Quest>("Quorrin", maxBytes: 1000);
    }

    private sealed class Bytes(byte[] bytes) : ComponentMessage
    {
        public override void Write(Writer writer) => writer.WriteBytes(bytes);
    }

    /// <summary>
    /// Counts messages as they reach the hinge, also those that change no value, which gives a test
    /// something to wait for.
    /// </summary>
    private sealed class Hinge : NetworkComponentPro
    {
        public volatile int Messages;

        public Hinge() => OnNetworkMessageEvent += (_, _, _) => Messages++;
    }

    private sealed class Number(int value, byte channel) : ComponentMessage
    {
        public override byte Channel => channel;

        public override void Write(Writer writer) => writer.Write(value);
    }
}
