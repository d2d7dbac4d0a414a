using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>
/// What the menu of an item and that of a thing in the world have in common: a name, a line about it, and a row for each action.
/// </summary>
public abstract class ActionMenu : UISlotPanel, IKeyListener
{
    protected const float Width = 320;

    private const int Rows = 7;
    private const float ScreenMargin = 16;

    private Label _name = null!;
    private Label _about = null!;
    private Widget _head = null!;
    private Widget _line = null!;

    protected Column Card => (Column)canvas_group!;

    public abstract void OnClickAction(SAction? action);

    protected override void OnCreate()
    {
        base.OnCreate();
        onClickSlot.Add(slot => OnClickAction(((ActionSelectorButton)slot).GetAction()));
        onPressAccept.Add(slot => OnClickAction(((ActionSelectorButton)slot).GetAction()));
        onPressCancel.Add(_ => Cancel());
        onPressUse.Add(_ => Cancel());
        Object.SetActive(false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (visible && IsPressedOutside()) Cancel();
        if (!visible || TheGame.IsMobile()) return;

        var key = Gamepad.IsInUse ? "A" : "Enter";
        foreach (var slot in slots) ((MenuRow)slot.GetRect()).KeyName = slot.GetRect().HasFocus ? key : "";
    }

    public bool OnKey(Key key)
    {
        if (key is Key.Backspace or Key.Escape) Cancel();
        else if (key is Key.Return or Key.KeypadEnter) PressSlot(selection_index);
        else return false;
        return true;
    }

    public override void Hide(bool instant = false)
    {
        if (visible) base.Hide(instant);
    }

    protected static T AddMenu<T>(Widget canvas, string name, Accent accent) where T : ActionMenu, new() => Compose(() =>
    {
        var card = canvas.AddMenu().Named(name).Wide(Width).At(0, 0);
        card.IsTarget = true;
        card.TakesKeys = true;
        card.Accent = accent;
        var menu = card.Object.Add<T>();
        menu.AddHead(card);
        menu.slots = [.. Enumerable.Range(0, Rows).Select(_ => ActionSelectorButton.AddTo(card))];
        return menu;
    });

    protected virtual void Cancel() => Hide();

    /// <summary>Whether a left press there leaves the menu open although it does not hit it.</summary>
    protected virtual bool StaysOpenFor(Widget? pressed) => false;

    protected void Fill(string name, string about, IEnumerable<SAction> actions, ItemSlot? slot = null)
    {
        _name.Text = Languages.Translate(name);
        _about.Text = Languages.Translate(about);
        var offered = actions.Where(action => !action.IsAuto()).Take(Rows).ToList();
        _head.Object.SetActive(name != "");
        _about.Object.SetActive(about != "");
        _line.Object.SetActive(name != "" && offered.Count > 0);
        for (var i = 0; i < slots.Length; i++)
        {
            if (i < offered.Count) ((ActionSelectorButton)slots[i]).SetButton(offered[i], slot);
            else slots[i].Hide();
        }
    }

    /// <summary>Opens on top of its neighbours and takes the keys, so that Return chooses the first row.</summary>
    protected void Open()
    {
        Object.MoveToLast();
        selection_index = 0;
        Show();
        Keys.Set(slots[0].Object.IsActive ? slots[0].GetRect() : Card);
        Card.LayOutNow();
    }

    /// <summary>A pixel, as a point of what the menu lies in: from the top left, y down.</summary>
    protected Vector2 ToPlace(Vector2 pixel)
    {
        var around = Card.Parent!;
        var point = around.ToLocalPoint(pixel);
        return new Vector2(point.X - around.Area.X, around.Area.Bottom - point.Y);
    }

    /// <summary>Moves its top left corner as near to a point as the screen allows, and answers where that is.</summary>
    protected Vector2 PlaceAt(Vector2 corner)
    {
        corner = Vector2.Max(new Vector2(ScreenMargin), Vector2.Min(corner, Card.Parent!.Size - Card.Size - new Vector2(ScreenMargin)));
        Card.At(MathF.Round(corner.X), MathF.Round(corner.Y));
        return corner;
    }

    /// <summary>Stands so far above a point, and points down at it.</summary>
    protected void PlaceAbove(Vector2 point, float distance)
    {
        var corner = PlaceAt(point - new Vector2(Width / 2, Card.Height + distance));
        var tip = MathF.Round(Math.Clamp(point.X - corner.X, 44, Width - 44));
        if (Card.Tail is not { Side: Spot.Bottom } tail || tail.At != tip) Card.Tail = new Tail(Spot.Bottom, tip);
        pops_from = new Vector2(tip, Card.Height);
    }

    private void AddHead(Column card)
    {
        _head = card.AddColumn(0, head =>
        {
            head.Padding = new Sides(14, 12, 14, 10);
            _name = head.AddLabel("", TextStyle.Label.WithWeight(Weight.Bold));
            _about = head.AddNote("");
            _about.MaxLines = 3;
        });
        _line = card.AddColumn(0, line =>
        {
            line.Padding = new Sides(8, 0, 8, 8);
            line.AddDivider().Tall(2);
        });
    }

    private bool IsPressedOutside()
    {
        if (!Input.IsPressed(Key.Mouse0) && !Input.IsPressed(Key.Mouse1)) return false;

        var pressed = Pointer.FindTarget(Input.PointerPosition);
        return !Card.Contains(pressed) && !StaysOpenFor(pressed);
    }
}
