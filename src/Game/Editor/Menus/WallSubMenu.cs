using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>The catalogue of walls, with the choice of the piece below it.</summary>
public class WallSubMenu : UISubMenu
{
    private static readonly (string Name, Icon Icon)[] s_modes =
        [("Plain", EditorIcons.Wall), ("Window", Icons.Grid), ("Door", Icons.Leave)];

    /// <summary>The row of pieces. It lies in the window, and is shown and hidden with it.</summary>
    public SceneObject modelSubMenu = null!;

    protected override void OnFirstFrame()
    {
        var row = Get<Widget>()!.AddRow(2).Named("Wall modes");
        modelSubMenu = row.Object;
        foreach (var (mode, (name, icon)) in s_modes.Index())
        {
            UIHover.AddTo<WallModeButton>(UIButtonPrefab.AddTool(row, name, icon, key: 0), name, textBox, button =>
            {
                button.SetState(state);
                button.SetSubState(mode);
                button.SetSubbuton(true);
            });
        }
    }
}
