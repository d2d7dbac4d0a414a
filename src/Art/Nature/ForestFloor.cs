/*
 * Makes mushrooms, a stump, a log and flat patches of lawn, mostly as lathed profiles whose radius
 * may wave with the angle. The local Add wraps each build function in a model and sets the
 * triangle limit and shading; callers chain the distances. The stump and the log are painted by
 * testing positions, so their paint depends on the pose the mesh has at that moment.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>What lies and grows under trees.</summary>
public sealed class ForestFloor : Family
{
    public ForestFloor()
    {
        Add("mushroom_red", () => Mushrooms(Palette.Red, hasDots: true), 480).GoneFrom(40);
        Add("mushroom_brown", () => Mushrooms(Color.Parse("C98B5C"), hasDots: false), 300).GoneFrom(40);
        Add("stump", Stump, 340).Far(from: 20, upTo: 170);
        Add("log", Log, 420).Far(from: 20, upTo: 190);
        Add("lawn_light", () => Lawn(1, Palette.GrassLight), 120).CastsNoShadow().GoneFrom(60);
        Add("lawn_dark", () => Lawn(2, Palette.GrassDark), 120).CastsNoShadow().GoneFrom(60);
        Add("lawn_warm", () => Lawn(4, Color.Parse("B5C96A")), 120).CastsNoShadow().GoneFrom(60);
    }

    private ModelDesign Add(string name, Func<Mesh> build, int triangles) =>
        Add(name, () => new Model(build())).UpTo(triangles).Shade(new Occlusion(0.25f, 0.55f));

    /// <summary>A family of three: one tall, one leaning, one child.</summary>
    private static Mesh Mushrooms(Color cap, bool hasDots) => Mesh.Of(
        Mushroom(cap, hasDots),
        Mushroom(cap, false).Scale(0.68f).Turn(0, 100, -14).Move(0.12f, 0, 0.05f),
        Mushroom(cap, false).Scale(0.42f).Turn(0, 0, 12).Move(-0.09f, 0, 0.09f)).DropHidden();

    private static Mesh Mushroom(Color color, bool hasDots)
    {
        var stem = Shapes.Lathe(6, [(0.050f, 0), (0.036f, 0.05f), (0.030f, 0.15f), (0, 0.16f)], crease: 80)
            .PaintUp(Palette.WoodLight, Palette.Cream, 0, 0.08f);
        var cap = Shapes.Lathe(9, [(0.02f, 0.128f), (0.098f, 0.112f), (0.108f, 0.132f), (0.085f, 0.182f), (0.042f, 0.212f), (0, 0.218f)],
            crease: 60)
            .PaintUp(color.Shaded(), color.Lit(), 0.11f, 0.21f);
        if (hasDots && !Detail.IsFar)
            for (var i = 0; i < 5; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 5);
                // The dot is tilted and moved out to the slope of the cap first, then swung around
                // the axis in steps of 72 degrees. Turned before the move, all five would end up
                // in one place.
                cap.Add(Shapes.Ball(0.017f, 0.009f, 0.017f, 1).Turn(0, 0, -48).Move(0.086f, 0.180f, 0).Turn(0, i * 72, 0)
                    .Paint(Palette.Cream));
            }

        return stem.Add(cap);
    }

    /// <summary>
    /// The cut wood of both stump and log, on which PaintBand then draws one darker ring.
    /// </summary>
    private static readonly Color s_rings = Color.Parse("E3C08F");

    /// <summary>What an axe leaves behind.</summary>
    private static Mesh Stump()
    {
        // Only the two lowest rows wave, by 0.16 and 0.08 of their radius, five times around: the
        // foot spreads into roots while the cut stays round.
        var stump = Shapes.Lathe(20, [(0.30f, -0.02f), (0.235f, 0.06f), (0.20f, 0.16f), (0.195f, 0.27f), (0.18f, 0.285f), (0, 0.285f)],
            (angle, row) => row < 2 ? 1 + (0.16f - 0.08f * row) * MathF.Cos(angle * 5) : 1, crease: 45);
        stump.PaintUp(Palette.WoodDark.Shaded(), Palette.WoodDark.Lighter(0.12f), 0, 0.25f);
        // Falls below zero only on the cut face, which lies at 0.285.
        stump.PaintWhere(p => 0.2845f - p.Y, s_rings);
        // The band runs from radius 0.075 to 0.098. Points below the cut answer 9, far outside it,
        // so the bark gets no ring.
        return stump.PaintBand(p => p.Y > 0.28f ? p.Flat().Length() : 9, 0.075f, 0.098f, Palette.Wood).DropHidden();
    }

    private static Mesh Log()
    {
        var log = Shapes.Lathe(12, [(0, -0.48f), (0.135f, -0.48f), (0.15f, -0.465f), (0.15f, 0.465f), (0.135f, 0.48f), (0, 0.48f)], crease
            : 40)
            .Paint(Palette.WoodDark.Lighter(0.08f));
        // The log still stands upright here, so its two ends are found by the size of Y. This has
        // to come before the turn below.
        log.PaintWhere(p => 0.479f - MathF.Abs(p.Y), s_rings)
            .PaintBand(p => MathF.Abs(p.Y) > 0.47f ? p.Flat().Length() : 9, 0.055f, 0.075f, Palette.Wood);
        // Now lying down, with its axis at 0.14 and a radius of 0.15, it sinks 0.01 into the
        // ground. The tint uses the new heights and darkens the underside.
        log.Turn(0, 0, 90).Move(0, 0.14f, 0).Tint(v => Vectors.Lerp(0.80f, 1.06f, v.Position.Y / 0.28f));
        // The leafy cap joins after the tint and keeps its full colours.
        return log.Add(Foliage.CapAt(new(0.16f, 0.27f, -0.02f), Vector3.UnitY, 0.16f, 0.4f, 5).Scale(1, 0.96f, 1)
            .PaintLeaves(LeafColors.Young, 0.2f, 0.35f))
            .DropHidden();
    }

    /// <summary>A cushion of another green, thin as felt.</summary>
    private static Mesh Lawn(int seed, Color color)
    {
        // Seeds 1 and 4 give six lobes and seed 2 gives seven; the seed also shifts the waves, so
        // equal counts still differ in outline.
        var lobes = 5 + seed % 3;
        // The outermost row lies at -0.012, so the rim dips into the ground and shows no gap.
        return Shapes.Lathe(22, [(1, -0.012f), (0.965f, 0.012f), (0.90f, 0.020f), (0, 0.024f)],
            (angle, _) => 1 + 0.13f * MathF.Cos(angle * lobes + seed) + 0.08f * MathF.Sin(angle * 2 + seed * 2), crease: 80)
            .Scale(0.8f, 1, 0.64f).DropHidden(0.005f).Paint(color);
    }
}
