using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>One row of a menu of actions.</summary>
public class ActionSelectorButton : UISlot
{
    private SAction? action;

    public SAction? GetAction() => action;

    public static ActionSelectorButton AddTo(Widget menu) => menu.AddWidget<MenuRow>("Action").Object.Add<ActionSelectorButton>();

    public void SetButton(SAction action, ItemSlot? slot)
    {
        this.action = action;
        var row = (MenuRow)GetRect();
        row.Text = slot == null ? action.localizedTitle : action.GetTitle(slot);
        row.Icon = action.iconAction ?? Icons.Hand;
        Object.SetActive(true);
    }
}
