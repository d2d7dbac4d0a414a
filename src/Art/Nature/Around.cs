namespace Quorrin.Art.Nature;

/// <summary>Finds places on the outside of a body, where fruit, berries or ore can sit.</summary>
internal static class Around
{
    /// <summary>Spread by the golden angle. A slope of 0 looks to the side of the middle, 1 up by 45 degrees.</summary>
    public static IEnumerable<(Vector3 Place, Vector3 Away)> Find(Mesh body, Vector3 middle, int count, int seed, float lowest,
        float highest)
    {
        const float Outside = 5;
        var surface = new TriangleTree(body);
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle + seed);
            var away = new Vector3(cos, Scatter.Between(lowest, highest, seed, i), sin).Normalized();
            yield return (middle + away * (Outside - surface.Reach(middle + away * Outside, -away, Outside)), away);
        }
    }
}
