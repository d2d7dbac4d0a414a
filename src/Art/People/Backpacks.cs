/*
 * Builds three bags for the back: a leather satchel, a ladybird and a frog. Each builder makes its
 * bag where it sits on the body, behind it at negative Z. Add then joins the same pair of straps
 * to it and ties the whole to the back. The two animals start as fields, which serve both for the
 * mesh and for the stickers that draw dots, lines and faces on it.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Bags on the back, with straps over both shoulders.</summary>
public sealed class Backpacks : Family
{
    public Backpacks()
    {
        Add("leather_backpack", () => Leather(Color.Parse("C9824F"), Palette.Teal));
        Add("frog_backpack", () => Frog(Palette.Leaf));
        Add("ladybird_backpack", () => Ladybird(Palette.Red));
    }

    private void Add(string name, Func<Mesh> build) => Add(name, () => build().Add(Straps()).WornAt(Spots.Back))
        .UpTo(1400).Far(from: 17, upTo: 460).Worn("Backpack").Paintable().OnBody(Spots.Back);

    private static Mesh Straps()
    {
        var way = Enumerable.Range(0, 9).Select(i =>
        {
            // Nine directions sweep from low in front, over the shoulder, to the back, 26.5
            // degrees apart. X stays 0.088 throughout, and the mirror makes the second strap.
            var (sin, cos) = MathF.SinCos((-38 + 212 * i / 8f) * Angles.ToRadians);
            var point = new Vector3(0.088f, 0.69f, 0);
            // Walks along the direction until the point lies 0.026 outside the trunk. Where At
            // gives -0.07 the step is 0.096 outwards; at 0.026 it is zero, and a point too far out
            // comes back. So the straps follow when the trunk's shape changes.
            for (var k = 0; k < 24; k++) point += new Vector3(0, sin, cos) * -(Body.Trunk.At(point) - 0.026f);
            return (point, 0.020f);
        });
        return Shapes.Tube(6, [.. way], flatness: 0.35f).WithMirror().Paint(Palette.WoodDark);
    }

    /// <summary>A satchel with a flap, a pocket and a rolled blanket on top.</summary>
    private static Mesh Leather(Color leather, Color blanket)
    {
        var bag = Shapes.Box(0.25f, 0.25f, 0.12f, 0.045f, 3).Move(0, 0.63f, -0.180f).PaintSoftly(leather);
        // A little wider and deeper than the bag, so that it stands out around it and their faces
        // don't flicker through each other.
        var flap = Shapes.Box(0.26f, 0.12f, 0.132f, 0.045f, 3).Move(0, 0.715f, -0.183f).Paint(leather.Lighter(0.22f));
        var pocket = Shapes.Box(0.14f, 0.09f, 0.05f, 0.022f, 2).Move(0, 0.575f, -0.245f).Paint(leather.Toned(0.9f));
        var roll = Shapes.Tube(10, [(new(-0.125f, 0.795f, -0.175f), 0.045f), (new(0.125f, 0.795f, -0.175f), 0.045f)]).Paint(blanket);
        // Negative within 0.010 of x = 0.07 and x = -0.07, which paints two straps, each 0.02
        // wide, around the blanket.
        roll.PaintWhere(p => MathF.Abs(MathF.Abs(p.X) - 0.07f) - 0.010f, Palette.WoodDark);
        var buckle = Shapes.Box(0.034f, 0.050f, 0.02f, 0.008f).Move(0, 0.665f, -0.252f).Paint(Palette.Gold).Coat(Finish.Metal);
        return Mesh.Of(bag, flap, pocket, roll, buckle).Coat(Finish.Leather);
    }

    /// <summary>A glossy shell with dots, and a small head on top.</summary>
    private static Mesh Ladybird(Color wings)
    {
        var body = Field.Egg(new(0, 0.625f, -0.175f), new(0.135f, 0.140f, 0.100f));
        // Made from the same field as the shell, so the dots and the line stay on the surface when
        // the body is reshaped. Their positions count from the middle of the back.
        var back = new Sticker(body, new Vector3(0, 0.625f, -0.40f), -Vector3.UnitZ);
        var shell = body.ToMesh(0.016f, 380).PaintSoftly(wings).Coat(Finish.Glazed);
        shell.Add(back.Stroke(0.005f, 0.003f, Palette.Ink, (0, 0.115f), (0, 0.04f), (0, -0.04f), (0, -0.12f)));
        foreach (var side in new[] { -1, 1 })
        {
            shell.Add(back.Dot(0.062f * side, 0.040f, 0.026f, 0.026f, 0.003f, Palette.Ink));
            shell.Add(back.Dot(0.055f * side, -0.052f, 0.021f, 0.021f, 0.003f, Palette.Ink));
        }

        // The feelers sit level with the top of the head, which is 0.765 + 0.055 = 0.820.
        var feeler = Shapes.Ball(0.016f, 1).Move(0.045f, 0.820f, -0.190f).WithMirror().Paint(Palette.Gold);
        return shell.Add(Shapes.Ball(0.072f, 0.055f, 0.058f, 2).Move(0, 0.765f, -0.180f).Paint(Palette.Iron)).Add(feeler);
    }

    /// <summary>A frog that looks over the shoulder.</summary>
    private static Mesh Frog(Color skin)
    {
        // The fields melt together over 0.04, so that the eyes bulge out of the body without a
        // seam.
        var body = Field.Join(0.04f,
            Field.Egg(new(0, 0.645f, -0.190f), new(0.135f, 0.125f, 0.080f)),
            Field.Ball(new(0.070f, 0.770f, -0.185f), 0.045f).OnBothSides());
        var face = new Sticker(body, new Vector3(0, 0.65f, -0.40f), -Vector3.UnitZ);
        var frog = body.ToMesh(0.016f, 520).PaintUp(skin, Palette.LeafHigh, 0.54f, 0.80f);
        // Paints the belly where both values are negative: inside an ellipse around y = 0.60 and
        // behind z = -0.20. Without the second one the cream would also come out on the side
        // towards the wearer.
        frog.PaintWhere(p => MathF.Max(new Vector2(p.X / 0.085f, (p.Y - 0.60f) / 0.065f).Length() - 1, p.Z + 0.20f), Palette.Cream);
        // The pupil stands 0.005 high and the white 0.003, so the pupil isn't hidden. Both lie
        // over the bulges at x = 0.070.
        foreach (var side in new[] { -1, 1 })
        {
            frog.Add(face.Dot(0.070f * side, 0.122f, 0.024f, 0.026f, 0.003f, Palette.WhitePaint));
            frog.Add(face.Dot(0.068f * side, 0.122f, 0.014f, 0.017f, 0.005f, Palette.Ink, Finish.Eye));
        }

        return frog.Add(face.Stroke(0.006f, 0.004f, Palette.LeafLow, (-0.055f, 0.048f), (-0.02f, 0.036f), (0.02f, 0.036f),
            (0.055f, 0.048f)));
    }
}
