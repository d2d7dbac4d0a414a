/*
 * Lets the player start and stop the search for a match and shows how it goes. A click only sends
 * a command; the display changes in SetFinding, once the manager reports that the search was
 * queued or cancelled. A found room opens the popup that joins it. If the window is hidden without
 * a room, the minimized panel takes over and is told whether a search is running.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.MatchmakingSystem.UI;

/// <summary>The window with the button that starts and stops the search for a match.</summary>
public class UIWindowRoomManagerMatchmaking : ScreenController, IScreenIDProvider
{
    public const string SCREEN_ID = nameof(UIWindowRoomManagerMatchmaking);

    private const string Invitation = "Twenty fighters, one ring that closes. The computer takes the places that stay free.";

    private NetcodeRoomManager _netcodeRoomManager = null!;
    private Button _buttonFindMatch = null!;
    private Label _status = null!;
    private Ring _search = null!;
    /// <summary>
    /// Follows the manager's reports, not the clicks, so the button's text and what FindOrCancel
    /// does agree.
    /// </summary>
    private bool _isFinding;
    /// <summary>
    /// Tells WhileHiding that the popup has taken over, so that the minimized panel stays away.
    /// </summary>
    private bool _hasRoom;

    public string ScreenID => SCREEN_ID;
    public override bool IsWindow => true;

    public static SceneObject AddTo(Widget stage, NetcodeRoomManager manager)
    {
        // Declared ahead of the window because the close callback captures it; the component
        // itself can be added only once the window exists.
        UIWindowRoomManagerMatchmaking screen = null!;
        var window = stage.AddWindow("Battle with others", Icons.Sword, 720, 480, () => screen.Close()).At(Spot.Center);
        screen = window.Object.Add<UIWindowRoomManagerMatchmaking>();
        screen._netcodeRoomManager = manager;
        screen.AddContent(window);
        // Subscribed after AddContent, since SetFinding writes to the widgets created there.
        manager.OnQueueMatchmakingSuccess.Add(screen, () => screen.SetFinding(true));
        manager.OnCancelMatchmakingSuccess.Add(screen, () => screen.SetFinding(false));
        manager.OnFindMatchFailed.Add(screen.ShowFailure);
        manager.OnGetRoomSuccess.Add(screen.OnGetRoomSuccess);
        return window.Object;
    }

    protected override void OnEnable() => Focus.Set(_buttonFindMatch);

    protected override void OnFrame()
    {
        // One turn takes two seconds: at 5 seconds, 5 / 2 % 1 = 0.5 fills half the ring. The cast
        // comes after the remainder, so a long running time costs no precision.
        if (_isFinding) _search.FillAmount = (float)(Time.UnscaledNow / 2 % 1);
    }

    protected override void WhileHiding()
    {
        if (!_hasRoom)
            Frame!.ShowPanel(UIPanelMatchmakingMinimizedWindow.SCREEN_ID, new UIPanelMatchmakingMinimizedWindow.PayloadData(_isFinding));
    }

    private void AddContent(Column window)
    {
        window.AddRow(28, row =>
        {
            var picture = RoomPicture.AddTo(row, 200);
            _search = picture.AddWidget<Ring>("Search").Fill();
            _search.HasGlass = false;
            _search.Color = Accent.Battle.Base;
            row.AddColumn(8, texts =>
            {
                texts.AddLabel("Battle royale", TextStyle.Heading2);
                _status = texts.AddNote("", TextStyle.Body);
                _status.MaxLines = 4;
            }).Growing();
        }).Growing();
        _buttonFindMatch = window.AddButton("", FindOrCancel, ButtonKind.Primary).Tall(76).After(20);
        // Last, because it needs the ring, the status and the button, and gives the latter two
        // their first texts.
        SetFinding(false);
    }

    private void FindOrCancel()
    {
        if (_isFinding) _netcodeRoomManager.CmdCancelFindMatch();
        else _netcodeRoomManager.CmdFindMatch();
    }

    private void SetFinding(bool finding)
    {
        _isFinding = finding;
        // Any report on the search makes an earlier room obsolete. Whoever wants the flag set must
        // do so after this call.
        _hasRoom = false;
        _search.Object.SetActive(finding);
        _status.Text = Languages.Translate(finding ? "Looking for a room. You can close this window meanwhile." : Invitation);
        // Takes back the colour that ShowFailure may have left.
        _status.Color = Palette.SecondInk;
        _buttonFindMatch.Text = Languages.Translate(finding ? "STOP FINDING" : "FIND MATCH");
        _buttonFindMatch.Kind = finding ? ButtonKind.Danger : ButtonKind.Primary;
        _buttonFindMatch.Icon = finding ? Icons.Close : Icons.Search;
    }

    /// <summary>
    /// Changes the status line only; _isFinding and the button stay as they are. A hidden window
    /// cannot show the reason, so a toast does.
    /// </summary>
    private void ShowFailure(string reason)
    {
        GameSounds.Play("failure");
        _status.Text = Languages.Translate(reason);
        _status.Color = Palette.Bad;
        if (!IsVisible) Toasts.ShowBad(reason);
    }

    private void OnGetRoomSuccess(NetcodeRoom room)
    {
        SetFinding(false);
        // Must stand between its neighbours: SetFinding clears the flag, and WhileHiding needs it
        // if opening the popup hides this window.
        _hasRoom = true;
        Frame!.OpenWindow(UIPopupWindowMatchmakingFound.SCREEN_ID, new WindowPayloadDataNetcodeRoom(room));
    }
}
