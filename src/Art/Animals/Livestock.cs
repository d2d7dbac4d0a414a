/*
 * Builds the farm's cow, sheep, pig and horse models in code and registers them by name, two of
 * them in a second colouring. A builder makes an AnimalRig from its joint table, blends rounded
 * fields into a trunk and a skull, meshes and paints them, and adds small parts such as eyes and
 * ears. The rig then binds the parts to its bones, and they merge into one Model with that rig's
 * skeleton and moves. X points sideways, Y up and Z towards the head. Joints and shapes repeat the
 * same positions as plain numbers, so change them together.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Animals;

/// <summary>Large animals of the farm. Each has one accent: a bell, a scarf, a flower.</summary>
public sealed class Livestock : Family
{
    /// <summary>
    /// The colours are parsed inside the lambdas, so a mistyped one only fails when that animal is
    /// built, not here. Pig has fixed colours and no parameters, which lets it be passed as a
    /// method.
    /// </summary>
    public Livestock()
    {
        AddAnimal("cow", () => Cow(Color.Parse("FFF7EA"), Color.Parse("7A5244")));
        AddAnimal("brown_cow", () => Cow(Color.Parse("D99A5E"), Color.Parse("FBEBD3")));
        AddAnimal("sheep", () => Sheep(Color.Parse("FFF8EC"), Color.Parse("7D6470")));
        AddAnimal("pig", Pig);
        AddAnimal("horse", () => Horse(Color.Parse("C98552"), Color.Parse("5B3B33")));
        AddAnimal("white_horse", () => Horse(Color.Parse("FBF1E2"), Color.Parse("E6C58E")));
    }

    /// <summary>
    /// Gives the whole family the same limits and shading: 3600 for the near model, 1350 for the
    /// far one that starts at 20. An animal that gains parts has to stay within these numbers or
    /// get a chain of its own.
    /// </summary>
    private void AddAnimal(string name, Func<Model> build) => Add(name, build)
        .UpTo(3600).Far(from: 20, upTo: 1350).Shade(new Occlusion(0.45f, 0.6f));

    /// <summary>
    /// The pairs are height and Z, with X left at the middle line: Tail at (0.76, -0.50) is where
    /// the tail tube in Cow begins, at Y 0.76 and Z -0.52. The table feeds both the rig and
    /// Features.Legs, so the legs follow a change by themselves, while the eggs of the trunk do
    /// not.
    /// </summary>
    private static readonly FourLegs s_cowJoints = new()
    {
        Hips = (0.62f, -0.28f),
        Chest = (0.64f, 0.08f),
        Neck = (0.76f, 0.27f),
        Head = (0.86f, 0.40f),
        Tail = (0.76f, -0.50f),
        LegX = 0.165f,
        FrontLegZ = 0.15f,
        BackLegZ = -0.35f,
        LegTop = 0.41f,
        Bow = 56,
    };

    /// <summary>
    /// Works from large to small: trunk, head, tail and collar, each finished in the animal's own
    /// space before the rig binds it.
    /// </summary>
    private static Model Cow(Color coat, Color spots)
    {
        var rig = new AnimalRig(s_cowJoints);
        // The eggs blend among themselves over 0.10 and with the legs over 0.07, which keeps the
        // joins at the legs tighter than those along the belly. The outer Within cuts the finished
        // skin at height 0.03, so the feet end flat inside the hooves added below.
        var trunk = Field.Join(0.07f, Features.Legs(s_cowJoints, 0.105f, 0.080f), Field.Join(0.10f,
            Field.Egg(new(0, 0.64f, 0.06f), new(0.275f, 0.255f, 0.30f)), Field.Egg(new(0, 0.63f, -0.26f), new(0.285f, 0.25f, 0.28f)),
            Field.Egg(new(0, 0.74f, 0.26f), new(0.17f, 0.19f, 0.20f)))).Within(0.004f, Field.Above(0.03f));
        var body = trunk.ToMesh(0.034f, 800).Paint(coat);
        // PaintWhere colours the points where its function is negative, here inside a ball around
        // the spot. The sine moves that edge in and out by up to 0.012, and x * 9 shifts the wave
        // by the spot's own centre, so the outlines differ from spot to spot.
        foreach (var (x, y, z, radius) in new[] { (0.28f, 0.74f, -0.22f, 0.19f), (0.26f, 0.56f, -0.36f, 0.11f),
            (-0.27f, 0.70f, 0.08f, 0.17f), (-0.30f, 0.62f, -0.02f, 0.10f), (0.05f, 0.90f, -0.42f, 0.15f) })
            body.PaintWhere(p => Vector3.Distance(p, new(x, y, z)) - radius - 0.012f * MathF.Sin(p.Y * 22 + x * 9), spots);
        // Tint darkens the coat towards the ground, from full colour at height 0.6 down to 0.88 at
        // 0.3. The hooves and the udder are added after Reduce and Tint, so they are neither
        // simplified nor darkened.
        body.Reduce(900).Tint(v => Vectors.Lerp(0.88f, 1, (v.Position.Y - 0.3f) / 0.3f))
            .Add(Features.Hooves(s_cowJoints, 0.086f, 0.10f, Color.Parse("6B4C42")));
        body.Add(Shapes.Ball(0.10f, 0.06f, 0.09f, 2).Move(0, 0.385f, -0.20f).Paint(Features.Cheek));

        // Kept as a field because it is used three times: for the mesh, for the stickers on the
        // face and for the eyes. Reshape it here and those follow, but the ears, horns and curls
        // have fixed places and must be moved by hand.
        var skull = Field.Join(0.07f, Field.Egg(new(0, 0.925f, 0.485f), new(0.200f, 0.185f, 0.175f)),
            Field.Egg(new(0, 0.845f, 0.615f), new(0.150f, 0.105f, 0.110f)));
        var head = skull.ToMesh(0.028f, 460).Paint(coat);
        head.PaintWhere(p => Vector3.Distance(p, new(0.15f, 0.985f, 0.50f)) - 0.150f, spots);
        // The larger of two distances is negative only where both are, so this paints the overlap
        // of an oval seen from the front and the space before Z 0.50. At the middle of the oval
        // but at Z 0.40 the result is max(-1, 0.10) = 0.10, and the back of the head keeps its
        // coat.
        head.PaintWhere(p => MathF.Max(new Vector2(p.X / 0.175f, (p.Y - 0.842f) / 0.115f).Length() - 1, 0.50f - p.Z), Features.Cheek);
        head.Reduce(560);
        // Dots and strokes are given by X and Y alone; their depth comes from the skull field.
        var face = Sticker.Front(skull);
        foreach (var side in new[] { -1, 1 }) head.Add(face.Dot(0.058f * side, 0.870f, 0.017f, 0.023f, 0.003f, Color.Parse("C97F7C")));
        head.Add(face.Stroke(0.007f, 0.003f, Color.Parse("C97F7C"), (-0.055f, 0.805f), (-0.02f, 0.790f), (0.02f, 0.790f),
            (0.055f, 0.805f)));
        head.Add(Features.Eyes(skull, new(0.075f, 1.000f, 0.47f), 26, 0.0265f, 0.0355f));
        // Turned while still at the origin and moved afterwards, so the angle tilts the ear
        // without shifting its place. Only the side with positive X is modelled, and WithMirror
        // supplies the other one. The horns below work the same way.
        head.Add(Features.Ear(0.115f, 0.052f, coat, Features.Cheek).Turn(0, 0, -16).Move(0.275f, 0.985f, 0.445f).WithMirror());
        head.Add(Shapes.Tube(7, [(new(0.085f, 1.075f, 0.435f), 0.036f), (new(0.118f, 1.13f, 0.43f), 0.031f),
            (new(0.125f, 1.185f, 0.43f), 0.018f)]).Paint(Color.Parse("F3DDB4")).WithMirror());
        foreach (var (x, y, z, size) in new[] { (0, 1.105f, 0.485f, 0.055f), (0.05f, 1.095f, 0.52f, 0.042f),
            (-0.045f, 1.098f, 0.525f, 0.042f) })
            head.Add(Shapes.Ball(size, 2).Move(x, y, z).Paint(spots));

        var tail = Shapes.Tube(6, Curve.Through(3, (new(0, 0.76f, -0.52f), 0.026f), (new(0.02f, 0.70f, -0.60f), 0.020f),
            (new(0.03f, 0.50f, -0.62f), 0.017f))).Paint(coat);
        tail.Add(Shapes.Ball(0.040f, 0.068f, 0.040f, 2).Move(0.03f, 0.43f, -0.62f).Paint(spots));
        // The bell joins after the collar has been turned and moved, so its position is in the
        // animal's space and not in the tilted one of the collar.
        var collar = Features.Collar(0.185f, Palette.Red).Turn(56, 0, 0).Move(0, 0.775f, 0.375f)
            .Add(Features.Bell(0.050f).Move(0, 0.630f, 0.530f));
        // Binding comes last, when the shapes are final. The bindings, the skeleton and the moves
        // must come from one and the same rig, or the parts would follow bones that do not match
        // them.
        return new Model(rig.OnBody(body).Add(rig.OnHead(head)).Add(rig.OnTail(tail))
            .Add(rig.OnNeck(collar)))
        { Skeleton = rig.Skeleton }.With(AnimalMoves.For(rig));
    }

    private static readonly FourLegs s_sheepJoints = new()
    {
        Hips = (0.42f, -0.16f),
        Chest = (0.43f, 0.06f),
        Neck = (0.48f, 0.18f),
        Head = (0.53f, 0.25f),
        Tail = (0.48f, -0.30f),
        LegX = 0.10f,
        FrontLegZ = 0.12f,
        BackLegZ = -0.20f,
        LegTop = 0.25f,
    };

    /// <summary>
    /// Differs from the other animals in that the legs are separate tubes and not part of the skin,
    /// since the body is a bumpy fleece.
    /// </summary>
    private static Model Sheep(Color wool, Color skin)
    {
        var rig = new AnimalRig(s_sheepJoints);
        // Spreads 22 balls evenly over an egg by turning one golden angle per step while going
        // down from top to bottom. The half step keeps y off the poles: it runs from 0.955 to
        // -0.955, so even the first ball has a ring radius of about 0.30 and not zero.
        var curls = Enumerable.Range(0, 22).Select(i =>
        {
            var y = 1 - 2 * (i + 0.5f) / 22;
            var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle);
            var around = MathF.Sqrt(1 - y * y);
            return Field.Ball(new(cos * around * 0.185f, 0.43f + y * 0.165f, -0.04f + sin * around * 0.245f), 0.088f);
        });
        // The egg in the middle fills the space between the curls. The small blend of 0.028 leaves
        // the balls visible as bumps; a larger one would smooth them away.
        var fleece = Field.Join(0.028f, [Field.Egg(new(0, 0.42f, -0.04f), new(0.20f, 0.18f, 0.26f)), .. curls]);
        var body = fleece.ToMesh(0.030f, 1250).Paint(wool).Tint(v => Vectors.Lerp(0.86f, 1, (v.Position.Y - 0.2f) / 0.3f));
        // These numbers repeat LegX, FrontLegZ and BackLegZ from the joint table and must change
        // with it. The tubes start at 0.30, above LegTop, so that their open upper ends reach into
        // the wool. One front and one back leg become four through WithMirror.
        var legs = Shapes.Tube(7, [(new(0.10f, 0.30f, 0.12f), 0.042f), (new(0.10f, 0, 0.12f), 0.038f)], roundEnds: false).Add(
            Shapes.Tube(7, [(new(0.10f, 0.30f, -0.20f), 0.042f), (new(0.10f, 0, -0.20f), 0.038f)], roundEnds: false)).WithMirror()
                .Paint(skin.Toned(0.82f));

        var skull = Field.Join(0.03f, Field.Egg(new(0, 0.56f, 0.315f), new(0.098f, 0.115f, 0.105f)),
            Field.Egg(new(0, 0.515f, 0.375f), new(0.070f, 0.062f, 0.055f)));
        var head = skull.ToMesh(0.020f, 360).PaintSoftly(skin);
        head.Add(Features.Eyes(skull, new(0.040f, 0.585f, 0.31f), 30, 0.0175f, 0.0230f));
        head.Add(Sticker.Front(skull).Stroke(0.004f, 0.003f, Palette.Ink, (-0.022f, 0.497f), (0, 0.488f), (0.022f, 0.497f)));
        var tuft = Field.Join(0.02f, Field.Ball(new(0, 0.685f, 0.285f), 0.065f), Field.Ball(new(0.055f, 0.665f, 0.300f), 0.050f)
            .OnBothSides(), Field.Ball(new(0, 0.665f, 0.345f), 0.045f));
        head.Add(tuft.ToMesh(0.022f, 200).Paint(wool));
        head.Add(Features.Ear(0.064f, 0.030f, skin, Features.Cheek).Turn(0, 0, -18).Move(0.130f, 0.600f, 0.290f).WithMirror());
        // A daisy that somebody put there and nobody took away.
        for (var i = 0; i < 5; i++)
            head.Add(Shapes.Ball(0.016f, 0.022f, 0.008f, 1).Move(0, 0.024f, 0).Turn(0, 0, i * 72).Turn(-24, 28, 0)
                .Move(0.062f, 0.700f, 0.352f).Paint(Palette.Pink));
        // The heart of the flower lies 0.006 further forward than the petals' centre, so it stands
        // out from their ring.
        head.Add(Shapes.Ball(0.013f, 2).Move(0.066f, 0.702f, 0.358f).Paint(Palette.Gold));

        var tail = Shapes.Ball(0.055f, 0.070f, 0.050f, 2).Move(0, 0.46f, -0.345f).Paint(wool);
        return new Model(rig.OnBody(body.Add(legs)).Add(rig.OnHead(head))
            .Add(rig.OnTail(tail)))
        { Skeleton = rig.Skeleton }.With(AnimalMoves.For(rig));
    }

    /// <summary>
    /// Bow is not set here, nor for the sheep, so both keep the default of FourLegs.
    /// </summary>
    private static readonly FourLegs s_pigJoints = new()
    {
        Hips = (0.34f, -0.18f),
        Chest = (0.35f, 0.07f),
        Neck = (0.40f, 0.18f),
        Head = (0.43f, 0.24f),
        Tail = (0.42f, -0.36f),
        LegX = 0.105f,
        FrontLegZ = 0.12f,
        BackLegZ = -0.22f,
        LegTop = 0.19f,
    };

    private static Model Pig()
    {
        var rig = new AnimalRig(s_pigJoints);
        var skin = Color.Parse("F7B9B4");
        var dark = Color.Parse("E58F92");
        var trunk = Field.Join(0.05f, Features.Legs(s_pigJoints, 0.062f, 0.048f), Field.Join(0.09f,
            Field.Egg(new(0, 0.345f, 0.05f), new(0.175f, 0.170f, 0.19f)), Field.Egg(new(0, 0.340f, -0.17f), new(0.185f, 0.172f, 0.19f))))
                .Within(0.004f, Field.Above(0.02f));
        // PaintUp blends from the shaded to the lit colour between heights 0.15 and 0.45. It
        // covers the whole skin, so it has to run before the patch is painted.
        var body = trunk.ToMesh(0.024f, 760).PaintUp(skin.Shaded(), skin.Lit(), 0.15f, 0.45f);
        body.PaintWhere(p => Vector3.Distance(p, new(-0.16f, 0.42f, -0.14f)) - 0.10f - 0.01f * MathF.Sin(p.Z * 30), dark).Reduce(760)
            .Add(Features.Hooves(s_pigJoints, 0.052f, 0.05f, Color.Parse("8F5F5A")));

        var skull = Field.Join(0.05f, Field.Egg(new(0, 0.440f, 0.280f), new(0.150f, 0.140f, 0.130f)),
            Field.Limb(new(0, 0.405f, 0.36f), new(0, 0.405f, 0.435f), 0.066f, 0.062f));
        // The snout's limb ends at Z 0.435 with a radius of 0.062, so its tip is near 0.497.
        // Painting what lies beyond 0.452 therefore colours just the flat front.
        var head = skull.ToMesh(0.021f, 480).Paint(skin).PaintWhere(p => 0.452f - p.Z, dark.Lighter(0.12f)).Reduce(480);
        var face = Sticker.Front(skull);
        foreach (var side in new[] { -1, 1 }) head.Add(face.Dot(0.022f * side, 0.408f, 0.0095f, 0.016f, 0.002f, Color.Parse("9C5560")));
        head.Add(Features.Eyes(skull, new(0.070f, 0.485f, 0.28f), 20, 0.0175f, 0.0235f));
        head.Add(Shapes.Tube(7, [(new(0.085f, 0.550f, 0.27f), 0.048f), (new(0.115f, 0.610f, 0.29f), 0.036f),
            (new(0.122f, 0.600f, 0.335f), 0.010f)], flatness: 0.35f).Paint(dark).WithMirror());

        // A corkscrew of 12 points around height 0.39, with a radius of 0.030. The last one stands
        // at 11 * 0.95 = 10.45 radians, a little over one and a half turns, while Z runs back from
        // -0.345 to about -0.428.
        var curl = Enumerable.Range(0, 12).Select(i => MathF.SinCos(i * 0.95f))
            .Select((at, i) => (new Vector3(at.Sin * 0.030f, 0.42f + at.Cos * 0.030f - 0.03f, -0.345f - i * 0.0075f), 0.012f));
        var scarf = Features.Collar(0.150f, Palette.Teal).Turn(62, 0, 0).Move(0, 0.390f, 0.185f);
        return new Model(rig.OnBody(body).Add(rig.OnHead(head)).Add(rig.OnTail(Shapes.Tube(5, [.. curl]).Paint(dark)))
            .Add(rig.OnNeck(scarf)))
        { Skeleton = rig.Skeleton }.With(AnimalMoves.For(rig));
    }

    private static readonly FourLegs s_horseJoints = new()
    {
        Hips = (0.80f, -0.34f),
        Chest = (0.80f, 0.10f),
        Neck = (0.92f, 0.28f),
        Head = (1.27f, 0.46f),
        Tail = (0.94f, -0.56f),
        LegX = 0.145f,
        FrontLegZ = 0.20f,
        BackLegZ = -0.38f,
        LegTop = 0.60f,
        Bow = 92,
    };

    /// <summary>
    /// Here the neck is a limb of the trunk that leads up to the Head joint, so it bends with the
    /// body's skin. The mane is bound with OnBody for the same reason.
    /// </summary>
    private static Model Horse(Color coat, Color mane)
    {
        var rig = new AnimalRig(s_horseJoints);
        var trunk = Field.Join(0.07f, Features.Legs(s_horseJoints, 0.098f, 0.066f), Field.Join(0.12f,
            Field.Egg(new(0, 0.81f, 0.10f), new(0.215f, 0.220f, 0.27f)), Field.Egg(new(0, 0.82f, -0.28f), new(0.225f, 0.225f, 0.28f))),
            Field.Limb(new(0, 0.92f, 0.22f), new(0, 1.24f, 0.43f), 0.145f, 0.095f)).Within(0.004f, Field.Above(0.03f));
        var body = trunk.ToMesh(0.038f, 900).PaintUp(coat.Shaded(), coat.Lit(), 0.4f, 1.0f);
        // Paints the legs white below height 0.20. The hooves come afterwards and keep their own
        // colour.
        body.PaintWhere(p => p.Y - 0.20f, Palette.WhitePaint).Reduce(920)
            .Add(Features.Hooves(s_horseJoints, 0.074f, 0.085f, Color.Parse("5D4A4A")));

        var skull = Field.Join(0.06f, Field.Egg(new(0, 1.31f, 0.50f), new(0.132f, 0.140f, 0.145f)),
            Field.Limb(new(0, 1.25f, 0.58f), new(0, 1.17f, 0.72f), 0.098f, 0.084f));
        var head = skull.ToMesh(0.026f, 420).Paint(coat.Lit());
        // The muzzle's edge is a slanted plane: at height 1.2 the paint starts at Z 0.685, at 1.12
        // already at 0.665. The second call paints a stripe 0.052 wide down the middle, between Z
        // 0.56 and 0.70.
        head.PaintWhere(p => 0.685f - p.Z - 0.25f * (1.2f - p.Y), Color.Parse("EBC7B0"))
            .PaintWhere(p => MathF.Max(MathF.Abs(p.X) - 0.026f, MathF.Max(0.56f - p.Z, p.Z - 0.70f)), Palette.WhitePaint).Reduce(480);
        var face = Sticker.Front(skull);
        foreach (var side in new[] { -1, 1 }) head.Add(face.Dot(0.038f * side, 1.180f, 0.010f, 0.014f, 0.002f, Color.Parse("8A5A4C")));
        head.Add(Features.Eyes(skull, new(0.05f, 1.315f, 0.50f), 44, 0.0225f, 0.0310f));
        head.Add(Shapes.Tube(7, [(new(0.068f, 1.420f, 0.455f), 0.036f), (new(0.078f, 1.500f, 0.450f), 0.033f),
            (new(0.076f, 1.560f, 0.460f), 0.008f)], flatness: 0.6f).Paint(coat).WithMirror());
        head.Add(Shapes.Ball(0.058f, 0.050f, 0.085f, 2).Move(0, 1.440f, 0.525f)
            .Add(Shapes.Ball(0.045f, 0.075f, 0.040f, 2).Turn(-20, 0, 12).Move(0.01f, 1.385f, 0.625f)).PaintSoftly(mane));

        // Five eggs step down the back of the neck from height 1.40 to 1.02. A step of 0.095 is
        // shorter than twice their height radius of 0.085, so neighbours overlap and blend into
        // one mane.
        var hair = Field.Join(0.03f, [.. Enumerable.Range(0, 5)
            .Select(i => Field.Egg(new(0, 1.40f - i * 0.095f, 0.365f - i * 0.060f), new(0.042f, 0.085f, 0.070f)))]).ToMesh(0.026f, 240)
            .PaintSoftly(mane);
        var tail = Shapes.Tube(8, Curve.Through(3, (new(0, 0.95f, -0.54f), 0.040f), (new(0, 0.92f, -0.66f), 0.062f),
            (new(0, 0.66f, -0.72f), 0.070f), (new(0, 0.42f, -0.68f), 0.020f))).PaintSoftly(mane);
        var blanket = Shapes.Ball(0.235f, 0.245f, 0.20f, 3).Move(0, 0.812f, -0.08f);
        // Takes away the part below 0.80, which leaves a cover over the back. The hem painted next
        // is thus the strip from 0.80 to 0.85. The saddle is added last, so neither the cut nor
        // the paint touches it.
        blanket.Cut(p => p.Y - 0.80f);
        blanket.Paint(Palette.Teal).PaintWhere(p => p.Y - 0.85f, Palette.Mustard)
            .Add(Shapes.Ball(0.15f, 0.060f, 0.16f, 2).Move(0, 1.050f, -0.09f).Paint(Palette.WoodDark));
        // The Seat spot hangs on the Chest bone and so moves with the horse's back. The saddle's
        // top is at 1.050 + 0.060 = 1.110, just above the spot's 1.10; raise or move both
        // together.
        return new Model(rig.OnBody(body.Add(blanket)).Add(rig.OnHead(head)).Add(rig.OnBody(hair))
            .Add(rig.OnTail(tail)))
        { Skeleton = rig.Skeleton }
            .With(AnimalMoves.For(rig)).With(new Spot("Seat", new(0, 1.10f, -0.08f), Bone: "Chest"));
    }
}
