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

    private Button Button => (Button)GetRect();

    public static CategorySlot AddTo(Widget bar) => bar.AddButton("", icon: Icons.Cube).Sized(80, 80).Object.Add<CategorySlot>();

    public void SetSlot(GroupData shown)
    {
        group = shown;
        Button.Icon = s_icons.GetValueOrDefault(shown.group_id, Icons.Cube);
        Object.Name = $"Category {shown.group_id}";
        Object.SetActive(true);
    }

    public override void SetSelected(bool selected)
    {
        base.SetSelected(selected);
        Button.Kind = selected ? ButtonKind.Chosen : ButtonKind.Quiet;
    }
}
