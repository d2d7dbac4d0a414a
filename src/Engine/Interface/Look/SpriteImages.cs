using System.Runtime.CompilerServices;
using Quorrin.Engine.Pictures;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>Textures as Skia paints them, made when they are first seen and again when their pixels have changed.</summary>
internal static class SpriteImages
{
    private static readonly ConditionalWeakTable<Texture, Entry> s_made = [];

    /// <summary>Its first row is the bottom one. Null for a texture without pixels of its own.</summary>
    public static SKImage? Of(Texture texture)
    {
        if (texture.IsDestroyed) return null;

        var entry = s_made.GetOrCreateValue(texture);
        if (texture.Picture == null) return entry.Image ??= Share(texture);
        if (entry.Image == null || entry.Version != texture.Version)
        {
            entry.Image?.Dispose();
            entry.Image = Make(texture.Picture);
            entry.Version = texture.Version;
        }

        return entry.Image;
    }

    private static unsafe SKImage Make(Picture picture)
    {
        var info = new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        fixed (byte* pixels = picture.Bytes)
            return SKImage.FromPixelCopy(info, (nint)pixels);
    }

    /// <summary>What a camera draws into stays on the GPU and is painted from there.</summary>
    private static SKImage? Share(Texture texture)
    {
        if (texture.OnGpu is not { } drawn || InterfaceOverlay.GpuContext is not { } context) return null;

        using var shared = new GRBackendTexture(drawn.Width, drawn.Height, false, InterfaceOverlay.InfoOf(drawn));
        return SKImage.FromTexture(context, shared, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888, SKAlphaType.Unpremul);
    }

    private sealed class Entry
    {
        public SKImage? Image;
        public int Version;
    }
}
