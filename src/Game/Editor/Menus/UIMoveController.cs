using Quorrin.Engine;

namespace KorvelEngine.Editor.Menus;

/// <summary>Shows the catalogue of the chosen tool.</summary>
public class UIMoveController : Script
{
    public readonly List<SubMenu> submenus = [];
    public readonly Dictionary<State, SceneObject> windows = [];

    /// <summary>The tool whose window was shown last.</summary>
    public State olds = State.Water;

    protected override void OnFirstFrame()
    {
        foreach (var (tool, window) in submenus) windows[tool] = window;
        ControlManager.current.onStateChange += StateChange;
    }

    public void ToggleSubMenu(bool active)
    {
        foreach (var window in windows.Values) window.SetActive(active);
    }

    /// <summary>False when none was open.</summary>
    public bool TryCloseSubMenu()
    {
        var wasOpen = windows.Values.Any(static window => window.IsActive);
        ToggleSubMenu(false);
        return wasOpen;
    }

    private void StateChange()
    {
        if (olds != InfoHolder.GetState() && windows.TryGetValue(olds, out var old)) old.SetActive(false);
        olds = InfoHolder.GetState();

        // Outside, the tool of that name opens a house.
        if (windows.TryGetValue(olds, out var window)) window.SetActive(olds != State.Interior || InfoHolder.GetInteriorMode());
    }

    public sealed record SubMenu(State state, SceneObject submenu);
}
