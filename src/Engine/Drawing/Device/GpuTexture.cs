/*
 * Keeps images on the GPU, either as empty storage to draw into or as the copy of a Texture made
 * of pixels. For the latter, Of creates the copy on first use and then uploads what changed
 * whenever the version differs. Calls that change a texture act on the one bound to the active
 * unit, so each path first binds it to the Work unit, and the filter, wrap and mipmap calls after
 * that rely on it still being there.
 */
using Quorrin.Engine.Pictures;
using Quorrin.Maths;
using Silk.NET.OpenGL;
using Texture = Quorrin.Engine.Pictures.Texture;

namespace Quorrin.Engine.Drawing;

/// <summary>What a texture on the GPU keeps for each pixel.</summary>
internal enum Texels
{
    /// <summary>Red, green, blue and alpha in a byte each.</summary>
    Color,
    /// <summary>Light with alpha, as half floats.</summary>
    Light,
    /// <summary>Light without alpha, packed into 4 bytes.</summary>
    PackedLight,
    /// <summary>One byte.</summary>
    Mask,
    /// <summary>Two bytes.</summary>
    TwoMasks,
    /// <summary>Two half floats.</summary>
    TwoNumbers,
    /// <summary>
    /// Takes the last arm of FormatOf: 24 bits of depth and no stencil.
    /// </summary>
    Depth,
    /// <summary>Depth, and a byte of marks for the stencil test.</summary>
    DepthAndMarks,
}

/// <summary>A texture in the memory of the GPU.</summary>
internal sealed unsafe class GpuTexture : IDisposable
{
    private readonly GraphicsDevice _device;
    private readonly GpuObject _object;
    /// <summary>
    /// The Texture.Version uploaded last. It starts at -1, so versions counted from 0 lead to a
    /// first upload.
    /// </summary>
    private int _version = -1;

    public uint Id => _object.Id;
    public int Width { get; }
    public int Height { get; }
    public Texels Texels { get; }

    public GpuTexture(GraphicsDevice device, int width, int height, Texels texels, bool smooth = true)
    {
        _device = device;
        _object = new GpuObject(device, GpuKind.Texture);
        Width = width;
        Height = height;
        Texels = texels;

        // Reserves storage with undefined content, and binds the texture, which the two calls
        // below need.
        SetImage(null);
        SetFilter(smooth, hasSmallCopies: false);
        SetWrap(repeats: false);
    }

    /// <summary>The GPU side of a texture made of pixels, with their latest applied state.</summary>
    public static GpuTexture? Of(GraphicsDevice device, Texture texture)
    {
        if (texture.IsDestroyed) return null;
        // Without a Picture there are no pixels to upload, so the result is whatever OnGpu holds,
        // possibly null.
        if (texture.Picture == null) return texture.OnGpu;

        if (texture.OnGpu == null)
        {
            texture.OnGpu = new GpuTexture(device, texture.Width, texture.Height, Texels.Color);
            // Still bound from the constructor, whose plain filter and clamping are replaced here.
            // This happens once: later changes of these settings on the Texture do not arrive
            // through this path.
            texture.OnGpu.SetFilter(texture.IsSmooth, texture.HasSmallCopies);
            texture.OnGpu.SetWrap(texture.Repeats);
        }
        texture.OnGpu.Update(texture);
        return texture.OnGpu;
    }

    public void Bind(int unit)
    {
        _device.GL.ActiveTexture(TextureUnit.Texture0 + unit);
        _device.GL.BindTexture(TextureTarget.Texture2D, Id);
    }

    /// <summary>
    /// Replaces the whole image, so texels must hold all rows in the layout of FormatOf. With the
    /// unpack alignment of 4 set by ResetState, a Mask 5 wide takes 8 bytes a row. PackedLight is
    /// read as three floats, 12 bytes a texel. An empty span gives a null pointer, which only
    /// reserves storage.
    /// </summary>
    public void Upload(ReadOnlySpan<byte> texels)
    {
        fixed (byte* data = texels) SetImage(data);
    }

    public void Dispose() => _object.Dispose();

    private void Update(Texture texture)
    {
        if (_version == texture.Version) return;

        _version = texture.Version;
        UploadArea(texture.Picture!, texture.ChangedArea ?? new Rect(0, 0, Width, Height));
        // An empty area means that nothing has changed since; null would mean the whole picture.
        texture.ChangedArea = default(Rect);
        // Smaller copies are made from level 0, so they must follow the upload, which also left
        // this texture bound.
        if (texture.HasSmallCopies) _device.GL.GenerateMipmap(TextureTarget.Texture2D);
    }

    private void UploadArea(Picture picture, Rect area)
    {
        var (x, y) = ((int)area.X, (int)area.Y);
        Bind(TextureUnits.Work);
        // Lets OpenGL step over the rest of each picture row. For an area at (16, 8), 32 wide, in
        // a picture 256 wide, reading starts at pixel 8 * 256 + 16 = 2064 and skips 224 pixels
        // after each row.
        _device.GL.PixelStore(PixelStoreParameter.UnpackRowLength, Width);
        fixed (uint* first = picture.Pixels[(y * Width + x)..])
        {
            _device.GL.TexSubImage2D(
                TextureTarget.Texture2D, 0, x, y, (uint)area.Width, (uint)area.Height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
        }

        // The row length holds for the whole context; left set, it would skew the next SetImage,
        // which counts on rows of its own width.
        _device.GL.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
    }

    private void SetImage(void* data)
    {
        var (inside, outside, type) = FormatOf(Texels);
        Bind(TextureUnits.Work);
        _device.GL.TexImage2D(TextureTarget.Texture2D, 0, inside, (uint)Width, (uint)Height, 0, outside, type, data);
    }

    private void SetFilter(bool smooth, bool hasSmallCopies)
    {
        var near = smooth ? GLEnum.Linear : GLEnum.Nearest;
        // Only shrinking uses the smaller copies. Without them the filter must not ask for any, or
        // OpenGL treats the texture as incomplete.
        var far = !hasSmallCopies ? near : smooth ? GLEnum.LinearMipmapLinear : GLEnum.NearestMipmapLinear;
        Set(TextureParameterName.TextureMinFilter, far);
        Set(TextureParameterName.TextureMagFilter, near);
    }

    private void SetWrap(bool repeats)
    {
        var wrap = repeats ? GLEnum.Repeat : GLEnum.ClampToEdge;
        Set(TextureParameterName.TextureWrapS, wrap);
        Set(TextureParameterName.TextureWrapT, wrap);
    }

    private void Set(TextureParameterName name, GLEnum value) => _device.GL.TexParameter(TextureTarget.Texture2D, name, (int)value);

    private static (InternalFormat, PixelFormat, PixelType) FormatOf(Texels texels) => texels switch
    {
        Texels.Color => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
        Texels.Light => (InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat),
        Texels.PackedLight => (InternalFormat.R11fG11fB10f, PixelFormat.Rgb, PixelType.Float),
        Texels.Mask => (InternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
        Texels.TwoMasks => (InternalFormat.RG8, PixelFormat.RG, PixelType.UnsignedByte),
        Texels.TwoNumbers => (InternalFormat.RG16f, PixelFormat.RG, PixelType.HalfFloat),
        Texels.DepthAndMarks => (InternalFormat.Depth24Stencil8, PixelFormat.DepthStencil, PixelType.UnsignedInt248),
        _ => (InternalFormat.DepthComponent24, PixelFormat.DepthComponent, PixelType.UnsignedInt),
    };
}
