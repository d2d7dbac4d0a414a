/*
 * Puts a pause button in the top right corner; the button, Cancel and the gamepad's Start all lead
 * to Open.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>The pause button of a battle, which Escape and Start press too.</summary>
public class UIPanelPause : ScreenController, IBattleScreen
{
    public Button buttonPause = null!;

    public void Compose(Widget sheet)
    {
        var size = App.IsMobile ? 72 : 60;
        buttonPause = sheet.AddEdges().AddButton("", Open, ButtonKind.Glass, Icons.Pause).Named("Pause").Sized(size, size)
            .At(Spot.TopRight, BattleScreens.Margin, BattleScreens.Margin);
        buttonPause.Object.Add<SeeThroughPanel>();
    }

    protected override void OnFrame()
    {
        if (Buttons.IsPressed("Cancel") || Gamepad.IsPressed(GamepadButton.Start)) Open();
    }

    private void Open()
    {
        // Cancel is still read while a window is up, so without the null check a press would open
        // the pause window over the current one.
        if (IsVisible && Frame!.CurrentWindow == null) Frame.OpenWindow(nameof(UIPopupWindowPause));
    }
}
