using Quorrin.Engine;

namespace KorvelEngine.Editor.Menus;

/// <summary>Lets a catalogue widen from two columns to four.</summary>
public class ExpandSubMenu : Script
{
    public const int NarrowColumns = 2;

    private const float ShrinkSeconds = 0.4f;

    public bool expanded;
    public int expandedColumn = 4;

    protected override void OnCreate() => EventBus.Listen<CloseSubMenuEvent>(this, _ => Object.SetActive(false));

    protected override void OnDisable()
    {
        if (expanded) Shrink();
    }

    public void ChangeSize() => SetExpanded(!expanded);
    public void Expand() => SetExpanded(true);
    public void Shrink() => SetExpanded(false);

    /// <summary>A moment after a choice, so that the player sees it.</summary>
    public void ShrinkSize()
    {
        if (expanded) Delay(ShrinkSeconds, Shrink);
    }

    private void SetExpanded(bool isWide)
    {
        expanded = isWide;
        Get<UISubMenu>()!.SetColumns(isWide ? expandedColumn : NarrowColumns);
    }
}

/// <summary>Closes the open catalogue.</summary>
public readonly record struct CloseSubMenuEvent
{
    public static void Trigger() => EventBus.Raise(new CloseSubMenuEvent());
}
