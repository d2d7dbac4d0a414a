/*
 * Checks how positions, rotations and speeds are told over the network and shown on the other
 * side. The first two tests need no network: Tell fills a StateHistory by hand and TryRead is
 * asked for a moment in it. The others put a NetworkTransform into a NetworkWorld and let Ana send
 * State messages or read what the owner tells. A message starts with a byte of SyncHeader bits,
 * followed by the floats of the parts that are set, in a fixed order.
 */
using System.Numerics;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Net;

public class MovementTests
{
    /// <summary>At 0 s somebody stood at 0, at 0.1 s at 1, at 0.2 s at 5, and at 1.2 s at 6.</summary>
    [Theory]
    [InlineData(-0.2, 0)]       // before everything that is known
    [InlineData(0.05, 0.5)]     // gliding
    [InlineData(0.15, 1)]       // a jump
    [InlineData(0.2, 5)]
    [InlineData(0.9, 5)]        // a long silence
    [InlineData(1.3, 6)]
    public void A_walk_is_shown_between_what_was_told(double time, float x)
    {
        var place = new SyncQuantity(SyncHeader.Position, SyncAxes.XYZ, sendThreshold: 0, snap: 2);
        // Told out of order on purpose, as the history has to sort by time. At 0.05 s the walk is
        // halfway from 0 to 1. From 1 to 5 is more than the snap of 2, so it stays at 1 until 0.2
        // s. From 0.2 s to 1.2 s is more than the longest gap of 0.8 s, so it waits at 5.
        var history = Tell(place, (0.1, 1), (1.2, 6), (0, 0), (0.2, 5));

        Assert.True(history.TryRead(place, At(time), longestGap: 0.8f, longestGuess: 0.4f, out var shown));
        Assert.Equal(x, shown.X, 0.001f);
    }

    /// <summary>
    /// The walk makes 1 in 0.1 s, so at 0.2 s it has reached 2. At 0.9 s the guess ends after 0.4
    /// s, at 1 + 4 = 5. In the last row the states are 0.001 s apart, and going on at that pace
    /// would give 31 instead of 2.
    /// </summary>
    [Theory]
    [InlineData(0, 0.2, 2)]
    [InlineData(0, 0.9, 5)]
    [InlineData(0.099, 0.13, 2)]    // the two seem to have been told at once
    public void Without_news_a_walk_goes_on_for_a_moment_and_stops(double start, double time, float x)
    {
        var place = new SyncQuantity(SyncHeader.Position, SyncAxes.XYZ, sendThreshold: 0, snap: 2);
        var history = Tell(place, (start, 0), (0.1, 1));

        Assert.True(history.TryRead(place, At(time), longestGap: 0.8f, longestGuess: 0.4f, out var shown));
        Assert.Equal(x, shown.X, 0.001f);
    }

    [Fact]
    public void The_owner_tells_what_others_cannot_guess()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var hat = world.Add<NetworkTransform>(7, transform => transform.Authority = true);
        // Without scale, position (02) and rotation (01) remain, hence the 03 of the first
        // message.
        hat.SyncScale = NetworkSyncModeVector3.None;
        ana.Receive(7, "03");

