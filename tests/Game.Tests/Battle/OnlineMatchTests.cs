/*
 * Plays a two-fighter match on a server and checks which messages of its members it believes and
 * what it tells the others. The constructor starts the host, connects the two RemotePeers and only
 * then loads the Duel scene, so that each fighter gets a member as its owner. Tests send raw
 * messages through a peer, let the shared world play and look at the fighters on the server or at
 * what the other peer received. FighterOf links a peer to its fighter, and Enter reports the scene
 * loaded and gives the id needed to send buttons. Claims about a position go out as Place
 * messages, once the server has handed the fighter over.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Combat;
using Combat.Addons;
using Corvane.Addon;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using KorvelEngine;
using KorvelEngine.Multiplayer;
using Quorrin.Game.Tests.Net;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Battle;

/// <summary>The real battle scene on a server, before two members whose every word is scripted.</summary>
public sealed class OnlineMatchTests : IDisposable
{
    private readonly NetworkWorld _world = new();
    private readonly RemotePeer _ana;
    private readonly RemotePeer _ben;

    public OnlineMatchTests()
    {
        GameModels.OpenWorks();
        GameTemplates.Register();
        // An empty list is answered at once, so the scene does not depend on a real source of
        // names. The field is static, and Dispose has to clear it again.
        UsernameDatabase.Source = _ => Task.FromResult<List<string>?>([]);
        // The host must outlive the loading of Duel, and in the memory test the loading of a
        // second Duel as well.
        Scenes.Keep(_world.Host.Object);
        _world.Host.Object.Add<NetworkHostHelper>().StartHost();
        _ana = new RemotePeer(_world);
        _ben = new RemotePeer(_world);
        Scenes.Add<Duel>("Duel");
        Scenes.Load("Duel");
        _world.Play(0.1f);
    }

    [Fact]
    public void The_server_believes_only_a_players_own_buttons()
    {
        var fighter = FighterOf(_ana);
        var input = Enter(_ana);
        var attacks = 0;
        EventBus.Listen<WeaponUseEvent>(_ => attacks++);
        ExpEvent.Trigger(ExpMethods.Set, 100, fighter.Object);
        // Read after the experience is given, so that a maximum raised by the new level is already
        // counted.
        var health = fighter.Health.MaximumHealth;

        _ben.Send(input, new NetworkInputManager.SyncMessage(fighter.PlayerID, default, BattleButtons.Shoot));
        _ben.Send(fighter.Get<NetworkFighterEvents>()!.NetworkID, new NetworkFighterEvents.Message(NetworkFighterEvents.Kind.Death));
        // Enter waits for an answer, so Ben's two forged messages have arrived before Ana sends
        // anything.
        Enter(_ben);
        _ana.Send(
            fighter.Get<NetworkCharacter>()!.NetworkID, new NetworkCharacter.SyncMessage(new("x", 999, 999, 5000, 20, 50, "Bow", "x")));
        // A message of a different type sent to the input's id must not keep the button messages
        // after it from working.
        _ana.Send(input, new MemberMessage(MemberMessage.Kind.Welcome) { PlayerID = "rubbish that is long enough" });

        // A tap whose release follows at once, under another's name.
        _ana.Send(input, new NetworkInputManager.SyncMessage(FighterOf(_ben).PlayerID, default, BattleButtons.Shoot));
        _ana.Send(input, new NetworkInputManager.SyncMessage(FighterOf(_ben).PlayerID, default, 0));
        _ben.Receive(fighter.Get<NetworkFighterEvents>()!.NetworkID, "00");
        _world.Play(2);

        // Exactly one attack proves two things: Ben's press for Ana's fighter did nothing, and
        // Ana's own tap counted although the release followed at once and the name was wrong.
        Assert.Equal(1, attacks);
        Assert.Equal(health, fighter.Health.CurrentHealth);
        Assert.Equal(100, FighterOf(_ben).Health.MaximumHealth);
        Assert.Equal(2, fighter.Get<Exp>()!.CurrentLevel);
    }

    [Fact]
    public void A_skill_is_taken_once_for_each_level_and_only_out_of_its_offer()
    {
        var fighter = FighterOf(_ana);
        var character = fighter.Get<NetworkCharacter>()!;
        var offer = character.OfferAt(2);
        var all = SkillDatabase.Instance!.passiveSkills;
        List<string> taken = [];
        fighter.GetAbility<CharacterSkill>()!.SkillAdded.Add(skill => taken.Add(skill.GetSkillName()));
        void Choose(int skill) =>
            _ana.Send(NetworkIds.BattlePlayers, new MemberMessage(MemberMessage.Kind.ChooseSkill) { Skill = (byte)skill });

        // Too early. The answer to entering shows that it has arrived.
        Choose(offer[0]);
        Enter(_ana);
        ExpEvent.Trigger(ExpMethods.Set, 100, fighter.Object);
        // The range runs to all.Count inclusive, one past the last valid index, so a number that
        // stands for no skill is tried too.
        var never = Enumerable.Range(0, all.Count + 1).Where(skill => !character.CanHaveOffered(2, skill)).ToList();
        // At least two such numbers are needed, so that besides the one out of range there is a
        // real skill that was not offered.
        Assert.True(never.Count >= 2 && !never.Intersect(offer).Any());
        foreach (var skill in never) Choose(skill);
        Choose(offer[1]);
        // The second choice for the same level must be ignored. Of all that was sent, only
        // offer[1] may show up in the list.
        Choose(offer[2]);
        _world.PlayUntil(() => taken.Count > 0, "a skill");
        // The extra half second gives a wrongly accepted choice time to appear before the list is
        // compared.
        _world.Play(0.5f);

        Assert.Equal([all[offer[1]].GetSkillModifier()!.GetSkillName()], taken);
    }

    [Fact]
    public void A_dash_is_followed_at_once_and_a_teleport_at_running_speed_for_all_to_see()
    {
        var fighter = FighterOf(_ana);
        var place = fighter.Get<NetworkTransform>()!;
        var start = fighter.Position;
        // Looks for a clear way of 10 units, beginning with the direction to the centre. The turns
        // are tried as 0, then 10 degrees to either side, then 20, up to 90, and First throws if
        // all of them are blocked.
        var inward = Enumerable.Range(-9, 19).OrderBy(Math.Abs)
            .Select(turn => Vector3.Transform(-start.Flat().Normalized(), Angles.FromEuler(0, 10 * turn, 0)))
            .First(way => Arena.IsInSight(start, start + way * 10));
        void Claim(float metres) => _ana.Send(place.NetworkID, new Place(start + inward * metres));
        float Moved() => Vector3.Distance(start, fighter.Position);
        _world.PlayUntil(() => !place.IsAuthority, "the fighter is handed over");
        _world.Play(0.2f);
        var farthest = 0f;
        void Look()
        {
            // A position is the last 12 bytes of a state, three floats, whatever comes before it.
            // The largest distance ever seen is kept, so even a single state too far ahead is
            // noticed.
            foreach (var state in _ben.TakeReceived(place.NetworkID).Where(message => message.Body is [2 or 3, ..]))
                farthest = Math.Max(farthest, Vector3.Distance(start, MemoryMarshal.Read<Vector3>(state.Body.AsSpan(^12))));
            // The others may never be shown a place farther out than the server's own copy has
            // reached, apart from 1 cm of tolerance.
            Assert.InRange(farthest, 0, Moved() + 0.01f);
        }
        void LookUntil(float metres) => _world.PlayUntil(
            () =>
            {
                Look();
                return farthest >= metres;
            },
            "the others see it");

        var began = Host.Now;
        Claim(9);
        _world.PlayUntil(() => Moved() > 8.9f, "a dash and a leap");
        LookUntil(8.9f);
        Assert.InRange(farthest, 8.9f, 9.1f);

        // Every other one is true.
        for (var step = 0; step < 20; step++)
        {
            // Even steps claim 60 and odd ones 9, so a far claim is taken back 0.05 s later. Look
            // checks that the others never see such a jump.
            Claim(step % 2 == 0 ? 60 : 9);
            _world.Play(0.05f);
            Look();
        }

        Claim(60);
        _world.PlayUntil(() => Moved() > 22, "the copy follows");
        // The far claim is followed at a limited speed. With 2 elapsed seconds the bound is 14 +
        // 8.8 * 2 = 31.6, well short of the claimed 60.
        Assert.InRange(Moved(), 22, 14 + 8.8 * began.Elapsed.Seconds);
        LookUntil(20);

        fighter.Health.Kill();
        _world.Play(0.2f);
        var fellAt = Moved();
        // A fallen fighter must not be moved by its owner any more, so the distance has to stay as
        // it was before this claim.
        Claim(5);
        _world.Play(0.5f);
        Look();
        Assert.Equal(fellAt, Moved(), 0.01f);
    }

    [Fact]
    public void No_game_is_told_the_address_of_a_player()
    {
        var ids = new[] { FighterOf(_ana).PlayerID, FighterOf(_ben).PlayerID };
        // Sorted, because it does not matter which of the two members got which number.
        Assert.Equal(["1", "2"], ids.Order());
    }

    [Fact]
    public void Clothes_are_shown_to_others_as_the_server_has_checked_them()
    {
        // Stands in for the check of clothes: it refuses everybody but Ana, and for her it changes
        // both the name and the item. What Ben sees therefore tells whether the checked version or
        // the raw claim was passed on.
        CustomPlayerCharacterNetwork.Check = (peer, claim) => Task.FromResult<UpdatePlayerStateMessage?>(
            peer == _ana.InWorld ? new(claim.Type, "ana", claim.JsonPlayerEquippedItem!.Replace("crown", "cap")) : null);
        var clothes = FighterOf(_ana).GetBelow<CustomPlayerCharacterNetwork>()!.NetworkID;
        _world.Play(0.3f);
        // Empties what has arrived so far, so that the message read below can only be a new one.
        _ben.TakeReceived(clothes);

        var claim = new UpdatePlayerStateMessage(UpdatePlayerStateMessage.MessageType.ResponseMessage, "ben", """[{"item_id":"crown"}]""");
        // Ben's claim for Ana's clothes goes first. If it were passed on, it would be the first
        // that he receives.
        _ben.Send(clothes, claim);
        _ana.Send(clothes, claim);

        var seen = UpdatePlayerStateMessage.Read(new Reader(_ben.Receive(clothes, "01").Body));
        Assert.Equal(("ana", """[{"item_id":"cap"}]"""), (seen.PlayerId, seen.JsonPlayerEquippedItem));
        _world.Play(0.5f);
        Assert.False(_ana.HasReceived(clothes) && _ana.TakeReceived(clothes).Exists(message => message.Hex.StartsWith("01")));
    }

    [Theory]
    [InlineData(40)]
    [InlineData(-40)]
    public void A_player_who_claims_to_fly_can_be_hit(float height)
    {
        var attacker = FighterOf(_ana);
        var victim = FighterOf(_ben);
        var place = victim.Get<NetworkTransform>()!;
        var input = Enter(_ana);
        _world.PlayUntil(() => !place.IsAuthority, "the fighter is handed over");
        // A quarter turn makes the attacker face along X, and the next line puts them one unit
        // before the victim on that axis.
        attacker.Rotation = Angles.FromEuler(0, 90, 0);
        attacker.Position = victim.Position - Vector3.UnitX;

        _ben.Send(place.NetworkID, new Place(victim.Position + Vector3.UnitY * height));
        _world.PlayUntil(() => place.StateCount > 0, "the claim");
        // The claim has arrived and gets a second to take effect, so the blow is struck at a
        // victim who has already claimed the height.
        _world.Play(1);
        _ana.Send(input, new NetworkInputManager.SyncMessage("", default, BattleButtons.Shoot));

        _ana.Receive(victim.Get<NetworkFighterEvents>()!.NetworkID, "04");
    }

    [Fact]
    public void A_match_whose_last_fighters_do_nothing_ends_with_the_healthiest()
    {
        // Without the ring only the time limit can end this match, and the 5 health taken from Ben
        // make Ana the healthiest.
        Find.First<RestrictedArea>()!.StopTimer();
        FighterOf(_ben).Health.CurrentHealth -= 5;

        _world.Play(NetworkPlayerManager.Instance.longestSeconds);

        Assert.Equal(FighterOf(_ana), NetworkPlayerManager.Instance.Winner);
    }

    [Fact]
    public void A_player_who_claims_to_be_in_a_hill_or_behind_it_is_stopped_or_led_around()
    {
        var fighter = FighterOf(_ana);
        var place = fighter.Get<NetworkTransform>()!;
        _world.PlayUntil(() => !place.IsAuthority, "the fighter is handed over");
        var start = fighter.Position;
        var steps = Enumerable.Range(-14, 29).ToList();
        // A grid of 29 by 29 spots, one unit apart and up to 14 away on each axis, in which both
        // kinds of place are searched.
        var near = steps.SelectMany(x => steps.Select(z => start + new Vector3(x, 0, z))).ToList();
        // Inside means that no walkable place lies within 1. Behind means walkable but out of
        // sight of the start, and the nearest such spot keeps the way short.
        var inside = near.First(spot => !Navigation.FindNearest(spot, 1, out _));
        var behind = near.Where(spot => !Arena.IsInSight(start, spot) && Navigation.FindNearest(spot, 0.1f, out _))
            .MinBy(spot => Vector3.Distance(start, spot));

        _ana.Send(place.NetworkID, new Place(inside));
        _world.PlayUntil(() => place.StateCount > 0, "the first claim");
        _world.Play(1);
        Assert.Equal(0, Vector3.Distance(start, fighter.Position), 0.1f);

        _ana.Send(place.NetworkID, new Place(behind));
        var last = start;
        _world.PlayUntil(() =>
        {
            // Each look compares the place with the one before. A fighter drawn straight through
            // the obstacle would at some point have no clear line between the two.
            Assert.True(Arena.IsInSight(last, fighter.Position));
            last = fighter.Position;
            return Vector3.Distance(last, behind) < 0.1f;
        }, "the place behind the obstacle");
    }

    [Fact]
    public void A_blow_lands_where_the_player_faces_and_everybody_hears_of_the_hit()
    {
        var attacker = FighterOf(_ana);
        var victim = FighterOf(_ben);
        var input = Enter(_ana);
        attacker.Rotation = Angles.FromEuler(0, 90, 0);
        victim.Position = attacker.Position + Vector3.UnitX;
        _world.Play(0.5f);

        _ana.Send(input, new NetworkInputManager.SyncMessage("", default, BattleButtons.Shoot));
        _ben.Receive(victim.Get<NetworkFighterEvents>()!.NetworkID, "04");
        Assert.Equal(attacker.Object, victim.Health.LastInstigator);
    }

    [Fact]
    public void When_one_of_two_quits_their_fighter_goes_and_the_other_wins_and_cannot_stay_for_good()
    {
        // Shortened so that the end of the result can be awaited: after 3 s Ana must still be
        // connected, and after 7 s the 6 are over.
        NetworkPlayerManager.Instance.resultSeconds = 6;
        var quitter = FighterOf(_ben);
        // The id is read before Ben leaves, because his fighter is removed afterwards.
        var events = quitter.Get<NetworkFighterEvents>()!.NetworkID;
        Enter(_ana);
        _ben.Leave();

        _ana.Receive(events, "0800000000");
        _ana.Receive(FighterOf(_ana).Get<NetworkFighterEvents>()!.NetworkID, "09");
        _world.Play(3);
        // The variable still holds a reference, so this relies on the engine's own comparison, by
        // which a destroyed object equals null.
        Assert.True(quitter == null);
        Assert.False(_ana.HasLeft);

        _world.Play(4);
        _world.PlayUntil(() => _ana.HasLeft, "the goodbye");
    }

    [Fact]
    public void A_finished_match_does_not_stay_in_memory()
    {
        // Only weak references leave this function. Without inlining, no strong reference to the
        // parts can linger in the frame of the test and keep them alive.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference[] FindParts() => [new(Arena.Instance), new(Fighter.All[0]), new(Fighter.All[1])];

        var first = FindParts();
        _world.Play(1);
        Scenes.Load("Duel");
        _world.Play(1);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // The second collection frees what was only reachable through finalizers, which have run
        // by now.
        GC.Collect();

        Assert.DoesNotContain(first, part => part.IsAlive);
    }

    public void Dispose()
    {
        UsernameDatabase.Source = null;
        _ana.Dispose();
        _ben.Dispose();
        _world.Dispose();
    }

    /// <summary>
    /// Goes by the connection that owns the fighter and throws unless exactly one fits, so it works
    /// only while that member's fighter exists.
    /// </summary>
    private static Fighter FighterOf(RemotePeer member) =>
        Fighter.All.Single(fighter => fighter.Get<NetworkAuthority>()!.Owner == member.InWorld);

    /// <summary>Reports the scene loaded and returns the id of the member's input.</summary>
    private static uint Enter(RemotePeer member)
    {
        member.Send(NetworkIds.BattlePlayers, new MemberMessage(MemberMessage.Kind.SceneLoaded));
        // The id is the last four bytes of the server's answer, so the call blocks the test until
        // that answer has come.
        return BitConverter.ToUInt32(member.Receive(NetworkIds.SpawnerHelper).Body.AsSpan(^4));
    }

    /// <summary>A state without a rotation, which tells it from those that the server sends in a player's place.</summary>
    private sealed class Place(Vector3 position) : ComponentMessage
    {
        public override bool Timed => true;
        /// <summary>
        /// Set once when the claim is made, so reading it again later gives the same time.
        /// </summary>
        public override HostTimestamp Timestamp { get; } = Host.Now;

        public override void Write(Writer writer) => writer.WriteBytes([2, .. MemoryMarshal.AsBytes([position])]);
    }

    private sealed class Duel : BattleScene
    {
        /// <summary>
        /// One fighter for each of the two peers, which leaves none for the computer.
        /// </summary>
        protected override int FighterCount => 2;
    }
}
