namespace Quorrin.Engine.Drawing;

/// <summary>
/// Shows pictures on the window when the processor draws. To hand one to the window means to wait until all cores have finished it. So
/// they get time until the next picture is half done.
/// </summary>
internal sealed class Presenter(GraphicsDevice device)
{
    private GpuTexture? _world;
    private bool _hasPicture;

    /// <summary>Hands the last picture to the window, unless it has it already.</summary>
    public void ShowLast()
    {
        if (_hasPicture) Window.Swap();
        _hasPicture = false;
    }

    /// <summary>The graded world of this picture. Its edges are smoothed when it is known what covers it.</summary>
    public void Take(GpuTexture world) => _world = world;

    /// <summary>
    /// Lays a picture over the world of <see cref="Take"/> in the same pass. To copy it there afterwards, one would have to wait until it
    /// is painted.
    /// </summary>
    /// <returns>Whether there is such a world.</returns>
    public bool TryCover(GpuTexture picture)
    {
        if (_world == null) return false;

        Draw(_world, picture);
        return true;
    }

    /// <summary>Makes the window ready for whatever is drawn on it next.</summary>
    public void Open()
    {
        if (_world == null) ShowLast();
        else Draw(_world, null);
    }

    /// <summary>Ends a picture, and has the cores begin with what is left of it.</summary>
    /// <param name="showsAtOnce">Though it has to be waited for.</param>
    public void Finish(bool showsAtOnce)
    {
        Open();
        device.GL.Flush();
        _hasPicture = true;
        if (showsAtOnce) ShowLast();
    }

    private void Draw(GpuTexture world, GpuTexture? cover)
    {
        _world = null;
        ShowLast();
        EdgeSmoother.Draw(device, world, 0, cover);
    }
}
