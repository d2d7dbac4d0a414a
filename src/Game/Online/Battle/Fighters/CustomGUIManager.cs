using KorvelEngine.Multiplayer;
using Quorrin.Engine.Interface;

namespace Combat.Addons;

/// <summary>Knows the frame of the battle screens, and chooses between the touch and the desktop controls.</summary>
public class CustomGUIManager : SceneSingleton<CustomGUIManager>
{
    public ScreenFrame UIFrame => Get<ScreenFrame>()!;

    public void SetMobileControlsActive(bool state, CustomInputManager inputManager, MovementControl movementControl)
    {
        UIFrame.ShowPanel("UIPanelControlMode", new UIPanelControlMode.PayloadData(inputManager, state, movementControl));
        UIFrame.ShowPanel("UIPanelControlModeDesktop", new UIPanelControlMode.PayloadData(inputManager, !state, movementControl));
    }
}
