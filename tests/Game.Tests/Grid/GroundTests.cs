using System.Numerics;
using KorvelEngine.Editor;

namespace Quorrin.Game.Tests.Grid;

public class GroundTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void The_edge_of_a_diagonal_lane_has_no_teeth(int cellsInStep)
    {
        var map = new GroundMap(40, 40);
        for (var x = 0; x < 40; x++)
            for (var z = 0; z < 40; z++) map[x, z] = new(z <= 10 + x / cellsInStep ? GroundCover.Earth : GroundCover.Grass);

        var mesh = new GroundMesher(map, new Coast(map)).Build(10, 10, 20);

        var edge = GroundPaint.Pack(GroundPaint.PathEdge, 1);
        var across = Vector2.Normalize(new(-1, cellsInStep));
        var places = mesh.Points.Where((_, i) => mesh.Colors[i] == edge)
            .Select(point => Vector2.Dot(new(point.X, point.Z), across)).ToList();
        Assert.InRange(places.Max() - places.Min(), 0.005f, 0.2f);
    }
}
