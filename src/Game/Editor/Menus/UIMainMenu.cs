using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Editor.Menus;

/// <summary>A tool in the bar.</summary>
/// <param name="note">How it is used, in one line.</param>
/// <param name="startingSubState">What a click on it chooses.</param>
/// <param name="color">Of its tile; null for white.</param>
public sealed record MainButton(string name, State state, Icon icon, string note, int startingSubState = 0, Color? color = null);

/// <summary>The bar of tools.</summary>
public class UIMainMenu : Script
{
    public MainButton[] entries = [];
    public TextBox textBox = null!;
    public readonly Dictionary<State, SceneObject> buttons = [];
    public readonly List<UIHover> buttonList = [];

    /// <summary>The tool whose button is marked; Ground for none.</summary>
    public State lastState;

    private State[] _keys = [];

    /// <param name="keys">The tools that the number keys choose.</param>
    public static UIMainMenu AddTo(Widget screen, MainButton[] entries, State[] keys, TextBox textBox)
    {
        var bar = screen.AddRow(10).At(Spot.Bottom, 0, 36).Named("Tool bar");
        bar.Look = Look.Window;
        bar.Shade = Shade.Card;
        bar.Corner = 32;
        bar.Padding = new Sides(20, 16, 20, 10);
        bar.IsTarget = true;

        var menu = bar.Object.Add<UIMainMenu>();
        menu.entries = entries;
        menu.textBox = textBox;
        menu._keys = keys;
        return menu;
    }

    protected override void OnFirstFrame() => UpdateButtons();

    public MainButton GetEntry(int i) => entries[i];

    public void UpdateButtons()
    {
        RemoveButtons();
        CreateButtons();
    }

    public void CreateButtons()
    {
        foreach (var entry in entries)
        {
            var key = Array.IndexOf(_keys, entry.state) + 1;
            var parts = UIButtonPrefab.AddTool(Get<Widget>()!, entry.name, entry.icon, key, entry.color);
            buttons[entry.state] = parts.Object;
            buttonList.Add(UIHover.AddTo<UIHover>(parts, entry.name, textBox, button =>
            {
                button.SetState(entry.state);
                button.SetSubState(entry.startingSubState);
                button.note = entry.note;
            }));
        }
        if (!FindButton(InfoHolder.GetState()).IsAlive(out var chosen)) return;

        chosen.OnColorMain();
        chosen.ShowName();
    }

    public void RemoveButtons()
    {
        buttonList.Clear();
        foreach (var button in buttons.Values) button.DestroyNow();
        buttons.Clear();
        lastState = State.Ground;
    }

    /// <summary>Gives the marked button its usual colours back.</summary>
    public void SwapColorLast()
    {
        if (FindButton(lastState).IsAlive(out var marked)) marked.OffColorMain();
    }

    public void ChangePosition(float distanceX) => Get<Widget>()!.AnchoredPosition += Vector2.UnitX * distanceX;

    private UIHover? FindButton(State tool) => buttonList.Find(button => button.statemain == tool);
}
