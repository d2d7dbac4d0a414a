namespace KorvelEngine.Editor.Menus;

/// <summary>Chooses between a plain wall, a window and a door.</summary>
public class WallModeButton : UIHover
{
    protected override bool IsChosen => InfoHolder.wallMode == subState;

    public override void HandleClick()
    {
        InfoHolder.wallMode = (short)subState;
        ControlManager.current.SubStateChange();
    }
}
