using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.Engine.Pictures;

/// <summary>
/// A picture that materials can show. It reaches the GPU when something is first drawn with it, and again after
/// <see cref="Apply()"/>.
/// </summary>
public sealed class Texture : IDisposable
{
    private byte[]? _png;
    private Picture? _picture;
    private Func<Picture, Picture>? _afterDecoding;

    public string Name { get; init; } = "";
    public int Width { get; }
    public int Height { get; }

    /// <summary>The pixels in memory; null for what a camera draws into.</summary>
    public Picture? Picture => _picture ??= _png == null ? null : Decode(_png);

    /// <summary>Blends neighbouring pixels; off, every pixel keeps hard edges.</summary>
    public bool IsSmooth { get; init; } = true;

    /// <summary>Goes on from the other side beyond its rim; off, the rim goes on.</summary>
    public bool Repeats { get; init; }

    /// <summary>Keeps halved copies for drawing far away, which stops it from flickering there.</summary>
    public bool HasSmallCopies { get; init; } = true;

    public bool IsDestroyed { get; private set; }

    /// <summary>Grows by one whenever the pixels were applied.</summary>
    internal int Version { get; private set; }

    /// <summary>The pixels that were applied since the GPU's copy was made; null for all of them.</summary>
    internal Rect? ChangedArea { get; set; }

    internal GpuTexture? OnGpu { get; set; }

    public Texture(Picture picture)
    {
        _picture = picture;
        Width = picture.Width;
        Height = picture.Height;
    }

    internal Texture(int width, int height)
    {
        Width = width;
        Height = height;
    }

    /// <summary>From the bytes of a PNG or JPEG file.</summary>
    public static Texture Read(string path, byte[] file) =>
        PictureFile.TryDecode(file, out var picture)
            ? new Texture(picture) { Name = Path.GetFileNameWithoutExtension(path) }
            : throw new InvalidDataException($"{path} is no PNG or JPEG picture up to {PictureFile.MaxSide} pixels wide and high.");

    /// <summary>
    /// From a PNG file that is decoded only when its pixels are first needed, and that <see cref="ToPng"/> gives back as it is. Null for
    /// what does not begin like one.
    /// </summary>
    /// <param name="afterDecoding">Changes what is shown, but not the size nor the file. It may run on any thread.</param>
    public static Texture? FromPngLazily(byte[] png, Func<Picture, Picture>? afterDecoding = null) =>
        PictureFile.TryReadPngSize(png, out var width, out var height)
            ? new Texture(width, height) { _png = png, _afterDecoding = afterDecoding }
            : null;

    /// <summary>Shows what was changed in <see cref="Picture"/>; call it once after a batch of changes.</summary>
    public void Apply()
    {
        Version++;
        ChangedArea = null;
        if (_picture == null) return;

        _png = null;
        _afterDecoding = null;
    }

    /// <summary>The same for a change within a rectangle of whole pixels, which is all that is uploaded.</summary>
    public void Apply(Rect area)
    {
        var before = ChangedArea;
        Apply();
        ChangedArea = before?.With(area);
    }

    /// <summary>The pixels as a PNG file, encoded anew only after a change.</summary>
    public byte[] ToPng()
    {
        if (_png != null) return _png;
        if (Picture == null)
            throw new InvalidOperationException($"Texture '{Name}' is drawn by a camera; read its target's pixels instead.");

        return _png = PictureFile.ToPng(Picture);
    }

    /// <summary>Frees the memory of the GPU at once. Materials that still show it fall back to their tint.</summary>
    public void Dispose()
    {
        IsDestroyed = true;
        OnGpu?.Dispose();
        OnGpu = null;
    }

    /// <summary>What <see cref="ToPng"/> gave, as pixels of their own. Other threads may do it.</summary>
    public Picture Decode(byte[] png)
    {
        if (PictureFile.TryDecode(png, out var picture)) return _afterDecoding?.Invoke(picture) ?? picture;

        Log.Warning($"A stored picture of {Width} x {Height} is damaged; it is shown white.");
        return new Picture(Width, Height, Color.White);
    }
}
