using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The templates that <see cref="TheData"/> makes when its scene lacks them, and those of the short item effects.</summary>
public class AssetData : SData
{
    /// <summary>The interface for mouse and keyboard.</summary>
    public Template? ui_canvas;

    /// <summary>The interface for fingers.</summary>
    public Template? ui_canvas_mobile;

    public Template? audio_manager = TheAudio.Template;
    public Template? action_progress = ActionProgress.Template;

    /// <summary>The menu of things in the world.</summary>
    public Template? action_selector;

    /// <summary>These hang on the canvas. Where a scene names none, the interface takes the template of the effect's own class.</summary>
    public Template? item_take_fx, item_select_fx, item_drag_fx, item_merge_fx;

    private static readonly AssetData s_none = new();

    /// <summary>That of the scene's <see cref="TheData"/>; in a scene without one, only what every game has.</summary>
    public static AssetData Get()
    {
        var data = TheData.Get();
        return data == null ? s_none : data.assets;
    }
}
