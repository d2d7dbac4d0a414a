/*
 * Builds tame dogs, a wolf and a fox from one body at one size. Build joins trunk, head and feet,
 * calls the functions it was given for ears and tail, and attaches the parts with a rig; Rigged
 * then adds skeleton and movements. Wild animals are scaled between these two steps. The table of
 * joints feeds legs, paws and rig alike, so they shift together, while head, ears, tails and scarf
 * have positions of their own that must be kept in line with it.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Animals;

/// <summary>Dogs and their wild relatives: one body, and different ears, tails and manners.</summary>
public sealed class Dogs : Family
{
    private sealed record Coat(Color Fur, Color Pale, Color Dark);

    private static readonly FourLegs s_joints = new()
    {
        Hips = (0.275f, -0.12f),
        Chest = (0.28f, 0.07f),
        Neck = (0.34f, 0.13f),
        Head = (0.40f, 0.18f),
        Tail = (0.33f, -0.21f),
        LegX = 0.066f,
        FrontLegZ = 0.132f,
        BackLegZ = -0.163f,
        LegTop = 0.175f,
    };

    /// <summary>
    /// Cranium, muzzle and cheeks. The head mesh, the mouth and the eyes are all taken from this
    /// field, so they stay on one surface.
    /// </summary>
    private static readonly Field s_skull = Field.Join(0.045f, Field.Egg(new(0, 0.475f, 0.215f), new(0.142f, 0.128f, 0.122f)),
        Field.Egg(new(0, 0.430f, 0.322f), new(0.066f, 0.052f, 0.062f)), Field.Egg(new(0, 0.435f, 0.235f), new(0.120f, 0.080f, 0.090f)));

    public Dogs()
    {
        var brown = new Coat(Color.Parse("F2C083"), Color.Parse("FFF3DE"), Color.Parse("B9753F"));
        var black = new Coat(Color.Parse("6B5A66"), Color.Parse("FBEFD5"), Color.Parse("4C3E4B"));
        AddDog("dog", () => Build(brown, HangingEars, CurlyTail, Scarf(Palette.Red)));
        AddDog("black_dog", () => Build(black, HangingEars, CurlyTail, Scarf(Palette.Mustard)));
        AddWild("wolf", 1.28f, new Coat(Color.Parse("9AA0B4"), Color.Parse("EDEBF0"), Color.Parse("666C84")));
        AddWild("fox", 0.92f, new Coat(Color.Parse("EE8B4A"), Color.Parse("FFF3DE"), Color.Parse("7A4A3C")));
    }

    private void AddDog(string name, Func<Mesh> build) => Add(name, () => Rigged(build(), new AnimalRig(s_joints)))
        .UpTo(2700).Far(from: 18, upTo: 1050).Worn("Pet").Paintable().Shade(new Occlusion(0.25f, 0.55f));

    /// <summary>
    /// Mesh and joints must grow by the same factor. Build has attached the mesh at size 1, and the
    /// second rig supplies the skeleton for the new size: the wolf's head joint rises from 0.40 to
    /// 0.512.
    /// </summary>
    private void AddWild(string name, float size, Coat coat) =>
        Add(name, () => Rigged(Build(coat, PointedEars, BushyTail, null).Scale(size), new AnimalRig(s_joints.Scaled(size))))
            .UpTo(2700).Far(from: 18, upTo: 1050).Shade(new Occlusion(0.25f, 0.55f));

    private static Model Rigged(Mesh mesh, AnimalRig rig) => new Model(mesh) { Skeleton = rig.Skeleton }.With(AnimalMoves.For(rig));

    /// <summary>
    /// The function for the ears returns the right one only, which is mirrored here; the one for
    /// the tail returns it whole. A null collar means none is added.
    /// </summary>
    private static Mesh Build(Coat coat, Func<Coat, Mesh> ears, Func<Coat, Mesh> tail, Mesh? collar)
    {
        var rig = new AnimalRig(s_joints);
        var trunk = Field.Join(0.045f, Features.Legs(s_joints, 0.045f, 0.034f), Field.Join(0.08f,
            Field.Egg(new(0, 0.275f, 0.08f), new(0.118f, 0.112f, 0.125f)), Field.Egg(new(0, 0.272f, -0.11f), new(0.112f, 0.102f, 0.130f))));
        // The legs are round below and would reach to about -0.007, so the field is cut at 0.01 to
        // keep them off the ground. The paws added below cover the cut ends.
        var body = trunk.Within(0.004f, Field.Above(0.01f)).ToMesh(0.021f, 560).Paint(coat.Fur);
        body.PaintWhere(p => Vector3.Distance(p, new(0, 0.16f, 0.16f)) - 0.115f, coat.Pale).Reduce(620)
            .Tint(v => Vectors.Lerp(0.90f, 1, (v.Position.Y - 0.1f) / 0.18f));
        foreach (var z in new[] { s_joints.FrontLegZ, s_joints.BackLegZ })
            body.Add(Shapes.Ball(0.041f, 0.030f, 0.050f, 2).Move(s_joints.LegX, 0.029f, z + 0.014f).WithMirror().Paint(coat.Pale));

        var head = s_skull.ToMesh(0.018f, 460).Paint(coat.Fur);
        // The smaller of two terms means either will do: a ball around the muzzle, or a blaze up
        // the forehead. The blaze has a half width of 0.016 from height 0.49 upwards and widens
        // below, to 0.022 at 0.43.
        head.PaintWhere(p => MathF.Min(Vector3.Distance(p, new(0, 0.395f, 0.335f)) - 0.095f,
            MathF.Max(MathF.Abs(p.X) - 0.016f - 0.10f * MathF.Max(0, 0.49f - p.Y), 0.25f - p.Z)), coat.Pale).Reduce(520);
        head.Add(Shapes.Ball(0.024f, 0.018f, 0.016f, 2).Move(0, 0.452f, 0.382f).Paint(Palette.Ink).Coat(Finish.Eye));
        head.Add(Sticker.Front(s_skull).Stroke(0.0044f, 0.002f, Color.Parse("7A4A3C"), (-0.036f, 0.420f), (-0.018f, 0.408f), (0, 0.422f),
            (0.018f, 0.408f), (0.036f, 0.420f)));
        // Eyes already returns both sides, so only the ears are mirrored; mirroring the lot would
        // double the eyes.
        head.Add(Features.Eyes(s_skull, new(0.062f, 0.494f, 0.215f), 13, 0.0190f, 0.0250f)).Add(ears(coat).WithMirror());

        var dog = rig.OnBody(body).Add(rig.OnHead(head)).Add(rig.OnTail(tail(coat)));
        return collar == null ? dog : dog.Add(rig.OnNeck(collar));
    }

    /// <summary>
    /// Shaped around the origin and then moved to the side of the skull, with the flap hanging
    /// about 0.14 below the root.
    /// </summary>
    private static Mesh HangingEars(Coat coat) => Field.Join(0.02f, Field.Egg(Vector3.Zero, new(0.060f, 0.032f, 0.050f)),
        Field.Egg(new(0.045f, -0.060f, 0.005f), new(0.030f, 0.080f, 0.052f))).ToMesh(0.018f, 100).Paint(coat.Dark)
            .Move(0.122f, 0.565f, 0.205f);

    /// <summary>
    /// Drawn directly in place. The lighter inside starts 0.027 further forward, so that it shows
    /// in front of the dark ear.
    /// </summary>
    private static Mesh PointedEars(Coat coat) =>
        Shapes.Tube(7, [(new(0.075f, 0.555f, 0.195f), 0.050f), (new(0.098f, 0.640f, 0.185f), 0.034f),
            (new(0.108f, 0.700f, 0.180f), 0.006f)], flatness: 0.5f).Paint(coat.Dark)
        .Add(Shapes.Tube(5, [(new(0.078f, 0.575f, 0.222f), 0.028f), (new(0.100f, 0.655f, 0.203f), 0.010f)], flatness: 0.4f)
        .Paint(Features.Cheek));

    private static Mesh CurlyTail(Coat coat) =>
        Shapes.Tube(8, Curve.Through(3, (new(0, 0.33f, -0.21f), 0.036f), (new(0, 0.41f, -0.275f), 0.038f),
            (new(0, 0.49f, -0.235f), 0.026f)))
        .PaintUp(coat.Fur, coat.Pale, 0.43f, 0.50f);

    /// <summary>
    /// Runs backwards, so its pale tip is set off by z, beyond -0.405; the curly tail rises and is
    /// shaded by height instead.
    /// </summary>
    private static Mesh BushyTail(Coat coat) =>
        Shapes.Tube(8, Curve.Through(3, (new(0, 0.32f, -0.20f), 0.034f), (new(0, 0.29f, -0.31f), 0.066f), (new(0, 0.24f, -0.42f), 0.062f),
            (new(0, 0.22f, -0.50f), 0.016f)))
        .Paint(coat.Fur).PaintWhere(p => p.Z + 0.405f, coat.Pale);

    /// <summary>
    /// The band leans 30 degrees with the neck before it is moved there. The cloth in front is
    /// added afterwards and has its own tilt.
    /// </summary>
    private static Mesh Scarf(Color color) => Features.Collar(0.108f, color).Turn(30, 0, 0).Move(0, 0.350f, 0.145f)
        .Add(Shapes.Board(Outline.Of((-0.07f, 0.02f), (0.07f, 0.02f), (0, -0.075f)), 0.018f, 0.005f).Turn(-14, 0, 0)
        .Move(0, 0.295f, 0.234f).Paint(color));
}
