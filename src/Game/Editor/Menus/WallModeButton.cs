namespace KorvelEngine.Editor.Menus;

/// <summary>Chooses between a plain wall, a window and a door.</summary>
public class WallModeButton : UIHover
{
    protected override void OnEnable() => SubStateChange();

    public override void HandleClick()
    {
        InfoHolder.WallMode = (short)subState;
        if (isMenu) menuopen!.SetActive(true);
        else ControlManager.current.SubStateChange();
    }

    protected override void SubStateChange()
    {
        if (buttonPrefab.IsSwapped != (InfoHolder.WallMode == subState)) buttonPrefab.SwapColor();
    }
}
