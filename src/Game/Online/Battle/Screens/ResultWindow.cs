/*
 * Builds and fills the window that closes a match, for both winner and loser. Fill creates the
 * widgets once, before any hook; each opening then writes place, kills and portrait, hides both
 * message panels and holds the buttons back for a moment. ShowPanelReward and ShowPanelError can
 * come later and replace each other, so a late reply from the server changes only the panel.
 * Subclasses give the title, the rim color and the side.
 */
using Corvane.Addon;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// The end of a match: the player's face, how it went, and the ways on. They work whatever the master server has replied.
/// </summary>
public abstract class ResultWindow : BattleWindow
{
    public Button buttonRestart = null!;
    public Button buttonBackToMenu = null!;
    public Row panelReward = null!;
    public Widget panelError = null!;
    public Label textErrorMessage = null!;

    private const float PortraitSize = 320;
    private const float UnreadSeconds = 1;

    /// <summary>
    /// Only chooses the wording when there are no points. The text names the 30 seconds itself, so
    /// both have to change together.
    /// </summary>
    private static readonly TimeSpan s_unpaidTime = TimeSpan.FromSeconds(30);

    private Row _ways = null!;
    private Image _face = null!;
    private Label _place = null!;
    private Label _kills = null!;
    private Label _reward = null!;
    private Label _reason = null!;

    protected abstract string Title { get; }
    protected abstract Color RimColor { get; }
    protected abstract bool IsWinner { get; }

    protected override void OnEnable()
    {
        base.OnEnable();
        HideAllSubPanels();
        // The stats panel is hidden by the time a result is shown, hence the search among inactive
        // ones.
        var stats = Frame!.GetBelow<UIPanelPlayerStats>(inactiveToo: true)!;
        // Place is set when the match ends, before this window is opened.
        _place.Text = $"{Frame.Get<BattleRoyaleAnalytics>()!.Place}";
        _kills.Text = $"{stats.playerKillStats}";
        _face.Sprite = Frame.Get<FighterPortrait>()!.PictureOf(IsWinner);
        // Comes after the base has set the focus, as it blocks the buttons again on every opening.
        HoldBackWays();
    }

    public void HideAllSubPanels()
    {
        panelError.Object.SetActive(false);
        panelReward.Object.SetActive(false);
    }

    public void ShowPanelReward()
    {
        HideAllSubPanels();
        var match = Frame!.Get<BattleRoyaleAnalytics>()!;
        // Without an answer from the master server both panels stay hidden.
        if (match.WonPoints is not { } points) return;

        // 12 points read "+12 Points" in English. With none, a match of 20 s gets the first text
        // and one of 45 s the second.
        _reward.Text = points > 0
            ? "+" + string.Format(Languages.Translate("{0:n0} Points"), points)
            : Languages.Translate(match.PlayedTime < s_unpaidTime ? "Points begin after 30 s" : "No points for this match");
        var reason = Languages.Translate(IsWinner ? "for {0} in the battle and the victory" : "for {0} in the battle");
        _reason.Text = string.Format(reason, MatchReport.Format(match.PlayedTime));
        _reason.Object.SetActive(points > 0);
        panelReward.Object.SetActive(true);
    }

    public void ShowPanelError(string message)
    {
        // Also takes away an earlier reward, so at most one of the two panels is shown.
        HideAllSubPanels();
        textErrorMessage.Text = Languages.Translate(message);
        panelError.Object.SetActive(true);
    }

