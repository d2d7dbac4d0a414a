namespace Quorrin.Engine.Drawing;

/// <summary>The texture place that each sampler of our shaders reads, so that a pass only has to bind its textures.</summary>
internal static class TextureUnits
{
    public const int ShadowMap = 0;
    public const int ShadowDepths = 1;
    public const int LightMask = 2;
    public const int Depths = 3;
    public const int MainTexture = 4;
    public const int Mirror = 5;
    public const int Shore = 6;
    public const int Source = 7;
    public const int Second = 8;
    public const int Third = 9;
    public const int Adaptation = 10;

    /// <summary>For filling textures, so that nothing loses its place when one is made in the middle of a frame.</summary>
    public const int Work = 11;
    public const int Count = 12;

    /// <summary>The samplers as the shaders name them, in the order of the units.</summary>
    public static readonly string[] Names =
    [
        "shadowMap", "shadowDepths", "lightMask", "depths", "mainTexture", "mirror", "shore", "source", "second", "third",
        "adaptation",
    ];
}
