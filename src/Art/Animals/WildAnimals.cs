/*
 * Builds the stag and the doe from one method, where the antlers are the only difference. Trunk
 * and skull are blended from fields, meshed and painted, then small parts are added and an
 * AnimalRig binds everything to its bones. The joint table feeds both the rig and the legs; the
 * other shapes carry their own numbers and have to be adjusted by hand when a joint moves.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Animals;

/// <summary>Shy animals of the forest.</summary>
public sealed class WildAnimals : Family
{
    private static readonly Color s_fawn = Color.Parse("D99A63");

    /// <summary>
    /// Pairs of height and Z. Neck and Head lie close to the two ends of the neck limb in Deer, so
    /// the neck bends where its skin does.
    /// </summary>
    private static readonly FourLegs s_deerJoints = new()
    {
        Hips = (0.62f, -0.22f),
        Chest = (0.62f, 0.08f),
        Neck = (0.70f, 0.19f),
        Head = (0.92f, 0.30f),
        Tail = (0.72f, -0.38f),
        LegX = 0.095f,
        FrontLegZ = 0.14f,
        BackLegZ = -0.25f,
        LegTop = 0.475f,
        Bow = 88,
    };

    public WildAnimals()
    {
        AddDeer("deer", () => Deer(isStag: true));
        AddDeer("doe", () => Deer(isStag: false));
    }

    /// <summary>
    /// Both deer share these limits, so the stag with its antlers sets how much detail is left for
    /// the rest.
    /// </summary>
    private void AddDeer(string name, Func<Model> build) => Add(name, build)
        .UpTo(3200).Far(from: 18, upTo: 1400).Shade(new Occlusion(0.35f, 0.55f));

    private static Model Deer(bool isStag)
    {
        var rig = new AnimalRig(s_deerJoints);
        // The neck is part of the trunk's skin and is therefore bound with OnBody; only the skull
        // and what sits on it follow the head.
        var trunk = Field.Join(0.05f, Features.Legs(s_deerJoints, 0.060f, 0.038f), Field.Join(0.10f,
            Field.Egg(new(0, 0.625f, 0.06f), new(0.140f, 0.148f, 0.19f)), Field.Egg(new(0, 0.630f, -0.18f), new(0.148f, 0.150f, 0.19f))),
            Field.Limb(new(0, 0.70f, 0.15f), new(0, 0.92f, 0.29f), 0.092f, 0.066f)).Within(0.004f, Field.Above(0.02f));
        var body = trunk.ToMesh(0.027f, 800).PaintUp(s_fawn.Shaded(), s_fawn.Lit(), 0.3f, 0.75f);
        // Paints the chest inside a ball, then simplifies the skin. The hooves and the spots are
        // added afterwards and keep their full shape.
        body.PaintWhere(p => Vector3.Distance(p, new(0, 0.60f, 0.30f)) - 0.115f, Palette.Cream).Reduce(840)
            .Add(Features.Hooves(s_deerJoints, 0.044f, 0.055f, Color.Parse("6B4C42")));
        // Five places on one side, mirrored into ten spots. They are small balls half sunk into
        // the flank, not paint, so they must be moved when the eggs of the trunk change or they
        // would float or vanish.
        foreach (var (x, y, z) in new[] { (0.10f, 0.735f, -0.26f), (0.12f, 0.70f, -0.14f), (0.085f, 0.755f, -0.05f),
            (0.125f, 0.675f, -0.28f), (0.125f, 0.69f, 0.02f) })
            body.Add(Shapes.Ball(0.021f, 0.021f, 0.021f, 1).Move(x, y, z).Paint(Palette.Cream).WithMirror());

        var skull = Field.Join(0.05f, Field.Egg(new(0, 0.985f, 0.325f), new(0.118f, 0.112f, 0.112f)),
            Field.Egg(new(0, 0.935f, 0.430f), new(0.062f, 0.052f, 0.072f)));
        var head = skull.ToMesh(0.020f, 420).Paint(s_fawn.Lit());
        // The ball's centre lies 0.045 below that of the muzzle, so the cream colour covers the
        // chin and leaves the bridge of the nose brown.
        head.PaintWhere(p => Vector3.Distance(p, new(0, 0.890f, 0.43f)) - 0.062f, Palette.Cream).Reduce(460);
        head.Add(Shapes.Ball(0.024f, 0.018f, 0.016f, 2).Move(0, 0.950f, 0.497f).Paint(Palette.Ink).Coat(Finish.Eye));
        head.Add(Features.Eyes(skull, new(0.055f, 0.995f, 0.32f), 30, 0.0185f, 0.0255f));
        head.Add(Features.Ear(0.085f, 0.036f, s_fawn, Features.Cheek).Turn(0, 0, 28).Move(0.165f, 1.065f, 0.275f).WithMirror());
        // Added before OnHead is called below, so the antlers are bound to the head with the rest.
        if (isStag) head.Add(Antler().WithMirror());

        var tail = Shapes.Ball(0.042f, 0.060f, 0.040f, 2).Turn(30, 0, 0).Move(0, 0.715f, -0.375f).Paint(Palette.Cream);
        var model = new Model(rig.OnBody(body).Add(rig.OnHead(head)).Add(rig.OnTail(tail))) { Skeleton = rig.Skeleton };
        return model.With(AnimalMoves.For(rig));
    }

    /// <summary>
    /// Makes the antler for positive X only; the caller mirrors it. Its foot at height 1.080 lies
    /// just inside the skull, so no gap shows.
    /// </summary>
    private static Mesh Antler()
    {
        var antler = Shapes.Tube(6, Curve.Through(3, (new(0.050f, 1.080f, 0.30f), 0.021f), (new(0.120f, 1.190f, 0.25f), 0.020f),
            (new(0.135f, 1.330f, 0.27f), 0.013f)));
        // Both branches begin within the thickness of the main beam, which hides their ends. The
        // beam's points have to be moved together with these.
        antler.Add(Shapes.Tube(5, [(new(0.105f, 1.165f, 0.26f), 0.016f), (new(0.125f, 1.230f, 0.34f), 0.010f)]));
        antler.Add(Shapes.Tube(5, [(new(0.132f, 1.240f, 0.25f), 0.015f), (new(0.205f, 1.310f, 0.24f), 0.010f)]));
        // One coat at the end covers the beam and both branches.
        return antler.Paint(Color.Parse("A8775D"));
    }
}
