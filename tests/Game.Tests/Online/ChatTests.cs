/*
 * Checks chat, speech bubbles and name signs from key press to screen and network. The constructor
 * composes the network objects, a camera and the chat interface, and then connects a RemotePeer
 * that plays the server. AddAvatar places speakers, Hear sends a line from the server and waits
 * until the log has it, and Press feeds a key through whole frames. The tests then compare the
 * log, the labels on the screen, their areas and the bytes that the server received.
 */
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Scene.Components;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using KorvelEngine.UsernameSystem;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Net;

namespace Quorrin.Game.Tests.Online;

public sealed class ChatTests : IDisposable
{
    /// <summary>
    /// Network ids of the avatars. Chat messages carry them as text, so "7" or "8" ties a line or a
    /// name to its speaker.
    /// </summary>
    private const uint Ana = 7, Ben = 8;

    private readonly NetworkWorld _world = new();
    private readonly RemotePeer _server;
    private readonly UIPlayerChat _chat;

    public ChatTests()
    {
        SceneObject.Compose(() =>
        {
            WorldNetwork.Build();
            new SceneObject("Camera").Add<Camera>().IsMain = true;
            Talk.AddTo(new SceneObject("Interface").Add<Canvas>());
        });
        _chat = Find.First<UIPlayerChat>()!;
        _server = new RemotePeer(_world);
    }

