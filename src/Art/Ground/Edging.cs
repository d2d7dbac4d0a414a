namespace Quorrin.Art.Ground;

/// <summary>Makes pieces of ground: a flat top within an outline, and sections swept around it.</summary>
internal static class Edging
{
    /// <summary>The surface inside the rim, at y = 0.</summary>
    public static Mesh Top(Vector2[] outline, Color color)
    {
        var (points, away) = Walk(outline);
        var inner = points.Select((p, i) => p - away[i] * Section.Rim).ToArray();
        var top = new Mesh();
        var places = inner.Select(p => top.AddVertex(new Vector3(p.X, 0, p.Y), Vector3.UnitY)).ToArray();
        foreach (var (a, b, c) in inner.Triangulate()) top.AddTriangle(places[a], places[b], places[c]);
        return top.Paint(color);
    }

    /// <summary>Sweeps a section along an outline (x, z) that runs counter-clockwise. Scallops move its last lines up and down.</summary>
    public static Mesh Sweep(Vector2[] outline, EdgeLine[] section, float scallop = 0)
    {
        var (points, away) = Walk(outline);
        var edge = new Mesh();
        for (var line = 0; line + 1 < section.Length; line++)
        {
            var upper = Row(line, line);
            var lower = Row(line + 1, line);
            for (var i = 0; i < points.Length; i++)
            {
                var next = (i + 1) % points.Length;
                edge.AddQuad(upper[i], upper[next], lower[next], lower[i]);
            }
        }

        return edge.Smooth(60);

        // Each band has corners of its own, so that colours meet in a sharp line.
        int[] Row(int line, int band)
        {
            var walked = 0f;
            var row = new int[points.Length];
            for (var i = 0; i < points.Length; i++)
            {
                var at = points[i] + away[i] * section[line].Out;
                var place = new Vector3(at.X, section[line].Up - Hang(line, walked), at.Y);
                row[i] = edge.AddVertex(place, new Vector3(away[i].X, 0.2f, away[i].Y));
                edge.Vertices[row[i]] = edge.Vertices[row[i]] with { Color = section[band].Color };
                walked += Vector2.Distance(points[i], points[(i + 1) % points.Length]);
            }

            return row;
        }

        float Hang(int line, float walked)
        {
            var share = line >= section.Length - 2 ? 1 : line == section.Length - 3 ? 0.4f : 0;
            return scallop * share * (MathF.Pow(MathF.Abs(MathF.Sin(MathF.PI * walked / Section.ScallopLength)), 0.6f) - 0.5f);
        }
    }

    /// <summary>Points at even steps along an outline, each with the direction away from the ground.</summary>
    private static (Vector2[] Points, Vector2[] Away) Walk(Vector2[] outline)
    {
        var step = Section.ScallopLength / 3;
        var points = new List<Vector2>();
        for (var i = 0; i < outline.Length; i++)
        {
            var (from, to) = (outline[i], outline[(i + 1) % outline.Length]);
            var pieces = Math.Max(1, (int)MathF.Round(Vector2.Distance(from, to) / step));
            for (var k = 0; k < pieces; k++) points.Add(Vector2.Lerp(from, to, k / (float)pieces));
        }

        var away = points.Select((_, i) =>
        {
            var along = points[(i + 1) % points.Count] - points[(i + points.Count - 1) % points.Count];
            return new Vector2(along.Y, -along.X).Normalized();
        });
        return ([.. points], [.. away]);
    }
}
