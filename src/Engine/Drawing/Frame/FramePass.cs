namespace Quorrin.Engine.Drawing;

/// <summary>One step of drawing a picture. A pass keeps its own targets and finds everything else in the frame.</summary>
internal abstract class FramePass : IDisposable
{
    public abstract void Draw(Frame frame);

    /// <summary>Frees its targets at once; left to the garbage collector they would fill the graphics memory first.</summary>
    public virtual void Dispose() { }
}
