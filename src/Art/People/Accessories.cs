/*
 * Builds what is worn around the neck or on the shoulders: a scarf, wings, a bow tie and a pin.
 * Each mesh is laid out where it belongs on the body, with the neck at a height of about 0.8 and
 * the front towards positive Z. The shared Add then ties it to the neck and gives all of them the
 * same limits and the same slot.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Something extra around neck or shoulders.</summary>
public sealed class Accessories : Family
{
    public Accessories()
    {
        Add("scarf", () => Scarf(Palette.Red));
        Add("fairy_wings", () => Wings(Palette.LilacHigh, Palette.Pink));
        Add("bow_tie", () => BowTie(Palette.Violet));
        Add("clover_pin", () => Clover(Palette.Leaf));
    }

    /// <summary>
    /// The neck is named twice, once for the mesh and once for the design. Keep the two in step.
    /// </summary>
    private void Add(string name, Func<Mesh> build) => Add(name, () => build().WornAt(Spots.Neck))
        .UpTo(800).Far(from: 17, upTo: 380).Worn("Accessory").Paintable().OnBody(Spots.Neck);

    private static Mesh Scarf(Color wool)
    {
        var ring = Shapes.Lathe(18, [(0.070f, -0.03f), (0.112f, -0.034f), (0.130f, -0.005f), (0.117f, 0.028f), (0.07f, 0.03f)],
            (angle, row) => 1 + 0.03f * MathF.Sin(angle * 3 + row), crease: 70).Scale(1, 1, 0.95f).Turn(7, 0, 0).Move(0, 0.842f, 0.004f);
        var tail = Shapes.Tube(8, [
            (new(0.055f, 0.83f, 0.112f), 0.036f), (new(0.070f, 0.76f, 0.142f), 0.034f),
            (new(0.078f, 0.68f, 0.145f), 0.036f), (new(0.082f, 0.63f, 0.141f), 0.037f)], flatness: 0.4f);
        // The band must follow the plain wool, which would cover it. It lies at the lower end of
        // the tail, whose last point is at 0.63.
        tail.Paint(wool).PaintBand(p => p.Y, 0.630f, 0.652f, Palette.Cream);
        // The ring is painted before the tail joins it, so the cream stripe survives.
        return ring.PaintSoftly(wool).Add(tail);
    }

    private static Mesh Wings(Color low, Color high)
    {
        // Draws a wing that points straight up, colours it along its length and only then leans it
        // sideways. At 58 degrees it still rises; at 112 it hangs 22 degrees below the level.
        Mesh Wing(float length, float width, float lean) => Shapes.Board(
                Outline.Of((0, 0), (width * 0.55f, length * 0.30f), (width * 0.55f, length * 0.80f), (0.01f, length),
                (-width * 0.45f, length * 0.75f), (-width * 0.40f, length * 0.25f)).Rounded(0.06f, 3),
                0.016f, 0.005f).PaintUp(low, high, 0, length).Coat(new Finish(Gloss: 0.2f, Translucency: 0.5f)).Turn(0, 0, -lean);
        var upper = Wing(0.34f, 0.21f, 58).Turn(0, 24, 0).Move(0.018f, 0.73f, -0.130f);
        var lower = Wing(0.23f, 0.16f, 112).Turn(0, 24, 0).Move(0.018f, 0.70f, -0.128f);
        // Only one side is modelled. The mirror makes the other, so a change to a wing shows on
        // both.
        return upper.Add(lower).WithMirror();
    }

    /// <summary>Worn over the heart.</summary>
    private static Mesh Clover(Color green)
    {
        // One slanted limb and its mirror image form a leaf with two lobes.
        var leaf = Field.Limb(new(0.010f, 0.030f, 0), new(0, 0.006f, 0), 0.0145f, 0.006f).OnBothSides().ToMesh(0.0055f, 70);
        // Turn works on the mesh it is called on, so each of the four leaves needs its own copy.
        var clover = Mesh.Of(Enumerable.Range(0, 4).Select(i => leaf.Copy().Turn(0, 0, i * 90 + 20))).Scale(1, 1, 0.55f)
            .Paint(v => Color.Lerp(Palette.LeafHigh, green, v.Position.Length() / 0.03f));
        clover.Add(Shapes.Tube(5, [(Vector3.Zero, 0.0045f), (new(0.016f, -0.050f, 0), 0.0040f)]).Paint(Palette.LeafLow));
        // The clover is built around the origin, turned there and moved to the chest last. Turning
        // it after the move would swing it around the body.
        return clover.Add(Shapes.Ball(0.008f, 2).Move(0, 0, 0.008f).Paint(Palette.Gold)).Coat(Finish.Glazed).Turn(-8, -30, 0)
            .Move(-0.066f, 0.735f, 0.125f);
    }

    private static Mesh BowTie(Color silk)
    {
        // Half a bow that starts at x = 0.008. The ball in the middle covers the gap between it
        // and its mirror image.
        var loop = Shapes.Tube(8,
            [(new(0.008f, 0.812f, 0.112f), 0.012f), (new(0.034f, 0.814f, 0.116f), 0.026f), (new(0.062f, 0.815f, 0.106f), 0.030f)],
            flatness: 0.5f);
        return loop.WithMirror().Add(Shapes.Ball(0.017f, 0.017f, 0.014f, 2).Move(0, 0.812f, 0.116f)).PaintSoftly(silk);
    }
}
