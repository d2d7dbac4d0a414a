using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>Switches between the island and the room of a house.</summary>
public class UIInteriorEdit : Script
{
    private MapEditor _editor = null!;
    private Button _leave = null!;
    private UIMainMenu _outside = null!, _inside = null!;
    private SceneObject[] _onlyOutside = [];

    public static void AddTo(Row buttons, MapEditor editor, UIMainMenu outside, UIMainMenu inside, SceneObject[] onlyOutside)
    {
        var toggle = buttons.Object.Add<UIInteriorEdit>();
        toggle._editor = editor;
        toggle._outside = outside;
        toggle._inside = inside;
        toggle._onlyOutside = onlyOutside;
        toggle._leave = buttons.AddButton("Go outside", toggle.ButtonToggle, ButtonKind.Chosen, Icons.Leave);
        toggle._leave.Object.SetActive(false);
    }

    protected override void OnCreate()
    {
        _editor.OutsideCursor.interiorEditor!.Get<InteriorEditor>()!.Chosen.Add(this, ButtonToggle);
        _editor.Hub.onSwitchMode.Add(this, isPlayerMode => _leave.Object.SetActive(InfoHolder.isInteriorMode && !isPlayerMode));
    }

    public void ButtonToggle()
    {
        var isInside = InfoHolder.isInteriorMode = !InfoHolder.isInteriorMode;
        _leave.Object.SetActive(isInside);
        _outside.Object.SetActive(!isInside);
        _inside.Object.SetActive(isInside);
        foreach (var part in _onlyOutside) part.SetActive(!isInside);

        _editor.OutsideCursor.DisableCursorPreview();
        _editor.Grid.ShowExterior(!isInside);
        _editor.Interior.Object.SetActive(isInside);
        CloseSubMenuEvent.Trigger();
        _editor.Hub.Choose((isInside ? _inside : _outside).GetEntry(0).state, 0);
    }
}
