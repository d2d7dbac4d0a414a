/*
 * Gives its subclasses a menu screen and a guarded way to replace the running game. A subclass
 * calls AddMenu once and passes the column it gets to AddEntry for each button. Show then hands
 * the keys to the group's starting button. Loading and starting anew both run through
 * FadeOutAndRun, which waits behind a black screen before the change.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>
/// What the pause and the end of the game share: a column of buttons over the blurred world, and the ways to another game.
/// </summary>
public abstract class SavedGameMenu : UISlotPanel
{
    private const float CurtainSeconds = 1f;

    private bool _isChanging;

    public override void Show(bool instant = false)
    {
        base.Show(instant);
        if (MenuButton.GetGroupStart(Name).IsAlive(out var first)) Keys.Set(first.GetRect());
    }

    public void OnClickLoad()
    {
        var name = PlayerData.LoadLast().filename;
        // With no save under that name, a new game starts instead.
        if (PlayerData.HasSave(name)) FadeOutAndRun(() => TheGame.Load(name));
        else OnClickNew();
    }

    public void OnClickNew() => FadeOutAndRun(() =>
    {
        // Read before NewGame, so that the file name and the volume carry over into the new game.
        var old = PlayerData.LoadLast();
        TheGame.NewGame(old.filename, SceneNav.GetCurrentScene());
        PlayerData.LoadLast().master_volume = old.master_volume;
    });

    /// <summary>Covers the screen and gives the column for the buttons.</summary>
    protected Column AddMenu(string title)
    {
        var root = Get<Widget>()!;
        root.IsTarget = true;
        root.TakesKeys = true;
        // Added from back to front: the world, the veil over it, then the stage with title and
        // buttons.
        root.AddWidget<Image>("World").Fill().Object.Add<BlurredWorld>();
        root.AddWidget<Panel>("Veil").Fill().Look = new Look(Palette.Veil, default, 0);

        var stage = root.AddStage();
        stage.AddLabel(title, TextStyle.Title).At(160, 114).Color = Color.White;
        return stage.AddColumn(18).Wide(400).At(160, 236);
    }

    protected Button AddEntry(Column menu, string text, Icon icon, Action clicked, ButtonKind kind = ButtonKind.Quiet)
    {
        var button = menu.AddButton(text, clicked, kind, icon).Tall(68);
        button.IsInList = true;
        // The new button is already counted, so the first sees 1 and becomes the starting one; the
        // second sees 2.
        MenuButton.AddTo(button, group: Name, starting: menu.Object.ChildCount == 1);
        return button;
    }

    protected void ConfirmNewGame() => Dialog.Ask(
        canvas_group!, "Start a new game?", "Your gold and all you gathered or built are lost. What belongs to your account stays.",
        "New game", OnClickNew, sign: Icons.Sprout, isDanger: true);

    private void FadeOutAndRun(Action change)
    {
        // A second click during the wait is ignored, so two changes cannot overlap.
        if (_isChanging) return;

        _isChanging = true;
        var black = BlackPanel.Get();
        // Without a black panel the change still comes, after the same second.
        if (black != null) black.Show();
        Delay(CurtainSeconds, change);
    }
}
