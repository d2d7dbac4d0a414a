/*
 * Builds the leg garments and adds each as a design under its name. The constructor hands the
 * private Add a builder with its colours bound in; Add wraps the mesh in a model on the body's
 * skeleton and sets the options they share. Trousers and shorts grow from Tailor.Bottom and get
 * their bone weights from OnBody, while the skirt is turned on a lathe and weighed by
 * Weights.Skirt.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Trousers, shorts and skirts.</summary>
public sealed class Trousers : Family
{
    public Trousers()
    {
        Add("jeans", () => Jeans(Color.Parse("4E7FA8")), "Underpants", "SkinThighs", "SkinShins").Refined(Tailor.AddKnees);
        Add("shorts", () => Shorts(Color.Parse("56698C")), "Underpants", "SkinThighs");
        Add("skirt", () => Skirt(Palette.Red, Palette.Cream), "Underpants");
        Add("checked_trousers", () => Checked(Color.Parse("D9B98A"), Palette.WoodDark), "Underpants", "SkinThighs", "SkinShins")
            .Refined(Tailor.AddKnees);
    }

    /// <summary>
    /// The lambda inside yields a Model, not a Mesh, so this call goes to the inherited Add and not
    /// back into this one.
    /// </summary>
    private ModelDesign Add(string name, Func<Mesh> build, params string[] hides) =>
        Add(name, () => new Model(build()) { Skeleton = Body.Skeleton })
            .UpTo(1300).Far(from: 17, upTo: 500).Worn("Pants", hides).Paintable()
            .Shade(Tailor.Shade).Among(() => [Body.Shape.Value]);

    private static Mesh Jeans(Color cloth) => Tailor.Bottom(end: 0.135f, endRadius: 0.070f).PaintSoftly(cloth)
        .Add(Tailor.TrouserCuffs(0.142f, 0.080f).Paint(cloth.Trim()))
        .OnBody();

    private static Mesh Shorts(Color cloth) => Tailor.Bottom(end: 0.245f, endRadius: 0.078f).PaintSoftly(cloth)
        .Add(Tailor.TrouserCuffs(0.255f, 0.081f, 0.026f).Paint(cloth.Trim()))
        .OnBody();

    /// <summary>Wide enough to walk in, with soft folds.</summary>
    private static Mesh Skirt(Color cloth, Color stripe) => Shapes.Lathe(28, [
            (0.150f, 0.262f), (0.222f, 0.268f), (0.219f, 0.290f), (0.182f, 0.410f), (0.158f, 0.470f), (0.154f, 0.512f), (0.130f, 0.520f)],
            (angle, row) => 1 + (row < 3 ? 0.045f : 0.015f) * MathF.Cos(angle * 7), crease: 60)
        .Scale(1, 1, 0.88f).PaintSoftly(cloth).PaintBand(p => p.Y, 0.297f, 0.317f, stripe)
        .Weigh(Weights.Skirt);

    private static Mesh Checked(Color cloth, Color line)
    {
        var trousers = Tailor.Bottom(end: 0.128f, endRadius: 0.073f).PaintSoftly(cloth);
        for (var i = 0; i < 6; i++)
        {
            // Stripes start 0.055 apart: the first covers 0.150 to 0.157, a little above the hem
            // at 0.128, and the last, at i = 5, covers 0.425 to 0.432.
            var height = 0.150f + i * 0.055f;
            trousers.PaintBand(p => p.Y, height, height + 0.007f, line.Lighter(0.35f));
        }

        // Weights go by position, so they come last, for the points that Reduce leaves.
        return trousers.Reduce(800).OnBody();
    }
}
