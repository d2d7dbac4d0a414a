/*
 * Checks how NetworkSpawner keeps copies of a template alike on several machines. The spawner has
 * identity 100, and a RemotePeer sends it spawn, despawn and request messages or reads what it
 * sends out, where 02 begins a spawn and 04 a despawn. The tests follow a copy from its creation
 * through ownership, late or broken messages and departing peers to the end of the scene. Many
 * send a valid message after one that must have no effect, and its result shows when to look.
 */
using System.Numerics;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;

namespace Quorrin.Game.Tests.Net;

public class SpawnTests
{
    /// <summary>
    /// The kite has three networked parts: the prefab itself, the authority beside it and a parrot
    /// on the tail below. A spawn message names the first in PrefabID and the other two in
    /// Components, in this order.
    /// </summary>
    private static readonly Template s_kite = new("Kite", kite =>
    {
        kite.Add<NetworkPrefab>();
        kite.Add<NetworkAuthority>().Authority = false;
        new SceneObject("Tail", kite).Add<Parrot>();
    });

    [Fact]
    public void A_copy_stands_everywhere_with_the_same_parts()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var spawner = AddSpawner(world);
        Assert.Equal("01", ana.Receive(100).Hex);

        var ours = spawner.Spawn(new Vector3(1, 2, 3), Quaternion.Identity);
        var message = Read(ana.Receive(100));
        Assert.Equal(new Vector3(1, 2, 3), message.Position);
        Assert.Equal(ours.NetworkID, message.PrefabID);
        // The authority on the root comes before the parrot on the child. Describe(500, ..., 501,
        // 502) relies on the same order, which is why the parrot of Ana's kite must get 502.
        Assert.Equal([ours.Get<NetworkAuthority>()!.NetworkID, ours.GetBelow<Parrot>()!.NetworkID], message.Components);

        ana.Send(100, Describe(500, at: new(4, 0, 0), 501, 502));
        world.PlayUntil(() => spawner.GetSpawnedPrefabs().Count == 2, "a second kite");
        var theirs = spawner.GetSpawnedPrefabs()[1];
        Assert.Equal(new Vector3(4, 0, 0), theirs.Position);
        Assert.Equal(502u, theirs.GetBelow<Parrot>()!.NetworkID.Value);

