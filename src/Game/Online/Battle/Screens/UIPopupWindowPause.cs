/*
 * Builds the pause window and ties the pause of the match to it. OnEnable triggers Pause, while
 * ReturnToGame and GoHome trigger Unpause before they leave. Fill lays out the buttons, the volume
 * slider and, except on mobile, the key help.
 */
using Combat;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Pauses the battle for as long as it is open. Online it only rests the own fighter.</summary>
public class UIPopupWindowPause : BattleWindow, IKeyListener
{
    public Slider sliderVolume = null!;
    public Button buttonReturnToGame = null!;
    public Button buttonHomeMenu = null!;

    public static void DoPause() => MatchEvent.Trigger(MatchEventType.Pause);
    public static void DoUnpause() => MatchEvent.Trigger(MatchEventType.Unpause);

    protected override void OnEnable()
    {
        base.OnEnable();
        // Read again at each opening, as the volume can change elsewhere. Setting it silently
        // keeps Changed from calling SettingsPanel.SetVolume with the value just read.
        sliderVolume.SetSilently(Speaker.Volume);
        DoPause();
    }

    public bool OnKey(Key key)
    {
        // True is returned only for the two keys handled here; any other key is reported as not
        // used.
        if (key is not (Key.Escape or Key.Backspace)) return false;

        ReturnToGame();
        return true;
    }

    protected override void Fill(Widget stage)
    {
        var column = stage.AddColumn(24).At(Spot.Center);
        column.Across = Align.Center;
        column.AddLabel(NetworkPlayerManager.IsGameOnline() ? "The battle goes on" : "Paused", TextStyle.Title).Color = Color.White;

        var card = column.AddCard(520);
        card.Gap = 18;
        buttonReturnToGame = card.AddButton("Back to the battle", ReturnToGame, ButtonKind.Primary, Icons.Play).Tall(72);
        var volume = card.AddRow(16).Tall(60);
        volume.AddSymbol(Icons.Sound, 30);
        sliderVolume = volume.AddWidget<Slider>("Volume").Growing();
        sliderVolume.Changed.Add(SettingsPanel.SetVolume);
        card.AddButton("Map", () => Frame!.OpenWindow(nameof(UIPopupWindowSpawnMap)), icon: Icons.Map);
        buttonHomeMenu = card.AddButton("Home", GoHome, icon: Icons.House);
        // Ends the layout on mobile, so whatever should appear there too has to be added above
        // this line.
        if (TheGame.IsMobile()) return;

        KeyHelp.AddTo(stage,
            ("Move", ["W A S D"], "LS"),
            ("Aim", ["Mouse"], "RS"),
            ("Attack", ["Click", "Ctrl"], "RB"),
            ("Dash", ["Space", "Shift"], "A"),
            ("Skills", ["Q", "E"], "X Y"),
            ("Learn a skill", ["1", "2", "3"], "← ↑ →"),
            ("Back to the battle", ["Esc"], "B")).At(Spot.BottomLeft, BattleScreens.Margin, BattleScreens.Margin);
    }

    private void ReturnToGame()
    {
        // Close does not trigger Unpause in this class, so a new way out has to call DoUnpause
        // itself, as this one and GoHome do.
        DoUnpause();
        Close();
    }

    private static void GoHome()
    {
        DoUnpause();
        SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);
    }
}
