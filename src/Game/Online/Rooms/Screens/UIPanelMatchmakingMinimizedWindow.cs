/*
 * Keeps the search for a match within reach while its window is closed, as a row at the top edge
 * with either the button that reopens the window or a pill with a clock. AddTo builds both and
 * listens to the manager, and the payload of a showing decides which of them is visible. The clock
 * depends on _searchStart alone: a successful queueing sets it, a successful cancel clears it, and
 * OnFrame turns it into text.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.MatchmakingSystem.UI;

/// <summary>What is left of the matchmaking window when it is closed: the way back to it, or a pill with the running search.</summary>
public class UIPanelMatchmakingMinimizedWindow : ScreenController<UIPanelMatchmakingMinimizedWindow.PayloadData>, IScreenIDProvider,
    IKeyListener
{
    public const string SCREEN_ID = nameof(UIPanelMatchmakingMinimizedWindow);

    private Button _buttonMultiplayer = null!;
    private Button _buttonCancelFindMatch = null!;
    private Row _panelFindingMatch = null!;
    private Label _textElapsedTime = null!;
    /// <summary>
    /// Null until the manager reports that the search is queued, and again after a cancel. OnFrame
    /// leaves the clock alone while it is null.
    /// </summary>
    private double? _searchStart;
    /// <summary>
    /// The seconds now on the label. It starts at 0 to agree with the "0:00" from AddPill.
    /// </summary>
    private int _shownSeconds;

    public sealed record PayloadData(bool isFinding);

    public string ScreenID => SCREEN_ID;

    public static SceneObject AddTo(Widget edges, NetcodeRoomManager manager)
    {
        var row = edges.AddRow().At(Spot.Top, 0, 36);
        row.TakesKeys = true;
        var panel = row.Object.Add<UIPanelMatchmakingMinimizedWindow>();
        panel._buttonMultiplayer = row.AddButton("Multiplayer", panel.OpenWindow, ButtonKind.Primary, Icons.Friends).Tall(72);
        panel.AddPill(row, manager);
        // Keeps the first start if the event comes again during a search, so that the clock does
        // not jump back.
        manager.OnQueueMatchmakingSuccess.Add(panel, () => panel._searchStart ??= Time.UnscaledNow);
        manager.OnCancelMatchmakingSuccess.Add(panel.StopTimer);
        return row.Object;
    }

    /// <summary>
    /// After 75.4 seconds this gives 75 - 1 = 74, shown as 1:14. Math.Max holds the clock at 0 for
    /// the first two seconds.
    /// </summary>
    protected override void OnFrame()
    {
        // The first tick comes after a second and counts from 0.
        if (_searchStart is { } start) ShowTime(Math.Max((int)(Time.UnscaledNow - start) - 1, 0));
    }

    protected override void OnPayload(PayloadData payload)
    {
        ShowFinding(payload.isFinding);
        // Comes after ShowFinding, which has just activated the button that gets the focus.
        Focus.Set(payload.isFinding ? _buttonCancelFindMatch : _buttonMultiplayer);
    }

    /// <summary>With all windows closed, Escape leaves for the hub as the button in the corner does.</summary>
    public bool OnKey(Key key)
    {
        if (key is not (Key.Escape or Key.Backspace)) return false;

        SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);
        return true;
    }

    private void AddPill(Row row, NetcodeRoomManager manager)
    {
        _panelFindingMatch = row.AddRow(14).Tall(72);
        _panelFindingMatch.Look = Look.Glass;
        _panelFindingMatch.Corner = 36;
        _panelFindingMatch.Padding = new Sides(26, 0, 12, 0);
        _panelFindingMatch.AddSymbol(Icons.Search);
        _panelFindingMatch.AddLabel("Finding a match", TextStyle.Label);
        _textElapsedTime = _panelFindingMatch.AddLabel("0:00", TextStyle.Heading3).Named("Elapsed time").Wide(68);
        _textElapsedTime.Color = Palette.Sun;
        // Only asks for the cancel. The pill stays until the manager reports success and StopTimer
        // runs.
        _buttonCancelFindMatch = _panelFindingMatch.AddButton("Stop", manager.CmdCancelFindMatch, ButtonKind.Danger);
        _buttonCancelFindMatch.Height = Button.SmallHeight;
    }

    private void OpenWindow()
    {
        Frame!.HidePanel(SCREEN_ID);
        Frame.OpenWindow(UIWindowRoomManagerMatchmaking.SCREEN_ID);
    }

    private void StopTimer()
    {
        // Otherwise the next OnFrame would write the old time over the 0.
        _searchStart = null;
        ShowTime(0);
        ShowFinding(false);
    }

    private void ShowFinding(bool isFinding)
    {
        _buttonMultiplayer.Object.SetActive(!isFinding);
        _panelFindingMatch.Object.SetActive(isFinding);
    }

    private void ShowTime(int seconds)
    {
        // OnFrame comes here in each frame of a search, but the text is built only when the second
        // changes: 125 becomes 2:05.
        if (seconds != _shownSeconds) _textElapsedTime.Text = $"{seconds / 60}:{seconds % 60:D2}";
        _shownSeconds = seconds;
    }
}
