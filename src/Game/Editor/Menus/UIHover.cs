using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>A button that chooses a tool, or an entry of the tool's catalogue. It shows whether it is chosen, by click or by key.</summary>
public class UIHover : Script, IPointerListener
{
    public State state;
    public int subState;

    /// <summary>It is an entry of a catalogue.</summary>
    public bool subbutton;

    /// <summary>It opens <see cref="menuopen"/> and chooses nothing.</summary>
    public bool isMenu;

    public SceneObject? menuopen;

    // What the text box says about it.
    public string name = "";
    public string note = "";

    public TextBox? textbutton;
    public UIButtonPrefab buttonPrefab = null!;

    // Every button clicks by itself; the editor's sound is for choices by key.
    private static bool s_isClicking;

    public State statemain => state;

    private Widget? Catalogue => subbutton ? Object.GetAbove<UISubMenu>(inactiveToo: true)!.Get<Widget>() : null;

    private bool IsChosen => InfoHolder.GetState() == state && (!subbutton || InfoHolder.GetSubState() == subState);

    /// <param name="setUp">Runs before its first hook.</param>
    public static T AddTo<T>(UIButtonPrefab parts, string name, TextBox textBox, Action<T> setUp) where T : UIHover, new() =>
        parts.Object.Add<T>(button =>
        {
            button.buttonPrefab = parts;
            button.SetName(name);
            button.SetTextBox(textBox);
            setUp(button);
        });

    protected override void OnCreate()
    {
        buttonPrefab.bgImage.Clicked.Add(this, OnClicked);
        if (subbutton) ControlManager.current.onSubStateChange += SubStateChange;
        else ControlManager.current.onStateChange += StateChange;
    }

    public string GetName() => name;
    public void SetName(string value) => name = value;
    public void SetState(State value) => state = value;
    public void SetSubState(int value) => subState = value;
    public void SetSubbuton(bool value) => subbutton = value;
    public void SetTextBox(TextBox box) => textbutton = box;
    public void SetHoverButton(SceneObject marker) => buttonPrefab.hover = marker;

    public bool Handles(PointerAct act) => act is PointerAct.Enter or PointerAct.Exit;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Enter) InfoHolder.GetSound(InfoHolder.HoverSound).Play();
        if (textbutton == null) return;

        if (happened.Act == PointerAct.Enter) textbutton.Show(buttonPrefab.bgImage, GetName(), note, Catalogue);
        else textbutton.Hide(buttonPrefab.bgImage);
    }

    public virtual void HandleClick()
    {
        if (isMenu) menuopen!.SetActive(true);
        else if (subbutton) ChooseEntry();
        else EditorHub.Get().Choose(state, subState);
    }

    /// <summary>Marks this tool in place of the one that was marked.</summary>
    public void OnColorMain()
    {
        var menu = Object.GetAbove<UIMainMenu>(inactiveToo: true)!;
        menu.SwapColorLast();
        menu.lastState = state;
        buttonPrefab.SwapColor();
    }

    public void OffColorMain()
    {
        if (buttonPrefab.IsSwapped) buttonPrefab.SwapColor();
    }

    /// <summary>Marks this entry in place of the one that was marked.</summary>
    public void TurnOnHover()
    {
        var menu = Object.GetAbove<UISubMenu>(inactiveToo: true)!;
        menu.TurnOffLastHover();
        menu.lastHover = subState;
        buttonPrefab.HoverOn();
    }

    public void TurnOffHover()
    {
        if (subbutton) buttonPrefab.HoverOff();
    }

    /// <summary>Names it in the text box for a moment.</summary>
    public void ShowName()
    {
        if (textbutton != null && IsActiveAndEnabled) textbutton.ShowBriefly(buttonPrefab.bgImage, GetName(), note, Catalogue);
    }

    protected virtual void SubStateChange()
    {
        if (!IsActiveAndEnabled || !IsChosen) return;

        TurnOnHover();
        Announce();
    }

    private void StateChange()
    {
        if (isMenu || !IsChosen) return;

        OnColorMain();
        Announce();
    }

    private void Announce()
    {
        ShowName();
        if (!s_isClicking) InfoHolder.GetSound(InfoHolder.ClickSound).Play();
    }

    private void OnClicked()
    {
        s_isClicking = true;
        HandleClick();
        s_isClicking = false;
    }

    private void ChooseEntry()
    {
        InfoHolder.SetSubState(subState);
        ControlManager.current.SubStateChange();
        if (GetAbove<ExpandSubMenu>().IsAlive(out var window)) window.ShrinkSize();
    }
}
