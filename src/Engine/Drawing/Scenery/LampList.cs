namespace Quorrin.Engine.Drawing;

/// <summary>Some of the lamps of a picture, by their places in <see cref="FrameUniforms.LampPlaces"/>.</summary>
/// <param name="Places">The first one in the lowest four bits.</param>
internal readonly record struct LampList(int Count, ulong Places)
{
    private const int BitsOfPlace = 4;

    public LampList With(int place) => new(Count + 1, Places | (ulong)place << Count * BitsOfPlace);
}
