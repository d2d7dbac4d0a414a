/*
 * Checks how the registrar passes on news of which peer holds which component. Remote peers send
 * raw notices, a header byte and usually an id, and the tests compare the hex of what comes back.
 * One test runs between two remote peers, the other lets a component in the world hear a
 * counterpart come and go. The registrar is created before the peers connect, so that it is there
 * for their first messages.
 */
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;

namespace Quorrin.Game.Tests.Net;

public class RegistrarTests
{
    private const uint Registrar = NetworkIds.Registrar;

    [Fact]
    public void News_of_a_component_spreads_once_and_ends_with_its_last_holder()
    {
        using var world = new NetworkWorld();
        NetworkRegistrar.GetInstance();
        using var ana = new RemotePeer(world);
        using var ben = new RemotePeer(world);
        ben.Receive(Registrar, "03");

        ana.Send(Registrar, new Notice(1, 5));
        ana.Send(Registrar, new Notice(1, 5));
        ana.Send(Registrar, new Notice(1, 6));
        // The doubled notice of 5 must not be passed on, or the second message here would be 0105
        // again instead of 0106.
        Assert.Equal(["0105000000", "0106000000"], new[] { ben.Receive(Registrar).Hex, ben.Receive(Registrar).Hex });

        ben.Send(Registrar, new Notice(1, 6));
        ben.Send(Registrar, new Notice(3));
        // This message shows that Ben's notice of 6 was handled before Ana leaves. Since Ben still
        // holds 6, only 5 loses its last holder.
        ben.Receive(Registrar, "0106");
        ana.Leave();
        Assert.Equal("0205000000", ben.Receive(Registrar).Hex);
    }

    [Fact]
    public void A_component_hears_where_its_counterparts_are()
    {
        using var world = new NetworkWorld();
        NetworkRegistrar.GetInstance();
        using var ana = new RemotePeer(world);
        var bell = world.Add<Bell>(5);
        ana.Receive(Registrar, "0105");

        ana.Send(Registrar, new Notice(1, 5));
        ana.Send(Registrar, new Notice(1, 5));
        ana.Send(Registrar, new Notice(2, 5));
        world.PlayUntil(() => bell.Received.Contains("gone"), "a counterpart that leaves");
        // The repeated notice of 5 gives no second "there".
        Assert.Equal(["there", "gone"], bell.Received);

        bell.Destroy();
        ana.Receive(Registrar, "0205");
    }

    private sealed class Bell : NetworkComponent, INetworkRegisterable
    {
        public List<string> Received { get; } = [];

        public void OnNetworkRegister(Peer remote) => Received.Add("there");
        public void OnNetworkUnregister(Peer remote) => Received.Add("gone");
    }

    private sealed class Notice(byte header, uint? id = null) : ComponentMessage
    {
        public override void Write(Writer writer)
        {
            writer.Write(header);
            if (id is { } about) writer.Write(about);
        }
    }
}
