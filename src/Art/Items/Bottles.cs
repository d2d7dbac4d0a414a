/*
 * Builds a set of drinks from one bottle shape by changing colours and adding a stopper and a
 * label. The three parts are modelled around the same upright axis with the foot at y = 0, so they
 * fit together without being placed by the caller. A change to the profile in Bottle therefore has
 * to be carried over to the heights and radii in Stopper and Label.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Items;

/// <summary>One bottle, and what can be in it.</summary>
public sealed class Bottles : Family
{
    private static readonly Color s_glass = Color.Parse("BFE3DC");
    private static readonly Color s_cork = Color.Parse("C99B6B");

    public Bottles()
    {
        Add("bottle", () => Bottle(s_glass, s_glass.Lighter(0.3f)));
        Add("water", () => Bottle(Color.Parse("5DBBE0"), s_glass).Add(Stopper(s_cork)));
        Add("milk", () => Bottle(Color.Parse("FFFBF2"), Color.Parse("E6F2F4")).Add(Stopper(Palette.Blue)).Add(Label(Palette.Blue)));
        Add("berry_juice", () => Bottle(Color.Parse("B8437A"), Color.Parse("E7BFD2")).Add(Stopper(s_cork)).Add(Label(Palette.Cream)));
        Add("honey", () => Bottle(Color.Parse("F2A92E"), Color.Parse("FBE3A6")).Add(Stopper(s_cork)).Add(Label(Palette.Cream)));
        Add("potion", () => Bottle(Color.Parse("6CC067"), s_glass).Add(Stopper(Palette.Violet)).Add(Label(Palette.Gold)));
    }

    /// <summary>
    /// The lambda returns a Model, not a Mesh, so the inner call goes to the inherited Add and not
    /// back to this one.
    /// </summary>
    private void Add(string name, Func<Mesh> build) => Add(name, () => new Model(build()))
        .UpTo(620).Far(from: 14, upTo: 330).GoneFrom(40).Shade(new Occlusion(0.15f, 0.4f));

    /// <summary>Round-bellied, filled up to its shoulders.</summary>
    private static Mesh Bottle(Color content, Color neck)
    {
        var bottle = Shapes.Lathe(14,
        [
            (0, 0.012f), (0.070f, 0), (0.088f, 0.018f), (0.092f, 0.120f), (0.078f, 0.170f), (0.036f, 0.215f), (0.032f, 0.262f),
            (0.044f, 0.268f), (0.044f, 0.292f), (0.028f, 0.296f), (0.026f, 0.250f), (0, 0.245f),
        ], crease: 50);
        // The neck colour goes on everything first; the content then covers what lies below 0.152,
        // where the value is negative.
        bottle.Paint(neck).PaintWhere(p => p.Y - 0.152f, content).Tint(v => Vectors.Lerp(0.90f, 1.04f, v.Position.Y / 0.2f));
        return bottle.Coat(new Finish(Gloss: 0.6f, Translucency: 0.3f));
    }

    /// <summary>
    /// Starts at 0.27, inside the mouth, and widens above the lip at 0.296.
    /// </summary>
    private static Mesh Stopper(Color color) =>
        Shapes.Lathe(10, [(0, 0.27f), (0.027f, 0.27f), (0.035f, 0.325f), (0.028f, 0.335f), (0, 0.335f)], crease: 40).Paint(color);

    /// <summary>A round piece of paper on the belly.</summary>
    private static Mesh Label(Color color) => Shapes.Board(Outline.Ellipse(12, 0.044f, 0.040f), 0.006f, 0).Refine(0.03f)
        .Bend(p => p with { Z = p.Z + MathF.Sqrt(0.0088f - p.X * p.X) + 0.001f }).Move(0, 0.090f, 0).Paint(color);
}