    public void Dispose()
    {
        // The peer goes first, while the world that it is connected to still exists.
        _server.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void Return_opens_sends_and_closes_and_Escape_sends_nothing()
    {
        var ana = AddOwnAvatar();
        Press(Key.Return);
        // While the line is open, the avatar must not react to keys; Escape gives the controls
        // back.
        Assert.False(ana.IsControlsEnabled());
        InputFeed.Type("never mind");
        Press(Key.Escape);
        Assert.True(ana.IsControlsEnabled());

        Press(Key.Return);
        InputFeed.Type("hi");
        Press(Key.Return);
        Assert.False(Focus.IsTyping);
        // The line dropped with Escape must be missing here and at the server, where Receive below
        // takes the first chat message of all.
        Assert.Equal(["hi"], Log());
        Assert.Equal(["hi"], Shown<UIChatBubbleItem>());

        // No name, "hi", "7".
        var message = _server.Receive(NetworkIds.Chat);
        Assert.Equal((2, "FFFFFFFF" + "020000006869" + "0100000037"), (message.Channel, message.Hex));
    }

    [Fact]
    public void Every_line_has_the_room_that_it_needs_also_after_the_window_has_shrunk()
    {
        Window.SetSize(1920, 1080);
        // The lines are laid out in the wide window. In the narrow one they wrap into more rows,
        // so heights kept from before would be too small.
        foreach (var fish in (string[])["pike", "carp", "trout"])
            Find.First<UIChatLog>()!.Add(new ServerAnnouncement($"Somebody at the long jetty behind the lighthouse has caught a {fish}."));
        Window.SetSize(800, 450);
        _world.Frame();

        Assert.All(Find.All<ChatLine>(), line => Assert.True(line.Measure(line.Size.X).Y <= line.Size.Y + 1));
    }

    [Fact]
    public void Nothing_is_said_before_the_own_avatar_stands()
    {
        Find.First<NetcodeChat>()!.SendChatMessage("too early");
        _world.Play(seconds: 1);
        Assert.Empty(Log());
        Assert.Empty(_server.TakeReceived(NetworkIds.Username));

        AddOwnAvatar();
        // The name is sent only once the avatar stands. FFFFFFFF takes the place of a length and
        // means no text; 01000000 is the length of "7", whose byte is 37.
        _server.Receive(NetworkIds.Username, "FFFFFFFF" + "0100000037");
    }

    [Fact]
    public void A_bubble_hangs_over_its_speaker_until_the_last_line_is_read()
    {
        AddAvatar(Ana, new Vector3(-2, 0, 8));
        AddAvatar(Ben, new Vector3(2, 0, 8));
        Hear(new ServerChatMessage("Ben", "one", $"{Ben}"));
        _world.Play(seconds: 1.5f);
        // The second line comes while the bubble still hangs, and its time counts from here: it
        // must be there after 4.2 seconds and gone after 4.5.
        Hear(new ServerChatMessage("Ben", new string('o', 47), $"{Ben}"));

        _world.Play(seconds: 4.2f);
        // Ben stands right of the middle and Ana left of it, so a bubble over the wrong head would
        // fail here.
        Assert.True(Assert.Single(Find.All<UIChatBubbleItem>()).Frame.ScreenArea.X > Window.Width / 2);
        _world.Play(seconds: 0.3f);
        Assert.Empty(Shown<UIChatBubbleItem>());
    }

    [Fact]
    public void A_long_line_over_a_head_at_the_upper_edge_stays_in_the_picture()
    {
        AddAvatar(Ben, new Vector3(0, 2, 8));
        // Twenty times nine characters and 19 spaces make 199, just below the 200 at which the log
        // cuts a line.
        Hear(new ServerChatMessage("Ben", string.Join(' ', Enumerable.Repeat("and so on", 20)), $"{Ben}"));
        _world.Play(seconds: 1);
        var bubble = Find.First<UIChatBubbleItem>()!.Frame.ScreenArea;
        Assert.InRange(bubble.Y, -0.5f, Window.Height - bubble.Height + 0.5f);
    }

    [Fact]
    public void A_line_of_somebody_at_the_side_of_the_picture_can_be_read()
    {
        // The loop moves Ben to the right in small steps until he is within 30 pixels of the edge,
        // whatever the size of the window. A wide bubble centred on him would stick out.
        var ben = AddAvatar(Ben, new Vector3(0, 0, 8));
        while (Cameras.Main!.ToScreen(ben.Position).X < Window.Width - 30) ben.Position += 0.05f * Vector3.UnitX;
        Hear(new ServerChatMessage("Ben", "Come over here, I have found a carrot!", $"{Ben}"));
        _world.Play(seconds: 1);
        var bubble = Find.First<UIChatBubbleItem>()!.Frame.ScreenArea;
        Assert.InRange(bubble.X, -0.5f, Window.Width - bubble.Width + 0.5f);
    }

    [Fact]
    public void Friends_who_stand_together_can_read_each_others_names_and_words()
    {
        AddAvatar(Ana, new Vector3(-0.2f, 0, 8));
        AddAvatar(Ben, new Vector3(0.2f, 0, 8.4f));
        _server.Send(NetworkIds.Username, new ServerUsernameMessage("Ana", $"{Ana}"));
        _server.Send(NetworkIds.Username, new ServerUsernameMessage("Ben", $"{Ben}"));
        Hear(new ServerChatMessage("Ana", "Shall we play?", $"{Ana}"));
        Hear(new ServerChatMessage("Ben", "Yes! Where is the ball?", $"{Ben}"));
        _world.Play(seconds: 1);

        var areas = Find.All<OverheadItem>().ConvertAll(item => item.Frame.ScreenArea);
        Assert.Equal(4, areas.Count);
        // An area overlaps itself, so a single match means that it touches none of the other
        // three. The four are two names and two bubbles.
        Assert.All(areas, area => Assert.Single(areas, other => other.Overlaps(area)));
    }

    [Fact]
    public void The_log_keeps_the_newest_lines_as_they_were_typed_but_short_and_on_one_line()
    {
        // Four lines are heard and three are kept, so the empty first one drops out at the end.
        _chat.uiChatLogComponent.maxChatMessageToSave = 3;
        Hear(new ServerChatMessage(null, null, null));
        Hear(new ServerAnnouncement("Market day"));
        // The tag must appear as typed and not colour the text, and the line break becomes a
        // space. A sender without an avatar is logged all the same.
        Hear(new ServerChatMessage("Ben", "<color=red>\nhot", "nobody"));
        Assert.Contains(Find.All<Label>(), label => label.Text == "[Server Announcement]: Market day");
        Assert.Contains(Find.All<Label>(), label => label is { Text: "<color=red> hot", ReadsTags: false });

        Hear(new ServerChatMessage("Ben", new string('o', 5000), $"{Ben}"));
        Assert.Equal(["Market day", "<color=red> hot", new string('o', 200) + "…"], Log());
    }

    /// <summary>
    /// Ahead and near, behind the camera, and ahead but too far away.
    /// </summary>
    [Theory]
    [InlineData(8, true)]
    [InlineData(-8, false)]
    [InlineData(40, false)]
    public void A_name_is_seen_near_and_before_the_camera_and_goes_with_its_avatar(float ahead, bool isSeen)
    {
        var ben = AddAvatar(Ben, new Vector3(0, 0, ahead));
        _server.Send(NetworkIds.Username, new ServerUsernameMessage("Ben", $"{Ben}"));
        // The sign exists from here on, so a name that is not shown is hidden and not merely late.
        _world.PlayUntil(() => ben.Get<PlayerUsernameListener>()!.currentUsedUsernameDisplayItem != null, "the name");
        _world.Frame();
        Assert.Equal(isSeen ? ["Ben"] : [], Shown<UIPlayerUsernameDisplayItem>());

        ben.Destroy();
        _world.Frame();
        Assert.Empty(Shown<UIPlayerUsernameDisplayItem>());
    }

    [Fact]
    public void The_name_of_a_sleeper_lies_down_too()
    {
        var ben = AddAvatar(Ben, new Vector3(0, 0, 8), root => root.Add<Animator>().Plan = new AnimationPlan().Flag("Sleep"));
        _server.Send(NetworkIds.Username, new ServerUsernameMessage("Ben", $"{Ben}"));
        _world.PlayUntil(() => ben.Get<PlayerUsernameListener>()!.currentUsedUsernameDisplayItem != null, "the name");
        _world.Frame();
        var name = Find.First<UIPlayerUsernameDisplayItem>()!.Frame;
        var before = name.ScreenArea.Y;
        ben.Get<Animator>()!.Set("Sleep", true);
        _world.Play(seconds: 1);
        // Y grows upwards on the screen, so a sign that has sunk has a smaller value.
        Assert.True(name.ScreenArea.Y < before - 20, $"{name.ScreenArea.Y} after {before}");
    }

    /// <summary>
    /// The body is built before the listeners are added, so an animator or a whole person is
    /// already on the avatar by then. The id is set before the first frame.
    /// </summary>
    private SceneObject AddAvatar(uint id, Vector3 at, Action<SceneObject>? body = null)
    {
        SceneObject avatar = null!;
        SceneObject.Compose(() =>
        {
            avatar = new SceneObject("Speaker") { Position = at };
            body?.Invoke(avatar);
            avatar.Add<NetworkAuthority>().NetworkIDSerialized = id;
            Talk.AddListeners(avatar);
        });
        _world.Frame();
        return avatar;
    }

    /// <summary>
    /// The game's singletons and the controls are made before the avatar. SetFirst then makes it
    /// the player's own; avatars from AddAvatar alone remain other people.
    /// </summary>
    private PlayerCharacter AddOwnAvatar()
    {
        GameModels.OpenWorks();
        _world.Add<TheGameplay>();
        _world.Add<TheData>();
        _world.Add<TheGame>();
        ControlTemplates.Controls.Make();
        var player = AddAvatar(Ana, new Vector3(0, 0, 8), root => AvatarTemplates.AddPerson(root)).Get<PlayerCharacter>()!;
        PlayerCharacter.SetFirst(player);
        return player;
    }

    private void Hear<T>(T line) where T : ComponentMessage, IChatMessage
    {
        // Compares the last line and not the count, because a full log stays at the same length
        // when a line is added.
        var before = _chat.uiChatLogComponent.Messages.LastOrDefault();
        _server.Send(NetworkIds.Chat, line);
        _world.PlayUntil(() => _chat.uiChatLogComponent.Messages.LastOrDefault() != before, "the line");
        _world.Frame();
    }

    private void Press(Key key)
    {
        InputFeed.Press(key);
        // A key reaches the game as a press and the text field as typed input, so both are fed.
        InputFeed.Type(new Typed(TypedKind.Key, key, KeyModifiers.None));
        // Read before the frame, since Return or Escape may close the field during it.
        var hadField = Focus.IsTyping;
        _world.Frame();
        Assert.False(hadField && Input.IsPressed(key), "The game has heard a key that was the line's.");
        InputFeed.Release(key);
        // A frame with the key up lets the next Press of the same key count as a new one.
        _world.Frame();
    }

    private IEnumerable<string?> Log() => _chat.uiChatLogComponent.Messages.Select(line => line.MessageContent);

    private static IEnumerable<string> Shown<T>() where T : OverheadItem => Find.All<T>().Select(item => item.GetBelow<Label>()!.Text);
}
