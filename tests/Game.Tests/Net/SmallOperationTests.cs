/*
 * Checks single operations of the network layer that need little setup: listeners, shutdown,
 * threads, authority, call direction, syncing and singletons. Each test builds its own
 * NetworkWorld and, where a second machine matters, one or two RemotePeers. Effects that come
 * later are awaited with PlayUntil or a Frame before anything is asserted. The small classes at
 * the end supply the least that the tested base types ask for.
 */
using System.Net;
using Corvane.Addon;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Transport.Addon;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Components.Addons;
using Corvane.Scene.Core;

namespace Quorrin.Game.Tests.Net;

public class SmallOperationTests
{
    [Fact]
    public void A_listener_that_is_set_later_hears_its_peer_from_the_first_byte()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        using var ben = new RemotePeer(world);
        var parrot = world.Add<Parrot>(7);
        var heard = new List<uint>();
        var listener = new PeerEvents();
        // The header can be read here only if the reader stands at the start of the message, even
        // though the world reads the same message for the parrot.
        listener.OnReceive += (_, reader, _) => heard.Add(NetworkMessageHeader.Read(reader).NetworkID.Value);

        // No peer is connected from this address, so there is nothing to attach the listener to
        // and the call returns false.
        Assert.False(world.Host.SetListener(new IPEndPoint(IPAddress.Loopback, 9), listener));
        Assert.True(world.Host.SetListener(ana.InWorld.Remote, listener));
        ben.Send(7, new Word("ben"));
        ana.Send(7, new Word("ana"));
        world.PlayUntil(() => parrot.Words.Count == 2 && heard.Count > 0, "both words");

        // Both words reached the parrot, but the listener heard one message. Had it been attached
        // to Ben as well, there would be two entries.
        Assert.Equal([7u], heard);
    }

    [Fact]
    public void A_host_knows_when_its_transport_was_ended_past_it()
    {
        using var world = new NetworkWorld();
        var hasStopped = false;
        world.Host.HostEvents.OnShutdown += () => hasStopped = true;

        world.Host.GetHost()!.Dispose();

        // The host notices the ended transport at once, while the event comes only as the world
        // plays on. After that the host can be started anew.
        Assert.False(world.Host.Listening);
        world.PlayUntil(() => hasStopped, "the notice");
        Assert.True(world.Host.Startup());
    }

    [Fact]
    public void A_routine_stays_on_the_main_thread_and_background_work_ends_with_its_token()
    {
        using var world = new NetworkWorld();
        Thread? routine = null;
        Thread? background = null;
        var hasCancelledRun = false;

        NetworkManager.Run(async () =>
        {
            // The routine has to pause here until the background work has run, so the thread
            // recorded next is the one on which it resumes.
            await Wait.Until(() => background != null);
            routine = Thread.CurrentThread;
        });
        NetworkManager.RunAsync(() => hasCancelledRun = true, new CancellationToken(canceled: true));
        // The delay keeps the background thread unset for a while, so the routine's wait is a real
        // one. Once the routine is through, both threads are known.
        NetworkManager.RunAsync(() => Task.FromResult(background = Thread.CurrentThread), CancellationToken.None, millisecondsDelay: 20);
        world.PlayUntil(() => routine != null, "the routine");

        Assert.Same(NetworkManager.GetMainThread(), routine);
        Assert.NotSame(routine, background);
        Assert.False(hasCancelledRun);
    }

    [Fact]
    public void Who_decided_about_a_locked_thing_is_asked_again_when_another_takes_it_away()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        using var ben = new RemotePeer(world);
        var thing = world.Add<NetworkAuthority>(7, authority =>
        {
            authority.Locked = true;
            authority.Authority = false;
        });
        ana.Receive(7, "01");

        ana.Send(7, new NetworkMessageAuthority(AuthorityHeader.Grant));
        world.PlayUntil(() => thing.IsOwner, "the grant");
        ben.Send(7, new NetworkMessageAuthority(AuthorityHeader.Revoke));

        // The first 01 was taken from the queue before the grant, so this is a new question to
        // Ana, caused by Ben's message.
        ana.Receive(7, "01");
        Assert.Equal(ben.InWorld, thing.Owner);
    }

    [Theory]
    [InlineData(MessageAttribute.NormalMessage, true, true)]
    [InlineData(MessageAttribute.Command, true, false)]
    [InlineData(MessageAttribute.ClientRpc, false, true)]
    public void A_call_is_meant_for_the_server_or_for_its_clients(MessageAttribute attribute, bool isForServer, bool isForClient)
    {
        using var world = new NetworkWorld();
        IMethodMessage call = new Call { MessageAttribute = attribute };
        // The world counts as a client until StartHost below, after which the same call is judged
        // as on a server. A Command, for example, gives false here and true there.
        Assert.Equal(isForClient, call.ValidateReceiverWithMessageAttribute());

        world.Host.Object.Add<NetworkHostHelper>().StartHost();
        Assert.Equal(isForServer, call.ValidateReceiverWithMessageAttribute());
    }

    [Fact]
    public void A_behaviour_tells_nothing_by_itself_until_it_has_the_usual_settings()
    {
        using var world = new NetworkWorld();
        var clock = world.Add<Clock>(7, added => added.Authority = true);
        world.Frame();
        Assert.Equal(0, clock.Syncs);

        // Authority alone brought no sync in the frame above. After Reset, a frame with authority
        // brings exactly one.
        clock.Reset();
        clock.SetAuthority(true);
        world.Frame();
        Assert.Equal(1, clock.Syncs);
    }

    [Fact]
    public void Asking_for_the_current_singleton_makes_none_and_the_latest_wins()
    {
        using var world = new NetworkWorld();
        Assert.Null(Lonely.Current);

        var first = Lonely.Instance;
        Assert.Same(first, Lonely.Current);
        // The singleton made by Instance still exists, yet the one added later takes its place as
        // Current.
        Assert.Same(world.Add<Lonely>(7), Lonely.Current);
    }

    private sealed class Call : ComponentMessage, IMethodMessage
    {
        public MessageAttribute MessageAttribute { get; set; }

        public void Read(Reader reader) { }

        public override void Write(Writer writer) { }
    }

    private sealed class Clock : NetworkBehaviour
    {
        public int Syncs { get; private set; }

        protected override void RpcSync() => Syncs++;
    }

    private sealed class Lonely : SingletonNetworkComponent<Lonely>;
}
