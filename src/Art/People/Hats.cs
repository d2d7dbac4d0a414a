/*
 * Builds six hats as meshes and registers them with the hair parts, if any, that each one hides.
 * Straw hat, beanie and cap are modelled upright around the Y axis and leaned back by Tilted as
 * the last step, so the heights used for painting hold only before it. The hood is carved from
 * fields, and the crown is modelled at the origin and then lifted. While Detail.IsFar is set, some
 * builders leave out rings, petals and leaves.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>What sits on the head. Most hats hide the hair above their brim.</summary>
public sealed class Hats : Family
{
    // Radius and height. The crown begins and the brim ends below the band.
    private static readonly (float, float)[] s_underside = [(0.20f, 1.215f), (0.30f, 1.200f), (0.452f, 1.178f)];
    /// <summary>
    /// Ends on the last point of s_underside, so the two surfaces share the outer edge; change both
    /// together.
    /// </summary>
    private static readonly (float, float)[] s_brim =
        [(0.255f, 1.251f), (0.31f, 1.239f), (0.456f, 1.204f), (0.466f, 1.190f), (0.452f, 1.178f)];
    /// <summary>
    /// Covers the gap between the brim, which begins at height 1.251, and the crown, whose step 0
    /// is at about 1.288.
    /// </summary>
    private static readonly (float, float)[] s_band =
        [(0.258f, 1.242f), (0.269f, 1.244f), (0.273f, 1.255f), (0.269f, 1.285f), (0.259f, 1.296f), (0.250f, 1.294f)];

    public Hats()
    {
        Add("straw_hat", () => StrawHat(Palette.Coral), "HairTop").UpTo(1900).Unwrapped().OncePaintedAs(FormerShapes.StrawHat);
        Add("beanie", () => Beanie(Palette.Violet), "HairTop");
        Add("cap", () => Cap(Palette.Teal, Palette.Cream), "HairTop");
        Add("crown", () => Crown(Palette.Gold));
        Add("flower_crown", FlowerCrown);
        Add("bear_hood", () => BearHood(Palette.WoodLight, Palette.Cream), "HairTop", "Hair");
    }

    /// <summary>
    /// The names in hides must be those that Hair.Build gives its parts; with none, the hair stays
    /// whole. The design is returned so that a hat can add settings of its own.
    /// </summary>
    private ModelDesign Add(string name, Func<Mesh> build, params string[] hides) => Add(name, () => build().WornAt(Spots.Hat))
        .UpTo(1400).Far(from: 17, upTo: 520).Worn("Head", hides).Paintable().OnBody(Spots.Hat);

    /// <summary>Leans a hat back by degrees, about the middle of its brim.</summary>
    internal static Mesh Tilted(Mesh hat, float back, float side = 0) =>
        hat.TurnAbout(new(0, 1.21f, 0), -back, 0, side).Move(0, 0, -0.012f);

    private static Mesh StrawHat(Color band)
    {
        // Side and top both contain step 5, where they meet. The top counts down because Disk gets
        // its rings from the middle outwards, as for the brim.
        int[] side = Detail.IsFar ? [0, 5] : [0, 1, 2, 3, 4, 5];
        int[] top = Detail.IsFar ? [8, 5] : [9, 8, 7, 6, 5];
        var straw = Mesh.Of(
            Unwrap.Disk(Rings(Detail.IsFar ? s_underside[^1..] : s_underside, isWavy: true), isSeenFromAbove: false),
            Unwrap.Disk(Rings(Detail.IsFar ? [s_brim[0], .. s_brim[^2..]] : s_brim, isWavy: true), isSeenFromAbove: true, hasHole: true),
            Unwrap.Grid(CutOpen([.. side.Select(CrownAt)])),
            Unwrap.Disk(Rings([.. top.Select(CrownAt)]), isSeenFromAbove: true)).Smooth(60);
        var (low, high) = (Color.Parse("E3B45F"), Color.Parse("FBE3A0"));
        // Mixes by height, up to 0.6, plus 0.35 where the surface looks up: the top of the brim at
        // 1.204 gets about 0.39, its underside at 1.200 only about 0.03. The ribbon joins later
        // and keeps its own colour.
        straw.Paint(v => Color.Lerp(low, high, Vectors.SmoothStep(1.17f, 1.40f, v.Position.Y) * 0.6f + (v.Normal.Y > 0.3f ? 0.35f : 0)));

        var ribbon = Unwrap.Grid(CutOpen(Detail.IsFar ? s_band[1..^1] : s_band)).Smooth(50);
        return Tilted(straw.Add(ribbon.Paint(band)).Scale(1, 1, 0.98f), back: 7, side: 2);
    }

    /// <summary>A round crown, a little fuller than a ball: from step 0 in the band to step 10 in its middle.</summary>
    private static (float Radius, float Height) CrownAt(int step)
    {
        // A power below 1 raises sine and cosine between 0 and 1, which pushes the curve outwards:
        // at step 5 the radius is 0.175 instead of 0.164.
        const float Fullness = 0.86f;
        var (sin, cos) = MathF.SinCos((0.14f + 0.086f * step) * MathF.PI / 2);
        return (0.262f * MathF.Pow(cos, Fullness), 1.236f + 0.194f * MathF.Pow(sin, Fullness));
    }

    /// <summary>Around the head, from behind to the right as seen by somebody who looks at it.</summary>
    private static Vector3[][] Rings((float Radius, float Height)[] profile, bool isWavy = false)
    {
        var sides = Detail.Sides(44);
        return [.. profile.Select(row => Enumerable.Range(0, sides).Select(side =>
        {
            var (sin, cos) = MathF.SinCos(MathF.PI - side * MathF.Tau / sides);
            // Only rings wider than 0.32 wave, so the brim stays round where it meets the crown.
            // Two whole waves fit the round, and rings of equal radius wave alike, which keeps the
            // shared outer edge closed.
            var radius = row.Radius * (isWavy && row.Radius > 0.32f ? 1 + 0.012f * MathF.Sin(side * 2 * MathF.Tau / sides + 0.6f) : 1);
            return new Vector3(sin * radius, row.Height, cos * radius);
        }).ToArray())];
    }

    /// <summary>
    /// Repeats the first point at the end, so 44 sides give 45 columns and the grid reaches all the
    /// way round. The seam lies behind, where Rings begins.
    /// </summary>
    private static Vector3[][] CutOpen((float, float)[] profile) => [.. Rings(profile).Select(ring => (Vector3[])[.. ring, ring[0]])];

    private static Mesh Beanie(Color wool)
    {
        var cap = Shapes.Lathe(24, [
            (0.20f, 1.20f), (0.292f, 1.195f), (0.305f, 1.215f), (0.305f, 1.25f), (0.292f, 1.268f),
            (0.286f, 1.28f), (0.262f, 1.35f), (0.205f, 1.415f), (0.11f, 1.452f), (0, 1.465f)], crease: 60);
        // PaintWhere colours what is below 0, here the rim under 1.272. The ball on top joins
        // later and keeps its cream.
        cap.PaintSoftly(wool).PaintWhere(p => p.Y - 1.272f, wool.Trim());
        return Tilted(cap.Add(Shapes.Ball(0.062f, 0.058f, 0.062f).Move(0, 1.49f, 0).Paint(Palette.Cream)).Scale(1, 1, 0.97f), back: 10);
    }

    /// <summary>A cap with a visor and a round badge.</summary>
    private static Mesh Cap(Color cloth, Color badge)
    {
        var crown = Shapes.Lathe(24, [
            (0.20f, 1.205f), (0.300f, 1.203f), (0.304f, 1.218f), (0.296f, 1.28f), (0.262f, 1.355f), (0.195f, 1.412f), (0.10f, 1.44f),
            (0, 1.447f)],
            crease: 60).Scale(1, 1, 0.96f).PaintSoftly(cloth);
        // The board is laid flat before the bend, which lowers it by 1.6 * x²: 0.064 at x 0.2. Its
        // middle at z 0.255 is inside the crown, which hides the back of the visor.
        var visor = Shapes.Board([.. Outline.Ellipse(18, 0.215f, 0.175f)], 0.028f, 0.009f).Turn(90, 0, 0)
            .Bend(p => p with { Y = p.Y - 1.6f * p.X * p.X })
            .TurnAbout(Vector3.Zero, 9, 0, 0).Move(0, 1.225f, 0.255f).Paint(cloth.Toned(0.86f));
        var sign = Shapes.Ball(0.045f, 0.045f, 0.012f, 2).Turn(-14, 0, 0).Move(0, 1.305f, 0.281f).Paint(badge);
        var button = Shapes.Ball(0.022f, 0.012f, 0.022f, 2).Move(0, 1.449f, 0).Paint(cloth.Toned(0.86f));
        return Tilted(crown.Add(visor).Add(sign).Add(button), back: 6);
    }

    /// <summary>Covers the whole head but for the face, and has two round ears.</summary>
    private static Mesh BearHood(Color fur, Color lining)
    {
        var opening = Field.Egg(new(0, 1.065f, 0.215f), new(0.232f, 0.190f, 0.200f));
        var shell = Field.Join(0.03f,
            Field.Egg(new(0, 1.115f, -0.012f), new(0.322f, 0.298f, 0.298f)),
            Field.Egg(new(0.205f, 1.385f, -0.010f), new(0.088f, 0.088f, 0.044f)).OnBothSides());
        var hood = shell.Without(0.03f, opening).ToMesh(0.02f, 900).PaintSoftly(fur);
        hood.PaintWhere(p => opening.At(p) - 0.030f, lining);
        // The absolute X serves both ears at once. The ball of radius 0.046 is centred on the
        // front of the ear, so the back keeps its fur.
        hood.PaintWhere(p => new Vector3(MathF.Abs(p.X) - 0.212f, p.Y - 1.395f, p.Z - 0.035f).Length() - 0.046f, Palette.Pink);
        return hood.Reduce(1300);
    }

    /// <summary>Small, and worn a little to one side.</summary>
    private static Mesh Crown(Color gold)
    {
        const int Points = 5;
        var ring = new List<Vector3[]>();
        foreach (var (radius, low, high) in new[] { (0.118f, 0f, 0f), (0.132f, 0f, 0f), (0.142f, 0.055f, 0.115f), (0.128f, 0.055f, 0.115f),
            (0.118f, 0f, 0f) })
            ring.Add([.. Enumerable.Range(0, Points * 4).Select(i =>
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / (Points * 4));
                // Goes 1, 0.5, 0, 0.5 and starts over, so the upper rings run through heights
                // 0.115, 0.085, 0.055, 0.085. The peaks stand at multiples of 72 degrees, where
                // the red balls go too.
                var peak = MathF.Abs(i % 4 / 2f - 1);
                return new Vector3(cos * radius, Vectors.Lerp(low, high, peak), sin * radius);
            })]);
        var crown = Shapes.Sheath(ring, 30).Paint(gold).Coat(Finish.Metal);
        for (var i = 0; i < Points; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Points);
            crown.Add(Shapes.Ball(0.016f, 2).Move(cos * 0.140f, 0.122f, sin * 0.140f).Paint(Palette.Red).Coat(Finish.Glazed));
        }

        return crown.Turn(-6, 0, 10).Move(0.03f, 1.385f, 0);
    }

    /// <summary>Blossoms in a ring of leaves that lies on the hair.</summary>
    private static Mesh FlowerCrown()
    {
        const int Flowers = 8;
        Color[] colors = [Palette.Pink, Palette.Cream, Palette.Coral, Palette.Lilac];
        var vine = Enumerable.Range(0, 17).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 16);
            return (new Vector3(sin * 0.275f, 1.254f + 0.02f * (1 - cos), cos * 0.262f - 0.005f), 0.009f);
        });
        var wreath = Shapes.Tube(5, [.. vine], roundEnds: false).Paint(Palette.Leaf);
        for (var i = 0; i < Flowers; i++)
        {
            var turn = i * 360f / Flowers;
            var (sin, cos) = MathF.SinCos(turn * Angles.ToRadians);
            // Repeats the vine's rise towards the back, with 0.008 more height, so the blossoms
            // lie on it: 1.262 in front, 1.302 behind.
            var place = new Vector3(sin * 0.272f, 1.262f + 0.02f * (1 - cos), cos * 0.258f - 0.005f);
            wreath.Add(Blossom(colors[i % colors.Length], 0.036f + 0.012f * Scatter.At(i)).Turn(-26, turn, 0).Move(place));
            if (Detail.IsFar) continue;

            // Cosine and minus sine point along the ring, so the leaf lies 0.05 beside its
            // blossom.
            wreath.Add(Shapes.Ball(0.030f, 0.012f, 0.018f, 1).Turn(0, turn + 20, 20)
                .Move(place * new Vector3(0.98f, 1, 0.98f) + new Vector3(cos * 0.05f, -0.004f, -sin * 0.05f)).Paint(Palette.Leaf));
        }

        return wreath.TurnAbout(new(0, 1.26f, 0), -8, 0, 0);
    }

    private static Mesh Blossom(Color color, float size)
    {
        if (Detail.IsFar) return Shapes.Ball(0.9f, 0.2f, 0.9f, 1).Turn(90, 0, 0).Paint(color).Scale(size);

        var flower = new Mesh();
        for (var i = 0; i < 5; i++) flower.Add(Shapes.Ball(0.44f, 0.16f, 0.50f, 1).Move(0, 0, 0.52f).Turn(0, i * 72, 0));
        // The gold middle joins after the petals are painted, or it would take their colour. The
        // flower is made facing up, then turned to face forward.
        return flower.Paint(color).Add(Shapes.Ball(0.30f, 0.24f, 0.30f, 1).Move(0, 0.10f, 0).Paint(Palette.Gold)).Turn(90, 0, 0)
            .Scale(size);
    }
}
