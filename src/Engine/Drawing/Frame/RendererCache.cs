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
        var known = Find(width, height);
        var renderer = known >= 0 ? _renderers[known].Renderer : new FrameRenderer(device, width, height);
        if (known >= 0) _renderers[known] = (renderer, _frame);
        else _renderers.Add((renderer, _frame));
        return renderer;
    }

    public void Forget(int width, int height)
    {
        var known = Find(width, height);
        if (known >= 0) RemoveAt(known);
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
            if (_renderers[i].LastUsed + FramesToKeep <= _frame) RemoveAt(i);
    }

    private int Find(int width, int height)
    {
        for (var i = 0; i < _renderers.Count; i++)
            if (_renderers[i].Renderer.Width == width && _renderers[i].Renderer.Height == height) return i;
        return -1;
    }

    private void RemoveAt(int index)
    {
        _renderers[index].Renderer.Dispose();
        _renderers.RemoveAt(index);
    }
}
