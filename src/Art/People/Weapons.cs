/*
 * Builds the arena's spear and staff around an upright shaft along y, with the origin where the
 * hand holds it. AddWeapon wraps each mesh in a model worn at the right hand's spot and sets the
 * shared options. Both weapons take Shaft and Collar and add their own head, with heights given
 * from the grip.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>What only fighters of the arena hold. Weapons stand upright with the grip at the origin, like tools.</summary>
public sealed class Weapons : Family
{
    private static readonly Color s_crystal = Color.Parse("B98CFF");

    public Weapons()
    {
        AddWeapon("spear", Spear);
        AddWeapon("staff", Staff);
    }

    private void AddWeapon(string name, Func<Mesh> build) => Add(name, () => new Model(build()) { WornAt = Spots.RightHand.Name })
        .UpTo(900).Worn("Hand").Paintable().Shade(new Occlusion(0.15f, 0.5f, Ground: null));

    private static Mesh Shaft(float from, float to, Color wood) =>
        Shapes.Tube(8, [(new(0, from, 0), 0.021f), (new(0, to, 0), 0.019f)]).PaintUp(wood, wood.Lighter(0.2f), from, to);

    private static Mesh Collar(float height, float radius, Color color) =>
        Shapes.Lathe(8, [(0, -0.025f), (radius, -0.02f), (radius, 0.02f), (0, 0.025f)]).Move(0, height, 0).Paint(color);

    private static Mesh Spear()
    {
        var leaf = Outline.Of((-0.022f, 0), (0.022f, 0), (0.068f, 0.085f), (0, 0.27f), (-0.068f, 0.085f)).Rounded(0.012f, 1);
        // The leaf is 0.27 long and is moved up to 0.60 before painting, so the shading must run
        // from 0.6 to 0.87. The shaft ends at 0.62, inside it.
        var head = Shapes.Board(leaf, 0.034f, 0.014f).Turn(0, 90, 0).Move(0, 0.60f, 0)
            .PaintUp(Palette.Steel, Palette.Steel.Lighter(0.6f), 0.6f, 0.87f).Coat(Finish.Metal);
        // The lobes make six folds around: the 0.056 rim swings between about 0.048 and 0.064.
        var tassel = Shapes.Lathe(12, [(0, 0.46f), (0.056f, 0.47f), (0.044f, 0.53f), (0.022f, 0.58f), (0, 0.58f)],
            lobes: (angle, _) => 1 + 0.14f * MathF.Cos(angle * 6)).PaintSoftly(Palette.Red);
        return Shaft(-0.34f, 0.62f, Palette.Wood).Add(head).Add(tassel).Add(Collar(0.59f, 0.032f, Palette.Gold).Coat(Finish.Metal));
    }

    private static Mesh Staff()
    {
        var gem = Shapes.Lathe(6, [(0, 0.50f), (0.072f, 0.60f), (0.060f, 0.68f), (0, 0.76f)], crease: 10)
            .PaintUp(s_crystal, s_crystal.Lighter(0.6f), 0.5f, 0.76f).Coat(Finish.Lit);
        // Curves outwards past the gem's widest radius, 0.072, and is mirrored below into a pair
        // that holds it.
        var prong = Shapes.Tube(6, Curve.Through(3,
            (new(0, 0.44f, 0), 0.018f), (new(0.085f, 0.52f, 0), 0.016f), (new(0.105f, 0.63f, 0), 0.009f)));
        return Shaft(-0.30f, 0.47f, Palette.WoodDark).Add(gem).Add(prong.WithMirror().Paint(Palette.Gold).Coat(Finish.Metal))
            .Add(Collar(0.43f, 0.034f, Palette.Teal));
    }
}
