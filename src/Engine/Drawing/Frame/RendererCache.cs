namespace Quorrin.Engine.Drawing;

/// <summary>
/// Keeps the renderers for the sizes of picture in use. One that drew nothing for a while goes, with all the memory that a large photo
/// takes.
/// </summary>
internal sealed class RendererCache(GraphicsDevice device)
{
    private const int FramesToKeep = 30;

    private readonly List<(FrameRenderer Renderer, long LastUsed)> _renderers = [];
    private long _frame;

    public FrameRenderer Get(int width, int height)
    {
        for (var i = 0; i < _renderers.Count; i++)
        {
            var renderer = _renderers[i].Renderer;
            if (renderer.Width != width || renderer.Height != height) continue;

            _renderers[i] = (renderer, _frame);
            return renderer;
        }

        var added = new FrameRenderer(device, width, height);
        _renderers.Add((added, _frame));
        return added;
    }

    /// <summary>They remember what they drew last, and with it the whole scene.</summary>
    public void ForgetAll()
    {
        foreach (var (renderer, _) in _renderers) renderer.Dispose();
        _renderers.Clear();
    }

    public void ForgetUnused()
    {
        _frame++;
        for (var i = _renderers.Count - 1; i >= 0; i--)
        {
            if (_renderers[i].LastUsed + FramesToKeep > _frame) continue;

            _renderers[i].Renderer.Dispose();
            _renderers.RemoveAt(i);
        }
    }
}
