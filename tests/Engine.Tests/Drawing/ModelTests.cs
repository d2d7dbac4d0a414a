/*
 * Writes a small glTF file in memory with SharpGLTF and checks what the game's reader makes of it,
 * then feeds the reader bytes that are no model. AddPart puts a node with one triangle under the
 * root, and its numbers are the input for the expected values, so both have to be changed
 * together.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;
using Model = Quorrin.Engine.Drawing.Model;

namespace Quorrin.Engine.Tests;

public class ModelTests
{
    /// <summary>
    /// A triangle in a file stands on the other side of the mirror: x, turns, winding and texture coordinates change on the way in.
    /// </summary>
    [Fact]
    public void A_model_file_is_turned_into_the_games_own_space()
    {
        var file = ModelRoot.CreateModel();
        var root = file.UseScene("sign").CreateNode("sign");
        // Set on the root alone, yet expected on the mesh and node of the body below it.
        root.Extras = new JsonObject { ["far_from"] = 12, ["gone_from"] = 40, ["casts_shadow"] = false };
        AddPart(file, root, "Body");
        AddPart(file, root, "Body.far");
        var place = root.CreateNode("Seat");
        place.LocalTransform = Matrix4x4.CreateRotationY(0.5f) * Matrix4x4.CreateTranslation(3, 4, 5);

        var model = Model.Read("signs/sign.glb", [.. file.WriteGLB()]);

        // The file has four nodes. The one that ends in .far does not become a node of the model.
        Assert.Equal(["sign", "Body", "Seat"], model.Nodes.Select(node => node.Name));
        var body = model.Nodes[1];
        var seat = model.Nodes[2];
        var mesh = body.Mesh!;
        Assert.Equal(new Vector3(-1, 0, 0), mesh.Points[1]);
        // The second corner has 0.25 and 0.75 in the file. The height is counted from the other
        // end: 1 - 0.75 = 0.25.
        Assert.Equal(new Vector2(0.25f, 0.25f), mesh.TextureSpots[1]);
        Assert.Equal((12f, 40f, false), (mesh.FarFrom, mesh.GoneFrom, body.CastsShadows));
        // The file calls this material Paint, so the name does not come from there.
        Assert.Equal("sign", body.Material!.Name);

        // The front still faces the way in which the normals point.
        var a = mesh.Points[mesh.Indices[0]];
        var b = mesh.Points[mesh.Indices[1]];
        var c = mesh.Points[mesh.Indices[2]];
        // Mirroring x alone would turn the triangle's front around. The cross product follows the
        // order of the corners, so it agrees with the normal only if that order was reversed too.
        Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), mesh.Normals[0]) > 0);

        Assert.Equal(new Vector3(-3, 4, 5), seat.Position);
        // In the file, half a radian about y turns forward towards positive x, by about 0.48.
        // Mirrored, it has to be negative.
        Assert.True(Vector3.Transform(Vector3.UnitZ, seat.Rotation).X < 0);
    }

    [Fact]
    public void A_damaged_file_names_itself()
    {
        var error = Assert.Throws<InvalidDataException>(() => Model.Read("trees/oak.glb", [1, 2, 3]));
        Assert.Contains("oak", error.Message);
    }

    private static void AddPart(ModelRoot file, Node parent, string name)
    {
        var node = parent.CreateNode(name);
        node.Mesh = file.CreateMesh(name);
        var surface = node.Mesh.CreatePrimitive();
        // Three corners of three numbers each, and the second one, at x = 1, is the point that the
        // test looks up.
        Add("POSITION", DimensionType.VEC3, 0, 0, 0, 1, 0, 0, 0, 1, 0);
        Add("NORMAL", DimensionType.VEC3, 0, 0, 1, 0, 0, 1, 0, 0, 1);
        Add("TEXCOORD_0", DimensionType.VEC2, 0, 0, 0.25f, 0.75f, 1, 1);
        var corners = file.CreateAccessor();
        corners.SetIndexData(
            file.UseBufferView([0, 1, 2], 0, null, 0, BufferMode.ELEMENT_ARRAY_BUFFER), 0, 3, IndexEncodingType.UNSIGNED_BYTE);
        surface.SetIndexAccessor(corners);
        surface.Material = file.CreateMaterial("Paint");

        void Add(string kind, DimensionType size, params float[] numbers)
        {
            var accessor = file.CreateAccessor();
            var bytes = MemoryMarshal.AsBytes(numbers.AsSpan()).ToArray();
            // The 3 is the number of corners, not of floats.
            accessor.SetVertexData(file.UseBufferView(bytes, 0, null, 0, BufferMode.ARRAY_BUFFER), 0, 3, new AttributeFormat(size));
            surface.SetVertexAccessor(kind, accessor);
        }
    }
}
