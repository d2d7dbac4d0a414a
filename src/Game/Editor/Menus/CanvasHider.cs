using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>H hides the list of keys, then the whole screen, and then brings both back.</summary>
public class CanvasHider : Script
{
    public SceneObject controls = null!;
    public int mode;

    protected override void OnFrame()
    {
        if (!Input.IsPressed(Key.H) || Focus.IsTyping || Focus.IsInWindow) return;

        mode = (mode + 1) % 3;
        controls.SetActive(mode == 0);
        Object.GetChild(0).SetActive(mode != 2);
    }
}
