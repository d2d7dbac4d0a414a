using Corvane.Addon;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;

namespace Quorrin.Game.Tests.Net;

public class SharedValueTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_value_follows_the_side_with_authority(bool isOurs)
    {
        using var world = new NetworkWorld();
        using var ana = new FarSide(world);
        var door = new SceneObject("Door");
        door.Add<NetworkAuthority>(authority => authority.Authority = isOurs);
        var hinge = door.Add<Hinge>(h => h.NetworkIDSerialized = 7);
        world.Frame();

        var heard = new List<int>();
        var angle = new SyncVarInt { Channel = 3 };
        angle.SubscribeSync(hinge, 10, heard.Add);
        angle.Value = 20;
        angle.Value = 20;
        ana.Hear(7, "0A000000");
        Assert.Equal(3, ana.Hear(7, "14000000").Channel);

        ana.Say(7, new Number(30, channel: 0));
        ana.Say(7, new Number(40, channel: 3));
        if (isOurs) world.PlayUntil(() => hinge.Messages == 2, "both numbers");
        else world.PlayUntil(() => angle.Value == 40, "the other side's angle");
        Assert.Equal(isOurs ? [10, 20] : [10, 20, 40], heard);
    }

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
