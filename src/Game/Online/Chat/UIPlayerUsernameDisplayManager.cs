using KorvelEngine.ChatSystem;
using Quorrin.Engine.Interface;

namespace KorvelEngine.UsernameSystem;

/// <summary>The name tags of a scene.</summary>
public class UIPlayerUsernameDisplayManager : OverheadPool<UIPlayerUsernameDisplayItem>
{
    protected override float Lift => 12;

    protected override UIPlayerUsernameDisplayItem AddItem(Widget layer)
    {
        var tag = layer.AddRow().Tall(32).Named("Name tag");
        tag.Look = new Look(Palette.NameGlass, default, 0);
        tag.Corner = 16;
        tag.Padding = new Sides(14, 0);
        return tag.Object.Add<UIPlayerUsernameDisplayItem>(item =>
        {
            item.usernameFrame = tag;
            item.textUsername = tag.AddLabel("", TextStyle.SmallStrong);
        });
    }
}

/// <summary>What somebody is called.</summary>
public class UIPlayerUsernameDisplayItem : OverheadItem
{
    public Label textUsername = null!;
    public Widget usernameFrame = null!;

    public override Widget Frame => usernameFrame;
}
