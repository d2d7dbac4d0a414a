using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>Chooses between a plain wall, a window and a door, as soon as it is pressed.</summary>
public class WallModeButton : UIHover
{
    protected override void OnCreate()
    {
        base.OnCreate();
        buttonPrefab.bgImage.Object.Add<PressListener>().button = this;
    }

    protected override void OnEnable() => SubStateChange();

    public override void HandleClick()
    {
        ChooseMode();
        if (isMenu) menuopen!.SetActive(true);
    }

    protected override void SubStateChange()
    {
        if (buttonPrefab.IsSwapped != (InfoHolder.WallMode == subState)) buttonPrefab.SwapColor();
    }

    private void ChooseMode()
    {
        if (InfoHolder.WallMode == subState) return;

        InfoHolder.WallMode = (short)subState;
        ControlManager.current.SubStateChange();
    }

    // The tile takes the press, so it does not reach the object around it.
    private sealed class PressListener : Script, IPointerListener
    {
        public WallModeButton button = null!;

        public bool Handles(PointerAct act) => act == PointerAct.Down;
        public void OnPointer(PointerEvent happened) => button.ChooseMode();
    }
}
