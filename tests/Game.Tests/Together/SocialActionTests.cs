/*
 * Checks greetings and pushes between avatars, both as the local player starts them and as they
 * arrive from the network. The constructor sets up Ana (7) and Ben (12) close together and a third
 * avatar (13) far off, with Ana as the local player. Tests then call DoAction, or let _server send
 * a ServerActionMessage in which the avatars are named by these ids as text. The outcome is read
 * from the animators through Plays, from positions and from controls_enabled.
 */
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Scene.Components;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using Quorrin.Engine.Animation;
using Quorrin.Game.Tests.Net;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Together;

public sealed class SocialActionTests : IDisposable
{
    private readonly NetworkWorld _world = new();
    private readonly RemotePeer _server;
    private readonly PlayerCharacter _ana;
    private readonly PlayerCharacter _ben;

    public SocialActionTests()
    {
        GameModels.OpenWorks();
        _world.Add<TheGameplay>();
        _world.Add<TheGame>();
        SceneObject.Compose(() => WorldNetwork.Build());
        new SceneObject("Floor") { Position = -Vector3.UnitY / 2 }.Add<BoxCollider>().Size = new Vector3(40, 1, 40);
        // About 1.8 from Ben, so she has a few steps to walk before an action that needs both side
        // by side.
        _ana = AddAvatar(7, new Vector3(1.5f, 0, -1));
        _ben = AddAvatar(12, Vector3.Zero);
        // Avatar 13 stands some 13.5 from Ana and serves as the sender who is too far away.
        AddAvatar(13, new Vector3(15, 0, 0));
        PlayerCharacter.SetFirst(_ana);
        _server = new RemotePeer(_world);
    }

