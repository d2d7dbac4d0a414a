namespace Quorrin.Engine.Drawing;

/// <summary>Parts of a shader that a variant can have or lack. A shader asks for them by their names in capital letters.</summary>
[Flags]
internal enum ShaderFeatures : long
{
    None = 0,

    // What the frame offers.
    Masked = 1 << 0,
    Samples = 1 << 1,
    Rich = 1 << 2,
    Shadows = 1 << 3,
    Lamps = 1 << 4,
    Mirrored = 1 << 5,
    Wet = 1 << 28,
    Puddles = 1 << 29,

    // What the material asks for.
    Textured = 1 << 6,
    Cutout = 1 << 7,
    Blended = 1 << 8,
    Unlit = 1 << 9,
    Grid = 1 << 10,
    Snow = 1 << 11,
    Preview = 1 << 12,
    Polished = 1 << 13,
    LensFade = 1 << 27,
    Ring = 1 << 26,

    // What the effects of the whole picture add.
    Graded = 1L << 32,
    Bloom = 1 << 14,
    Blur = 1 << 15,
    Outline = 1 << 16,
    Coarse = 1 << 17,
    Stars = 1 << 18,
    Threshold = 1 << 19,
    Premultiplied = 1 << 20,
    Adapted = 1 << 21,
    Covered = 1L << 33,
    AnyLens = 1 << 23,

    // Without rich light: sun and shade in two pictures for a light mask that comes later, or both with the haze in one.
    Split = 1 << 24,
    Joined = 1L << 31,

    // What the mesh asks for.
    Windy = 1 << 22,
    Skinned = 1 << 25,

    // What a call asks for.
    Fading = 1 << 30,

    // What a machine without a GPU asks for.
    Software = 1L << 34,
}
