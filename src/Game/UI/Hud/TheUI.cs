using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The root of the interface of a game scene. The world asks it whether a click or a key is still its own.</summary>
public class TheUI : Script
{
    /// <summary>All that belongs to playing: the display and the item panels.</summary>
    public Widget gameplay_ui = null!;

    /// <summary>Null in menu scenes, which have no pause.</summary>
    public PausePanel? pause_panel;

    public GameOverPanel? game_over_panel;

    public string ui_sound = "click";

    /// <summary>Tints of slots whose item is about to spoil or break.</summary>
    public Color filter_red = Palette.SlotRed, filter_yellow = Palette.SlotYellow;

    public Canvas canvas = null!;

    /// <summary>Where the menu of things in the world hangs: over the display, below the panels.</summary>
    public Widget MenuLayer { get => field != null ? field : gameplay_ui; set; }

    private static TheUI? s_instance;

    /// <summary>That of the present scene, or null.</summary>
    public static TheUI? Get() => s_instance == null ? null : s_instance;

    /// <summary>A canvas with an empty <see cref="gameplay_ui"/>. All that the scene puts on it follows the language.</summary>
    public static TheUI AddCanvas(SceneObject? root = null)
    {
        if (root == null) root = new SceneObject("Interface");
        root.Layer = Layers.UI;
        var canvas = root.Add<Canvas>();
        root.Add<Translation>();
        root.Add<LazyMintCanvas>();
        return root.Add<TheUI>(ui =>
        {
            ui.canvas = canvas;
            ui.gameplay_ui = canvas.AddWidget<Widget>("Gameplay").Fill();
        });
    }

    protected override void OnCreate() => s_instance = this;

    protected override void OnFirstFrame()
    {
        var game = TheGame.Get();
        if (game != null) game.onGameOver.Add(ShowGameOver);
        if (GetBelow<PlayerUI>(inactiveToo: true) == null) Log.Error("The gameplay tab of the interface lacks its PlayerUI.");
    }

    protected override void OnFrame()
    {
        var game = TheGame.Get();
        if (game == null || pause_panel == null || IsGameOver || Cameras.IsCovered) return;

        foreach (var controls in PlayerControls.GetAll())
        {
            if (!controls.IsPressPause()) continue;

            if (!game.IsPausedByPlayer() && HasWorldKeys) game.Pause();
            else if (Focus.IsIn(pause_panel.canvas_group!)) game.Unpause();
        }

        pause_panel.SetVisible(game.IsPausedByPlayer());
    }

    /// <summary>
    /// Whether a screen may open over the world now. Its key, its button and the gamepad all ask this. It can always be closed.
    /// </summary>
    public static bool MayOpenScreen() =>
        PlayerCharacter.GetFirst().IsAlive(out var player) && player.controls_enabled && !player.IsDead() && !Focus.IsTyping
        && (!Focus.IsInWindow || CraftPanel.HasKeys) && !IsWorldCovered && !Cameras.IsCovered;

    public static bool IsWorldCovered => Get().IsAlive(out var ui) && ui.IsBlockingPanelOpened();

    /// <summary>While it is so, clicks and drags do not reach the world.</summary>
    public bool IsBlockingPanelOpened() =>
        StoragePanel.IsAnyVisible() || MixingPanel.IsAnyVisible() || ReadPanel.IsAnyVisible() || IsFullPanelOpened();

    /// <summary>While it is so, the avatar takes no orders.</summary>
    public bool IsFullPanelOpened() => IsMenuOpened() || ShopPanel.IsAnyVisible();

    public bool IsMenuOpened() => (pause_panel != null && pause_panel.IsVisible()) || IsGameOver;

    // The item bar is no window, though the gamepad walks in it as in one.
    private static bool HasWorldKeys => !Focus.IsInWindow || KeyControlsUI.Get().IsAlive(out var items) && items.IsInBar;

    private bool IsGameOver => game_over_panel != null && game_over_panel.IsVisible();

    /// <summary>A window that lies above this interface keeps the keys, so the menu waits until it is closed.</summary>
    public void ShowGameOver() => StartRoutine(async () =>
    {
        await Wait.Until(() => !Focus.IsInWindow || Focus.IsIn(canvas));
        foreach (var display in PlayerUI.GetAll()) display.CancelSelection();
        if (ShopPanel.Get().IsAlive(out var shop)) shop.SetVisible(false);
        foreach (var popup in Find.All<Popup>()) popup.Close();
        if (game_over_panel != null) game_over_panel.Show();
    });

    public void HideUI() => gameplay_ui.Alpha = 0;

    public void OnClickPause()
    {
        var game = TheGame.Get()!;
        var isPaused = game.IsPaused();
        if (isPaused) game.Unpause();
        else game.Pause();
        TheLogger.Log(isPaused ? "Player clicks pause button, unpause" : "Player clicks pause button, pause");
        TheAudio.SFX("UI", GameSounds.Get(ui_sound));
    }

    /// <summary>The point of the canvas under a pixel: from its middle, y up.</summary>
    public Vector2 ScreenPointToCanvasPos(Vector2 pos) => canvas.ToCanvasPoint(pos);

    /// <summary>The same: this canvas always lies over the screen.</summary>
    public Vector2 ScreenPointToCanvasPos(Vector2 pos, bool overlay) => canvas.ToCanvasPoint(pos);

    /// <summary>The point of another widget under a pixel: from its pivot, y up.</summary>
    public Vector2 ScreenPointToCanvasPos(Vector2 pos, Widget localRect) => localRect.ToLocalPoint(pos);

    public Vector2 WorldToCanvasPos(Vector3 world) => canvas.ToCanvasPoint(world);
}
