using Quorrin.Engine;

namespace KorvelEngine.Editor.Menus;

/// <summary>Shows the catalogue of the chosen tool.</summary>
public class UIMoveController : Script
{
    public readonly Dictionary<State, SceneObject> windows = [];

    protected override void OnFirstFrame() => ControlManager.current.onStateChange.Add(this, () => ToggleSubMenu(true));

    public void ToggleSubMenu(bool active)
    {
        // Outside, the tool of that name opens a house.
        var hasCatalogue = InfoHolder.state != State.Interior || InfoHolder.isInteriorMode;
        foreach (var (tool, window) in windows) window.SetActive(active && hasCatalogue && tool == InfoHolder.state);
    }
}