        // Ana's kite is hers to take down, and ours is ours.
        Assert.False(spawner.Despawn(theirs));
        // Ana may not take down our kite. Her second message is valid, so once her own kite is
        // gone the refused one has been dealt with too.
        ana.Send(100, new NetworkMessageDespawn(ours.NetworkID));
        ana.Send(100, new NetworkMessageDespawn(500));
        // The variable is not assigned again; a destroyed component compares equal to null.
        world.PlayUntil(() => theirs == null, "the end of a kite");
        // Empties the queue, so that the 04 below can only come from destroying our kite, which
        // must therefore have survived Ana's request.
        ana.TakeReceived(100);
        ours.Object.Destroy();
        Assert.StartsWith("04", ana.Receive(100).Hex);
    }

    [Fact]
    public void Whoever_asks_for_the_copies_without_end_is_answered_once_a_second()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        AddSpawner(world).Spawn(Vector3.Zero, Quaternion.Identity);
        ana.Receive(100, "02");

        for (var i = 0; i < 500; i++) ana.Send(100, new NetworkMessageSpawnRequest());
        ana.Receive(100, "02");
        // Gives late answers to the flood time to arrive, so that they are counted at the end.
        world.Play(3);
        ana.Send(100, new NetworkMessageSpawnRequest());
        ana.Receive(100, "02");

        // Two answers were taken above. If each of the 500 requests had been answered, hundreds
        // would be left here.
        Assert.InRange(ana.TakeReceived(100).Count, 0, 3);
    }

    /// <summary>
    /// Each row spoils one thing: a position that is not a number, a rotation of length zero, or
    /// the id 0.
    /// </summary>
    [Theory]
    [InlineData(float.NaN, 1f, 500)]
    [InlineData(0f, 0f, 500)]
    [InlineData(0f, 1f, 0)]
    public void A_copy_needs_a_place_and_a_name(float x, float w, uint id)
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var spawner = AddSpawner(world);

        ana.Send(100, new NetworkMessageSpawn { Position = new(x, 0, 0), Rotation = new(0, 0, 0, w), PrefabID = id });
        // A valid kite follows the spoiled one. When it stands alone, the first message has made
        // nothing.
        ana.Send(100, Describe(600, at: default, 601, 602));
        world.PlayUntil(() => spawner.GetSpawnedPrefabs().Count > 0, "a kite");
        Assert.Equal(600u, Assert.Single(spawner.GetSpawnedPrefabs()).NetworkID.Value);
    }

    [Fact]
    public void A_spawn_that_was_lost_and_comes_behind_its_despawn_makes_nothing()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var spawner = AddSpawner(world);
        // Hands a message to the NetworkManager as if it came from Ana, past the transport, so
        // that the test alone decides its number and the order of arrival. It is written and read
        // back because Receive works on bytes, and the number stands both in the header and in the
        // info.
        void Receive(IMessage message, ushort number)
        {
            using var writer = new Writer(world.Host.Allocator);
            new NetworkMessageComponent(new(0, 8, number, 100), message).Write(writer);
            using var reader = new Reader(writer.Buffer[..writer.Position]);
            NetworkManager.Receive(ana.InWorld, reader, new MessageReceived { Sequence = number });
        }

        Receive(new NetworkMessageDespawn(500), number: 8);
        // Number 7 is older than the despawn with number 8, so this spawn must be ignored although
        // it arrives later.
        Receive(Describe(500, at: default, 501, 502), number: 7);
        Receive(Describe(600, at: default, 601, 602), number: 9);
        world.PlayUntil(() => spawner.GetSpawnedPrefabs().Count > 0, "a kite");
        Assert.Equal(600u, Assert.Single(spawner.GetSpawnedPrefabs()).NetworkID.Value);

        // Number 10 is newer than the despawn, so the id 500 can be used again.
        Receive(Describe(500, at: default, 501, 502), number: 10);
        world.PlayUntil(() => spawner.GetSpawnedPrefabs().Count == 2, "the same kite again");
    }

    [Fact]
    public void Whoever_leaves_a_room_takes_their_copies_along()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        using var ben = new RemotePeer(world);
        var spawner = AddSpawner(world);
        ana.Send(100, Describe(500, at: default, 501, 502));
        world.PlayUntil(() => spawner.GetSpawnedPrefabs().Count > 0, "a kite");

        ana.Leave();
        // 04 is the despawn, and F4010000 is 500 with its lowest byte first.
        ben.Receive(100, hex: "04F4010000");
        Assert.Empty(spawner.GetSpawnedPrefabs());
    }

    [Fact]
    public void A_scene_that_ends_takes_its_own_copies_down_for_everybody()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var spawner = AddSpawner(world);
        ana.Send(100, Describe(500, at: default, 501, 502));
        world.PlayUntil(() => spawner.GetSpawnedPrefabs().Count > 0, "her kite");
        // The id is read now, because the copy is gone after DestroyNow.
        var ours = spawner.Spawn(Vector3.Zero, Quaternion.Identity).NetworkID.Value;
        ana.Receive(100, "02");

        spawner.Object.DestroyNow();
        Assert.Equal($"04{Convert.ToHexString(BitConverter.GetBytes(ours))}", ana.Receive(100, "04").Hex);
        // Ana's kite ends here with the scene too, but no despawn is sent for it, neither before
        // ours nor after.
        Assert.Empty(ana.TakeReceived(100));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void In_a_world_of_several_servers_a_copy_lives_while_one_of_them_has_it(bool isWithNeighbour)
    {
        using var world = new NetworkWorld();
        NetworkManager.PeersShareWorld = true;
        using var west = new RemotePeer(world);
        using var east = new RemotePeer(world);
        var spawner = AddSpawner(world);
        west.Send(100, Describe(500, at: default, 501, 502));
        world.PlayUntil(() => spawner.GetSpawnedPrefabs().Count > 0, "a kite");
        var kite = spawner.GetSpawnedPrefabs()[0];

        // The west lost its maker, and the east is asked whether they are there. It has all the time it needs.
        Assert.Equal("01", east.Receive(100).Hex);
        // With time standing still, the wait for an answer cannot run out before the east has
        // spoken.
        Time.Scale = 0;
        west.Send(100, new NetworkMessageDespawn(500));
        // The east's first question was already taken above, so this one was caused by the west's
        // despawn.
        Assert.Equal("01", east.Receive(100).Hex);
        if (isWithNeighbour) east.Send(100, Describe(500, at: default, 501, 502));
        // The kite passes to the east, so it no longer depends on the west. Only then may time run
        // again.
        if (isWithNeighbour) world.PlayUntil(() => kite.Spawnee == east.InWorld, "an answer");
        Time.Scale = 1;
        world.Play(seconds: 3);
        Assert.Equal(isWithNeighbour, kite != null);

        // What a maker takes down is gone at once.
        if (!isWithNeighbour) return;
        // With hops at 0 the same message only raised a question. With 1 it counts as the maker's
        // own word and ends the kite, even though the east has it.
        west.Send(100, new NetworkMessageDespawn(500), hops: 1);
        world.PlayUntil(() => kite == null, "the end of a kite");
    }

    [Fact]
    public void What_stands_in_the_scene_is_shown_by_the_side_that_decides()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var home = new SceneObject("Field");
        // The children are kite, tree and kite. The tree takes up index 1, so the last kite is
        // index 2 in the message below.
        s_kite.MakeUnder(home);
        new SceneObject("Tree", home);
        var last = s_kite.MakeUnder(home);
        var spawner = home.Add<NetworkSpawner>(s =>
        {
            s.Prefab = s_kite;
            s.Locked = true;
            s.Authority = false;
            s.NetworkIDSerialized = 100;
        });
        world.Frame();
        // We do not decide here, so the kite stays hidden until the deciding side shows it.
        Assert.False(last.IsActive);

        ana.Send(100, new NetworkMessageSpawn { Index = 2, Rotation = Quaternion.Identity, PrefabID = 500, Components = [501, 502] });
        world.PlayUntil(() => last.IsActive, "the last kite");
        Assert.Equal(500u, last.Get<NetworkPrefab>()!.NetworkID.Value);
        Assert.False(spawner.Despawn(last.Get<NetworkPrefab>()));

        // Whoever decides next answers for all that stands there, whoever made it.
        spawner.SetAuthority(true);
        // Ben joins only after authority has changed, so what he hears about the kite comes from
        // our side, although it was Ana who had it shown.
        using var ben = new RemotePeer(world);
        ben.Receive(100, hex: "0302000000");
        Assert.True(spawner.Despawn(last.Get<NetworkPrefab>()));
    }

    [Fact]
    public void Parts_of_the_scene_are_named_by_their_place_in_it()
    {
        using var world = new NetworkWorld();
        var level = new SceneObject("Level");
        new SceneObject("Floor", level);
        new SceneObject("Wall", level);
        SceneObject.Compose(() =>
        {
            var door = new SceneObject("Door", level);
            door.Add<NetworkPrefab>();
            door.Add<Parrot>();
            door.Add<Parrot>();
        });
        world.Frame();

        var ids = level.FindChild("Door")!.GetAll<NetworkComponent>().Select(component => component.NetworkID.Value);
        // No id is set by hand; the numbers come from the scene alone. The two parrots on one door
        // still get different ones. Fixed values reveal any change in how ids are derived.
        Assert.Equal([4218002891, 2393733245, 2635063306], ids);
    }

    private static NetworkSpawner AddSpawner(NetworkWorld world) => world.Add<NetworkSpawner>(100, spawner => spawner.Prefab = s_kite);

    private static NetworkMessageSpawn Describe(uint id, Vector3 at, params NetworkIdentity[] components) =>
        new() { Position = at, Rotation = Quaternion.Identity, PrefabID = id, Components = components };

    private static NetworkMessageSpawn Read(RemotePeer.ReceivedMessage message)
    {
        using var reader = new Reader(message.Body);
        return NetworkMessageSpawn.Read(reader);
    }
}
