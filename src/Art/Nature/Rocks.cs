/*
 * Builds rocks in several sizes and colours, some with ore in them, and a pair of flat stones to
 * step on. Most go through one recipe: an egg-shaped field is cut by planes, turned into a mesh,
 * scaled, set into the ground and painted by height. The boulder and the ore rocks add more meshes
 * to such a rock afterwards, so the moss and the ore colour stay where they belong.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>Rocks are balls cut by planes, with their corners rounded off, and sunk into the ground.</summary>
public sealed class Rocks : Family
{
    private static readonly Color s_copper = Color.Parse("D9824E");
    private static readonly Color s_iron = Color.Parse("8FA3B8");

    public Rocks()
    {
        Add("rock", () => Rock(3, 0.52f, Palette.Rock));
        Add("rock_small", () => Rock(5, 0.27f, Palette.Rock));
        Add("rock_flat", () => Rock(8, 0.56f, Color.Parse("C9BFC4"), height: 0.5f));
        Add("boulder", Boulder);
        Add("copper_rock", () => WithOre(Rock(6, 0.50f, Color.Parse("C7B3A4")), s_copper, 6));
        Add("iron_rock", () => WithOre(Rock(11, 0.50f, Color.Parse("A9A7B4")), s_iron, 11));
        Add("stepping_stones", SteppingStones).CastsNoShadow();
    }

    /// <summary>
    /// Hands the design back, so that a single rock can change it further, as the stepping stones
    /// do with their shadow.
    /// </summary>
    private ModelDesign Add(string name, Func<Mesh> build) => Add(name, () => new Model(build()))
        .UpTo(520).Far(from: 20, upTo: 170, share: 0.35f).Shade(new Occlusion(0.4f, 0.6f));

    private static Mesh Rock(int seed, float size, Color color, float height = 0.8f)
    {
        var planes = Enumerable.Range(0, 12).Select(i =>
        {
            // Spreads twelve directions evenly from top to bottom: y goes from 0.917 for i = 0 to
            // -0.917 for i = 11. It stays inside -1 and 1, so the square roots below are real.
            var y = 1 - 2 * (i + 0.5f) / 12;
            var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle + seed);
            var away = new Vector3(cos * MathF.Sqrt(1 - y * y), y, sin * MathF.Sqrt(1 - y * y));
            // The planes lie 0.50 to 0.68 from the middle, nearer than the egg's smallest radius
            // of 0.75, so each of them cuts something off.
            return Field.Behind(away * Scatter.Between(0.50f, 0.68f, seed, i), away);
        });
        var rock = Field.Egg(Vector3.Zero, new(0.9f, 0.75f, 0.9f)).Within(0.10f, [.. planes, Field.Above(-0.30f)]).ToMesh(0.085f, 170);
        // The flat underside was cut at -0.30 and is raised by 0.26 of the same scale, so it ends
        // 0.04 * size * height below the ground.
        rock.Scale(size, size * height, size).Move(0, size * height * 0.26f, 0);
        return rock.DropHidden().Paint(v =>
        {
            // Faces that look up get lighter. The grey at the foot fades out with height, measured
            // in shares of size, so small and big rocks look alike.
            var top = color.Lighter(0.22f * MathF.Max(0, v.Normal.Y));
            return Color.Lerp(Color.Parse("A39AA0"), top, Vectors.SmoothStep(-0.1f * size, 0.45f * size, v.Position.Y));
        });
    }

    /// <summary>A big one with moss on its shoulders and a small one that leans on it.</summary>
    private static Mesh Boulder()
    {
        var rock = Rock(14, 0.80f, Palette.Rock, height: 1);
        // Moss covers the places where this value is negative, above a wavy line between 0.43 and
        // 0.57. The small rock joins later and stays bare.
        rock.PaintWhere(p => 0.50f + 0.07f * MathF.Sin(p.X * 9 + p.Z * 6) - p.Y, Palette.GrassRim);
        return rock.Add(Rock(2, 0.42f, Palette.Rock.Toned(0.96f)).Move(0.56f, 0, 0.36f));
    }

    /// <summary>Lumps of ore look out of the rock.</summary>
    private static Mesh WithOre(Mesh rock, Color ore, int seed) => rock.Add(Mesh.Of(Around.Find(rock, new(0, 0.1f, 0), 6, seed, 0.2f, 1.6f)
        .Select((spot, i) => Shapes.Box(0.13f, 0.12f, 0.11f, 0.026f).Turn(32, i * 40, 42).Scale(Scatter.Between(0.75f, 1.15f, seed, i))
            .Transform(Matrix4x4.CreateFromQuaternion(Angles.FromTo(Vector3.UnitY, spot.Away))).Move(spot.Place)))
        .Paint(ore).Coat(new Finish(Gloss: 0.4f)));

    private static Mesh SteppingStones() => Mesh.Of(Enumerable.Range(0, 2).Select(i =>
    {
        // Each corner moves in or out by its own factor, keyed by stone and corner, so the two
        // outlines differ but come out the same in each build.
        var outline = Outline.Ellipse(9, 0.27f, 0.20f, turn: i * 70)
            .Select((p, k) => p * Scatter.Between(0.90f, 1.08f, i, k)).ToArray();
        var stone = Shapes.Board(outline, 0.06f, 0.022f, hasBack: false).Turn(90, 0, 0);
        return stone.Move(i == 0 ? -0.16f : 0.18f, 0.03f, i == 0 ? -0.24f : 0.25f).Paint(i == 0 ? Palette.StoneLight : Palette.Stone);
    })).DropHidden();
}
