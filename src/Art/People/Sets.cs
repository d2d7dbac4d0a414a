/*
 * Registers three outfits and builds their meshes from the trunk of the body, pieces cut by Tailor
 * and turned shapes. The constructor gives Add a builder and the body parts to hide; Add wraps the
 * builder in a lambda and passes it on uncalled. Builders paint a piece before joining it to
 * others, since a mesh is painted as a whole, and bind the cloth to the body at the end. Overalls
 * and Sundress share Strap, which finds the surface of the trunk by itself.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Whole outfits that take the place of shirt and trousers.</summary>
public sealed class Sets : Family
{
    /// <summary>
    /// Shared by the overalls and the raincoat. The sundress has a list of its own without
    /// SkinShoulders, because its straps leave the shoulders bare.
    /// </summary>
    private static readonly string[] s_covered = ["Undershirt", "Underpants", "SkinShoulders", "SkinThighs"];

    public Sets()
    {
        Add("overalls", () => Overalls(Color.Parse("4E7FA8")), [.. s_covered, "SkinShins"]);
        Add("sundress", () => Sundress(Palette.Coral, Palette.Cream), ["Undershirt", "Underpants", "SkinThighs"]);
        Add("raincoat", () => Raincoat(Palette.Mustard), [.. s_covered, "SkinUpperArms", "SkinForearms"]);
    }

    private void Add(string name, Func<Mesh> build, string[] hides) => Add(name, () => new Model(build()) { Skeleton = Body.Skeleton })
        .UpTo(2700).Far(from: 17, upTo: 1000).Worn("Set", hides).Paintable()
        .Shade(Tailor.Shade).Among(() => [Body.Shape.Value]);

    /// <summary>Dungarees over a striped shirt.</summary>
    private static Mesh Overalls(Color cloth)
    {
        // The hem grows by 0.012 like the rest, so this shirt does not flare. It ends at 0.55,
        // below the waist of the trousers at 0.585, and stays tucked in.
        var shirt = Tailor.Top(sleeve: 0.105f, hem: 0.55f, hemGrown: 0.012f, triangles: 560).Paint(Palette.Cream);
        // These are the upper four stripes of the striped shirt: the first is centred on 0.616,
        // which is 0.50 + 2 * 0.058. The lower two would lie under the trousers.
        for (var i = 0; i < 4; i++) shirt.PaintBand(p => p.Y, 0.6035f + i * 0.058f, 0.6285f + i * 0.058f, Palette.Coral);

        shirt.Reduce(760);
        var trousers = Tailor.Bottom(end: 0.135f, endRadius: 0.070f, waist: 0.585f, grown: 0.024f);
        // Layers keep their distance from the trunk: shirt 0.012, trousers 0.024, bib 0.026,
        // straps 0.028, pocket 0.034. Equal values would make two surfaces coincide.
        var bib = Body.Trunk.Grown(0.026f).Within(0.010f, Field.Block(new(0, 0.635f, 0.12f), new(0.082f, 0.085f, 0.12f), 0.02f))
            .ToMesh(0.013f, 110);
        var pocket = Body.Trunk.Grown(0.034f).Within(0.006f, Field.Block(new(0, 0.640f, 0.12f), new(0.040f, 0.034f, 0.12f), 0.012f))
            .ToMesh(0.010f, 60);

        var dungarees = trousers.Add(bib).PaintSoftly(cloth)
            .Add(pocket.Paint(cloth.Trim())).Add(Tailor.TrouserCuffs(0.142f, 0.080f).Paint(cloth.Trim()))
            .Add(Strap(0.028f).WithMirror().Paint(cloth.Toned(0.94f)));
        if (!Detail.IsFar)
            dungarees.Add(Shapes.Ball(0.013f, 0.013f, 0.008f, 2).Move(0.066f, 0.700f, 0.117f).WithMirror().Paint(Palette.Gold)
                .Coat(Finish.Metal));
        return shirt.Add(Tailor.Collar().Paint(Palette.Coral)).Add(dungarees).OnBodyAndSleeves(Tailor.ShortSleeve);
    }

    /// <summary>Runs from the bib over the shoulder to the back, close to the shirt.</summary>
    private static Mesh Strap(float aboveSkin)
    {
        var way = Enumerable.Range(0, 12).Select(i =>
        {
            var share = i / 11f;
            // Turns from -12 degrees, just below straight ahead, over the top at 90 to 228, low on
            // the back.
            var (sin, cos) = MathF.SinCos((-12 + 240 * share) * Angles.ToRadians);
            var point = new Vector3(Vectors.Lerp(0.066f, 0.050f, share), 0.69f, 0);
            // Walks along the ray until the trunk is aboveSkin away. From 0.08 inside, with 0.028
            // wanted, the first step goes 0.108 outwards; too far out, it comes back.
            for (var k = 0; k < 24; k++) point += new Vector3(0, sin, cos) * -(Body.Trunk.At(point) - aboveSkin);
            return (point, 0.017f);
        });
        return Shapes.Tube(6, [.. way], flatness: 0.35f);
    }

    private static Mesh Sundress(Color cloth, Color trim)
    {
        var top = Body.Trunk.Grown(0.013f).Within(0.012f, Field.Below(0.775f), Field.Above(0.54f)).ToMesh(0.016f, 320).PaintSoftly(cloth);
        // Eight folds, deep in the lowest three rows and shallow above: the radius 0.236 swings by
        // 0.012, between 0.224 and 0.248.
        var skirt = Shapes.Lathe(28, [
                (0.150f, 0.225f), (0.236f, 0.231f), (0.234f, 0.255f), (0.204f, 0.380f), (0.166f, 0.500f), (0.146f, 0.548f),
                (0.120f, 0.556f)],
                (angle, row) => 1 + (row < 3 ? 0.05f : 0.016f) * MathF.Cos(angle * 8), crease: 60)
            .Scale(1, 1, 0.88f).PaintUp(cloth.Toned(0.9f), cloth, 0.2f, 0.55f).PaintBand(p => p.Y, 0.262f, 0.284f, trim);
        var straps = Strap(0.019f).WithMirror().Paint(trim);
        // Covers 0.547 to 0.577, where the top, cut at 0.54, overlaps the upper end of the skirt
        // at 0.556.
        var belt = Tailor.Band(Body.Trunk.Grown(0.014f), 0.562f, 0.030f, 0.006f).Paint(trim);
        // The skirt brings its own weights and joins after OnBody, so that call does not touch it.
        return top.Add(straps).Add(belt).OnBody().Add(skirt.Weigh(Weights.Skirt));
    }

    /// <summary>A yellow coat down to the knees that keeps everything dry.</summary>
    private static Mesh Raincoat(Color rubber)
    {
        var coat = Shapes.Lathe(26, [
                (0.150f, 0.250f), (0.212f, 0.255f), (0.214f, 0.275f), (0.192f, 0.400f), (0.176f, 0.500f), (0.150f, 0.560f),
                (0.110f, 0.570f)],
                (angle, row) => 1 + 0.012f * MathF.Cos(angle * 5 + row), crease: 60)
            .Scale(1, 1, 0.86f).PaintSoftly(rubber).Weigh(Weights.Skirt);
        var top = Tailor.Top(sleeve: 0.235f, hem: 0.52f, grown: 0.016f, hemGrown: 0.026f).PaintSoftly(rubber);
        top.Add(Tailor.Collar().Scale(1.12f, 1, 1.12f).Paint(rubber.Trim()))
            .Add(Tailor.SleeveCuffs(0.228f, 0.050f).Paint(rubber.Trim()))
            .Add(Tailor.Buttons(Tailor.Trunk(0.018f, 0.030f), Palette.WhitePaint, 0.735f, 0.085f, 3));
        return top.OnBodyAndSleeves(Tailor.LongSleeve).Add(coat).Coat(Finish.Glazed with { Gloss = 0.3f });
    }
}