        hat.Position = new(1, 2, 3);
        // After the header byte come 1, 2 and 3 as floats, lowest byte first. The rotation is
        // missing because it has not changed.
        Assert.Equal("020000803F0000004000004040", ana.Receive(7, "02").Hex);
        hat.Rotation = Angles.FromEuler(0, 90, 0);
        using var reader = new Reader(ana.Receive(7, "01").Body);
        // Skips the header byte. The rotation travels as three angles in degrees.
        reader.Skip(1);
        Assert.True(Vector3.Distance(new(0, 90, 0), reader.ReadVector3()) < 0.01f);
    }

    [Fact]
    public void Others_see_it_where_the_owner_has_it()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var hat = world.Add<NetworkTransform>(7);
        Assert.Equal("", ana.Receive(7).Hex);      // it asks

        // A place that is not a number comes first and must not keep the hat from getting to the
        // next one.
        ana.Send(7, new State(new Vector3(float.NaN, 0, 0)));
        ana.Send(7, new State(new Vector3(4, 5, 6)));
        world.PlayUntil(() => hat.Position == new Vector3(4, 5, 6), "a hat in its place");

        // Whoever owns it listens to nobody, and answers those who ask.
        hat.SetAuthority(true);
        ana.Receive(7, "FF");
        ana.Send(7, new State(new Vector3(9, 9, 9)));
        // The request is sent after the 9, 9, 9, so its answer shows that those had their chance
        // to move the hat.
        ana.Send(7, new NetworkMessageRequest());
        ana.Receive(7, "FF");
        Assert.Equal(new Vector3(4, 5, 6), hat.Position);
    }

    [Fact]
    public void A_flat_body_follows_in_its_plane()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var coin = world.Add<NetworkTransform>(7, sync =>
        {
            sync.SyncMethod = NetworkSyncModeMethod.PhysicsStep;
            sync.Object.Add<Body2D>().IsKinematic = true;
        });
        var body = coin.Get<Body2D>()!;

        // The numbers in the next line follow in this order: rotation, position, velocity, angular
        // velocity. A flat body has a single angular velocity, which travels in the first of its
        // three floats. The 6 is a depth that the coin has no use for, so Z stays 0.
        const SyncHeader told = SyncHeader.Rotation | SyncHeader.Position | SyncHeader.Velocity | SyncHeader.AngularVelocity;
        ana.Send(7, new State(told, 0, 0, 90, 4, 5, 6, 1, 2, 0, 30, 0, 0));
        world.PlayUntil(() => coin.Position == new Vector3(4, 5, 0), "a coin in its place");
        Assert.Equal(90, coin.Transform.Euler.Z, 0.01f);
        Assert.Equal((new Vector2(1, 2), 30f), (body.Velocity, MathF.Round(body.AngularVelocity, 3)));

        body.AngularVelocity = 45;
        coin.SetAuthority(true);
        using var reader = new Reader(ana.Receive(7, "FF").Body);
        // Passes over the header byte and the nine floats before the velocity, 37 bytes together.
        reader.Skip(1 + 9 * sizeof(float));
        Assert.Equal(new Vector3(1, 2, 0), reader.ReadVector3());
        Assert.Equal(45, reader.ReadSingle(), 0.01f);
    }

    [Fact]
    public void A_widget_follows_its_owner_too()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var sign = new SceneObject("Sign").Add<Widget>();
        sign.Object.Add<NetworkTransform>(sync =>
        {
            sync.NetworkIDSerialized = 7;
            // With Y alone synchronised, the pivot takes one float in the message, the 0.9, and X
            // has to keep its old value.
            sync.SyncRectPivot = NetworkSyncModeVector2.Y;
        });
        var pivot = sign.Pivot;
        world.Frame();

        ana.Send(
            7, new State(SyncHeader.RectAnchors | SyncHeader.RectSizeDelta | SyncHeader.RectPivot, 0.1f, 0.2f, 0.3f, 0.4f, 80, 20, 0.9f));
        world.PlayUntil(() => sign.ExtraSize == new Vector2(80, 20), "a larger sign");
        Assert.Equal([new(0.1f, 0.2f), new(0.3f, 0.4f), pivot with { Y = 0.9f }], new[] { sign.MinAnchor, sign.MaxAnchor, sign.Pivot });
    }

    [Fact]
    public void A_server_can_put_things_back_where_a_player_saw_them()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var ball = world.Add<NetworkTransform>(7, sync =>
        {
            sync.Object.Add<SphereCollider>();
            sync.Object.Add<Body>().UsesGravity = false;
            // With the rest switched off, a message is 02 and a position, which Roll relies on
            // when it compares bytes. Without gravity the ball stays where Roll puts it.
            sync.SyncRotation = NetworkSyncModeVector3.None;
            sync.SyncScale = NetworkSyncModeVector3.None;
            sync.SyncVelocity = NetworkSyncModeVector3.None;
            sync.SyncAngularVelocity = NetworkSyncModeVector3.None;
            sync.Authority = true;
            sync.ReceiveDelay = 60;
            sync.ReceiveDuration = 120;
        });
        // Returns a moment at which the ball surely stood at x. Messages with this x are awaited
        // both before and after the clock is read, so the states around that moment agree and
        // nothing is blended in from another place.
        HostTimestamp Roll(float x)
        {
            ball.Position = new(x, 0, 0);
            for (var told = 0; told < 2; told++) ana.Receive(7, "02" + Convert.ToHexString(BitConverter.GetBytes(x)));
            var then = Host.Now;
            ana.TakeReceived(7);
            ana.Receive(7, "02");
            return then;
        }

        var then = Roll(10);
        Roll(20);

        NetworkManager.RollbackBegin(then);
        Assert.Equal(10, ball.Position.X);
        // The receive delay of 60 takes Ana's view back to before the first state, so the oldest
        // place is shown, which is 0. Persisting means that the ball stays there while frames are
        // played, switched off and kinematic so that nothing moves it.
        NetworkManager.RollbackBegin(then, ana.InWorld, persist: true);   // Ana sees everything late
        world.Play(seconds: 0.1f);
        Assert.Equal((0, false, true), (ball.Position.X, ball.Enabled, ball.Get<Body>()!.IsKinematic));

        // Even a ball that is no longer registered has to get back its place, its switch and its
        // body when the rollback ends.
        NetworkManager.Unregister(ball);
        NetworkManager.RollbackEnd();
        Assert.Equal((20, true, false), (ball.Position.X, ball.Enabled, ball.Get<Body>()!.IsKinematic));
    }

    /// <summary>
    /// The 100 s keep times such as -0.2 behind the start of the clock.
    /// </summary>
    private static HostTimestamp At(double seconds) => HostTimestamp.Start + HostTimespan.FromSeconds(100 + seconds);

    private static StateHistory Tell(SyncQuantity place, params (double Time, float X)[] states)
    {
        var history = new StateHistory();
        foreach (var (time, x) in states)
        {
            var state = new SyncState { Time = At(time), Header = place.Bit };
            // Position is the header bit 02, the second one, so its value belongs in slot 1.
            state.Values[1] = new(x, 0, 0, 0);
            history.Add(state, HostTimespan.FromSeconds(9));
        }

        return history;
    }

    /// <summary>
    /// Writes the numbers just as they are given. The caller has to match their count and order to
    /// the header, and to the axes that the receiver synchronises.
    /// </summary>
    private sealed class State(SyncHeader header, params float[] numbers) : Corvane.Netcode.Messages.ComponentMessage
    {
        public State(Vector3 place) : this(SyncHeader.Position, place.X, place.Y, place.Z) { }

        public override bool Timed => true;

        public override void Write(Writer writer)
        {
            writer.Write((byte)header);
            foreach (var number in numbers) writer.Write(number);
        }
    }
}
