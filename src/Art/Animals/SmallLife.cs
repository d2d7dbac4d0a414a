/*
 * Builds butterflies, a bee and fish as small meshes, with motion computed from sine waves instead
 * of AnimalMoves. There are two static skeletons, one with a pair of wings and one with a tail. A
 * mesh is bound to one of them by bone name, and its clip must pose that same skeleton. AddFlutter
 * and AddFish put mesh, skeleton and clip together, with the same limits for both kinds.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Animals;

/// <summary>What flutters over the flowers and swims in the pond.</summary>
public sealed class SmallLife : Family
{
    /// <summary>
    /// AddPair makes the bones Wing.R and Wing.L, the names that OnWings and Flutter look up.
    /// </summary>
    private static readonly Skeleton s_wings = new Skeleton().AddPair("Wing", "Root", 0.006f, 0, 0);
    private static readonly Skeleton s_fins = new Skeleton().Add("Tail", "Root", 0, 0, -0.05f);

    public SmallLife()
    {
        AddFlutter("butterfly", () => Butterfly(Palette.Coral, Palette.Gold), 0.30f);
        AddFlutter("butterfly_blue", () => Butterfly(Color.Parse("7FA8E8"), Color.Parse("DCE9FF")), 0.30f);
        AddFlutter("bee", Bee, 0.08f);
        AddFish("goldfish", Palette.Orange, Palette.Cream);
        AddFish("trout", Color.Parse("6F9FB0"), Color.Parse("EDE3CF"));
    }

    /// <summary>
    /// The time of one wing beat is also the length of the clip: 0.30 seconds for a butterfly, 0.08
    /// for the bee.
    /// </summary>
    private void AddFlutter(string name, Func<Mesh> build, float beatSeconds) =>
        Add(name, () => new Model(build()) { Skeleton = s_wings }.With(Flutter(beatSeconds)))
        .UpTo(600).CastsNoShadow().GoneFrom(35).Shade(new Occlusion(0.1f, 0.2f, Ground: null));

    /// <summary>
    /// The sine makes exactly one full wave within the clip, so the end meets the start and the
    /// loop has no jump. Wing.R swings between 28 - 44 = -16 and 28 + 44 = 72 degrees, and Wing.L
    /// does the same with the signs reversed. The body moves against the beat by up to 0.006.
    /// </summary>
    private static Clip Flutter(float seconds) => new Clip("fly", seconds, second =>
    {
        var beat = MathF.Sin(second / seconds * MathF.Tau);
        return new Pose(s_wings).Move("Root", 0, -0.006f * beat, 0).Turn("Wing.R", 0, 0, 28 + 44 * beat)
            .Turn("Wing.L", 0, 0, -28 - 44 * beat);
    }).Loop();

    /// <summary>
    /// Takes the right wing alone. It is copied before it is bound, so the mirrored wing is made
    /// from the unbound mesh and follows its own bone only.
    /// </summary>
    private static Mesh OnWings(Mesh right) => right.Copy().Follow(s_wings["Wing.R"]).Add(right.Mirror().Follow(s_wings["Wing.L"]));

    private static Mesh Butterfly(Color wing, Color spot)
    {
        var right = Shapes.Board(Outline.Ellipse(9, 0.060f, 0.048f, 0.058f, 0.030f), 0.008f, 0.003f)
            .Add(Shapes.Board(Outline.Ellipse(8, 0.042f, 0.036f, 0.044f, -0.035f), 0.008f, 0.003f)).Paint(wing);
        // The spots are 0.012 thick and the wing 0.008, so they stand out of its surface and do
        // not share it.
        foreach (var (x, y, size) in new[] { (0.078f, 0.040f, 0.016f), (0.052f, -0.042f, 0.012f) })
            right.Add(Shapes.Board(Outline.Ellipse(6, size, size, x, y), 0.012f, 0).Paint(spot));
        var body = Shapes.Tube(5, [(new(0, 0, -0.05f), 0.010f), (new(0, 0, 0.06f), 0.009f)]).Paint(Palette.Ink.Lighter(0.15f));
        // The wings are drawn upright in X and Y, and the quarter turn lays them flat beside the
        // body. It has to come before the binding in OnWings.
        return body.Follow(s_wings["Root"]).Add(OnWings(right.Turn(90, 0, 0).Coat(new Finish(Translucency: 0.5f))));
    }

    private static Mesh Bee()
    {
        var body = Shapes.Ball(0.026f, 0.025f, 0.036f, 3).Paint(Palette.Gold);
        // Two dark rings, from Z -0.022 to -0.012 and from -0.002 to 0.008. The head is added
        // later and stays clear of them.
        foreach (var z in new[] { -0.022f, -0.002f }) body.PaintBand(p => p.Z, z, z + 0.010f, Palette.Ink);
        body.Add(Shapes.Ball(0.018f, 2).Move(0, 0.002f, 0.036f).Paint(Palette.Ink));
        return body.Follow(s_wings["Root"]).Add(OnWings(Shapes.Ball(0.024f, 0.004f, 0.014f, 1).Move(0.028f, 0.020f, 0).Paint(Color.White)));
    }

    private void AddFish(string name, Color back, Color belly) =>
        Add(name, () => new Model(Fish(back, belly)) { Skeleton = s_fins }.With(Swim()))
        .UpTo(600).CastsNoShadow().GoneFrom(35).Shade(new Occlusion(0.1f, 0.2f, Ground: null));

    /// <summary>
    /// The 1.1 in both sines must equal the clip's length, or the loop would jump. The tail swings
    /// against the body and with a phase offset of 0.6 radians, about a tenth of a second, which
    /// makes the movement run along the fish as a wave.
    /// </summary>
    private static Clip Swim() => new Clip("swim", 1.1f, second => new Pose(s_fins)
        .Turn("Root", 0, 5 * MathF.Sin(second / 1.1f * MathF.Tau), 0)
        .Turn("Tail", 0, -26 * MathF.Sin(second / 1.1f * MathF.Tau + 0.6f), 0)).Loop().Travel(0.5f);

    /// <summary>Seen from above through water: a drop with a waving tail.</summary>
    private static Mesh Fish(Color back, Color belly)
    {
        // The colour goes from belly to back between heights -0.03 and 0.01, vertex by vertex.
        var body = Shapes.Tube(8, Curve.Through(2, (new(0, 0, 0.115f), 0.018f), (new(0, 0, 0.070f), 0.046f), (new(0, 0, 0), 0.050f),
            (new(0, 0, -0.09f), 0.016f)), flatness: 1.25f)
            .Paint(v => Color.Lerp(belly, back, Vectors.SmoothStep(-0.03f, 0.01f, v.Position.Y)));
        body.Add(Shapes.Ball(0.009f, 2).Move(0.036f, 0.012f, 0.082f).Paint(Palette.Ink).Coat(Finish.Eye).WithMirror());
        // The outline's X becomes Z through the turn, so the tail reaches from -0.075, just inside
        // the body's end, back to -0.150.
        var tail = Shapes.Board(Outline.Of((-0.075f, 0), (-0.150f, 0.052f), (-0.132f, 0), (-0.150f, -0.052f)), 0.012f, 0.003f)
            .Turn(0, -90, 0).Paint(back);
        var fin = Shapes.Board(Outline.Of((0.03f, 0.044f), (-0.015f, 0.088f), (-0.045f, 0.038f)), 0.012f, 0.003f).Turn(0, -90, 0)
            .Paint(back);
        // Bends the body softly: before Z -0.02 it follows Root, beyond -0.08 Tail, and at -0.05,
        // where the tail's joint is, half of each. The fin is added before Weigh to bend along
        // with the body; the tail comes after it and stays stiff on its own bone.
        return body.Add(fin).Weigh(p => BoneWeights.Between(BoneWeights.Only(s_fins["Root"]), BoneWeights.Only(s_fins["Tail"]),
            Vectors.SmoothStep(-0.02f, -0.08f, p.Z))).Add(tail.Follow(s_fins["Tail"]));
    }
}
