/*
 * Builds the things worn on the face and registers each by name in the constructor. The private
 * Add gives them all the same spot, limits and paintable setting, so a new mask needs only a name
 * and a function that returns its mesh. Shapes are modelled in place on the head, not around the
 * origin.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>What sits on the face below the eyes, or over them.</summary>
public sealed class Masks : Family
{
    public Masks()
    {
        Add("moustache", Moustache);
        Add("clown_nose", () => Shapes.Ball(0.032f).Move(0, 1.030f, 0.262f).Paint(Palette.Red).Coat(Finish.Glazed));
        Add("plaster", Plaster);
        Add("fox_mask", FoxMask);
    }

    private void Add(string name, Func<Mesh> build) => Add(name, () => build().WornAt(Spots.Face))
        .UpTo(900).Far(from: 17, upTo: 320).Worn("Face").Paintable().OnBody(Spots.Face);

    private static Mesh Moustache()
    {
        // Only the right half. It starts at x = 0.004 with a thickness of 0.013, so it overlaps
        // its mirror image and leaves no gap in the middle.
        var half = Shapes.Tube(8, Curve.Through(3,
            (new(0.004f, 1.012f, 0.256f), 0.013f), (new(0.034f, 1.006f, 0.256f), 0.015f),
            (new(0.066f, 1.002f, 0.246f), 0.010f), (new(0.086f, 1.016f, 0.238f), 0.004f)), flatness: 0.8f);
        return half.WithMirror().Paint(Color.Parse("5A3A32")).Coat(Finish.Hair);
    }

    /// <summary>A sticking plaster across the cheek.</summary>
    private static Mesh Plaster()
    {
        var skin = Sticker.Front(Body.Head);
        // Turns first, then shifts, so the strip and its pad tilt about their shared middle.
        var turn = Matrix3x2.CreateRotation(0.5f) * Matrix3x2.CreateTranslation(0.150f, 1.000f);
        Vector2[] At(Vector2[] outline) => [.. outline.Select(p => Vector2.Transform(p, turn))];
        return skin.Plate(At(Outline.Rectangle(0.078f, 0.028f, 0.012f)), 0.004f, Color.Parse("E9B98E"))
            .Add(skin.Plate(At(Outline.Rectangle(0.028f, 0.026f, 0.004f)), 0.0052f, Color.Parse("F6D9BC")));
    }

    /// <summary>The upper half of a fox's face, with holes for the eyes painted dark. It lies over the fringe.</summary>
    private static Mesh FoxMask()
    {
        var shell = Body.Skull.Grown(0.052f).Within(0.01f, Field.Block(new(0, 1.085f, 0.245f), new(0.200f, 0.078f, 0.13f), 0.07f));
        var mask = shell.ToMesh(0.013f, 420).Paint(Palette.Orange);
        // Paint goes where the value is below zero: here under a line that rises outwards, from
        // 1.055 in the middle to 1.080 at x = 0.1. The eyes overlap this area, so they have to be
        // painted afterwards.
        mask.PaintWhere(p => MathF.Max(p.Y - 1.055f - MathF.Abs(p.X) * 0.25f, -p.Z + 0.05f), Palette.Cream);
        foreach (var side in new[] { -1, 1 })
            mask.PaintWhere(p => new Vector2((p.X - 0.108f * side) / 0.042f, (p.Y - 1.070f) / 0.050f).Length() - 1, Palette.Ink);

        var ear = Shapes.Tube(8, [(new(0.120f, 1.135f, 0.275f), 0.040f), (new(0.150f, 1.205f, 0.295f), 0.013f)], flatness: 0.5f);
        var nose = Shapes.Ball(0.022f, 0.017f, 0.018f, 2).Move(0, 1.035f, 0.300f).Paint(Palette.Ink).Coat(Finish.Eye);
        // Reduces the shell alone; ears and nose join later and keep their full detail.
        return mask.Reduce(500).Add(ear.WithMirror().Paint(Palette.Orange)).Add(nose);
    }
}