    public void Dispose()
    {
        // The peer was made on the world, so it goes first.
        _server.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void Ana_walks_up_for_a_high_five_both_play_it_and_she_leaves_the_keys_with_the_chat()
    {
        var highFive = SocialAction.All.OfType<ActionHighFive>().Single();
        // Nobody can greet himself.
        Assert.False(highFive.CanDoAction(_ana, _ana.Get<Selectable>()!));
        highFive.DoAction(_ana, _ben.Get<Selectable>()!);
        Time.Scale = 0;   // the message has all the time it needs
        var message = _server.Receive(NetworkIds.Action);
        Time.Scale = 1;
        // The whole body is compared, so a change in the order or the encoding of the fields fails
        // here.
        Assert.Equal(
            (1, "0100000037" + "080000004869676846697665" + "080000004869676846697665" + "020000003132"), (message.Channel, message.Hex));
        // One action at a time: while she is on her way the same one is not offered again.
        Assert.False(highFive.CanDoAction(_ana, _ben.Get<Selectable>()!));

        _world.PlayUntil(() => Plays(_ana, "HighFive"), "the high five");
        _world.Play(0.6f);
        var way = (_ben.Position - _ana.Position).Flat();
        Assert.Equal(PlayerActionSystemListener.PartnerDistance, way.Length(), 0.03f);
        // She came from z = -1 and must still be on that side. The vector to Ben is not
        // normalised, so the product grows with the distance as well as with how directly she
        // faces him.
        Assert.True(_ana.Position.Z < 0 && Vector3.Dot(_ana.Transform.Forward, way) > 0.95f, "She stops on the side from which she came.");
        Assert.True(Plays(_ben, "HighFive"), "The copy does not wait for the animator sync.");
        Assert.False(_ana.controls_enabled);

        var chat = new object();
        // Controls are locked under a key. By the end of this second the high five has let go, but
        // the chat's own lock keeps them off until it is released with the same object.
        _ana.DisableControls(chat);
        _world.Play(1);
        Assert.False(_ana.controls_enabled);
        _ana.EnableControls(chat);
        Assert.True(_ana.controls_enabled);
    }

    /// <summary>
    /// In turn: a pair of animations that do not belong together, a sender too far away, Ana
    /// greeting herself, a message that claims to come from the local player, and a sender who does
    /// not exist.
    /// </summary>
    [Theory]
    [InlineData("12", "Push", "Death", "7")]
    [InlineData("13", "Hug", "Hug", "7")]
    [InlineData("7", "Hug", "Hug", "7")]
    [InlineData("7", "Hug", "Hug", "12")]
    [InlineData("99", "Hug", "Hug", "7")]
    public void What_cannot_be_is_ignored_and_a_push_after_it_is_not(string sender, string does, string suffers, string receiver)
    {
        var heard = new List<string?>();
        Find.First<NetcodeAction>()!.OnReceiveActionMessage.Add(message => heard.Add(message.MessageReceiverAction));
        _server.Send(NetworkIds.Action, new ServerActionMessage(sender, does, suffers, receiver));
        _server.Send(NetworkIds.Action, new ServerActionMessage("12", "Push", "Pushed", "7"));
        // The second push arrives while the first is at work, so only one "Pushed" may be heard.
        _server.Send(NetworkIds.Action, new ServerActionMessage("12", "Push", "Pushed", "7"));

        _world.PlayUntil(() => Plays(_ana, "Pushed"), "the push");
        Assert.Equal(["Pushed"], heard);
        _world.Play(5.6f);
        Assert.True(_ana.controls_enabled);
    }

    [Fact]
    public void Nobody_is_held_by_one_push_after_the_other()
    {
        void Push() => _server.Send(NetworkIds.Action, new ServerActionMessage("12", "Push", "Pushed", "7"));
        Push();
        _world.PlayUntil(() => !_ana.controls_enabled, "the push");
        // Nine pushes, one a second. If each renewed the lock, Ana would still be held at the end;
        // instead she is free, and after three quiet seconds a push works again.
        for (var second = 0; second < 9; second++)
        {
            Push();
            _world.Play(1);
        }

        Assert.True(_ana.controls_enabled);
        _world.Play(3);
        Push();
        _world.PlayUntil(() => !_ana.controls_enabled, "another push");
    }

    [Theory]
    [InlineData(3, false)]
    [InlineData(1, true)]
    public void Over_a_fence_one_has_to_come_round_first_but_not_round_a_single_piece(int pieces, bool isNear)
    {
        var hug = SocialAction.All.OfType<ActionHug>().Single();
        Assert.True(hug.CanDoAction(_ana, _ben.Get<Selectable>()!));

        GameTemplates.Register();
        // The pieces stand at z = -0.5 between the two, who look at each other across x = 0.75.
        // One piece at x = 1 can be passed, but 0, 1 and 2 together bar the way.
        foreach (var x in ((int[])[1, 0, 2])[..pieces]) Template.Get("fence")!.Make(new Vector3(x, 0, -0.5f));
        _world.Frame();
        Assert.Equal(isNear, hug.CanDoAction(_ana, _ben.Get<Selectable>()!));
    }

    [Fact]
    public void Of_two_greetings_at_the_same_moment_both_play_the_same_one()
    {
        PlayerCharacter.SetFirst(_ben);
        SocialAction.All.OfType<ActionHug>().Single().DoAction(_ben, _ana.Get<Selectable>()!);
        // Ben's hug is already under way when Ana's handshake arrives, and it has to give way to
        // hers.
        _world.Play(0.2f);
        var hasCome = false;
        Find.First<NetcodeAction>()!.OnReceiveActionMessage.Add(_ => hasCome = true);
        Time.Scale = 0;   // the message has all the time it needs
        _server.Send(NetworkIds.Action, new ServerActionMessage("7", "HandshakeGive", "HandshakeTake", "12"));
        _world.PlayUntil(() => hasCome, "the other greeting");
        Time.Scale = 1;

        _world.PlayUntil(() => Plays(_ben, "HandshakeTake"), "the handshake");
        Assert.True(Plays(_ana, "HandshakeGive"));
        // A handshake is held from farther apart than PartnerDistance, so Ben's walk towards the
        // hug must not have brought them that close.
        Assert.True(Vector3.Distance(_ana.Position, _ben.Position) > PlayerActionSystemListener.PartnerDistance);
    }

    /// <summary>
    /// Compares hashes of state names, as the animator is asked for a hash and not for a name.
    /// </summary>
    private static bool Plays(PlayerCharacter who, string state) => who.GetBelow<Animator>()!.GetNextState(0).Hash == NameHash.Of(state);

    private PlayerCharacter AddAvatar(uint id, Vector3 at)
    {
        SceneObject avatar = null!;
        SceneObject.Compose(() =>
        {
            avatar = new SceneObject("Avatar") { Position = at };
            AvatarTemplates.AddPerson(avatar);
            // The id is set inside Compose together with the rest, so the avatar is complete when
            // the frame below runs.
            avatar.Add<NetworkAuthority>().NetworkIDSerialized = id;
            SocialAction.AddTo(avatar);
        });
        _world.Frame();
        return avatar.Get<PlayerCharacter>()!;
    }
}
