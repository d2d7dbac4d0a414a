using KorvelEngine.ChatSystem;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.UsernameSystem;

/// <summary>The name tags of a scene.</summary>
public class UIPlayerUsernameDisplayManager : OverheadPool<UIPlayerUsernameDisplayItem>
{
    private const float TagHeight = 32;

    protected override float Lift => 12;
    protected override float Gap => 4;

    // A tag that is farther away names nobody.
    protected override float HighestRise => 3 * (TagHeight + Gap);
    protected override bool PutsLowerHeadFirst => true;

    public override UIPlayerUsernameDisplayItem Take(SceneObject avatar)
    {
        var tag = base.Take(avatar);

        // One's own name hangs before the ground to which one wants to walk.
        tag.Frame.IsSign = !(PlayerCharacter.GetFirst().IsAlive(out var player) && player.Object == avatar);
        return tag;
    }

    /// <summary>How much higher than a single tag those over an avatar reach: its own, and what had to rise above that.</summary>
    public float RiseOver(SceneObject avatar)
    {
        Widget? top = null;
        var rise = 0f;
        for (var i = 0; i < Active.Count; i++)
        {
            var tag = Active[i];
            var isOwn = tag.Avatar == avatar;
            if (!tag.Object.IsActive || !(isOwn || (top != null && IsRightAbove(tag.Frame, top)))) continue;

            rise += isOwn ? tag.Rise : tag.Frame.AnchoredPosition.Y - top!.AnchoredPosition.Y;
            top = tag.Frame;
        }

        return rise;
    }

    protected override UIPlayerUsernameDisplayItem AddItem(Widget layer)
    {
        var tag = layer.AddRow().Tall(TagHeight).Named("Name tag");
        tag.Look = new Look(Palette.NameGlass, default, 0);
        tag.Corner = 16;
        tag.Padding = new Sides(14, 0);
        return tag.Object.Add<UIPlayerUsernameDisplayItem>(item =>
        {
            item.usernameFrame = tag;
            item.textUsername = tag.AddLabel("", TextStyle.SmallStrong);
        });
    }

    private bool IsRightAbove(Widget tag, Widget lower)
    {
        var step = tag.AnchoredPosition - lower.AnchoredPosition;
        return step.Y >= TagHeight && step.Y <= TagHeight + 2 * Gap && MathF.Abs(step.X) < (tag.Size.X + lower.Size.X) / 2;
    }
}

/// <summary>What somebody is called.</summary>
public class UIPlayerUsernameDisplayItem : OverheadItem
{
    public Label textUsername = null!;
    public Widget usernameFrame = null!;

    public override Widget Frame => usernameFrame;
}
