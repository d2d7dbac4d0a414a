/*
 * Registers five shirts, each a Tailor.Top with paint and trimmings on it. The private Add binds
 * what a builder returns to body and sleeves, so builders return meshes without that step. Where
 * Reduce is called, it comes after the stripes and before collar, bands and cuffs are joined, so
 * it thins out the cloth alone. Prints and buttons are laid on Tailor.Trunk with the same default
 * widths as the shirt, which makes them follow its surface.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>What is worn on the upper body. All fall over the waistband of any trousers.</summary>
public sealed class Shirts : Family
{
    private static readonly string[] s_shortHides = ["Undershirt", "SkinShoulders"];
    private static readonly string[] s_longHides = ["Undershirt", "SkinShoulders", "SkinUpperArms", "SkinForearms"];

    public Shirts()
    {
        // The same colours and cuffs are named twice, for the worn mesh and for PaintedAs; a
        // change to one does not reach the other.
        Add("striped_shirt", () => Striped(Palette.Cream, Palette.Coral).Add(ShortCuffs().Paint(Palette.Coral)), isShort: true)
            .PaintedAs(() => Striped(Palette.Cream, Palette.Coral).OnBody(), () => ShortCuffs().OnBody());
        Add("sun_shirt", () => Printed(Palette.Cream, Palette.Mustard), isShort: true);
        Add("sweater", () => Sweater(Palette.Mustard, Palette.Violet));
        Add("cardigan", () => Cardigan(Palette.Teal));
        Add("hoodie", () => Hoodie(Color.Parse("B9A9DC")));
    }

    /// <summary>
    /// One flag picks both the sleeve length for the weights and the skin to hide, so it must fit
    /// the sleeve the builder cuts: 0.105 is short, 0.235 is long. Nothing checks this. The design
    /// is returned so that the caller can add to it.
    /// </summary>
    private ModelDesign Add(string name, Func<Mesh> build, bool isShort = false) =>
        Add(name, () => new Model(build().OnBodyAndSleeves(isShort ? Tailor.ShortSleeve : Tailor.LongSleeve)) { Skeleton = Body.Skeleton })
            .UpTo(1600).Far(from: 17, upTo: 700).Worn("Body", isShort ? s_shortHides : s_longHides).Paintable()
            .Shade(Tailor.Shade).Among(() => [Body.Shape.Value]);

    private static Mesh Striped(Color cloth, Color stripe)
    {
        var shirt = Tailor.Top(sleeve: 0.105f).Paint(cloth);
        for (var i = 0; i < 6; i++)
        {
            // Centres run from 0.50 to 0.79. Stripes are 0.025 wide with 0.033 of plain cloth
            // between them. The overalls repeat the upper four.
            var height = 0.50f + i * 0.058f;
            shirt.PaintBand(p => p.Y, height - 0.0125f, height + 0.0125f, stripe);
        }

        return shirt.Reduce(1000).Add(Tailor.Collar().Paint(stripe));
    }

    /// <summary>A shirt with a rising sun on the chest.</summary>
    private static Mesh Printed(Color cloth, Color print)
    {
        var shirt = Tailor.Top(sleeve: 0.105f).PaintSoftly(cloth);
        var chest = Sticker.Front(Tailor.Trunk());
        // Dropping the points up to 0.617 leaves a sun with a flat lower edge, clear of the lines
        // that start at 0.602.
        shirt.Add(chest.Plate([.. Outline.Ellipse(24, 0.052f, 0.052f, 0, 0.63f).Where(p => p.Y > 0.617f)], 0.004f, print));
        // The second line is lower and shorter: it runs from -0.038 to 0.038 at 0.585, the first
        // from -0.05 to 0.05.
        for (var i = 0; i < 2; i++) shirt.Add(chest.Stroke(0.005f, 0.004f, print, (-0.05f + i * 0.012f, 0.602f - i * 0.017f),
            (0, 0.602f - i * 0.017f), (0.05f - i * 0.012f, 0.602f - i * 0.017f)));
        return shirt.Add(Tailor.Collar().Paint(print)).Add(Tailor.SleeveCuffs(0.098f, 0.060f, 0.02f).Paint(print));
    }

    /// <summary>They hide where the cloth was cut.</summary>
    private static Mesh ShortCuffs() => Tailor.SleeveCuffs(0.098f, 0.064f, 0.028f);

    private static Mesh Sweater(Color cloth, Color trim)
    {
        var sweater = Tailor.Top(sleeve: 0.235f).PaintSoftly(cloth);
        sweater.PaintBand(p => p.Y, 0.560f, 0.586f, trim).PaintBand(p => p.Y, 0.600f, 0.610f, Palette.Cream).Reduce(740);
        return sweater.Add(Tailor.Collar().Paint(cloth.Trim()))
            .Add(Tailor.HemBand().Paint(cloth.Trim()))
            .Add(Tailor.SleeveCuffs(0.228f, 0.050f).Paint(cloth.Trim()));
    }

    private static Mesh Cardigan(Color cloth)
    {
        var body = Tailor.Trunk();
        var cardigan = Tailor.Top(sleeve: 0.235f).PaintSoftly(cloth);
        // Paints where the value is negative, so both parts must be: within 0.020 of the middle
        // and further forward than z = 0.02. Without the second part the strip would also run down
        // the back.
        cardigan.PaintWhere(p => MathF.Max(MathF.Abs(p.X) - 0.020f, 0.02f - p.Z), cloth.Trim()).Reduce(740);
        return cardigan.Add(Tailor.Collar().Paint(cloth.Trim()))
            .Add(Tailor.HemBand().Paint(cloth.Trim()))
            .Add(Tailor.SleeveCuffs(0.228f, 0.050f).Paint(cloth.Trim()))
            .Add(Tailor.Buttons(body, Palette.Gold, 0.745f, 0.075f, 4));
    }

    /// <summary>With a hood on the back and a pocket for both hands.</summary>
    private static Mesh Hoodie(Color cloth)
    {
        var body = Tailor.Trunk();
        var hoodie = Tailor.Top(sleeve: 0.235f).PaintSoftly(cloth);
        // At 0.032 the pocket stands clear of the cloth, which is 0.028 from the trunk at its
        // widest.
        var pocket = Body.Trunk.Grown(0.032f).Within(0.008f, Field.Block(new(0, 0.555f, 0.12f), new(0.075f, 0.042f, 0.12f), 0.02f));
        // A ring around the neck melts into an egg behind it. This takes the place of the collar
        // that the other shirts have.
        var hood = Field.Join(0.03f,
            Field.Ring(Vector3.Zero, 0.086f, 0.026f).Turned(-14, 0, 0).Moved(new(0, 0.838f, -0.012f)),
            Field.Egg(new(0, 0.795f, -0.120f), new(0.085f, 0.060f, 0.040f)));
        return hoodie.Add(hood.ToMesh(0.016f, 260).Paint(cloth.Trim()).OnChest())
            .Add(pocket.ToMesh(0.014f, 90).Paint(cloth.Trim()))
            .Add(Tailor.SleeveCuffs(0.228f, 0.050f).Paint(cloth.Trim()))
            .Add(Tailor.HemBand().Paint(cloth.Trim()));
    }
}
