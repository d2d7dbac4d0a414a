using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// A button of an upright menu. While the gamepad is at it, an arrow stands beside it; <see cref="Focus"/> does the walking.
/// </summary>
public class MenuButton : UISlot
{
    public string group = "";

    /// <summary>The menu opens with this one selected.</summary>
    public bool starting;

    private static readonly List<MenuButton> s_buttonList = Statics.List<MenuButton>();

    private Widget? _arrow;

    public static List<MenuButton> GetGroup(string group) => s_buttonList.FindAll(button => button.group == group);

    public static MenuButton? GetGroupStart(string group) => s_buttonList.Find(button => button.group == group && button.starting);

    /// <summary>The buttons of a group are added from the top down.</summary>
    public static MenuButton AddTo(Button button, string group, bool starting) => button.Object.Add<MenuButton>(added =>
    {
        var sign = button.AddSymbol(Icons.Play, 36).Named("Menu arrow").At(Spot.Left, -52);
        sign.Color = Palette.Sun;
        sign.Enabled = false;
        added._arrow = sign;
        added.group = group;
        added.starting = starting;
    });

    protected override void OnCreate()
    {
        base.OnCreate();
        index = GetGroup(group).Count;
        s_buttonList.Add(this);
    }

    protected override void OnLateFrame() => SetArrow(Gamepad.IsInUse && GetRect().HasFocus);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_buttonList.Remove(this);
    }

    /// <summary>Its button handles accept itself, and cancel belongs to the menu.</summary>
    public override bool OnKey(Key key) => false;

    public void Click() => Get<Button>()!.Click();

    public void SetArrow(bool visible)
    {
        if (_arrow != null) _arrow.Enabled = visible;
    }
}
