/*
 * Holds whether the editor is inside a house and flips everything that depends on it in
 * ButtonToggle: menus, outside parts, grid and room. Choosing a house calls ButtonToggle directly,
 * while the button for leaving goes through OnButtonPressed, which adds the door sound. AddTo
 * hands over the references that both OnCreate and the toggle need.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>Switches between the island and the room of a house.</summary>
public class UIInteriorEdit : Script
{
    public bool isInteriorEditorMode;
    public Button exterior_edit_button = null!;
    public UIMainMenu exteriorMainMenu = null!, interiorMainMenu = null!;

    private MapEditor _editor = null!;
    /// <summary>
    /// Active only while outside; ButtonToggle switches them together with the outside menu.
    /// </summary>
    private SceneObject[] _onlyOutside = [];

    public static void AddTo(Row buttons, MapEditor editor, UIMainMenu outside, UIMainMenu inside, SceneObject[] onlyOutside)
    {
        var toggle = buttons.Object.Add<UIInteriorEdit>();
        toggle._editor = editor;
        toggle.exteriorMainMenu = outside;
        toggle.interiorMainMenu = inside;
        toggle._onlyOutside = onlyOutside;
        toggle.exterior_edit_button = buttons.AddButton("Go outside", toggle.OnButtonPressed, ButtonKind.Chosen, Icons.Leave);
        toggle.exterior_edit_button.Object.SetActive(false);
    }

    protected override void OnCreate()
    {
        _editor.OutsideCursor.interiorEditor!.Get<InteriorEditor>()!.Chosen.Add(this, ButtonToggle);
        // Walking around hides the button. Back in building mode it returns only if the editor is
        // still inside a house.
        _editor.Hub.onSwitchMode.Add(this, isPlayerMode => exterior_edit_button.Object.SetActive(isInteriorEditorMode && !isPlayerMode));
    }

    public void OnButtonPressed()
    {
        GameSounds.Play("door_close");
        ButtonToggle();
    }

    public void ButtonToggle()
    {
        // One call enters and the next leaves, so it must run exactly once for each change.
        isInteriorEditorMode = !isInteriorEditorMode;
        var isInside = isInteriorEditorMode;
        // Must come before the tool is chosen below, because the catalogue of State.Interior opens
        // only while this mode is on.
        InfoHolder.SetInteriorMode(isInside);
        exterior_edit_button.Object.SetActive(isInside);
        exteriorMainMenu.Object.SetActive(!isInside);
        interiorMainMenu.Object.SetActive(isInside);
        foreach (var part in _onlyOutside) part.SetActive(!isInside);

        _editor.OutsideCursor.DisableCursorPreview();
        _editor.Grid.ShowExterior(!isInside);
        _editor.Interior.Object.SetActive(isInside);
        CloseSubMenuEvent.Trigger();

        // Outside it stays the tool that opens houses: with the first one, the next click on a house would dig a ditch.
        _editor.Hub.Choose(isInside ? interiorMainMenu.GetEntry(0).state : State.Interior, 0);
    }
}
