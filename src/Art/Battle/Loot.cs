/*
 * Builds the meshes of pickups and of a flying bolt and registers them by name in the constructor.
 * Parts are painted and coated before parts of another material are added, because a paint or coat
 * covers what the mesh holds by then. The pickups rest on y = 0, while the bolt stays around the
 * origin.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Battle;

/// <summary>
/// What lies around in the arena, and what flies through it. All of it is large and bright, as it is seen from far above.
/// </summary>
public sealed class Loot : Family
{
    private static readonly Color s_sky = Color.Parse("4FD2F5");
    private static readonly Color s_magic = Color.Parse("B98CFF");

    public Loot()
    {
        // Painted before it is moved, so the heights of the colour run count from the ball's
        // middle; lifting it by its radius then sets it on the ground.
        Add("orb", () => Shapes.Ball(0.2f).PaintUp(s_sky, s_sky.Lighter(0.6f), -0.1f, 0.2f).Coat(Finish.Lit).Move(0, 0.2f, 0))
            .Shade(new Occlusion(0.1f, 0.1f, Ground: null));
        Add("health_potion", () => Flask(Palette.Red, sides: 14));
        Add("shield_potion", () => Flask(Color.Parse("3F8FE8"), sides: 4));
        Add("loot_box", () => Box()).UpTo(1200);
        Add("magic_bolt", () => Bolt()).CastsNoShadow().Shade(new Occlusion(0.1f, 0.1f, Ground: null));
    }

    /// <summary>Round for health and square for the shield, so that the two differ in more than colour.</summary>
    private static Mesh Flask(Color content, int sides)
    {
        var belly = Shapes.Lathe(sides, [(0, 0), (0.14f, 0), (0.22f, 0.09f), (0.23f, 0.22f), (0.17f, 0.34f), (0.07f, 0.39f), (0, 0.39f)])
            .Paint(Color.Parse("DDF2F4")).PaintWhere(p => p.Y - 0.30f, content);
        var neck = Shapes.Lathe(10, [(0, 0.36f), (0.065f, 0.36f), (0.06f, 0.45f), (0.085f, 0.46f), (0.085f, 0.49f), (0, 0.49f)]);
        var cork = Shapes.Lathe(10, [(0, 0.48f), (0.05f, 0.48f), (0.062f, 0.56f), (0, 0.57f)]).Paint(Palette.WoodLight);
        // The cork is added after the glaze and so stays unglazed.
        return belly.Add(neck.Paint(Palette.WhitePaint)).Coat(Finish.Glazed).Add(cork);
    }

    private static Mesh Box()
    {
        var wood = Shapes.Box(1.0f, 0.5f, 0.68f, 0.04f).Move(0, 0.25f, 0).PaintSoftly(Palette.RoofShade)
            .Add(Barrel(0.34f, 1.0f).PaintSoftly(Palette.Roof));
        // Slightly deeper and rounder than the wood, 0.73 to 0.68 and 0.37 to 0.34, so that it
        // stands out.
        var band = Shapes.Box(0.12f, 0.5f, 0.73f, 0.02f).Move(0, 0.25f, 0).Add(Barrel(0.37f, 0.12f)).Move(0.36f, 0, 0);
        var gold = band.WithMirror().Add(Shapes.Box(1.05f, 0.08f, 0.74f, 0.02f).Move(0, 0.5f, 0))
            .Add(Shapes.Box(0.22f, 0.26f, 0.08f, 0.03f).Move(0, 0.47f, 0.37f));
        var gem = Shapes.Ball(0.06f, 2).Move(0, 0.47f, 0.41f).Paint(s_sky).Coat(Finish.Lit);
        return wood.Add(gold.Paint(Palette.Gold).Coat(Finish.Metal)).Add(gem);
    }

    /// <summary>
    /// Made upright around the origin and turned to lie along x. It is flattened before the lift,
    /// as scaling afterwards would lower its middle from 0.5 to 0.4. Its lower half is hidden in
    /// the box.
    /// </summary>
    private static Mesh Barrel(float radius, float length) =>
        Shapes.Lathe(14, [(0, -length / 2), (radius, -length / 2), (radius, length / 2), (0, length / 2)], crease: 40)
            .Turn(0, 0, 90).Scale(1, 0.8f, 1).Move(0, 0.5f, 0);

    /// <summary>A drop that flies along +z.</summary>
    private static Mesh Bolt() => Shapes.Lathe(10, [(0, -0.8f), (0.08f, -0.42f), (0.19f, -0.06f), (0.17f, 0.10f), (0, 0.2f)], crease: 80)
        .PaintUp(s_magic, s_magic.Lighter(0.8f), -0.4f, 0.2f).Coat(Finish.Lit).Turn(90, 0, 0);
}
