/*
 * Builds two kittens and a bunny that share one static rig, one head shape, one body and one face.
 * Cat and Bunny add their own ears, tail and markings and return a mesh already bound to the rig's
 * bones. The private Add then wraps that mesh in a Model with the shared skeleton and moves. A
 * change to the rig or to a shared shape therefore alters all three pets.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Animals;

/// <summary>Small companions with big heads.</summary>
public sealed class Pets : Family
{
    /// <summary>
    /// BodyOf repeats FrontLegZ and BackLegZ as numbers, and Leg repeats LegX, so they have to be
    /// kept in step with this table.
    /// </summary>
    private static readonly AnimalRig s_kitten = new(new FourLegs
    {
        Hips = (0.160f, -0.075f),
        Chest = (0.165f, 0.050f),
        Neck = (0.205f, 0.095f),
        Head = (0.255f, 0.110f),
        Tail = (0.195f, -0.140f),
        LegX = 0.048f,
        FrontLegZ = 0.062f,
        BackLegZ = -0.090f,
        LegTop = 0.120f,
    });

    public Pets()
    {
        Add("kitten", () => Cat(Color.Parse("F2B26B"), Color.Parse("DE8B48"), Palette.Teal));
        Add("grey_kitten", () => Cat(Color.Parse("B9B4C4"), Color.Parse("8E889E"), Palette.Coral));
        Add("bunny", () => Bunny(Color.Parse("FBF1E4"), Palette.Pink, Palette.Violet));
    }

    /// <summary>
    /// Takes a function and not a finished mesh because FaceOf asks Detail.IsFar while it builds.
    /// The inner call passes a lambda that returns a Model, so it binds to the inherited Add and
    /// not to this method again.
    /// </summary>
    private void Add(string name, Func<Mesh> build) =>
        Add(name, () => new Model(build()) { Skeleton = s_kitten.Skeleton }.With(AnimalMoves.For(s_kitten)))
        .UpTo(2700).Far(from: 16, upTo: 950).Worn("Pet").Paintable().Shade(new Occlusion(0.2f, 0.55f));

    /// <summary>
    /// Shared by the head meshes and by FaceOf, which places its stickers on this surface. Changing
    /// the eggs moves the face along, but not the ears.
    /// </summary>
    private static readonly Field s_headShape = Field.Join(0.05f,
        Field.Egg(new(0, 0.330f, 0.112f), new(0.122f, 0.104f, 0.104f)),
        Field.Egg(new(0, 0.300f, 0.150f), new(0.088f, 0.058f, 0.072f)));

    /// <summary>
    /// The limb at the end is the neck. Collar is fitted to its middle by fixed numbers.
    /// </summary>
    private static Field Trunk => Field.Join(0.05f,
        Field.Egg(new(0, 0.160f, 0.040f), new(0.076f, 0.074f, 0.092f)),
        Field.Egg(new(0, 0.158f, -0.075f), new(0.080f, 0.076f, 0.090f)),
        Field.Limb(new(0, 0.19f, 0.07f), new(0, 0.27f, 0.10f), 0.055f, 0.050f));

    /// <summary>
    /// The paw's egg just reaches the ground, with its centre and its height radius both at 0.022.
    /// Cutting at zero keeps the sole flat there after the blend with the leg.
    /// </summary>
    private static Field Leg(float z) => Field.Join(0.02f,
        Field.Limb(new(0.048f, 0.125f, z), new(0.048f, 0.035f, z), 0.032f, 0.026f),
        Field.Egg(new(0.048f, 0.022f, z + 0.012f), new(0.029f, 0.022f, 0.036f))).Within(0.006f, Field.Above(0)).OnBothSides();

    /// <summary>Trunk and legs in one skin with light paws and chest.</summary>
    private static Mesh BodyOf(Color fur, Color light)
    {
        // Trunk and legs are joined as fields before meshing, so there is no seam to tear when the
        // legs move.
        var body = Field.Join(0.035f, Trunk, Leg(0.062f), Leg(-0.090f)).ToMesh(0.0135f, 900).PaintUp(fur.Toned(0.93f), fur, 0.02f, 0.2f);
        body.PaintWhere(p => p.Y - 0.046f, light);
        // Dividing by the three radii turns an egg into a unit ball, so the value is negative
        // inside the egg. At (0, 0.175, 0.20) the length is exactly 1 and the result 0, the front
        // edge of the chest patch.
        body.PaintWhere(p => new Vector3(p.X / 0.046f, (p.Y - 0.175f) / 0.060f, (p.Z - 0.14f) / 0.06f).Length() - 1, light);
        return s_kitten.OnBody(body.Reduce(900));
    }

    /// <summary>
    /// Builds the face around the middle line; the caller binds it to the head together with the
    /// rest.
    /// </summary>
    private static Mesh FaceOf(Color nose)
    {
        var skin = Sticker.Front(s_headShape);
        var face = new Mesh();
        foreach (var side in new[] { -1, 1 })
        {
            face.Add(skin.Dot(0.056f * side, 0.330f, 0.0165f, 0.0230f, 0.002f, Palette.Ink, Finish.Eye));
            // The shift of 0.005 is not multiplied by side, so both glints lie to the same side of
            // their eye, at -0.051 and 0.061, as light from one direction would. Their 0.0038
            // against the eye's 0.002 puts them on top of it. The second, smaller glint is dropped
            // from the far model.
            face.Add(skin.Dot(0.056f * side + 0.005f, 0.339f, 0.0056f, 0.0070f, 0.0038f, Color.White));
            if (!Detail.IsFar) face.Add(skin.Dot(0.056f * side - 0.005f, 0.320f, 0.0030f, 0.0034f, 0.0038f, Palette.Cream));
            face.Add(skin.Stroke(0.0030f, 0.0024f, Palette.Ink, (0, 0.299f), (0.008f * side, 0.291f), (0.018f * side, 0.295f)));
        }

        return face.Add(skin.Dot(0, 0.307f, 0.0095f, 0.0065f, 0.003f, nose, Finish.Eye));
    }

    private static Mesh Cat(Color fur, Color stripe, Color collar)
    {
        var light = Palette.Cream;
        var head = s_headShape.ToMesh(0.0145f, 520).Paint(fur);
        head.PaintWhere(p => new Vector3(p.X / 0.062f, (p.Y - 0.292f) / 0.036f, (p.Z - 0.21f) / 0.075f).Length() - 1, light);
        // Paints three stripes on the forehead, each 0.015 wide; the middle one starts at height
        // 0.385 and the outer ones at 0.373. The lambda captures i, which a for loop shares
        // between its rounds, so this relies on PaintWhere running it at once. Run later, it would
        // see i as 2 for all three.
        for (var i = -1; i <= 1; i++)
            head.PaintWhere(p =>
                MathF.Max(MathF.Abs(p.X - i * 0.030f) - 0.0075f, MathF.Max(0.385f - 0.012f * MathF.Abs(i) - p.Y, -p.Z + 0.05f)), stripe);

        var ear = Shapes.Tube(8, [(new(0.066f, 0.395f, 0.105f), 0.043f), (new(0.092f, 0.468f, 0.100f), 0.010f)], flatness: 0.55f)
            .Paint(fur);
        // Lies a little in front of the outer ear and is flatter, so the pink shows only from the
        // front.
        var inner = Shapes.Tube(6, [(new(0.068f, 0.398f, 0.122f), 0.026f), (new(0.088f, 0.446f, 0.114f), 0.006f)], flatness: 0.35f)
            .Paint(Palette.Pink);
        var tail = Shapes.Tube(8,
            Curve.Through(3, (new(0, 0.195f, -0.145f), 0.024f), (new(0, 0.235f, -0.215f), 0.023f), (new(0, 0.320f, -0.235f), 0.022f),
            (new(0.012f, 0.375f, -0.205f), 0.021f)));
        // Colours the tip of the tail, from height 0.335 to its end.
        tail.Paint(fur).PaintWhere(p => 0.335f - p.Y, stripe);
        return BodyOf(fur, light)
            .Add(s_kitten.OnHead(head.Reduce(620).Add(ear.Add(inner).WithMirror()).Add(FaceOf(Palette.Pink))))
            .Add(s_kitten.OnTail(tail)).Add(s_kitten.OnNeck(Collar(collar)));
    }

    /// <summary>
    /// The ring's inner radius of 0.045 is smaller than the neck's, about 0.052 at this height, so
    /// the inner edge is hidden in the fur. The gold ball is added after the paint and keeps its
    /// own colour.
    /// </summary>
    private static Mesh Collar(Color color) =>
        Shapes.Lathe(16, [(0.045f, -0.012f), (0.065f, -0.012f), (0.068f, 0), (0.065f, 0.012f), (0.045f, 0.012f)])
        .Turn(-14, 0, 0).Move(0, 0.232f, 0.086f).Paint(color)
        .Add(Shapes.Ball(0.017f, 2).Move(0, 0.210f, 0.156f).Paint(Palette.Gold).Coat(Finish.Metal));

    /// <summary>
    /// Uses the kitten's skeleton and moves, and its scarf is the same Collar with the same gold
    /// ball. The colour inside the ears also serves for the nose.
    /// </summary>
    private static Mesh Bunny(Color fur, Color inside, Color scarf)
    {
        var head = s_headShape.ToMesh(0.0145f, 420).PaintUp(fur.Shaded(), fur, 0.22f, 0.36f);
        var ear = Shapes.Tube(8,
            Curve.Through(3, (new(0.040f, 0.405f, 0.095f), 0.026f), (new(0.052f, 0.490f, 0.085f), 0.034f),
            (new(0.072f, 0.585f, 0.062f), 0.021f)), flatness: 0.5f).Paint(fur);
        var inner = Shapes.Tube(6,
            [(new(0.042f, 0.430f, 0.108f), 0.014f), (new(0.053f, 0.490f, 0.100f), 0.020f), (new(0.068f, 0.560f, 0.082f), 0.009f)],
            flatness: 0.35f).Paint(inside);
        var tail = Shapes.Ball(0.042f, 2).Move(0, 0.185f, -0.165f).Paint(Color.White);
        return BodyOf(fur, Color.White)
            .Add(s_kitten.OnHead(head.Add(ear.Add(inner).WithMirror()).Add(FaceOf(inside))))
            .Add(s_kitten.OnTail(tail)).Add(s_kitten.OnNeck(Collar(scarf)));
    }
}
