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

    public UIButtonPrefab buttonPrefab = null!;

    protected virtual bool IsChosen => InfoHolder.state == state && (!subbutton || InfoHolder.GetSubState() == subState);

    public static T AddTo<T>(UIButtonPrefab parts, State state, int subState, bool isSubButton) where T : UIHover, new() =>
        parts.Object.Add<T>(hover =>
        {
            hover.buttonPrefab = parts;
            hover.state = state;
            hover.subState = subState;
            hover.subbutton = isSubButton;
        });

    protected override void OnCreate()
    {
        buttonPrefab.button.Clicked.Add(this, HandleClick);
        ControlManager.current.onStateChange += ShowChoice;
        ControlManager.current.onSubStateChange += ShowChoice;
        ShowChoice();
    }

    public bool Handles(PointerAct act) => act == PointerAct.Enter;

    public void OnPointer(PointerEvent happened) => TheAudio.SFX("hover", GameSounds.Get("click"), 0.15f);

    public virtual void HandleClick()
    {
        if (!subbutton)
        {
            EditorHub.Get().Choose(state, subState);
            return;
        }

        InfoHolder.SetSubState(subState);
        ControlManager.current.SubStateChange();
        if (GetAbove<ExpandSubMenu>().IsAlive(out var window)) window.ShrinkSize();
    }

    private void ShowChoice() => buttonPrefab.Show(IsChosen);
}
