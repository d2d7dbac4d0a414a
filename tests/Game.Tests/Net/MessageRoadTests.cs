/*
 * Follows messages through a host that stands between two peers: what is heard here, what is
 * passed on, and what is dropped. Ana usually sends, a Parrot in the world listens, and Ben shows
 * what went further. A header holds the hops so far, two numbers that tell one message from
 * another, and the identity of the component it is for. The later tests cover how identities and
 * places for connections are taken and given back.
 */
using System.Net;
using Corvane.Scene.Core;

namespace Quorrin.Game.Tests.Net;

public class MessageRoadTests
{
    [Fact]
    public void A_word_reaches_its_counterpart_once_and_goes_on_to_the_others()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        using var ben = new RemotePeer(world);
        var parrot = world.Add<Parrot>(7);
        parrot.KeepsSecrets = true;

        var hello = new NetworkMessageComponent(new(2, 8, 5, 7), new Word("hello"));
        ana.Resend(hello);
        // The same header comes twice, so the second copy must be neither heard nor passed on.
        ana.Resend(hello);
        ana.Send(7, new Word("secret"));
        // No component here has identity 8, yet the message still has to reach Ben. It is sent
        // last, so once he has it, the secret would have reached him too.
        ana.Send(8, new Word("for nobody here"));
        world.PlayUntil(() => parrot.Words.Count == 2, "two words");

        var passedOn = ben.Receive(7);
        Assert.Equal(new NetworkMessageHeader(3, 8, 5, 7), passedOn.Header);
        // A length of 5 in four bytes, lowest first, then the letters of hello.
        Assert.Equal("0500000068656C6C6F", passedOn.Hex);
        ben.Receive(8);
        // Sorted, so the test does not depend on which word was noted first.
        Assert.Equal(["hello", "secret"], parrot.Words.Order());
        Assert.Empty(ben.TakeReceived(7));
        Assert.Empty(ana.TakeReceived(7));
    }

    [Fact]
    public void A_message_that_has_come_far_enough_stays_here()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        using var ben = new RemotePeer(world);
        var parrot = world.Add<Parrot>(7);

        // Eight hops are the limit: this word is heard but goes no further, while the next, with
        // seven, is passed on once more. Ben's text must end in the letters of fresh.
        ana.Send(7, new Word("tired"), hops: 8);
        ana.Send(7, new Word("fresh"), hops: 7);
        world.PlayUntil(() => parrot.Words.Count == 2, "both words");
        Assert.EndsWith("6672657368", ben.Receive(7).Hex);
    }

    [Fact]
    public void Our_own_words_are_not_news_when_they_come_back()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var parrot = world.Add<Parrot>(7);

        parrot.SendNetworkMessage(new Word("echo"));
        var message = ana.Receive(7);
        // Apart from the hops, the header is the one our host gave out, which is how it can know
        // its own message. The word new follows so that there is something to wait for.
        ana.Resend(new(message.Header with { Hops = 1 }, new Word("echo")));
        ana.Send(7, new Word("new"));
        world.PlayUntil(() => parrot.Words.Count > 0, "a word");
        Assert.Equal(["new"], parrot.Words);
    }

    [Fact]
    public void Two_components_never_share_an_identity()
    {
        using var world = new NetworkWorld();
        var first = world.Add<Parrot>(7);
        var second = world.Add<Parrot>(7);

        Assert.Equal(7u, first.NetworkID.Value);
        Assert.NotEqual(first.NetworkID, second.NetworkID);
        Assert.Equal(second, NetworkManager.FindComponent(second.NetworkID));

        // Destroyed at once and not at the end of the frame, so that 7 is free for the next line.
        first.DestroyNow();
        Assert.Equal(7u, NetworkManager.Register(second, 7).Value);
    }

    [Fact]
    public void A_host_that_stops_forgets_everybody_at_once_and_can_start_again()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        world.Host.MaxConnections = 1;

        world.Host.Shutdown();
        Assert.Empty(NetworkManager.GetPeers());

        // Ana's goodbye comes when the next host runs, which has nothing to do with her.
        Assert.True(world.Host.Startup());
        // With a single place, Ben can only get in if the shutdown gave Ana's back. He then fills
        // it, so the Connect at the end returns null.
        using var ben = new RemotePeer(world);
        world.PlayUntil(() => ana.HasLeft, "a goodbye");
        Assert.Equal([ben.InWorld], NetworkManager.GetPeers());
        Assert.Null(world.Host.Connect(new IPEndPoint(IPAddress.Loopback, 9)));
    }

    [Fact]
    public void A_connection_that_ends_before_it_stands_leaves_its_place_to_others()
    {
        using var world = new NetworkWorld();
        world.Host.MaxConnections = 1;

        // Given up before the other side could answer, so this peer was never connected, but it
        // had already taken the only place.
        world.Host.Connect(new IPEndPoint(IPAddress.Loopback, 9))!.Dispose();
        world.PlayUntil(() => world.Host.GetPeers().Count == 0, "a free place");
    }
}
