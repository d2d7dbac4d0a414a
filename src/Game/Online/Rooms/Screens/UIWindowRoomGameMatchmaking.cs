/*
 * Presents the room while its members wait for the match. AddTo builds the frame with empty texts;
 * OnPayload fills in the game, subscribes to the room's state and has ShowMembers draw the seats,
 * which happens again at each change. The countdown does not come by that event: OnFrame reads it
 * from the room. The buttons only call the room, and what they show changes when ShowMembers next
 * runs.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.MatchmakingSystem.UI;

/// <summary>The room before the match: who is there, who is ready, and how long it is until the start.</summary>
public class UIWindowRoomGameMatchmaking : ScreenController<WindowPayloadDataNetcodeRoom>, IScreenIDProvider
{
    public const string SCREEN_ID = nameof(UIWindowRoomGameMatchmaking);

    private const int Columns = 4;
    /// <summary>
    /// Four seats take 4 * 252 = 1008 of the window's 1120, which leaves 112 for gaps and margins.
    /// </summary>
    private const float SeatWidth = 252;
    /// <summary>
    /// The countdown clicks at 3, 2 and 1.
    /// </summary>
    private const int TickingSeconds = 3;

    private static readonly Accent[] s_previews = [Accent.Battle, Accent.Play, Accent.Home, Accent.Build, Accent.Goods];

    private Label _textGameName = null!;
    private Panel _imageGamePreview = null!;
    private Label _count = null!;
    private Ring _countdown = null!;
    private Column _seats = null!;
    private Button _go = null!;
    /// <summary>
    /// The longest remaining time seen so far, taken as the whole countdown because the room tells
    /// only what is left. If 30 was the most, the ring is half full at 15.
    /// </summary>
    private float _wholeSeconds;
    /// <summary>
    /// The number last handled by OnFrame. As it starts at 0, the ring gets no text before a
    /// countdown runs.
    /// </summary>
    private int _shownSeconds;

    public string ScreenID => SCREEN_ID;
    public override bool IsWindow => true;

    /// <summary>
    /// Usable only once a payload is set, which is why OnFrame tests Payload first.
    /// </summary>
    private NetcodeRoom Room => Payload!.netcodeRoom;

    public static SceneObject AddTo(Widget stage)
    {
        var window = stage.AddWindow("Battle room", Icons.Friends, 1120, 760).At(Spot.Center);
        var screen = window.Object.Add<UIWindowRoomGameMatchmaking>();
        window.AddRow(24, screen.AddHead);
        screen._seats = window.AddColumn(10).After(24).Growing();
        window.AddRow(16, screen.AddButtons).After(20);
        return window.Object;
    }

    protected override void OnFrame()
    {
        if (Payload == null || Room == null) return;

        var left = Room.SecondsUntilStart;
        _wholeSeconds = Math.Max(_wholeSeconds, left);
        // The divisor is at least 1, so that a room without a countdown gives 0 and not 0 / 0.
        _countdown.FillAmount = left / Math.Max(_wholeSeconds, 1);

        // Rounded up: 2.1 seconds show as 3, and 0 appears only when the time is over.
        var seconds = (int)MathF.Ceiling(left);
        // Lets the text and the click below happen once per number, not once per frame.
        if (seconds == _shownSeconds) return;

        _shownSeconds = seconds;
        _countdown.Text = $"{seconds}";
        if (seconds is > 0 and <= TickingSeconds) GameSounds.Click();
    }

    protected override void OnPayload(WindowPayloadDataNetcodeRoom payload)
    {
        var info = Room.RoomBriefInfo;
        _textGameName.Text = Languages.Translate(
            info.gameName == SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE ? "Battle royale" : $"{info.gameName}");
        _imageGamePreview.Look = new Look(Chance.Shared.Pick(s_previews).Tint, default, 0);
        // The event tells only of later changes, so the members already there are drawn by the
        // direct call that follows.
        Room.OnRoomStateChanged.Add(this, _ => ShowMembers());
        ShowMembers();
    }

    private void AddHead(Row head)
    {
        _imageGamePreview = RoomPicture.AddTo(head, 120);
        head.AddColumn(4, texts =>
        {
            _textGameName = texts.AddLabel("", TextStyle.Heading2);
            _count = texts.AddNote("", TextStyle.Body).Named("Member count");
        }).Growing();
        head.AddNote("Starts in", TextStyle.Label);
        _countdown = head.AddWidget<Ring>("Countdown").Sized(104, 104);
    }

    private void AddButtons(Row row)
    {
        row.AddButton("Leave", Leave, icon: Icons.Leave).Sized(220, 72);
        row.AddSpace();
        _go = row.AddButton("", Go, ButtonKind.Primary).Sized(320, 72);
    }

    /// <summary>
    /// Rebuilds the seats from nothing. The loop that empties the column counts on DestroyNow
    /// taking a child out at once; a delayed removal would keep it running.
    /// </summary>
    private void ShowMembers()
    {
        // Never fewer places than members: a limit of 10 with 12 present reads "12 of 12".
        // Math.Clamp throws if its lower bound is above the upper, so PlayerCount must not exceed
        // MaxPlayers.
        var places = Math.Clamp(Room.roomConfig.maxPlayerCanJoinRoom, Room.PlayerCount, NetcodeRoom.MaxPlayers);
        _count.Text = string.Format(Languages.Translate("Players: {0} of {1}"), Room.PlayerCount, places);
        while (_seats.Object.ChildCount > 0) _seats.Object.GetChild(0).DestroyNow();
        // Draws MaxPlayers seats whatever the room's own limit is. Seats beyond the last member
        // get null, which AddSeat shows as the computer.
        foreach (var line in Enumerable.Range(0, NetcodeRoom.MaxPlayers).Chunk(Columns))
        {
            var row = _seats.AddRow(12);
            foreach (var seat in line) AddSeat(row, Room.Players.ElementAtOrDefault(seat));
        }

        var isReady = Room.GetLocalRoomPlayer() is { isReady: true };
        // Names what a click will do, not the present state: a member who is ready reads "Not
        // ready". Being host outranks both.
        _go.Text = Languages.Translate(Room.AmIHostPlayer ? "Start now" : isReady ? "Not ready" : "Ready");
        _go.Icon = Room.AmIHostPlayer ? Icons.Play : isReady ? Icons.Clock : Icons.Check;
        _go.Kind = Room.AmIHostPlayer || !isReady ? ButtonKind.Primary : ButtonKind.Quiet;
    }

    private void AddSeat(Row line, NetcodeRoomPlayer? member)
    {
        // Without the null test, empty seats would count as the player's own while there is no
        // local member, since null equals null.
        var seat = line.AddListRow(isOwn: member != null && member == Room.GetLocalRoomPlayer(), height: 64).Wide(SeatWidth);
        if (member == null)
        {
            seat.Look = Look.Off;
            seat.AddSymbol(Icons.Gamepad, 24).Color = Palette.DarkRim;
            seat.AddLabel(Languages.Translate("Computer"), TextStyle.Small).Color = Palette.OffInk;
            return;
        }

        // Covers a null name and an empty one.
        var name = member.playerName is { Length: > 0 } given ? given : Languages.Translate("Guest");
        var disc = seat.AddWidget<Panel>("Member").Sized(42, 42);
        disc.Look = new Look(Room.IsHost(member) ? Palette.Sun : Palette.PortraitSky, default, 0);
        disc.Corner = 21;
        disc.AddSymbol(Room.IsHost(member) ? Icons.Star : Icons.Person, 24).At(Spot.Center);
        seat.AddLabel(name, TextStyle.Body.WithWeight(Weight.Bold)).Growing();
        seat.AddSymbol(member.isReady ? Icons.Check : Icons.Clock, 24).Color = member.isReady ? Palette.Good : Palette.Hint;
    }

    private void Go()
    {
        if (Room.AmIHostPlayer) Room.LoadSceneGame();
        else Room.SetPlayerReadyState();
    }

    private void Leave()
    {
        // Comes before the change of scene, with which RoomNetwork ends the connection on a
        // client.
        Room.LeaveRoom();
        SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);
    }
}
