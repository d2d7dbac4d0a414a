/*
 * Flips the editor between building and walking with ButtonToggle, which both buttons and Escape
 * call. The mode itself lives in InfoHolder, and the toggle updates it before telling the hub.
 * Walking begins without a player: a prompt asks for a starting place until the cursor has one.
 * ReturnToBuilding undoes this by moving the view to the player, removing it and bringing the
 * editor's cursor and camera back.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>Switches between building and walking around.</summary>
public class UIModeChanger : Script
{
    private MapEditor _editor = null!;
    private Button _playerModeButton = null!, _mapEditorModeButton = null!;
    private SceneObject[] _onlyBuilding = [];
    private SceneObject _startPrompt = null!;

    public static void AddTo(Widget screen, Row buttons, MapEditor editor, SceneObject[] onlyBuilding)
    {
        var changer = buttons.Object.Add<UIModeChanger>();
        changer._editor = editor;
        changer._onlyBuilding = onlyBuilding;
        changer._playerModeButton = buttons.AddButton("Walk around", changer.ButtonToggle, icon: Icons.Walk);
        changer._mapEditorModeButton = buttons.AddButton("Back to building", changer.ButtonToggle, ButtonKind.Chosen, Icons.Hammer);
        // Building is the starting mode. After that ButtonToggle keeps exactly one of the two
        // buttons visible.
        changer._mapEditorModeButton.Object.SetActive(false);

        // Until the click: a message would fade, and leave a bare island.
        changer._startPrompt = screen.AddPill("Choose where you want to start walking.", Icons.Walk).At(Spot.Bottom, 0, 64).Object;
        changer._startPrompt.SetActive(false);
    }

    protected override void OnFrame()
    {
        // Checked on each frame, so the prompt goes away as soon as a player exists or walking
        // ends.
        _startPrompt.SetActive(!InfoHolder.isMapEditorMode && _editor.Cursor.player.player == null);
        // Escape only leads back to building, and is left alone while a window has the focus.
        if (!InfoHolder.isMapEditorMode && !Focus.IsInWindow && Input.IsPressed(Key.Escape)) ButtonToggle();
    }

    public void ButtonToggle()
    {
        var builds = !InfoHolder.GetMapEditorMode();
        InfoHolder.SetMapEditorMode(builds);
        _playerModeButton.Object.SetActive(builds);
        _mapEditorModeButton.Object.SetActive(!builds);
        foreach (var part in _onlyBuilding) part.SetActive(builds);
        _editor.Hub.SwitchMode(isPlayerMode: !builds);

        // Or the space bar, which jumps, would press the button again.
        Focus.Clear();
        if (builds) ReturnToBuilding(_editor.Cursor);
        else ChooseStart();
    }

    private void ChooseStart()
    {
        // Closes all catalogue windows, since no tool is used while walking.
        InfoHolder.GetControlManager()!.Get<UIMoveController>()!.ToggleSubMenu(false);
        _editor.Cursor.ActivePlayerMode();
    }

    private void ReturnToBuilding(FollowTime cursor)
    {
        // Inside a room the island's centre and window stay as they are.
        if (!InfoHolder.isInteriorMode)
        {
            // Has to happen before DestroyPlayer, as it reads the player's position. The player is
            // null when the mode is left before a start was chosen, and the old centre then stays.
            // The height is dropped to 0 to keep the centre level.
            if (cursor.player.player != null) _editor.Center.Position = cursor.player.player.Position with { Y = 0 };
            _editor.Grid.SetCenterObject(_editor.Center);
            _editor.Grid.RebuildWindow(_editor.Grid.GetZoomStage() + MakeGrid.PlayerRange);
        }
        cursor.player.DestroyPlayer();
        cursor.Object.SetActive(true);
        _editor.PlayerCamera.SetActive(false);
        cursor.player.mapEditorCamera.SetActive(true);
        // Comes last, when the cursor and the editor's camera are active again.
        _editor.Hub.StateChange();
    }
}
