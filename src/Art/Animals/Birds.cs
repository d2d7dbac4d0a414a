/*
 * Registers hens, chicks, a duckling, a basket and flying birds by name, with factories that build
 * the models on demand. A rigged bird starts from a table of joints, from which BirdRig makes the
 * skeleton; its parts are shaped as fields or simple solids, handed to the rig by joint, and
 * wrapped in a Model with the rig's movements. Joints and meshes share one space, y up and z
 * forward, so whoever moves a part must check its joint too. Wings and legs are drawn on the right
 * only, and OnBothSides supplies the left. The basket has no rig.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Animals;

/// <summary>Poultry, and the birds of forest and harbour. Those that fly have a second model with their wings spread.</summary>
public sealed class Birds : Family
{
    /// <summary>
    /// Legs and feet are painted with it too; only the beaks of flyers take their colour from
    /// elsewhere.
    /// </summary>
    private static readonly Color s_beak = Color.Parse("F5A23C");

    public Birds()
    {
        AddHen("chicken", Color.Parse("FFF6E6"), Color.Parse("E9A862"));
        AddHen("brown_chicken", Color.Parse("D98F4E"), Color.Parse("7A4A3C"));
        Add("chick", () => Chick()).UpTo(900).Far(from: 12, upTo: 420).GoneFrom(45).Shade(new Occlusion(0.12f, 0.5f));
        Add("duckling", () => Duckling()).UpTo(1250).Far(from: 14, upTo: 470).Worn("Pet").Paintable().Shade(new Occlusion(0.15f, 0.5f));
        Add("chick_basket", () => new Model(Basket())).UpTo(1400).Far(from: 14, upTo: 650).GoneFrom(40).Shade(new Occlusion(0.15f, 0.5f));
        AddFlyer("gull", new Plumage(Color.Parse("FFFAF2"), Color.Parse("A9B4C8"), Color.Parse("5A5768"), Palette.Mustard, HasPaleHead
            : true), 1, 0.62f);
        AddFlyer("robin", new Plumage(Color.Parse("F08A5A"), Color.Parse("8A6A58"), Color.Parse("6B5148"), Palette.Iron), 0.52f, 0.26f);
        AddFlyer("bluebird", new Plumage(Color.Parse("FBEBD3"), Color.Parse("6FA4D8"), Color.Parse("4B7CB4"), Palette.Iron), 0.52f, 0.26f);
    }

    /// <summary>
    /// Pairs are height and forward. The values follow the mesh in Hen: LegX is the x passed to
    /// Leg, and LegTop lies just above the leg's top at 0.135.
    /// </summary>
    private static readonly TwoLegs s_henJoints = new()
    {
        Body = (0.22f, -0.01f),
        Neck = (0.29f, 0.06f),
        Head = (0.385f, 0.10f),
        Tail = (0.28f, -0.14f),
        Wing = new(0.125f, 0.28f, 0.04f),
        LegX = 0.052f,
        LegTop = 0.14f,
    };

    private void AddHen(string name, Color feathers, Color tips) => Add(name, () => Hen(feathers, tips))
        .UpTo(2100).Far(from: 15, upTo: 820).Shade(new Occlusion(0.25f, 0.6f));

    private static Model Hen(Color feathers, Color tips)
    {
        var rig = new BirdRig(s_henJoints);
        // Trunk, breast, head and raised tail melt into one skin. The head is thus part of the
        // body mesh, and only comb, wattles, beak and eyes are hung on the Head joint.
        var shape = Field.Join(0.075f, Field.Egg(new(0, 0.235f, -0.015f), new(0.148f, 0.132f, 0.172f)),
            Field.Egg(new(0, 0.275f, 0.070f), new(0.108f, 0.115f, 0.095f)),
            Field.Egg(new(0, 0.405f, 0.108f), new(0.073f, 0.078f, 0.072f)),
                Field.Limb(new(0, 0.28f, -0.13f), new(0, 0.405f, -0.215f), 0.062f, 0.030f));
        // The tail takes on the tip colour going backwards: none at z -0.13, 45% at -0.165, 90%
        // from -0.20 on.
        var body = shape.ToMesh(0.019f, 540).Paint(v => Color.Lerp(feathers, tips, 0.9f * Vectors.SmoothStep(-0.13f, -0.20f, v.Position.Z)))
            .Tint(v => Vectors.Lerp(0.88f, 1, (v.Position.Y - 0.08f) / 0.17f));

        var head = new Mesh();
        foreach (var (y, z, size) in new[] { (0.486f, 0.140f, 0.024f), (0.496f, 0.108f, 0.029f), (0.480f, 0.074f, 0.023f) })
            head.Add(Shapes.Ball(size * 0.62f, size * 1.05f, size, 2).Move(0, y, z).Paint(Palette.Red));
        head.Add(Shapes.Ball(0.013f, 0.024f, 0.014f, 2).Move(0.014f, 0.345f, 0.172f).Paint(Palette.Red).WithMirror());
        // Starts at z 0.165, inside the head, whose front is near 0.18, so no gap shows at the
        // root.
        head.Add(Shapes.Tube(7, [(new(0, 0.393f, 0.165f), 0.024f), (new(0, 0.390f, 0.195f), 0.017f), (new(0, 0.383f, 0.220f), 0.006f)],
            flatness: 0.75f).Paint(s_beak).Coat(new Finish(Gloss: 0.2f)));
        // Must get the same field that made the body mesh, because the eyes are laid on that
        // surface.
        head.Add(Features.Eyes(shape, new(0.014f, 0.420f, 0.105f), 52, 0.0135f, 0.0175f));

        var wing = Field.Join(0.018f, Field.Egg(new(0, 0, 0.02f), new(0.022f, 0.062f, 0.085f)),
            Field.Limb(new(0, 0, -0.03f), new(0.004f, 0.010f, -0.125f), 0.030f, 0.016f),
            Field.Limb(new(0, -0.028f, -0.02f), new(0.004f, -0.035f, -0.100f), 0.028f, 0.015f),
                Field.Limb(new(0, -0.050f, -0.005f), new(0.002f, -0.065f, -0.060f), 0.022f, 0.013f));
        // Painted while the wing still lies around the origin: the limits on z are local and would
        // miss once it is turned and moved.
        var feathered = wing.ToMesh(0.014f, 110).Paint(v => Color.Lerp(tips, feathers, Vectors.SmoothStep(-0.10f, 0.02f, v.Position.Z)))
            .Turn(14, -6, 10).Move(0.143f, 0.255f, -0.015f);
        return new Model(rig.OnBody(body).Add(rig.On("Head", head)).Add(rig.OnBothSides("Wing", feathered))
            .Add(rig.OnBothSides("Leg", Leg(0.052f, 0.135f, 0.05f, 0.012f))))
        { Skeleton = rig.Skeleton }.With(rig.OnFoot());
    }

    /// <summary>A right leg with three toes in front and one behind.</summary>
    private static Mesh Leg(float x, float top, float toes, float radius)
    {
        var leg = Shapes.Tube(5, [(new(x, top, 0), radius * 1.1f), (new(x, radius, 0), radius)], roundEnds: false);
        // Far models get one flat box for the toes. Detail.IsFar is read during the build, so a
        // mesh made ahead of its factory would be stuck with one level of detail. With toes of
        // 0.05 the box reaches from z -0.015 to 0.055.
        if (Detail.IsFar) return leg.Add(Shapes.Box(toes * 1.2f, radius, toes * 1.4f, 0).Move(x, radius / 2, toes * 0.4f)).Paint(s_beak);

        // Turn comes before Move, so that a toe swings around its own ankle and not around the
        // middle of the bird. The one at 180 degrees points back and has 0.6 of the length.
        foreach (var turn in new[] { -32, 0, 32, 180 })
            leg.Add(Shapes.Tube(4, [(Vector3.Zero, radius * 0.95f),
                (new(0, -radius * 0.2f, turn == 180 ? toes * 0.6f : toes), radius * 0.6f)], roundEnds: false).Turn(0, turn, 0)
                .Move(x, radius, 0));
        return leg.Paint(s_beak);
    }

    private static readonly TwoLegs s_chickJoints = new()
    {
        Body = (0.080f, 0),
        Neck = (0.120f, 0.010f),
        Head = (0.140f, 0.016f),
        Tail = (0.09f, -0.05f),
        Wing = new(0.056f, 0.105f, 0),
        LegX = 0.025f,
        LegTop = 0.045f,
    };

    /// <summary>
    /// Shared by chick, duckling and the chick in the basket, which mesh it at their own fineness.
    /// A change here moves the surface under the eyes, beaks, wings and ribbon placed by hand.
    /// </summary>
    private static readonly Field s_chickShape = Field.Join(0.03f, Field.Egg(new(0, 0.085f, -0.010f), new(0.062f, 0.058f, 0.066f)),
        Field.Egg(new(0, 0.155f, 0.018f), new(0.050f, 0.050f, 0.048f)));

    private static Mesh ChickHead(Color beak) =>
        Shapes.Tube(6, [(new(0, 0.150f, 0.058f), 0.013f), (new(0, 0.147f, 0.082f), 0.004f)], flatness: 0.8f).Paint(beak)
        .Add(Features.Eyes(s_chickShape, new(0.008f, 0.164f, 0.018f), 42, 0.0090f, 0.0118f));

    private static Model Chick()
    {
        var rig = new BirdRig(s_chickJoints);
        var down = Color.Parse("FFE07A");
        var body = rig.OnBody(s_chickShape.ToMesh(0.014f, 280).PaintUp(down.Shaded(), down.Lit(), 0.03f, 0.12f))
            .Add(rig.On("Head", ChickHead(s_beak)));
        var wing = Shapes.Ball(0.012f, 0.026f, 0.034f, 2).Turn(18, 0, 0).Move(0.058f, 0.092f, -0.01f).Paint(Color.Parse("F7CE5E"));
        // The legs end at 0.040, inside the down, whose underside is at about 0.033 there.
        return new Model(body.Add(rig.OnBothSides("Wing", wing))
            .Add(rig.OnBothSides("Leg", Leg(0.025f, 0.040f, 0.022f, 0.007f))))
        { Skeleton = rig.Skeleton }.With(rig.OnFoot());
    }

    /// <summary>A chick with a bill, a curl on its head, and a ribbon. It follows players, so it is twice as large.</summary>
    private static Model Duckling()
    {
        // Parts are modelled at the chick's size and scaled afterwards; the joints are multiplied
        // by the same number so that they stay inside their parts. The head joint goes from 0.140
        // to 0.266.
        const float Size = 1.9f;
        var rig = new BirdRig(new TwoLegs
        {
            Body = (0.080f * Size, 0),
            Neck = (0.120f * Size, 0.010f * Size),
            Head = (0.140f * Size, 0.016f * Size),
            Tail = (0.09f * Size, -0.05f * Size),
            Wing = s_chickJoints.Wing * Size,
            LegX = 0.025f * Size,
            LegTop = 0.045f * Size,
        });
        var down = Color.Parse("FFD968");
        var body = s_chickShape.ToMesh(0.0125f, 360).PaintUp(down.Shaded(), down.Lit(), 0.03f, 0.12f);
        body.Add(Shapes.Tube(6, [(new(0, 0.090f, -0.060f), 0.022f), (new(0, 0.115f, -0.092f), 0.007f)]).Paint(down));
        var head = Features.Eyes(s_chickShape, new(0.008f, 0.168f, 0.018f), 40, 0.0090f, 0.0118f);
        head.Add(Shapes.Ball(0.021f, 0.008f, 0.026f, 2).Move(0, 0.146f, 0.070f).Paint(s_beak));
        head.Add(Shapes.Tube(5, [(new(0, 0.198f, 0.012f), 0.007f), (new(0, 0.220f, 0.006f), 0.005f), (new(0, 0.222f, -0.010f), 0.003f)])
            .Paint(down));
        var ribbon = Features.Collar(0.044f, Palette.Teal).Move(0, 0.122f, 0.010f)
            .Add(Shapes.Ball(0.018f, 0.011f, 0.008f, 1).Turn(0, 0, 20).Move(0.016f, 0.120f, 0.056f).Paint(Palette.Teal).WithMirror());
        var wing = Shapes.Ball(0.012f, 0.026f, 0.036f, 2).Turn(18, 0, 0).Move(0.058f, 0.092f, -0.01f).Paint(Color.Parse("F4C454"));

        // Scale each part before the rig gets it, since the rig's joints are already in the large
        // size.
        var duckling = rig.OnBody(body.Scale(Size)).Add(rig.On("Head", head.Scale(Size))).Add(rig.On("Neck", ribbon.Scale(Size)));
        // A flat webbed foot in place of the toes from Leg, the same near and far.
        var foot = Shapes.Box(0.030f, 0.007f, 0.036f, 0.002f).Move(0.025f, 0.004f, 0.010f)
            .Add(Shapes.Tube(5, [(new(0.025f, 0.042f, 0), 0.008f), (new(0.025f, 0.006f, 0), 0.007f)], roundEnds: false)).Paint(s_beak);
        return new Model(duckling.Add(rig.OnBothSides("Wing", wing.Scale(Size)))
            .Add(rig.OnBothSides("Leg", foot.Scale(Size))))
        { Skeleton = rig.Skeleton }.With(rig.OnFoot());
    }

    /// <summary>Peeps at every bump.</summary>
    private static Mesh Basket()
    {
        var willow = Color.Parse("D9A866");
        var dark = Color.Parse("B98347");
        // The profile runs from the middle of the underside up the wall, over the rim and down to
        // an inner floor at 0.080, so the basket has thickness and is closed.
        var basket = Shapes.Lathe(16, [(0, 0), (0.105f, 0), (0.140f, 0.070f), (0.150f, 0.115f), (0.158f, 0.125f), (0.150f, 0.140f),
            (0.130f, 0.135f), (0.120f, 0.085f), (0, 0.080f)], crease: 50).Paint(willow);
        // Near the axis the function gives 0, below both bands. Without that, the upper band from
        // 0.075 to 0.095 would also colour the inner floor.
        foreach (var y in new[] { 0.030f, 0.075f }) basket.PaintBand(p => p.Flat().Length() > 0.105f ? p.Y : 0, y, y + 0.020f, dark);
        basket.Add(Shapes.Tube(6, Curve.Through(4, (new(-0.145f, 0.125f, 0), 0.012f), (new(-0.105f, 0.265f, 0), 0.012f),
            (new(0, 0.315f, 0), 0.013f), (new(0.105f, 0.265f, 0), 0.012f), (new(0.145f, 0.125f, 0), 0.012f))).Paint(dark));
        // Moved out first and turned second, which spreads the six cushions in a ring around the
        // basket's axis, at 30, 90 and so on to 330 degrees.
        for (var i = 0; i < 6; i++)
            basket.Add(Shapes.Ball(0.042f, 0.026f, 0.042f, 1).Move(0, 0.108f, 0.082f).Turn(0, i * 60 + 30, 0).Paint(Color.Parse("F0CB74")));
        var chick = s_chickShape.ToMesh(0.014f, 240).Paint(Color.Parse("FFE07A")).Add(ChickHead(s_beak));
        // Raised by 0.042, the chick's underside is at about 0.069, sunk below the inner floor.
        // DropHidden has to come last, when the parts are in place and cover each other.
        return basket.Add(chick.Turn(0, 12, 0).Move(0, 0.042f, 0.005f)).DropHidden();
    }

    /// <param name="HasPaleHead">The colour of the back ends at the neck.</param>
    private sealed record Plumage(Color Breast, Color Back, Color Tips, Color Beak, bool HasPaleHead = false);

    /// <summary>
    /// For a bird of size 1. Flyer multiplies the table by the size of the bird, just as it scales
    /// the meshes.
    /// </summary>
    private static readonly TwoLegs s_flyerJoints = new()
    {
        Body = (0.190f, 0),
        Neck = (0.235f, 0.085f),
        Head = (0.285f, 0.115f),
        Tail = (0.205f, -0.15f),
        Wing = new(0.070f, 0.235f, 0.03f),
        LegX = 0.035f,
        LegTop = 0.105f,
    };

    private static readonly Field s_flyerShape = Field.Join(0.06f, Field.Egg(new(0, 0.195f, 0), new(0.092f, 0.090f, 0.155f)),
        Field.Egg(new(0, 0.300f, 0.122f), new(0.072f, 0.070f, 0.072f)));

    /// <summary>
    /// Makes two entries from one plumage, such as "gull" and "gull_flying". The seconds per beat
    /// matter only to the second.
    /// </summary>
    private void AddFlyer(string name, Plumage plumage, float size, float beatSeconds)
    {
        Add(name, () => Flyer(plumage, size, isFlying: false, beatSeconds)).UpTo(1400).Far(from: 16, upTo: 560).GoneFrom(70)
            .Shade(new Occlusion(0.2f, 0.5f));
        Add($"{name}_flying", () => Flyer(plumage, size, isFlying: true, beatSeconds)).UpTo(1400).Far(from: 20, upTo: 560)
            .Shade(new Occlusion(0.2f, 0.4f, Ground: null));
    }

    private static Model Flyer(Plumage plumage, float size, bool isFlying, float beatSeconds)
    {
        var rig = new BirdRig(new TwoLegs
        {
            Body = (s_flyerJoints.Body.Y * size, 0),
            Neck = (s_flyerJoints.Neck.Y * size, s_flyerJoints.Neck.Z * size),
            Head = (s_flyerJoints.Head.Y * size, s_flyerJoints.Head.Z * size),
            Tail = (s_flyerJoints.Tail.Y * size, s_flyerJoints.Tail.Z * size),
            Wing = s_flyerJoints.Wing * size,
            LegX = s_flyerJoints.LegX * size,
            LegTop = s_flyerJoints.LegTop * size,
        });
        var body = s_flyerShape.ToMesh(0.017f, 420).Paint(plumage.Breast);
        // The limit on z for the back's colour. At 0.065 it stops short of the head, which keeps
        // the breast colour; 1 lies far beyond the beak, so it excludes nothing.
        var neck = plumage.HasPaleHead ? 0.065f : 1;
        // PaintWhere colours where the function is negative, and the larger of two terms means
        // both must hold. The edge of the back is at height 0.225 up to z 0.02, then climbs by
        // half the way forward: 0.275 at z 0.12.
        body.PaintWhere(p => MathF.Max(0.225f + 0.5f * MathF.Max(0, p.Z - 0.02f) - p.Y, p.Z - neck), plumage.Back).Reduce(420);
        var head = Shapes.Tube(6, [(new(0, 0.292f, 0.180f), 0.020f), (new(0, 0.288f, 0.215f), 0.015f), (new(0, 0.276f, 0.238f), 0.005f)],
            flatness: 0.8f).Paint(plumage.Beak)
            .Add(Features.Eyes(s_flyerShape, new(0.012f, 0.318f, 0.12f), 48, 0.0125f, 0.0160f));
        // Drawn upright and laid flat by the quarter turn, which makes the outline's negative y
        // point backwards.
        var tail = Shapes.Board(Outline.Of((-0.030f, 0), (0.030f, 0), (0.055f, -0.13f), (0, -0.145f), (-0.055f, -0.13f))
            .Rounded(0.012f, 1), 0.020f, 0.006f).Turn(90, 0, 0).Move(0, 0.205f, -0.135f).Paint(plumage.Tips);

        var bird = rig.OnBody(body.Scale(size)).Add(rig.On("Head", head.Scale(size))).Add(rig.On("Tail", tail.Scale(size)))
            .Add(rig.OnBothSides("Wing", Wing(plumage, isFlying).Scale(size)));
        // In the air the legs are left out.
        if (!isFlying) bird.Add(rig.OnBothSides("Leg", Leg(0.035f, 0.12f, 0.038f, 0.009f).Scale(size)));
        return new Model(bird) { Skeleton = rig.Skeleton }.With(isFlying ? rig.InTheAir(beatSeconds) : rig.OnFoot());
    }

    private static Mesh Wing(Plumage plumage, bool isSpread)
    {
        if (!isSpread) return Shapes.Ball(0.018f, 0.058f, 0.125f, 2).Turn(8, -4, 8).Move(0.088f, 0.212f, -0.030f).Paint(plumage.Back)
            .PaintWhere(p => p.Z + 0.085f, plumage.Tips);

        var outline = Outline.Of((0, 0.065f), (0.16f, 0.085f), (0.33f, 0.045f), (0.40f, -0.055f), (0.27f, -0.060f), (0.14f, -0.085f),
            (0, -0.080f)).Rounded(0.02f, 2);
        // The root at x 0.065 is inside the body, beside the wing joint at 0.070, so no gap opens
        // there as the wing beats.
        var wing = Shapes.Board(outline, 0.022f, 0.007f).Turn(90, 0, 0).Move(0.065f, 0.235f, 0.02f).Paint(plumage.Back);
        // A slanting edge: the tip colour begins at x 0.345 where z is 0, but already at 0.315
        // where z is 0.1.
        return wing.PaintWhere(p => 0.345f - p.X - 0.3f * p.Z, plumage.Tips);
    }
}
