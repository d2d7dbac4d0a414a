/*
 * Builds a slab from a flat outline: a front and, if wanted, a back face drawn in by the bevel, a
 * rim along the full outline, and slanted strips between them. The outward direction of each edge
 * is worked out first and feeds the inset, the rim and the bevels alike. Each piece adds its own
 * vertices, and the smoothing at the end decides which faces share normals.
 */
namespace Quorrin.Art.Kit;

public static partial class Shapes
{
    /// <summary>A board sawn along an outline (x, y), so thick along z, with bevelled rims in front (-z) and at the back.</summary>
    public static Mesh Board(Vector2[] outline, float thickness, float bevel, bool hasBack = true)
    {
        // Away takes the right-hand side of an edge as outwards, which holds only when the outline
        // runs anticlockwise.
        if (outline.Area() < 0) outline = [.. outline.Reverse()];
        if (Detail.IsFar) bevel = 0;

        var mesh = new Mesh();
        var away = outline.Select((p, i) => Away(p, outline[(i + 1) % outline.Length])).ToArray();
        var inner = outline.Select((p, i) => p - Corner(away[(i + away.Length - 1) % away.Length], away[i]) * bevel).ToArray();
        var half = thickness / 2;

        AddFace(-1);
        if (hasBack) AddFace(1);
        for (var i = 0; i < outline.Length; i++) AddRim(i, (i + 1) % outline.Length);
        // Bevels lean 45 degrees from face and rim, more than 35, so their edges stay crisp while
        // gentle turns of the outline look round.
        return mesh.Smooth(35);

        void AddFace(int side)
        {
            var normal = new Vector3(0, 0, side);
            var places = inner.Select(p => mesh.AddVertex(new Vector3(p, side * half), normal)).ToArray();
            foreach (var (a, b, c) in inner.Triangulate()) mesh.AddTriangle(places[a], places[b], places[c]);
        }

        void AddRim(int i, int j)
        {
            // With thickness 0.1 and bevel 0.02 the rim runs from -0.03 to 0.03, or on to 0.05
            // when there is no back bevel to meet.
            var back = hasBack ? half - bevel : half;
            AddStrip(
                new Vector3(away[i], 0), 0,
                (outline[i], bevel - half), (outline[j], bevel - half), (outline[j], back), (outline[i], back));
            if (bevel <= 0) return;

            AddBevel(i, j, -1);
            if (hasBack) AddBevel(i, j, 1);
        }

        void AddBevel(int i, int j, int side) => AddStrip(
            new Vector3(away[i], side).Normalized(), 1,
            (inner[i], side * half), (inner[j], side * half), (outline[j], side * (half - bevel)), (outline[i], side * (half - bevel)));

        void AddStrip(Vector3 normal, float bevelled, params (Vector2 Point, float Z)[] corners)
        {
            var places = corners.Select(c => mesh.AddVertex(new Vector3(c.Point, c.Z), normal, bevelled)).ToArray();
            mesh.AddQuad(places[0], places[1], places[2], places[3]);
        }
    }

    private static Vector2 Away(Vector2 from, Vector2 to) => new Vector2(to.Y - from.Y, from.X - to.X).Normalized();

    /// <summary>How far a corner moves for each metre that both its sides move inwards. Sharp corners are held back.</summary>
    private static Vector2 Corner(Vector2 a, Vector2 b)
    {
        // A right angle with (0, -1) and (-1, 0) gives the sum (-1, -1), squared length 2, and so
        // a move of (-1, -1). Just above the limit the move is about 4.5 long; below it, 1.
        var sum = a + b;
        return sum.LengthSquared() < 0.2f ? sum.Normalized() : sum * (2 / sum.LengthSquared());
    }
}