    protected override void Fill(Widget stage)
    {
        var column = stage.AddColumn(24).At(Spot.Center);
        column.Across = Align.Center;
        column.AddLabel(Title, TextStyle.LargeTitle).Color = Color.White;
        AddPortrait(column);

        var card = column.AddCard(560, padding: 32);
        card.Gap = 18;
        var figures = card.AddRow(12);
        _place = AddFigure(figures, Icons.Trophy, "Place");
        _kills = AddFigure(figures, Icons.Skull, "Killed");
        AddReward(card);
        AddError(card);

        _ways = card.AddRow(16);
        buttonBackToMenu = _ways.AddButton("Home", () => SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE), icon: Icons.House).Tall(72);
        buttonRestart = _ways.AddButton("Play again", PlayAgain, ButtonKind.Primary, Icons.Play).Tall(72).Growing();
    }

    // The buttons that dash and strike also choose, and whoever still presses them has read nothing yet.
    private void HoldBackWays()
    {
        _ways.IsInert = true;
        _ways.Alpha = 0;
        // Serves as a timer: its setter does nothing, and only the arrival after a second counts.
        var reading = new Glide(_ways, static _ => { });
        reading.Arrived = ShowWays;
        reading.GoTo(1, UnreadSeconds, Curve.Even);
    }

    private void ShowWays()
    {
        // The buttons work from the start of the fade, not from its end. They are released before
        // the focus is set on one of them.
        _ways.IsInert = false;
        Focus.Set(buttonRestart);
        new Glide(_ways, value => _ways.Alpha = value).GoTo(1, 0.25f, Curve.Even);
    }

    private void AddReward(Column card)
    {
        panelReward = card.AddRow(14).Named("Reward").Tall(96);
        panelReward.Look = new Look(Palette.SlotYellow, default, 0);
        panelReward.Corner = 18;
        panelReward.Pack = Align.Center;
        panelReward.AddWidget<Symbol>().Sized(48, 48).Artwork = Coins.Star;
        var texts = panelReward.AddColumn();
        _reward = texts.AddLabel("", TextStyle.Heading2);
        // Star, gap and text need 48 + 14 + 400 = 462 units, which fit in the 560 wide card with
        // its padding of 32 on either side.
        _reward.MaxWidth = 400;
        _reason = texts.AddNote("", TextStyle.Small);
        _reason.MaxWidth = 400;
    }

    /// <summary>
    /// IsOnline is read at the press. An online match leads back to the room, any other straight
    /// into a new battle.
    /// </summary>
    private static void PlayAgain() =>
        SceneNav.Leave(NetworkHostHelper.IsOnline ? SceneNameConfig.NETWORK_ROOM_CLIENT_SIDE : SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE);

    private static Label AddFigure(Widget figures, Icon icon, string caption)
    {
        var tile = figures.AddListRow(height: 72).Growing();
        tile.Padding = new Sides(20, 0, 24, 0);
        tile.AddSymbol(icon, 30).Color = Accent.Battle.Base;
        // The growing caption pushes the figure to the right edge. The returned label stays empty
        // until OnEnable writes to it.
        tile.AddNote(caption, TextStyle.Body).Growing();
        return tile.AddLabel("", TextStyle.Heading2);
    }

    private void AddPortrait(Widget column)
    {
        var rim = column.AddWidget<Panel>("Portrait").Sized(PortraitSize, PortraitSize);
        rim.Look = new Look(RimColor, default, 0);
        // Half the side makes a circle. The sky lies 12 further in, so it is 296 wide and its
        // corner of 148 is again half of that; the face takes the same corner.
        rim.Corner = PortraitSize / 2;
        var sky = rim.AddWidget<Panel>("Sky").Fill(12);
        sky.Look = new Look(Palette.PortraitSky, default, 0);
        sky.Corner = rim.Corner - 12;
        _face = sky.AddWidget<Image>("Face").Fill();
        _face.Corner = sky.Corner;
    }

    private void AddError(Widget card)
    {
        var row = card.AddRow(14).Named("Error");
        row.Look = new Look(Palette.BadTint, default, 0);
        row.Corner = 18;
        row.Padding = new Sides(20, 14);
        row.AddSymbol(Icons.Warning, 30).Color = Palette.Bad;
        textErrorMessage = row.AddLabel("", TextStyle.Body).Growing();
        textErrorMessage.MaxLines = 3;
        // The whole row is the panel, so hiding it takes the symbol along with the text.
        panelError = row;
    }
}
