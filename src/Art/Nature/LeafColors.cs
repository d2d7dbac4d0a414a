namespace Quorrin.Art.Nature;

/// <summary>The three colours of leaves: in the shade below, in the middle, and on top in the sun.</summary>
internal sealed record LeafColors(Color Low, Color Middle, Color High)
{
    public static readonly LeafColors Green = new(Palette.LeafLow, Palette.Leaf, Palette.LeafHigh);
    public static readonly LeafColors Young = Of("4F9358", "8ABF5C", "C9E07F");
    public static readonly LeafColors Deep = Of("2F7057", "4F9A58", "8CC167");
    public static readonly LeafColors Fir = new(Palette.FirLow, Palette.Fir, Palette.FirHigh);
    public static readonly LeafColors Blossom = new(Palette.BlossomLow, Palette.Blossom, Palette.BlossomHigh);
    public static readonly LeafColors Autumn = new(Palette.AutumnLow, Palette.Autumn, Palette.AutumnHigh);
    public static readonly LeafColors Red = Of("A8433F", "DF6A4E", "F6A26A");
    public static readonly LeafColors Lilac = new(Palette.LilacLow, Palette.Lilac, Palette.LilacHigh);

    private static LeafColors Of(string low, string middle, string high) =>
        new(Color.Parse(low), Color.Parse(middle), Color.Parse(high));

    /// <summary>From 0 in the deepest shade to 1 in the sun.</summary>
    public Color At(float light) => light < 0.5f
        ? Color.Lerp(Low, Middle, Vectors.SmoothStep(0, 1, light * 2))
        : Color.Lerp(Middle, High, Vectors.SmoothStep(0, 1, light * 2 - 1));
}
