/*
 * Models coins, gems, gifts and other finds, and registers each with the same limits for detail
 * and distance. Outlines are shared: StarOutline shapes both the star and the relief on the coin,
 * while HeartShape decorates the book and the standing heart is blended from a field instead.
 * Parts that touch overlap by a few millimetres, so moving one usually means checking its
 * neighbours.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Items;

/// <summary>What makes eyes shine.</summary>
public sealed class Treasures : Family
{
    public Treasures()
    {
        // Tipped by 78 degrees the coin stands almost on its rim, and 0.105 lifts its radius of
        // 0.10 clear of the ground.
        Add("coin", () => Coin().Turn(78, 20, 0).Move(0, 0.105f, 0));
        Add("coins", () => Coins());
        Add("diamond", () => Diamond(Color.Parse("7FD6EE")));
        Add("ruby", () => Diamond(Color.Parse("EE6A78")));
        Add("gift", () => Gift(Palette.Coral, Palette.Cream));
        Add("cookbook", () => Book(Palette.Teal));
        Add("letter", () => Letter());
        Add("key", () => Key());
        Add("star", () => Star());
        Add("heart", () => Heart());
    }

    /// <summary>
    /// Because its lambda yields a Model, the call inside resolves to the inherited Add.
    /// </summary>
    private void Add(string name, Func<Mesh> build) => Add(name, () => new Model(build()))
        .UpTo(780).Far(from: 16, upTo: 420).GoneFrom(50).Shade(new Occlusion(0.15f, 0.4f));

    /// <summary>A star within a rim. It lies flat.</summary>
    private static Mesh Coin()
    {
        var coin = Shapes.Lathe(26, [(0, -0.016f), (0.092f, -0.016f), (0.10f, -0.008f), (0.10f, 0.008f), (0.092f, 0.016f),
            (0.078f, 0.016f), (0.074f, 0.010f), (0, 0.010f)], crease: 35).Paint(Palette.Gold);
        // The star is centred on the sunken face at 0.010, so half its thickness shows and it ends
        // at 0.018, 2 mm above the rim.
        var star = Shapes.Board(StarOutline(0.064f), 0.016f, 0.003f).Turn(0, 0, 180).Turn(90, 0, 0).Move(0, 0.010f, 0);
        star.Paint(Palette.Gold.Toned(0.78f));
        return coin.Add(star).Coat(Finish.Metal);
    }

    private static Mesh Coins()
    {
        var coins = new Mesh();
        // The profile has no point at the bottom centre: the underside stays open, as it rests on
        // the ground or on the coin below.
        var disc = Shapes.Lathe(19, [(0.076f, 0), (0.078f, 0.019f), (0.071f, 0.026f), (0, 0.026f)], crease: 35)
            .Paint(Palette.Gold).Coat(Finish.Metal);
        // Coins are 0.026 thick and stacked every 0.027. The extra 3 in the second Scatter call
        // gives z a different shift from x.
        foreach (var (x, z, count) in new[] { (-0.07f, 0, 3), (0.085f, 0.04f, 2), (0.03f, -0.09f, 3) })
            for (var i = 0; i < count; i++)
                coins.Add(disc.Copy().Move(x + Scatter.Between(-0.008f, 0.008f, i, count), i * 0.027f, z
                    + Scatter.Between(-0.008f, 0.008f, i, count, 3)));
        return coins.DropHidden();
    }

    /// <summary>Eight sides below a flat table, standing on its point.</summary>
    private static Mesh Diamond(Color color) =>
        Shapes.Lathe(8, [(0, 0), (0.135f, 0.135f), (0.130f, 0.150f), (0.080f, 0.205f), (0, 0.205f)], crease: 10)
            .Paint(v => Color.Lerp(color.Toned(0.85f), Color.White,
            0.75f * Scatter.At((int)(v.Normal.X * 9), (int)(v.Normal.Y * 9), (int)(v.Normal.Z * 9))))
            .Coat(new Finish(Gloss: 0.9f, Glow: 0.25f)).Move(0, 0.03f, 0);

    private static Mesh Gift(Color paper, Color ribbon)
    {
        var gift = Shapes.Box(0.24f, 0.19f, 0.24f, 0.014f).Move(0, 0.095f, 0).PaintSoftly(paper)
            .Add(Shapes.Box(0.262f, 0.055f, 0.262f, 0.014f).Move(0, 0.205f, 0).Paint(paper.Lighter(0.15f)));
        // The bands are 0.270 wide against 0.262 for the lid and end at 0.239 against 0.2325, so
        // they stand out on its sides and top.
        gift.Add(Shapes.Box(0.048f, 0.240f, 0.270f, 0.006f).Move(0, 0.119f, 0).Paint(ribbon))
            .Add(Shapes.Box(0.270f, 0.240f, 0.048f, 0.006f).Move(0, 0.119f, 0).Paint(ribbon));
        // The knot is added after the mirroring, so only the loop is doubled.
        var bow = Shapes.Ball(0.060f, 0.032f, 0.036f, 2).Turn(0, 0, 28).Move(0.058f, 0.268f, 0).WithMirror()
            .Add(Shapes.Ball(0.026f, 2).Move(0, 0.252f, 0));
        return gift.Add(bow.Paint(ribbon)).Turn(0, 24, 0);
    }

    /// <summary>Thick, well used, with a heart on the cover.</summary>
    private static Mesh Book(Color cover)
    {
        var book = Shapes.Box(0.21f, 0.022f, 0.27f, 0.008f).Move(0, 0.011f, 0).Paint(cover)
            .Add(Shapes.Box(0.21f, 0.022f, 0.27f, 0.008f).Move(0, 0.088f, 0).Paint(cover));
        // The pages run from 0.019 to 0.079 and so reach into both covers, which end at 0.022 and
        // begin at 0.077.
        book.Add(Shapes.Box(0.19f, 0.060f, 0.25f, 0.004f).Move(0.004f, 0.049f, 0).Paint(Palette.Cream))
            .Add(Shapes.Box(0.022f, 0.098f, 0.27f, 0.009f).Move(-0.105f, 0.049f, 0).Paint(cover.Toned(0.88f)));
        book.Add(HeartShape(0.055f, 0.012f).Turn(90, 0, 0).Move(0.008f, 0.102f, 0).Paint(Palette.Coral));
        // The bookmark reaches from z = 0.110, within the pages, to 0.200, well past the cover's
        // edge at 0.135.
        return book.Add(Shapes.Box(0.018f, 0.004f, 0.09f, 0).Move(0.045f, 0.05f, 0.155f).Paint(Palette.Red)).Turn(0, 22, 0);
    }

    /// <summary>
    /// Follows the well-known heart curve, whose x runs from -16 to 16; dividing by 16 makes size
    /// half the width. At angle 0 y is 13 - 5 - 2 - 1 = 5, the notch, and at half a turn it is -17,
    /// the tip.
    /// </summary>
    private static Mesh HeartShape(float size, float thickness)
    {
        var points = Enumerable.Range(0, 20).Select(i => i * MathF.Tau / 20).Select(angle =>
        {
            var sin = MathF.Sin(angle);
            var y = 13 * MathF.Cos(angle) - 5 * MathF.Cos(2 * angle) - 2 * MathF.Cos(3 * angle) - MathF.Cos(4 * angle);
            return new Vector2(16 * sin * sin * sin, y) * (size / 16);
        });
        return Shapes.Board([.. points], thickness, thickness * 0.3f);
    }

    /// <summary>
    /// One limb, mirrored, makes both halves: thick at the top, 0.054 from the middle, and thin
    /// where the two meet at a height of 0.055.
    /// </summary>
    private static Mesh Heart() => Field.Join(0.02f, Field.Limb(new(0.054f, 0.175f, 0), new(0, 0.055f, 0), 0.066f, 0.022f).OnBothSides())
        .ToMesh(0.018f, 220).PaintSoftly(Palette.Coral).Coat(Finish.Glazed);

    private static Mesh Star() =>
        Shapes.Board(StarOutline(0.15f), 0.085f, 0.018f).Move(0, 0.13f, 0)
            .PaintSoftly(Palette.Gold).Coat(Finish.Metal with { Glow = 0.3f });

    /// <summary>
    /// The size is the reach of the points before rounding, which shortens them a little.
    /// </summary>
    private static Vector2[] StarOutline(float size)
    {
        // Even corners reach the full size, odd ones half of it. The 2.5 starts at 2.5 * 36 = 90
        // degrees, so the first point is straight up; for a size of 0.15 the next corner lies at
        // 126 degrees and 0.075.
        var corners = Enumerable.Range(0, 10).Select(i => (Way: MathF.SinCos((i + 2.5f) * MathF.Tau / 10), Reach: size / (1 + i % 2)));
        return Outline.Of([.. corners.Select(corner => (corner.Way.Cos * corner.Reach, corner.Way.Sin * corner.Reach))])
            .Rounded(size * 0.2f, steps: 3);
    }

    private static Mesh Letter()
    {
        var letter = Shapes.Box(0.25f, 0.022f, 0.17f, 0.007f).Paint(Palette.WhitePaint);
        letter.Add(Shapes.Board(Outline.Of((-0.118f, 0.078f), (0.118f, 0.078f), (0, -0.020f)), 0.008f, 0.003f).Turn(90, 0, 0)
            .Move(0, 0.013f, 0).Paint(Palette.Cream.Toned(0.95f)));
        // Box, flap and seal are built around the middle of the envelope, 0.011 above its
        // underside, so the whole is lifted by 0.012 at the end.
        return letter.Add(Shapes.Ball(0.024f, 0.009f, 0.024f, 2).Move(0, 0.018f, -0.014f).Paint(Palette.Red)).Turn(0, 18, 0)
            .Move(0, 0.012f, 0);
    }

    private static Mesh Key()
    {
        var ring = Shapes.Tube(6, [.. Enumerable.Range(0, 13).Select(i => MathF.SinCos(i * MathF.Tau / 12))
            .Select(at => (new Vector3(at.Cos * 0.052f - 0.10f, 0, at.Sin * 0.052f), 0.016f))], roundEnds: false);
        // The shaft begins at x = -0.05, inside the ring's tube, whose centre line passes at
        // -0.048, so the two join without a gap.
        ring.Add(Shapes.Tube(7, [(new(-0.05f, 0, 0), 0.014f), (new(0.15f, 0, 0), 0.014f)]));
        foreach (var x in new[] { 0.095f, 0.140f }) ring.Add(Shapes.Box(0.022f, 0.020f, 0.055f, 0.005f).Move(x, 0, 0.034f));
        // The ring's tube has a radius of 0.016 around y = 0, and 0.017 raises it just off the
        // ground.
        return ring.Paint(Palette.Gold).Coat(Finish.Metal).Turn(0, 20, 0).Move(0, 0.017f, 0);
    }
}
