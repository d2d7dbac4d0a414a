using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.UI;

/// <summary>The button and the key that open the backpack in the world.</summary>
public class OpenEquipmentMenu : Script
{
    public EquipmentPanel EquipPanel = null!;
    public Button OpenEquipment = null!;

    protected override void OnFirstFrame() => OpenEquipment.Clicked.Add(this, OnOpenEquipmentPanel);

    protected override void OnFrame()
    {
        if (Gamepad.IsPressed(GamepadButton.Back) && EquipPanel.IsOpen)
        {
            EquipPanel.OnBackButtonClick();
            return;
        }

        var isWanted = Input.IsPressed(Key.I) || Gamepad.IsPressed(GamepadButton.Back);
        if (!isWanted || Focus.IsTyping || EquipPanel.IsOpen) return;

        // The menu of a well or a fire wants something out of the backpack.
        if (ActionSelector.Get().IsAlive(out var menu) && menu.IsVisible()) menu.Hide(instant: true);
        OnOpenEquipmentPanel();
    }

    public void OnOpenEquipmentPanel()
    {
        if (EquipPanel.IsOpen) EquipPanel.OnBackButtonClick();
        else if (TheUI.MayOpenScreen()) EquipPanel.Open();
    }
}
