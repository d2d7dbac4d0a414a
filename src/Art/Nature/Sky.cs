/*
 * Builds four clouds and a puff of smoke, both lit by the same colour rule. A cloud is a row of
 * egg-shaped fields that melt together and are cut flat below before they become a mesh.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>Clouds, flat below, 10 m long. The game hangs them far out and makes some of them larger.</summary>
public sealed class Sky : Family
{
    public Sky()
    {
        for (var i = 1; i <= 4; i++)
        {
            // The loop has a single i for all its lambdas. A builder that runs after the loop
            // would see 5, so each gets its own copy.
            var seed = i;
            Add($"cloud_{i}", () => Cloud(seed)).UpTo(520).CastsNoShadow().Shade(new Occlusion(1, 0.15f, Ground: null));
        }

        Add("smoke", () => Smoke()).UpTo(90).CastsNoShadow().Shade(new Occlusion(1, 0, Ground: null));
    }

    private static Mesh Cloud(int seed)
    {
        var count = 5 + seed % 3;
        var puffs = Enumerable.Range(0, count).Select(i =>
        {
            // Stays inside -1 and 1, which the square root below needs: five puffs lie at -0.8,
            // -0.4, 0, 0.4 and 0.8. Puffs in the middle grow biggest.
            var along = (i + 0.5f) / count * 2 - 1;
            var radius = 1.15f + 1.15f * MathF.Sqrt(1 - along * along) * Scatter.Between(0.75f, 1.2f, seed, i);
            return Field.Egg(new(along * 3.6f, radius * 0.42f, Scatter.Between(-0.8f, 0.8f, seed, i, 2)),
                new Vector3(1.08f, 0.95f, 1) * radius);
        });
        return Field.Join(0.35f, [.. puffs]).Within(1.1f, Field.Above(-0.25f)).ToMesh(0.45f, 500).Paint(Light)
            .Coat(new Finish(Translucency: 1));
    }

    /// <summary>One puff above a chimney.</summary>
    private static Mesh Smoke() => Shapes.Ball(0.20f, 0.13f, 0.18f, 2).Paint(Light).Coat(new Finish(Translucency: 1));

    /// <summary>
    /// Reaches full white where Normal.Y is about 0.71, before a face looks straight up.
    /// </summary>
    private static Color Light(Vertex v) => Color.Lerp(Color.Parse("C8D9F2"), Color.White, 0.5f + v.Normal.Y * 0.7f);
}
