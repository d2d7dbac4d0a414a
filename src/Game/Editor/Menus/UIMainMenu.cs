using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>A tool in the bar.</summary>
/// <param name="startingSubState">What a click on it chooses.</param>
public sealed record MainButton(string name, State state, Icon icon, int startingSubState = 0);

/// <summary>The bar of tools.</summary>
public class UIMainMenu : Script
{
    public MainButton[] entries = [];
    public readonly Dictionary<State, UIHover> buttons = [];

    private State[] _keys = [];

    /// <param name="keys">The tools that the number keys choose.</param>
    public static UIMainMenu AddTo(Widget screen, MainButton[] entries, State[] keys)
    {
        var bar = screen.AddRow(10).At(Spot.Bottom, 0, 36).Named("Tool bar");
        bar.Look = Look.Window;
        bar.Shade = Shade.Card;
        bar.Corner = 32;
        bar.Padding = new Sides(20, 16, 20, 10);
        bar.IsTarget = true;

        var menu = bar.Object.Add<UIMainMenu>();
        menu.entries = entries;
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
            var parts = UIButtonPrefab.AddTool(Get<Widget>()!, entry.name, entry.icon, key: Array.IndexOf(_keys, entry.state) + 1);
            buttons[entry.state] = UIHover.AddTo<UIHover>(parts, entry.state, entry.startingSubState, isSubButton: false);
        }
    }

    public void RemoveButtons()
    {
        foreach (var button in buttons.Values) button.Object.DestroyNow();
        buttons.Clear();
    }
}
