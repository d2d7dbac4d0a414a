using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>The catalogue of walls, with the choice of the piece below it.</summary>
public class WallSubMenu : UISubMenu
{
    private static readonly (string Name, Icon Icon)[] s_modes = [("Plain", EditorIcons.Wall), ("Window", Icons.Grid),
        ("Door", Icons.Leave)];

    protected override void OnFirstFrame()
    {
        var row = Get<Widget>()!.AddRow(2).Named("Wall modes");
        foreach (var (mode, (name, icon)) in s_modes.Index())
            UIHover.AddTo<WallModeButton>(UIButtonPrefab.AddTool(row, name, icon, key: 0), state, mode, isSubButton: true);
    }
}
