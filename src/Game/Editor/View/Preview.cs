/*
 * Adds a model to the scene as a ghost and switches its renderers between two materials that all
 * previews share. The constructor gathers the renderers once, hidden ones too, and Show goes
 * through that list when the verdict changes.
 */
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>The ghost of what is about to be placed: only its model, pale, or red where it may not stand.</summary>
internal sealed class Preview
{
    private static readonly Material s_allowed = MakeMaterial(Color.White.WithAlpha(0.2f));
    private static readonly Material s_refused = MakeMaterial(Color.Parse("E60000").WithAlpha(0.8f));

    private readonly List<Renderer> _renderers;
    /// <summary>
    /// Null until the first Show, so that the constructor's call with false is not skipped as a
    /// repeat.
    /// </summary>
    private bool? _isRefused;

    public Preview(Model model, SceneObject parent)
    {
        Object = model.AddTo(parent);
        _renderers = Object.GetAllBelow<Renderer>(inactiveToo: true);
        foreach (var renderer in _renderers) renderer.CastsShadows = false;
        Show(isRefused: false);
    }

    public SceneObject Object { get; }

    public void Show(bool isRefused)
    {
        if (_isRefused == isRefused) return;

        _isRefused = isRefused;
        foreach (var renderer in _renderers) renderer.Material = isRefused ? s_refused : s_allowed;
    }

    private static Material MakeMaterial(Color color)
    {
        // A copy, so that the colour does not end up on the shared paint material.
        var material = Material.Paint.Copy();
        material.SetColor("_PreviewColor", color);
        return material;
    }
}
