/*
 * Registers four pairs of glasses, each with a builder that makes its mesh when it runs. The front
 * is drawn flat around the origin, then BeforeEyes turns it along the face, moves it before the
 * right eye and mirrors it. Bridge and arms are given in head coordinates, so they join only after
 * that step. Rims leaves the arms to its caller, while Lenses adds them itself.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Glasses. Their arms end in the hair above the ears.</summary>
public sealed class Glasses : Family
{
    private const float EyeX = 0.108f;
    private const float EyeY = 1.066f;

    public Glasses()
    {
        Add("round_glasses", () => Rims(0.058f, Palette.WoodDark).Add(Arms(Palette.WoodDark)));
        Add("sunglasses", () => Lenses(Outline.Rectangle(0.122f, 0.090f, 0.030f, 3), Palette.Ink, Palette.Red));
        Add("heart_glasses", () => Lenses(Heart(0.064f), Color.Parse("E56A8A"), Palette.Cream));
        Add("star_glasses", () => Lenses(Star(0.082f), Color.Parse("F0B84A"), Palette.Teal));
    }

    private void Add(string name, Func<Mesh> build) => Add(name, () => build().WornAt(Spots.Glasses))
        .UpTo(760).Far(from: 17, upTo: 350, share: 0.35f).Worn("Glasses").Paintable().OnBody(Spots.Glasses);

    /// <summary>
    /// Puts something flat that faces forward before the right eye, turned along the face, and its mirror image before the left.
    /// </summary>
    private static Mesh BeforeEyes(Mesh flat) => flat.Turn(3, 20, 0).Move(EyeX + 0.004f, EyeY, 0.243f).WithMirror();

    private static Mesh Rims(float radius, Color color)
    {
        var circle = Enumerable.Range(0, 17).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 16);
            return (new Vector3(cos * radius, sin * radius, 0), 0.0068f);
        });
        // The ends at x 0.052 sink into the rings, whose inner edge comes to about 0.112 - 0.058 *
        // cos 20° - 0.007 = 0.051.
        var bridge = Shapes.Tube(6,
            [(new(-0.052f, 1.072f, 0.262f), 0.006f), (new(0, 1.084f, 0.272f), 0.006f), (new(0.052f, 1.072f, 0.262f), 0.006f)],
            roundEnds: false);
        return BeforeEyes(Shapes.Tube(5, [.. circle], roundEnds: false)).Add(bridge).Paint(color).Coat(Finish.Glazed);
    }

    private static Mesh Arms(Color color) => Shapes.Tube(5, [
            (new(0.163f, 1.078f, 0.222f), 0.0068f), (new(0.232f, 1.082f, 0.140f), 0.0068f), (new(0.285f, 1.078f, 0.000f), 0.0068f)],
            roundEnds: false)
        .WithMirror().Paint(color).Coat(Finish.Glazed);

    private static Mesh Lenses(Vector2[] outline, Color glass, Color frame)
    {
        var rim = Shapes.Board(outline, 0.016f, 0.005f).Paint(frame).Coat(Finish.Glazed);
        // The half turn about Y swaps left and right, so lens and rim match only while the outline
        // is symmetric. Scaling by 0.80 about the origin leaves the outer fifth as frame.
        var lens = Shapes.Board([.. outline.Select(p => p * 0.80f)], 0.010f, 0, hasBack: false).Turn(0, 180, 0).Move(0, 0, 0.006f)
            .Paint(glass).Coat(Finish.Eye);
        var bridge = Shapes.Tube(6, [(new(-0.050f, 1.072f, 0.262f), 0.007f), (new(0.050f, 1.072f, 0.262f), 0.007f)], roundEnds: false)
            .Paint(frame).Coat(Finish.Glazed);
        return BeforeEyes(rim.Add(lens)).Add(bridge).Add(Arms(frame));
    }

    /// <summary>
    /// Even steps are tips and odd ones notches; step 0 points straight up.
    /// </summary>
    private static Vector2[] Star(float size) => Outline.Of([.. Enumerable.Range(0, 10)
        .Select(i => (Place: MathF.SinCos(i * MathF.PI / 5), Radius: i % 2 == 0 ? size : size * 0.60f))
        .Select(p => (p.Place.Sin * p.Radius, p.Place.Cos * p.Radius))]).Rounded(0.010f, 1);

    /// <summary>
    /// The + 2 centres the curve on the eye: it runs from -14 to about 13 instead of from -16 to
    /// about 11, so the smaller lens keeps an even frame.
    /// </summary>
    private static Vector2[] Heart(float size)
    {
        var points = Detail.Sides(16, 8);
        return [.. Enumerable.Range(0, points).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / points);
            var y = 13 * cos - 5 * MathF.Cos(2 * i * MathF.Tau / points) - 2 * MathF.Cos(3 * i * MathF.Tau / points);
            return new Vector2(16 * sin * sin * sin, y + 2) * (size / 15);
        })];
    }
}
