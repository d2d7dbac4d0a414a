namespace Quorrin.Art.People;

/// <summary>Cuts clothes after the body: the same shapes a little further out, with thick hems and rolled cuffs.</summary>
internal static class Tailor
{
    public const float Hem = 0.462f;

    /// <summary>Where sleeves end on the arm, with their hems.</summary>
    public const float ShortSleeve = 0.1125f, LongSleeve = 0.25f;

    private const float Close = 0.012f;
    private const float Loose = 0.028f;

    public static readonly Occlusion Shade = new(0.25f, 0.55f, Ground: null);

    /// <summary>The trunk of a shirt that widens towards its hem, so that it falls over any waistband.</summary>
    public static Field Trunk(float grown = Close, float hemGrown = Loose) => new(Body.Trunk.Bounds.Grown(MathF.Max(grown, hemGrown)), p =>
        Body.Trunk.At(p) - Vectors.Lerp(hemGrown, grown, Vectors.SmoothStep(Hem, Hem + 0.14f, p.Y)));

    /// <summary>A shirt with sleeves of this length; the elbow is at 0.13 and the wrist at 0.25.</summary>
    public static Mesh Top(float sleeve, float hem = Hem, float grown = Close, float hemGrown = Loose, int triangles = 600)
    {
        var wrist = sleeve > 0.15f ? 0.050f : 0.061f;
        var trunk = Trunk(grown, hemGrown).Within(0.012f, Field.Below(0.838f), Field.Above(hem));
        return Field.Join(0.045f, trunk, Body.Sleeve(sleeve, 0.058f, wrist)).ToMesh(0.016f, 620);
    }

    /// <summary>Trousers of any length, from a knee's 0.245 to an ankle's 0.13.</summary>
    public static Mesh Bottom(float end, float endRadius, float waist = 0.515f, float grown = 0.015f) =>
        Field.Join(0.035f,
            Body.Trunk.Grown(grown).Within(0.01f, Field.Below(waist)),
            Body.TrouserLeg(end, 0.082f, endRadius)).Without(0.015f, s_betweenLegs).ToMesh(0.016f, 620);

    // Legs that touch would grow together, and tear when they walk.
    private static readonly Field s_betweenLegs = Field.Block(new(0, 0.17f, 0), new(0.015f, 0.185f, 0.3f), 0.012f);

    /// <summary>Divides long trousers around the knees, where long triangles stand out as spikes when somebody sits.</summary>
    public static void AddKnees(Mesh trousers) => trousers.Add(trousers.Cut(p => p.Y - 0.25f)).OnBody();

    /// <summary>A thick band around a body at a height: a hem, a belt, a waistband.</summary>
    public static Mesh Band(Field around, float height, float tall, float thick)
    {
        const float Any = 0.1f;
        var (low, high) = (height - tall / 2, height + tall / 2);
        float[] outward = [-0.012f, thick * 0.6f, thick, thick, thick * 0.6f, -0.012f];
        float[] heights = [low, low, low + tall * 0.2f, high - tall * 0.2f, high, high];
        var profile = heights.Select(y => (Any, y)).ToArray();
        return Shapes.Lathe(22, profile, (angle, row) => (RadiusAt(around, angle, height) + outward[row]) / Any, crease: 60);
    }

    /// <summary>The knitted band at the lower end of a shirt.</summary>
    public static Mesh HemBand() => Band(Trunk(), Hem + 0.012f, 0.034f, 0.006f);

    /// <summary>How far from the middle axis the surface lies in a direction.</summary>
    private static float RadiusAt(Field body, float angle, float height)
    {
        var (sin, cos) = MathF.SinCos(angle);
        var radius = 0.4f;
        for (var i = 0; i < 40; i++) radius -= body.At(new Vector3(cos * radius, height, sin * radius)) * 0.8f;
        return radius;
    }

    /// <summary>A roll of cloth around both trouser legs.</summary>
    public static Mesh TrouserCuffs(float height, float radius, float tall = 0.042f) =>
        Roll(radius, tall).Move(0.0875f, height, 0).WithMirror();

    /// <summary>A roll of cloth around both sleeves.</summary>
    public static Mesh SleeveCuffs(float along, float radius, float tall = 0.032f) =>
        Roll(radius, tall).Turn(0, 0, 45).Move(Body.ArmAt(along)).WithMirror();

    private static Mesh Roll(float radius, float tall)
    {
        var half = tall / 2;
        return Shapes.Lathe(14, [
            (radius - 0.022f, -half), (radius, -half), (radius + 0.005f, -half * 0.55f),
            (radius + 0.005f, half * 0.6f), (radius - 0.002f, half), (radius - 0.022f, half)]);
    }

    public static Mesh Collar() => Shapes.Lathe(16, [
        (0.060f, -0.012f), (0.078f, -0.014f), (0.082f, 0.002f), (0.074f, 0.014f), (0.060f, 0.012f)], crease: 60)
        .Scale(1, 1, 0.95f).Move(0, 0.838f, -0.004f);

    /// <summary>Round buttons down the front of a body.</summary>
    public static Mesh Buttons(Field on, Color color, float top, float step, int count, float x = 0)
    {
        var front = Sticker.Front(on);
        return Mesh.Of(Enumerable.Range(0, count).Select(i =>
        {
            var (point, _) = front.Press(new Vector2(x, top - i * step), 0.003f);
            return Shapes.Ball(0.014f, 0.014f, 0.009f, 1).Move(point);
        })).Paint(color).Coat(Finish.Glazed);
    }

    /// <summary>Like the collar of a shirt: of the same cloth, but a little lighter.</summary>
    public static Color Trim(this Color cloth) => cloth.Lighter(0.24f);
}
