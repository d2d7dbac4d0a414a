/*
 * Holds the shared colours as fields that are parsed once, when the class is first set up, and not
 * assigned again. An exception from one Parse would therefore make the whole class unusable, not
 * just that colour. The helpers in Painting return new colours, so shading or lightening one of
 * these leaves the palette as it is.
 */
namespace Quorrin.Art.Kit;

/// <summary>The colours of the island. A new model takes its colours from here, so that it belongs.</summary>
public static class Palette
{
    /// <summary>
    /// In each pair of digits GrassRim lies between Grass and GrassLight, while GrassRimBelow is a
    /// little under GrassDark; keep that order when changing one.
    /// </summary>
    public static readonly Color Grass = Color.Parse("8ABF63");
    public static readonly Color GrassLight = Color.Parse("A8D077");
    public static readonly Color GrassDark = Color.Parse("6CA85A");
    public static readonly Color GrassRim = Color.Parse("9ACB6A");
    public static readonly Color GrassRimBelow = Color.Parse("69A356");

    /// <summary>
    /// The middle is the lightest of the three, so a single PaintUp from foot to top would miss it.
    /// </summary>
    public static readonly Color CliffTop = Color.Parse("D9AE7E");
    public static readonly Color CliffMiddle = Color.Parse("E6C394");
    public static readonly Color CliffFoot = Color.Parse("C79468");
    public static readonly Color CliffJoint = Color.Parse("9E7355");

    public static readonly Color Sand = Color.Parse("F3DFB0");
    public static readonly Color SandWet = Color.Parse("D9BC8A");
    public static readonly Color SeaBed = Color.Parse("BFD0A0");
    /// <summary>
    /// The edge is darker than the path, but the ridge is lighter than the soil.
    /// </summary>
    public static readonly Color Path = Color.Parse("E8C996");
    public static readonly Color PathEdge = Color.Parse("CDA873");
    public static readonly Color Soil = Color.Parse("8A5F48");
    public static readonly Color SoilRidge = Color.Parse("A8775D");

    public static readonly Color StoneLight = Color.Parse("E9DDC9");
    public static readonly Color Stone = Color.Parse("D8CFC2");
    public static readonly Color StoneDark = Color.Parse("B5AA9F");
    /// <summary>
    /// Lies between Stone and StoneDark, nearer to Stone.
    /// </summary>
    public static readonly Color Rock = Color.Parse("D3C8BA");

    public static readonly Color WoodLight = Color.Parse("D1A77B");
    public static readonly Color Wood = Color.Parse("B4875F");
    public static readonly Color WoodDark = Color.Parse("86614B");
    public static readonly Color Cream = Color.Parse("FBEFD5");
    public static readonly Color WhitePaint = Color.Parse("FFF5E2");

    /// <summary>
    /// The shades are written out, not worked out with Shaded, so a new Roof, RoofBlue or Teal
    /// needs a new shade beside it.
    /// </summary>
    public static readonly Color Roof = Color.Parse("DD8670");
    public static readonly Color RoofShade = Color.Parse("C06658");
    public static readonly Color RoofBlue = Color.Parse("6F9FC0");
    public static readonly Color RoofBlueShade = Color.Parse("4F7CA6");
    public static readonly Color Teal = Color.Parse("3F9C98");
    public static readonly Color TealShade = Color.Parse("2F7C80");

    /// <summary>
    /// Low, plain and High form a run in which no pair of digits falls, as in 39, 66, A6 for the
    /// leaf's first pair. PaintUp blends only two colours, so using all three takes more than one
    /// call to it.
    /// </summary>
    public static readonly Color LeafLow = Color.Parse("39805C");
    public static readonly Color Leaf = Color.Parse("66AC5C");
    public static readonly Color LeafHigh = Color.Parse("A6CF6E");
    public static readonly Color FirLow = Color.Parse("2F7460");
    public static readonly Color Fir = Color.Parse("3F8B6A");
    public static readonly Color FirHigh = Color.Parse("7CBF83");
    public static readonly Color BlossomLow = Color.Parse("E38FA6");
    public static readonly Color Blossom = Color.Parse("F7BFC8");
    public static readonly Color BlossomHigh = Color.Parse("FFE3E2");
    public static readonly Color AutumnLow = Color.Parse("D9763F");
    public static readonly Color Autumn = Color.Parse("F0A04B");
    public static readonly Color AutumnHigh = Color.Parse("F9CE6B");
    public static readonly Color LilacLow = Color.Parse("7B77B8");
    public static readonly Color Lilac = Color.Parse("9FA1DB");
    public static readonly Color LilacHigh = Color.Parse("CFD0F5");

    public static readonly Color Red = Color.Parse("DF5448");
    public static readonly Color Coral = Color.Parse("F07F66");
    public static readonly Color Orange = Color.Parse("F28C3A");
    public static readonly Color Mustard = Color.Parse("F0B84A");
    /// <summary>
    /// Very near to Mustard: the pairs differ by 2, 9 and 4, so the two hardly stand apart side by
    /// side.
    /// </summary>
    public static readonly Color Gold = Color.Parse("F2C14E");
    public static readonly Color Pink = Color.Parse("F3A3AE");
    public static readonly Color Violet = Color.Parse("8C7BB0");
    public static readonly Color Blue = Color.Parse("5B93CE");

    /// <summary>
    /// Not pure black, which Toned and Shaded could not change, since they only multiply.
    /// </summary>
    public static readonly Color Ink = Color.Parse("3A2A30");
    public static readonly Color Iron = Color.Parse("4B4A57");
    public static readonly Color Steel = Color.Parse("A9B4BE");
    public static readonly Color WindowGlass = Color.Parse("A9D6E6");
    public static readonly Color LanternGlass = Color.Parse("FFE3A0");
}
