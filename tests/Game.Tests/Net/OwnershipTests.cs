/*
 * Checks who owns a NetworkAuthority when several sides want it. Without a lock both sides may
 * claim, and rank and age decide; with a lock the world's side alone hands ownership out. The
 * messages are told apart by their first byte, named in the constants below.
 */
using Corvane.Netcode.Transport;
using Corvane.Scene.Components;

namespace Quorrin.Game.Tests.Net;

public class OwnershipTests
{
    private const string Request = "01", Grant = "02", Revoke = "03", Claim = "04";

    /// <summary>
    /// The higher number wins whatever the age, so 3 beats 2 and loses to 4. Age matters between
    /// equals: at 3 and 3 with theirs older, ours is the newer and is kept.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true, false)]     // among claims of 0, the older wins
    [InlineData(0, 0, false, true)]
    [InlineData(3, 3, true, true)]      // among others, the newer
    [InlineData(3, 3, false, false)]
    [InlineData(3, 2, false, true)]
    [InlineData(3, 4, true, false)]
    public void Of_two_claims_one_wins(uint ours, uint theirs, bool isTheirsOlder, bool isKept)
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        var thing = world.Add<NetworkAuthority>(7, authority => authority.Authority = false);
        var listener = thing.Object.Add<Listener>();
        // The listener was added after the component had started, so it has to be looked up again.
        // It is told the present state, the first false in the list below.
        thing.Rebind();
        Assert.Equal(Request, ana.Receive(7).Hex);

        thing.Claim(ours);
        Assert.StartsWith(Claim, ana.Receive(7).Hex);
        // The second number is the age of the claim: 10 makes it older than ours, 0 newer.
        ana.Send(7, new NetworkMessageClaim(theirs, isTheirsOlder ? 10 : 0));
        if (isKept) Assert.StartsWith(Claim, ana.Receive(7).Hex);
        else world.PlayUntil(() => !thing.IsOwner, "a new owner");

        Assert.Equal(isKept ? [false, true] : [false, true, false], listener.Received);
    }

    [Fact]
    public void The_owner_of_a_locked_thing_is_chosen_by_one_side()
    {
        using var world = new NetworkWorld();
        using var ana = new RemotePeer(world);
        using var ben = new RemotePeer(world);
        var thing = world.Add<NetworkAuthority>(7, authority => authority.Locked = true);
        Assert.True(thing.IsOwner);
        Assert.Equal(Revoke, ana.Receive(7).Hex);

        thing.Grant(ana.InWorld);
        Assert.Equal(Grant, ana.Receive(7).Hex);
        ben.Send(7, new NetworkMessageClaim(9, 0));
        // Clears what Ben got so far, so that the next message is the answer to his request. His
        // claim of 9 went out before it and must have changed nothing.
        ben.TakeReceived(7);
        ben.Send(7, new NetworkMessageAuthority(AuthorityHeader.Request));
        Assert.Equal(Revoke, ben.Receive(7).Hex);
        Assert.Equal(ana.InWorld, thing.Owner);

        thing.Grant(ben.InWorld);
        Assert.Equal(Revoke, ana.Receive(7).Hex);
        // An owner who leaves cannot give the thing back, so the world has to take it.
        ben.Leave();
        world.PlayUntil(() => thing.IsOwner, "the thing to come back");
    }

    private sealed class Listener : Corvane.Scene.Core.NetworkComponent, INetworkAuthoritative
    {
        public readonly List<bool> Received = [];

        public void OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp) => Received.Add(authority);
    }
}
