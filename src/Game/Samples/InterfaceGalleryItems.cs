/*
 * Holds small drawn items that the gallery pages share as sprites. A drawing is a list of steps, a
 * colour and an SVG-style path, which Draw turns into one sprite. The fields are static and
 * readonly, so an item is drawn once and the same sprite serves every slot that shows it.
 */
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.Samples;

/// <summary>A few simple things to put into the slots of the gallery.</summary>
internal static class InterfaceGalleryItems
{
    /// <summary>
    /// In these drawings, steps with a number after the colour are open lines, such as the leaves
    /// here, and those without one are shapes closed by Z.
    /// </summary>
    public static readonly Sprite Carrot = Draw(
        "#5FAF4A/5 M44 20C46 12 52 8 56 8M44 20C44 12 42 8 38 6M45 20C50 16 56 16 59 18",
        "#F58A3C M14 58C18 44 26 28 36 20C42 16 50 22 47 29C40 40 28 52 14 58Z",
        "#D96E24/2.4 M30 30L36 33M24 40L30 43");

    /// <summary>
    /// The lighter loaf repeats the darker one a little higher, ending at 46 instead of 50, which
    /// leaves a dark rim below.
    /// </summary>
    public static readonly Sprite Bread = Draw(
        "#B9752F M6 40C6 28 18 22 34 22S60 28 58 38C56 46 44 50 30 50S6 48 6 40Z",
        "#E0A35A M6 37C6 26 18 20 34 20S60 26 58 35C56 43 44 46 30 46S6 45 6 37Z",
        "#FBE3B8/3.4 M18 26L24 34M30 24L36 32M42 25L48 32");

    public static readonly Sprite Pickaxe = Draw(
        "#9A6435/6 M22 18L50 54",
        "#BFC8D6 M6 30C8 16 20 8 38 8C30 12 22 16 17 22C12 26 9 28 6 30Z",
        "#E3E8F0/3 M9 26C13 17 22 11 34 10");

    /// <summary>
    /// The seeds are lines one unit long, so that they come out as dots.
    /// </summary>
    public static readonly Sprite Strawberry = Draw(
        "#E03A4A M12 24C12 16 22 14 32 18C42 14 52 16 52 24C52 40 40 56 32 58C24 56 12 40 12 24Z",
        "#FFE08F/2.4 M22 30V31M32 34V35M42 30V31M27 42V43M37 42V43",
        "#4E9C45 M32 20C24 20 18 16 16 11C24 10 28 12 32 14C36 12 40 10 48 11C46 16 40 20 32 20Z");

    public static readonly Sprite Milk = Draw(
        "#3F86D8 M24 6H40V16H24Z",
        "#F4F7FC M24 16H40V20C46 24 48 28 48 34V54C48 57 46 59 43 59H21C18 59 16 57 16 54V34C16 28 18 24 24 20Z",
        "#4F9CEB M20 36H38V50H20Z");

    public static readonly Sprite Sword = Draw(
        "#C9D2DF M8 6L18 8L46 42L40 48L10 18Z",
        "#E8B04A/5 M34 52L50 36",
        "#9A6435/6 M44 46L56 58");

    /// <summary>
    /// Two half arcs make up an ellipse, because an SVG arc that ends where it starts draws
    /// nothing.
    /// </summary>
    public static readonly Sprite Pumpkin = Draw(
        "#E9822F M4 38a15 18 0 1 0 30 0a15 18 0 1 0 -30 0ZM30 38a15 18 0 1 0 30 0a15 18 0 1 0 -30 0Z",
        "#F79A48 M18 38a14 20 0 1 0 28 0a14 20 0 1 0 -28 0Z",
        "#4E9C45/5 M32 18C32 12 34 8 38 6");

    /// <summary>
    /// The coordinates above lie between 4 and 60, inside the 64 given here.
    /// </summary>
    private static Sprite Draw(params string[] steps) => new Artwork(64, steps).ToSprite();
}
