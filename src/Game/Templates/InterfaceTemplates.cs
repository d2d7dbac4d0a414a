using KorvelEngine.ChatSystem;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The interface of the shared world, which <see cref="TheData"/> makes when the scene starts.</summary>
[Templates]
public static class InterfaceTemplates
{
    public static readonly Template Canvas = new("UICanvas", AddWorldInterface);

    /// <summary>The same parts; each lays itself out for fingers when <see cref="TheGame.IsMobile"/> says so.</summary>
    public static readonly Template CanvasMobile = new("UICanvasMobile", AddWorldInterface);

    public static AssetData ForWorld() => new()
    {
        ui_canvas = Canvas,
        ui_canvas_mobile = CanvasMobile,
        action_selector = ActionSelector.Template,
    };

    private static void AddWorldInterface(SceneObject root) => WorldInterface.AddTo(root, display =>
    {
        DiamondQuest.Add(display);
        Talk.AddTo(display);
    });
}
