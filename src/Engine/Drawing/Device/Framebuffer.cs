/*
 * Wraps an OpenGL framebuffer that draws into given textures, or into multisampled buffers of its
 * own. Either way of making one starts in the private constructor, which leaves the new
 * framebuffer bound; the attaching helpers and the final check work on whatever is bound, so no
 * other framebuffer may be bound in between. Afterwards it is bound for drawing, copied into
 * another one, and disposed together with its attachments.
 */
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Something to draw into: a colour texture, a depth texture, or both. Several can share a texture.</summary>
internal sealed class Framebuffer : IDisposable
{
    public const ClearBufferMask Everything =
        ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit;

    private readonly GraphicsDevice _device;
    private readonly GpuObject _object;
    /// <summary>
    /// Set by WithSamples, where Color and Depth stay null: these are renderbuffers, which shaders
    /// cannot sample.
    /// </summary>
    private GpuObject? _sampledColor, _sampledDepth;

    public uint Id => _object.Id;
    public int Width { get; private init; }
    public int Height { get; private init; }
    public GpuTexture? Color { get; }
    public GpuTexture? Depth { get; }

    /// <summary>What shaders write as their second result.</summary>
    public GpuTexture? Second { get; }

    public Framebuffer(GraphicsDevice device, GpuTexture? color, GpuTexture? depth = null, GpuTexture? second = null) : this(device)
    {
        Color = color;
        Depth = depth;
        Second = second;
        // At least one of color and depth must be given. The size is taken from color first;
        // second is not asked.
        Width = (color ?? depth)!.Width;
        Height = (color ?? depth)!.Height;

        if (color != null) Attach(FramebufferAttachment.ColorAttachment0, color);
        if (depth != null) Attach(DepthPlaceOf(depth), depth);
        // A new framebuffer draws to colour place 0. With nothing attached there OpenGL 3.3 calls
        // it incomplete, so this has to come before Check.
        if (color == null) DrawNoColor();
        if (second != null) DrawTwoColors(second);
        Check();
    }

    private Framebuffer(GraphicsDevice device)
    {
        _device = device;
        _object = new GpuObject(device, GpuKind.Framebuffer);
        device.GL.BindFramebuffer(FramebufferTarget.Framebuffer, _object.Id);
    }

    /// <summary>Light and depth with several samples a pixel; copy them into plain textures to read them.</summary>
    public static Framebuffer WithSamples(GraphicsDevice device, int width, int height, uint samples)
    {
        // The size must be set before AttachSampled, which reads it to reserve the storage.
        var result = new Framebuffer(device) { Width = width, Height = height };
        result._sampledColor = result.AttachSampled(FramebufferAttachment.ColorAttachment0, InternalFormat.Rgba16f, samples);
        result._sampledDepth = result.AttachSampled(FramebufferAttachment.DepthStencilAttachment, InternalFormat.Depth24Stencil8, samples);
        result.Check();
        return result;
    }

    public void Bind()
    {
        _device.GL.BindFramebuffer(FramebufferTarget.Framebuffer, _object.Id);
        // The viewport belongs to the context, not to the framebuffer, so it has to follow each
        // change of target.
        _device.GL.Viewport(0, 0, (uint)Width, (uint)Height);
    }

    /// <summary>
    /// Copies pixel for pixel at this framebuffer's size and merges samples on the way. OpenGL
    /// accepts only Nearest for depth and stencil, and wants equal formats there: out of
    /// WithSamples they fit a DepthAndMarks texture, not a Depth one. Reading and drawing stay
    /// bound to two different framebuffers, so call Bind before drawing on.
    /// </summary>
    public void CopyTo(Framebuffer other, ClearBufferMask what)
    {
        _device.GL.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _object.Id);
        _device.GL.BindFramebuffer(FramebufferTarget.DrawFramebuffer, other._object.Id);
        _device.GL.BlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, what, BlitFramebufferFilter.Nearest);
    }

    /// <summary>With its textures, also those that it shares. As long as it exists, OpenGL keeps them, even if they were deleted.</summary>
    public void Dispose()
    {
        // This only queues the ids for the device. A GpuObject sets its id to 0 when freed, so a
        // texture shared by two framebuffers is queued once even if both are disposed.
        _object.Dispose();
        _sampledColor?.Dispose();
        _sampledDepth?.Dispose();
        Color?.Dispose();
        Depth?.Dispose();
        Second?.Dispose();
    }

    /// <summary>
    /// A texture with stencil bits needs the joint place, else the stencil test would find no
    /// buffer.
    /// </summary>
    private static FramebufferAttachment DepthPlaceOf(GpuTexture depth) =>
        depth.Texels == Texels.DepthAndMarks ? FramebufferAttachment.DepthStencilAttachment : FramebufferAttachment.DepthAttachment;

    private void Attach(FramebufferAttachment place, GpuTexture texture) =>
        _device.GL.FramebufferTexture2D(FramebufferTarget.Framebuffer, place, TextureTarget.Texture2D, texture.Id, 0);

    private GpuObject AttachSampled(FramebufferAttachment place, InternalFormat format, uint samples)
    {
        var buffer = new GpuObject(_device, GpuKind.Renderbuffer);
        _device.GL.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer.Id);
        _device.GL.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, samples, format, (uint)Width, (uint)Height);
        _device.GL.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer.Id);
        return buffer;
    }

    private void DrawNoColor()
    {
        _device.GL.DrawBuffer(DrawBufferMode.None);
        _device.GL.ReadBuffer(ReadBufferMode.None);
    }

    private void DrawTwoColors(GpuTexture second)
    {
        // Without the list of two, only place 0 is written and the shader's second result is lost.
        Attach(FramebufferAttachment.ColorAttachment1, second);
        _device.GL.DrawBuffers(2, [DrawBufferMode.ColorAttachment0, DrawBufferMode.ColorAttachment1]);
    }

    private void Check()
    {
        var status = _device.GL.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        // Throwing here keeps callers from getting an incomplete framebuffer; the ids taken so far
        // are freed by the finalizers of their GpuObjects.
        if (status != GLEnum.FramebufferComplete)
            throw new InvalidOperationException($"The graphics driver refuses a target of {Width} x {Height} pixels: {status}.");
    }
}
