/*
 * Makes and dresses a square icon button that stands for one recipe group. AddTo builds it with a
 * plain cube; SetSlot then gives it a group, with its icon and name, and shows it. SetSelected
 * only changes the look.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The button for one page of recipes.</summary>
public class CategorySlot : UISlot
{
    public GroupData? group;

    private static readonly Dictionary<string, Icon> s_icons = new()
    {
        ["tools"] = Icons.Hammer,
        ["buildings"] = Icons.House,
        ["furniture"] = Icons.Sofa,
        ["kitchen"] = Icons.Food,
        ["clothes"] = Icons.Shirt,
        ["hunting"] = Icons.Target,
        ["seeds"] = Icons.Sprout,
    };

    /// <summary>
    /// The cast holds because AddTo puts the slot on a PointerButton.
    /// </summary>
    private Button Button => (Button)GetRect();

    public static CategorySlot AddTo(Widget bar)
    {
        var button = bar.AddWidget<PointerButton>("Category").Sized(80, 80);
        button.Icon = Icons.Cube;
        return button.Object.Add<CategorySlot>();
    }

    public void SetSlot(GroupData shown)
    {
        group = shown;
        // A group that isn't in the table gets the cube, so a new group works without an entry.
        Button.Icon = s_icons.GetValueOrDefault(shown.group_id, Icons.Cube);
        Object.Name = $"Category {shown.group_id}";
        Object.SetActive(true);
    }

    public override void SetSelected(bool selected)
    {
        base.SetSelected(selected);
        Button.Kind = selected ? ButtonKind.Chosen : ButtonKind.Quiet;
    }

    // A click opens and closes the page. The key leads into it, which the slot does.
    private sealed class PointerButton : Button
    {
        protected override bool OnTyped(in Typed typed) => false;
    }
}
