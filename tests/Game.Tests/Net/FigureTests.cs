/*
 * Checks what NetworkAnimator and NetworkAnimation put on the wire and how their copies react to
 * it. With authority the object is changed locally and the bytes that ana receives are compared;
 * without it ana sends bytes and the animator or clip is watched. Add and AddDoor build the
 * objects under identity 7, to which the messages are addressed, and Bytes sends raw content, also
 * content that is not valid.
 */
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Quorrin.Engine.Animation;

namespace Quorrin.Game.Tests.Net;

public class FigureTests
{
    // Layer 0, then Speed as 1 and Wave as 2.
    private static readonly AnimationPlan s_plan = MakePlan();

    [Fact]
    public void What_a_figure_does_is_told_once()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var figure = Add(world, isOurs: true);
        // Waits for the message about Wave, number 2, that comes with the start, so that those
        // read below stem from the changes.
        ana.Receive(7, "02");

        // A change of 0.0005 is too small to be told, so the next message is already Wave: number
        // 02 with value 01.
        figure.Animator!.Set("Speed", 0.0005f);
        figure.Animator.Set("Wave", true);
        Assert.Equal("0201", ana.Receive(7).Hex);
        // Setting Wave also moves layer 0 to another state, which is told as 00 and the hash of
        // that state's name. A trigger has no number and goes as FF and its hash.
        var state = ana.Receive(7).Hex;
        Assert.StartsWith("00" + Hex(NameHash.Of("Waving")), state);
        figure.SetTrigger("Jump");
        Assert.Equal("FF" + Hex(NameHash.Of("Jump")), ana.Receive(7).Hex);
    }

    [Fact]
    public void Copies_do_the_same()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var figure = Add(world, isOurs: false);

        ana.Send(7, new Bytes([9]));                                             // no such thing
        // The unknown number before it and this NaN must be passed over without harm to the valid
        // messages that follow. Wave itself is never sent, so the change to Waving comes from the
        // state message alone.
        ana.Send(7, new Bytes([1, .. BitConverter.GetBytes(float.NaN)]));
        ana.Send(7, new Bytes([0, .. BitConverter.GetBytes(NameHash.Of("Waving"))]));
        ana.Send(7, new Bytes([1, .. BitConverter.GetBytes(2.5f)]));
        world.PlayUntil(() => figure.Animator!.Get("Speed") == 2.5f, "the speed");
        world.PlayUntil(() => figure.Animator!.GetNextState(0).Hash == NameHash.Of("Waving"), "a wave");
    }

    [Fact]
    public void A_value_that_was_overtaken_on_its_way_is_not_shown()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var figure = Add(world, isOurs: false);
        // A message's age can be judged only when the two clocks have been compared, so the world
        // runs until a ping is measured.
        world.PlayUntil(() => ana.InWorld.Statistics.MessageSendPing > 1, "compared clocks");

        ana.Resend(new(new(0, 8, 101, 7), new Bytes([1, .. BitConverter.GetBytes(1f)])));
        // Arrives after the value 1, but has the lower sequence number, 100 after 101, and is
        // dated a second back, so its 4 must not replace the 1.
        ana.Resend(new(new(0, 8, 100, 7), new Bytes([1, .. BitConverter.GetBytes(4f)], secondsAgo: 1)));
        ana.Send(7, new Bytes([2, 1]));
        world.PlayUntil(() => figure.Animator!.IsSet("Wave"), "a wave");
        // Wave was sent last and has arrived; a little more time lets a wrongly accepted 4 show
        // itself.
        world.Play(seconds: 0.2f);
        Assert.Equal(1, figure.Animator!.Get("Speed"));
    }

    [Fact]
    public void A_door_tells_how_its_clips_play_but_not_that_time_passes()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var (door, opening) = AddDoor(world, isOurs: true);
        ana.Receive(7, "0F00");

        opening.Enabled = true;
        opening.Speed = 2;
        // The first byte is the clip's index times 8 plus the number of the property: 08 is clip
        // 1, property 0, Enabled, and 0C is property 4, Speed. The bytes 00000040 are the float 2
        // with its lowest byte first.
        Assert.Equal(["080001", "0C0000000040"], new[] { ana.Receive(7).Hex, ana.Receive(7).Hex });
        // The clip lasts one second, so the leaf has reached its end at 3 m. The next message is
        // the one about the name, which shows that the passing of time was not told.
        world.Play(seconds: 2);
        Assert.Equal(3, door.Position.X);
        opening.Name = "Shut";
        // The name follows as its length in four bytes, 4, and the letters of Shut.
        Assert.Equal("0E000400000053687574", ana.Receive(7).Hex);
        opening.Time = 0;
        Assert.StartsWith("0B00", ana.Receive(7).Hex);
    }

    [Fact]
    public void The_copy_of_a_door_plays_the_same()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var (door, opening) = AddDoor(world, isOurs: false);

        // 16 is 2 * 8, a third clip, and the door has two.
        ana.Send(7, new Bytes([16, 0, 1]));                                      // no such clip
        ana.Send(7, new Bytes([9, 0, .. BitConverter.GetBytes(float.NaN)]));
        // Speed 0 holds the clip where the time message puts it, so the position can still be
        // compared after 0.2 seconds. PingPong turns 1.5 seconds of a one-second clip into 0.5,
        // which is half of 3 m.
        ana.Send(7, new Bytes([12, 0, .. BitConverter.GetBytes(0f)]));
        ana.Send(7, new Bytes([10, 0, (byte)ClipWrap.PingPong]));
        ana.Send(7, new Bytes([11, 0, .. BitConverter.GetBytes(1.5f)]));
        // Enabled is sent last, so that by the time the wait ends the other values have been sent
        // as well.
        ana.Send(7, new Bytes([8, 0, 1]));
        world.PlayUntil(() => opening.Enabled, "an open door");
        world.Play(seconds: 0.2f);
        Assert.Equal(1.5f, door.Position.X, 0.001f);
    }

    /// <summary>Its second clip slides the leaf 3 m in a second.</summary>
    private static (SceneObject Leaf, ClipState Opening) AddDoor(NetworkWorld world, bool isOurs)
    {
        var door = new SceneObject("Door");
        var leaf = new SceneObject("Leaf", door);
        var clips = door.Add<ClipPlayer>();
        clips.Add(new Clip { Name = "Rattle" });
        // Two keys, at 0 and 1 second, lead from the origin to 3 m along X, so the position tells
        // the time of the clip.
        var slide = new BoneTrack { Bone = "Leaf", PositionTimes = new([0, 1]), Positions = [default, new(3, 0, 0)] };
        var opening = clips.Add(new Clip { Name = "Open", Seconds = 1, Tracks = [slide] });
        door.Add<NetworkAnimation>(sync =>
        {
            sync.NetworkIDSerialized = 7;
            sync.Authority = isOurs;
            // Without a minimum interval a change can be told at once, and two changes in a row
            // are not held back.
            sync.SendIntervalMin = 0;
        });
        world.Frame();
        return (leaf, opening);
    }

    private static NetworkAnimator Add(NetworkWorld world, bool isOurs)
    {
        var figure = new SceneObject("Figure");
        figure.Add<Animator>().Plan = s_plan;
        var added = figure.Add<NetworkAnimator>(animator =>
        {
            animator.NetworkIDSerialized = 7;
            animator.Authority = isOurs;
        });
        world.Frame();
        return added;
    }

    private static AnimationPlan MakePlan()
    {
        // The trigger stands between the two values but takes no number, which is why Wave is 2
        // and not 3.
        var plan = new AnimationPlan().Number("Speed").Trigger("Jump").Flag("Wave");
        var body = plan.AddLayer("Body");
        body.Add("Standing").ChangeTo(body.Add("Waving")).When("Wave");
        return plan;
    }

    /// <summary>
    /// BitConverter uses the byte order of the machine, so on common little-endian ones the lowest
    /// byte comes first, as in the messages.
    /// </summary>
    private static string Hex(int number) => Convert.ToHexString(BitConverter.GetBytes(number));

    /// <summary>
    /// A message whose content is given byte by byte. It is timed, and secondsAgo dates it back, so
    /// that a late arrival can be played.
    /// </summary>
    private sealed class Bytes(byte[] bytes, double secondsAgo = 0) : ComponentMessage
    {
        public override HostTimestamp Timestamp => Host.Now - HostTimespan.FromSeconds(secondsAgo);
        public override bool Timed => true;

        public override void Write(Writer writer) => writer.WriteBytes(bytes);
    }
}
