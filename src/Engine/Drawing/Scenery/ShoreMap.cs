using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// How far each spot of a rectangle of the world is from the waterline, for foam, colour and depth of the water.
/// After changes call <see cref="Apply"/>.
/// </summary>
public sealed class ShoreMap(float left, float back, float width, float depth, int texelsPerMetre = 8)
{
    private readonly Texel[] _texels = new Texel[(int)(width * texelsPerMetre) * (int)(depth * texelsPerMetre)];
    private GpuTexture? _onGpu;
    private bool _isChanged = true;

    public int Columns { get; } = (int)(width * texelsPerMetre);
    public int Rows { get; } = (int)(depth * texelsPerMetre);

    internal Vector4 Area => new(left, back, 1f / width, 1f / depth);

    /// <summary>Metres to the waterline, positive on water, and 1 for the open sea or 0 for streams and ponds.</summary>
    public void Set(int column, int row, float distance, float openSea) =>
        _texels[row * Columns + column] = new((Half)distance, (Half)openSea);

    public void Apply() => _isChanged = true;

    internal void Bind(GraphicsDevice device)
    {
        _onGpu ??= new GpuTexture(device, Columns, Rows, Texels.TwoNumbers);
        if (_isChanged) _onGpu.Upload(MemoryMarshal.AsBytes(_texels.AsSpan()));
        _isChanged = false;
        _onGpu.Bind(TextureUnits.Shore);
    }

    private readonly record struct Texel(Half Distance, Half OpenSea);
}
