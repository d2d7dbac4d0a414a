using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The root of the interface of a game scene. The world asks it whether a click or a key is still its own.</summary>
public class TheUI : Script
{
    /// <summary>All that belongs to playing: the display and the item panels.</summary>
    public Widget gameplay_ui = null!;

    public string ui_sound = "click";

    /// <summary>Tints of slots whose item is about to spoil or break.</summary>
    public Color filter_red = Palette.SlotRed, filter_yellow = Palette.SlotYellow;

    public Canvas canvas = null!;

    private static TheUI? _instance;

    /// <summary>That of the present scene, or null.</summary>
    public static TheUI? Get() => _instance == null ? null : _instance;

    protected override void OnCreate()
    {
        _instance = this;
        canvas = Get<Canvas>()!;
    }

    /// <summary>While it is so, clicks and drags do not reach the world.</summary>
    public bool IsBlockingPanelOpened() => IsFullPanelOpened();

    /// <summary>While it is so, the avatar takes no orders.</summary>
    public bool IsFullPanelOpened() => IsMenuOpened();

    public bool IsMenuOpened() => TheGame.Get() is var game && game != null && game.IsPausedByPlayer();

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

    /// <summary>The point of another widget under a pixel: from its pivot, y up.</summary>
    public Vector2 ScreenPointToCanvasPos(Vector2 pos, Widget localRect) => localRect.ToLocalPoint(pos);

    public Vector2 WorldToCanvasPos(Vector3 world) => canvas.ToCanvasPoint(world);
}
