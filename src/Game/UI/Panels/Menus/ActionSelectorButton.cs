/*
 * Ties a menu row to its action: SetButton stores and shows it, and the menu reads it back through
 * GetAction when the row is chosen. Without an item slot the title is the general one.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>One row of a menu of actions.</summary>
public class ActionSelectorButton : UISlot
{
    private SAction? _action;

    public SAction? GetAction() => _action;

    public static ActionSelectorButton AddTo(Widget menu) => menu.AddWidget<MenuRow>("Action").Object.Add<ActionSelectorButton>();

    public void SetButton(SAction action, ItemSlot? slot)
    {
        _action = action;
        var row = (MenuRow)GetRect();
        row.Text = slot == null ? action.localizedTitle : action.GetTitle(slot);
        row.Icon = action.iconAction ?? Icons.Hand;
        Object.SetActive(true);
    }
}
