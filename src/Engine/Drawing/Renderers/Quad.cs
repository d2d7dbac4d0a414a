/*
 * Builds flat four-cornered meshes for sprites and picture materials for their textures. Of and
 * MaterialOf make each one at the first request and return the same object afterwards, while Make
 * builds a new mesh of any size at each call.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Quorrin.Engine.Pictures;

namespace Quorrin.Engine.Drawing;

/// <summary>Makes the rectangles that show sprites. Equal sprites share theirs, so that they are drawn together.</summary>
internal static class Quad
{
    /// <summary>
    /// Keys are compared by reference and not kept alive by the table.
    /// </summary>
    private static readonly ConditionalWeakTable<Sprite, Mesh> s_quads = [];
    private static readonly ConditionalWeakTable<Texture, Material> s_materials = [];

    public static Mesh Of(Sprite sprite) => s_quads.GetValue(sprite, static sprite => Make(sprite, sprite.Size));

    public static Material MaterialOf(Texture texture) =>
        s_materials.GetValue(texture, static texture => new Material(texture.Name, MaterialKind.Picture) { MainTexture = texture });

    public static Mesh Make(Sprite sprite, Vector2 size)
    {
        // The pivot is a fraction of the size: 0.5 with a width of 2 spans -1 to 1.
        var left = -sprite.Pivot.X * size.X;
        var bottom = -sprite.Pivot.Y * size.Y;
        var right = left + size.X;
        var top = bottom + size.Y;
        var part = sprite.Part;
        // Turns pixels into fractions of the texture: pixel 32 of 128 becomes 0.25.
        var pixel = new Vector2(1f / sprite.Texture.Width, 1f / sprite.Texture.Height);
        return new Mesh
        {
            Name = sprite.Name,
            Points = [new(left, bottom, 0), new(left, top, 0), new(right, top, 0), new(right, bottom, 0)],
            Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
            TextureSpots =
            [
                new Vector2(part.X, part.Y) * pixel, new Vector2(part.X, part.Bottom) * pixel,
                new Vector2(part.Right, part.Bottom) * pixel, new Vector2(part.Right, part.Y) * pixel,
            ],
            Indices = [0, 1, 2, 0, 2, 3],
        };
    }
}
