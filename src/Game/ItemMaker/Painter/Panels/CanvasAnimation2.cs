/*
 * Toggles a drop-down menu: OnDropDownButtonClick flips isOpenMenu, then sets the menu's
 * visibility and the button's light from it.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>A button that drops a menu down.</summary>
public class CanvasAnimation2 : Script
{
    public Choice dropDownButton = null!;
    public SceneObject menu = null!;
    public bool isOpenMenu;

    protected override void OnCreate() => menu.SetActive(false);

    protected override void OnFrame()
    {
        // Presses over the interface are left out, so entries of the open menu can still be
        // clicked.
        if (isOpenMenu && Input.IsPressed(Key.Mouse0) && !Pointer.IsOverInterface) OnDropDownButtonClick();
    }

    public void OnDropDownButtonClick()
    {
        isOpenMenu = !isOpenMenu;
        menu.SetActive(isOpenMenu);
        dropDownButton.IsLit = isOpenMenu;
    }
}
