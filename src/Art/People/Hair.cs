/*
 * Describes eight hair styles as haircuts and turns each into a model of two parts. A style method
 * lists the locks around the hem and, where it has them, adds knots, spikes or tails as extra
 * fields. Build makes a mesh from the resulting field, paints it and cuts it along the plane of
 * UnderHat. What lies above becomes HairTop, which a hat can hide alone, and the rest stays Hair.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Hair styles. Hats hide the part HairTop, which ends where they begin.</summary>
public sealed class Hair : Family
{
    public Hair()
    {
        // The haircut is described at once, while its mesh waits in the builder that Add passes
        // on.
        Add("bob", Tones.Hair[0], Bob());
        Add("tousled", Tones.Hair[1], Tousled());
        Add("buns", Tones.Hair[2], Buns());
        // The tail begins at height 1.115 with radius 0.046, so it stays below the cut, about 1.21
        // there, and still hangs out under a hat.
        Add("ponytail", Tones.Hair[3], Ponytail());
        Add("braids", Tones.Hair[4], Braids());
        Add("waves", Tones.Hair[6], Waves());
        Add("crop", Tones.Hair[3], Crop());
        Add("curls", Tones.Hair[1], Curls());
    }

    private void Add(string name, Color color, Haircut cut) => Add(name, () => Build(cut, color))
        .UpTo(1850).Far(from: 17, upTo: 700, share: 0.3f).Worn("Hair")
        .Shade(new Occlusion(0.12f, 0.5f, Ground: null));

    private static Model Build(Haircut cut, Color color)
    {
        // Paint is a light run that the hair's colour multiplies.
        var hair = cut.ToField().ToMesh(0.0135f, 1550).PaintUp(Color.Parse("BEBEC4"), Color.White, 0.95f, 1.36f).Coat(Finish.Hair).OnHead();
        // Cut takes what lies above the plane out of hair and returns it, so hair holds only the
        // lower part from here on. The plane is at height 1.235 over the middle of the head, 1.259
        // at z 0.2 and 1.211 at z -0.2. Painting comes first, so the run of light crosses the seam
        // unbroken.
        var top = hair.Cut(UnderHat);
        // Hats name these parts in their lists of what to hide, so a new name here needs the same
        // change there.
        return new Model(new Part("HairTop", top, "Hair", color), new Part("Hair", hair, "Hair", color)) { Skeleton = Body.Skeleton };
    }

    /// <summary>Below 0 where a hat sits: above a plane that leans back.</summary>
    private static float UnderHat(Vector3 point) => 1.235f + 0.12f * point.Z - point.Y;

    /// <summary>
    /// Each lock begins where the last one ends, and 300 is -60 again, which closes the round; a
    /// gap would leave a strip without hair. A tip must lie inside its lock, because HemAt divides
    /// by its distance to either edge. The lock from -12 to 10 hangs to 1.164 at -6 and rises by
    /// 0.032 to 1.196 at its edges.
    /// </summary>
    private static Haircut Bob() => new(0.042f,
        new(-60, -34, -52, 1.120f, 0.05f), new(-34, -12, -28, 1.152f, 0.036f), new(-12, 10, -6, 1.164f, 0.032f),
        new(10, 32, 16, 1.166f, 0.030f), new(32, 56, 50, 1.118f, 0.060f), new(56, 84, 66, 0.925f, 0.05f),
        new(84, 118, 100, 0.905f, 0.035f), new(118, 150, 134, 0.900f, 0.03f), new(150, 180, 165, 0.898f, 0.03f),
        new(180, 210, 195, 0.898f, 0.03f), new(210, 242, 226, 0.900f, 0.03f), new(242, 276, 260, 0.905f, 0.035f),
        new(276, 300, 294, 0.925f, 0.05f));

    /// <summary>
    /// The three limbs are spikes that thin out towards their ends. They start above the cut for
    /// hats, so they vanish with HairTop.
    /// </summary>
    private static Haircut Tousled() => new(0.036f,
        new(-62, -30, -52, 1.150f, 0.05f), new(-30, -4, -22, 1.158f, 0.05f), new(-4, 22, 4, 1.166f, 0.05f),
        new(22, 50, 30, 1.160f, 0.055f), new(50, 66, 56, 1.135f, 0.05f), new(66, 92, 76, 1.040f, 0.04f),
        new(92, 140, 116, 1.000f, 0.03f), new(140, 180, 160, 0.985f, 0.03f), new(180, 220, 200, 0.985f, 0.03f),
        new(220, 268, 244, 1.000f, 0.03f), new(268, 298, 284, 1.040f, 0.04f))
    {
        Extras =
        [
            Field.Limb(new(-0.03f, 1.33f, 0.02f), new(0.04f, 1.435f, 0.035f), 0.062f, 0.016f),
            Field.Limb(new(-0.08f, 1.31f, -0.03f), new(-0.115f, 1.41f, -0.02f), 0.062f, 0.018f),
            Field.Limb(new(0.09f, 1.31f, -0.05f), new(0.165f, 1.385f, -0.07f), 0.062f, 0.018f),
        ],
    };

    /// <summary>Short, with a fringe that is swept to one side.</summary>
    private static Haircut Crop() => new(0.034f, [
        new(-64, -44, -58, 1.150f, 0.05f), new(-44, -14, -18, 1.200f, 0.035f), new(-14, 20, 16, 1.180f, 0.05f),
        new(20, 58, 52, 1.150f, 0.07f), new(58, 88, 72, 1.060f, 0.05f), .. Haircut.Row(5, 88, 272, 1.015f, 0.022f),
        new(272, 296, 288, 1.060f, 0.05f)])
    {
        Extras = [Field.Limb(new(-0.07f, 1.30f, 0.13f), new(0.11f, 1.275f, 0.165f), 0.075f, 0.045f)],
    };

    /// <summary>Short at the sides, with rings of round curls on top.</summary>
    private static Haircut Curls() => new(0.034f, [.. Haircut.Row(5, -62, 62, 1.175f, 0.03f), .. Haircut.Row(8, 62, 298, 1.025f, 0.025f)])
    {
        Extras = [.. CurlRing(10, 0.190f, 1.300f), .. CurlRing(5, 0.098f, 1.365f), Field.Ball(new(0, 1.385f, -0.008f), 0.062f)],
    };

    /// <summary>
    /// Sine goes to X and cosine to Z, so the first curl is in front. Ten balls at radius 0.190
    /// stand at most about 0.117 apart, less than their width of 0.128, so they grow together;
    /// fewer could leave gaps.
    /// </summary>
    private static IEnumerable<Field> CurlRing(int count, float radius, float height) => Enumerable.Range(0, count)
        .Select(i => MathF.SinCos(i * MathF.Tau / count))
        .Select(way => Field.Ball(new(way.Sin * radius, height, way.Cos * radius * 0.94f - 0.008f), 0.064f));

    /// <summary>
    /// The row of seven fills the back from 66 round to 294, which is -66, where the front locks
    /// begin. The buns sit above the cut and go with HairTop.
    /// </summary>
    private static Haircut Buns() => new(0.036f, [
        new(-66, -40, -60, 1.095f, 0.07f), new(-40, -20, -36, 1.165f, 0.05f), new(-20, 0, -15, 1.180f, 0.05f),
        new(0, 20, 15, 1.180f, 0.05f), new(20, 40, 36, 1.165f, 0.05f), new(40, 66, 60, 1.095f, 0.07f),
        .. Haircut.Row(7, 66, 294, 0.985f, 0.035f)])
    {
        Extras = [Field.Ball(new(0.175f, 1.375f, -0.045f), 0.084f).OnBothSides()],
    };

    /// <summary>
    /// Combed back into a full tail that starts below the brim of any hat. It hangs to one side, where it shows from the front too.
    /// </summary>
    private static Haircut Ponytail() => new(0.036f, [
        new(-66, -38, -58, 1.090f, 0.07f), new(-38, -14, -32, 1.150f, 0.055f), new(-14, 12, -8, 1.166f, 0.055f),
        new(12, 36, 17, 1.172f, 0.055f), new(36, 66, 58, 1.100f, 0.07f), .. Haircut.Row(6, 66, 294, 1.020f, 0.03f)])
    {
        Extras =
        [
            Field.Join(0.03f,
                Field.Limb(new(0.17f, 1.115f, -0.175f), new(0.245f, 1.110f, -0.245f), 0.046f, 0.052f),
                Field.Limb(new(0.255f, 1.105f, -0.25f), new(0.325f, 1.00f, -0.29f), 0.062f, 0.082f),
                Field.Limb(new(0.325f, 1.00f, -0.29f), new(0.335f, 0.81f, -0.25f), 0.082f, 0.028f)),
        ],
    };

    /// <summary>Two plaits of three beads each, over the shoulders.</summary>
    private static Haircut Braids() => new(0.037f, [
        new(-64, -32, -54, 1.105f, 0.06f), new(-32, 2, -24, 1.162f, 0.045f), new(2, 34, 26, 1.162f, 0.045f),
        new(34, 66, 56, 1.105f, 0.06f), .. Haircut.Row(6, 66, 294, 0.975f, 0.03f)])
    {
        Extras =
        [
            Field.Join(0.012f,
                Field.Egg(new(0.222f, 0.950f, 0.020f), new(0.056f, 0.058f, 0.056f)),
                Field.Egg(new(0.232f, 0.868f, 0.036f), new(0.050f, 0.052f, 0.050f)),
                Field.Egg(new(0.232f, 0.794f, 0.050f), new(0.044f, 0.046f, 0.044f)),
                Field.Limb(new(0.230f, 0.745f, 0.056f), new(0.230f, 0.690f, 0.060f), 0.028f, 0.014f)).OnBothSides(),
        ],
    };

    /// <summary>Long and loose, with a parting on one side.</summary>
    private static Haircut Waves() => new(0.044f,
        new(-66, -22, -60, 1.060f, 0.13f), new(-22, 24, 8, 1.176f, 0.040f), new(24, 62, 58, 1.050f, 0.14f),
        new(62, 92, 76, 0.850f, 0.05f), new(92, 124, 108, 0.815f, 0.04f), new(124, 152, 138, 0.795f, 0.04f),
        new(152, 180, 166, 0.785f, 0.04f), new(180, 208, 194, 0.785f, 0.04f), new(208, 236, 222, 0.795f, 0.04f),
        new(236, 268, 252, 0.815f, 0.04f), new(268, 294, 284, 0.850f, 0.05f))
    {
        Extras = [Field.Join(0.05f,
            Field.Egg(new(0, 0.93f, -0.150f), new(0.205f, 0.150f, 0.095f)),
            Field.Egg(new(0.165f, 0.90f, -0.075f), new(0.068f, 0.115f, 0.075f)).OnBothSides())],
    };
}
