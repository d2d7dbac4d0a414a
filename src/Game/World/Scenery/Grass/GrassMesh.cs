using System.Numerics;

namespace KorvelEngine;

/// <summary>A rectangle of lawn. It begins at minus half its extent, and so is off centre when that is no whole number of steps.</summary>
public class GrassMesh : FlatGrass
{
    /// <summary>Along x and z.</summary>
    public float width = 1f, height = 1f;

    protected override void Fill(List<Vector3> points, List<Vector2> spots, List<int> indices)
    {
        if (width < Smallest || height < Smallest) return;

        var columns = (int)MathF.Round(width / spacing);
        var rows = (int)MathF.Round(height / spacing);
        for (var row = 0; row <= rows; row++)
        {
            for (var column = 0; column <= columns; column++)
            {
                var at = points.Count;
                points.Add(new Vector3(column * spacing - width / 2, 0, row * spacing - height / 2));
                spots.Add(new Vector2(column * spacing / width, row * spacing / height));
                if (row < rows && column < columns) indices.AddRange(at, at + columns + 2, at + 1, at, at + columns + 1, at + columns + 2);
            }
        }
    }
}
