/*
 * Writes meshes into a GLB file in memory, parses it with SharpGLTF and compares the result with
 * the mesh that went in. The file holds X negated, triangles wound the other way and the texture's
 * Y counted from the other end, so each test undoes what it needs before it compares. Read
 * attaches the same two-bone arm to every model, and bone indexes taken from that arm are valid in
 * the file too.
 */
using Quorrin.Art.Files;
using SharpGLTF.Schema2;
using Mesh = Quorrin.Art.Kit.Mesh;

namespace Quorrin.Art.Tests;

public class ModelFileTests
{
    private static readonly Skeleton s_arm = new Skeleton().Add("Upper", "Root", 0.1f, 1, 0).Add("Lower", "Upper", 0.6f, 1.2f, 0.3f);

    [Fact]
    public void A_model_comes_back_from_its_file_as_it_was()
    {
        var mesh = Shapes.Box(0.4f, 0.6f, 0.8f, 0.05f).Move(0.7f, 1.1f, 0.2f).Paint(Palette.Coral).Coat(new Finish(0.2f, 0.4f, 0.6f, 0.8f))
            .Weigh(p => BoneWeights.Between(BoneWeights.Only(1), BoneWeights.Only(2), p.X / 1.2f));
        // Created only for its effect on the mesh, whose texture coordinates are compared below.
        _ = new TextureLayout(mesh);

        var surface = Read(mesh).LogicalMeshes[0].Primitives[0];
        var points = surface.GetVertexAccessor("POSITION").AsVector3Array().Select(Mirrored).ToList();
        var textures = surface.GetVertexAccessor("TEXCOORD_0").AsVector2Array();
        // Mirroring turns the winding around. Swapping the last two corners brings back the order
        // of mesh.Corners, so both lists can be compared corner by corner even if the file numbers
        // its vertices differently.
        var corners = surface.GetTriangleIndices().SelectMany(t => new[] { t.A, t.C, t.B }).ToList();
        Assert.Equal(mesh.Corners.Select(corner => mesh.Vertices[corner].Position), corners.Select(i => points[i]));
        Assert.Equal(mesh.Corners.Select(corner => mesh.Vertices[corner].Texture.Y), corners.Select(i => 1 - textures[i].Y),
            (a, b) => MathF.Abs(a - b) < 0.0001f);

        var red = Palette.Coral.R;
        var green = Palette.Coral.G;
        var blue = Palette.Coral.B;
        // The tolerance of 0.005 is a little more than one step of 255, which leaves room for
        // colours rounded to bytes.
        Assert.All(surface.GetVertexAccessor("COLOR_0").AsVector4Array(), c =>
            Assert.True(Vector4.Distance(c, new(red, green, blue, 1)) < 0.005f));
        Assert.All(surface.GetVertexAccessor("COLOR_1").AsVector4Array(), f =>
            Assert.True(Vector4.Distance(f, new(0.2f, 0.4f, 0.6f, 0.8f)) < 0.005f));
        Assert.All(surface.GetVertexAccessor("WEIGHTS_0").AsVector4Array(), w => Assert.Equal(1, w.X + w.Y + w.Z + w.W, 0.0001f));
    }

    [Fact]
    public void What_two_shapes_share_stands_in_the_file_once_and_every_triangle_looks_as_before()
    {
        var box = Shapes.Box(0.4f, 0.6f, 0.8f, 0.05f).Follow(s_arm["Upper"]);
        var colors = new[] { Palette.Coral, Palette.Coral, Palette.Red };
        // Three boxes lie in the same place, two of them coral and one red. The coral ones can
        // share their vertices; the red one differs in colour and cannot.
        var mesh = Mesh.Of(colors.Select(color => box.Copy().Paint(color)));

        var surface = Read(mesh).LogicalMeshes[0].Primitives[0];
        var points = surface.GetVertexAccessor("POSITION").AsVector3Array();
        var normals = surface.GetVertexAccessor("NORMAL").AsVector3Array();
        var reds = surface.GetVertexAccessor("COLOR_0").AsVector4Array().Select(c => (int)MathF.Round(c.X * 255)).ToList();
        // Hence two sets of vertices, coral and red, each with one vertex for every distinct pair
        // of position and normal.
        Assert.Equal(2 * box.Vertices.DistinctBy(v => (v.Position, v.Normal)).Count(), points.Count);
        // Also compares the order, so no triangle may be dropped or moved, not even one that
        // doubles another.
        Assert.Equal(
            mesh.Corners.Select(corner => mesh.Vertices[corner]).Select(v => (v.Position, v.Normal, (int)MathF.Round(v.Color.R * 255))),
            surface.GetTriangleIndices().SelectMany(t => new[] { t.A, t.C, t.B })
                .Select(i => (Mirrored(points[i]), Mirrored(normals[i]), reds[i])));
    }

    /// <summary>Bones and turns change hands too: the same corner has to end up at the same place.</summary>
    [Fact]
    public void A_movement_in_a_file_bends_a_model_as_the_workshop_did()
    {
        var mesh = Shapes.Ball(0.1f).Move(0.9f, 1.3f, 0.5f).Follow(s_arm["Lower"]);
        var pose = new Pose(s_arm).Turn("Upper", 20, 40, 60).Turn("Lower", -30, 10, 5).Move("Upper", 0.1f, 0.2f, 0.3f);
        var expected = mesh.Posed(pose).Vertices[0].Position;

        // The clip goes from rest to the pose within one second, so at second 1 the pose is
        // reached in full.
        var file = Read(mesh, new Clip("bend", 1, second => Pose.Between(new Pose(s_arm), pose, second)));
        // 'back' is the inverse bind matrix, which takes a vertex into the space of its joint; the
        // joint's world matrix at second 1 then carries it to its moved place. One joint is enough
        // because the ball follows only 'Lower'. Vertex 0 must be the same one in mesh and file.
        var (joint, back) = file.LogicalSkins[0].GetJoint(s_arm["Lower"]);
        var local = Vector3.Transform(file.LogicalMeshes[0].Primitives[0].GetVertexAccessor("POSITION").AsVector3Array()[0], back);
        var found = Mirrored(Vector3.Transform(local, joint.GetWorldMatrix(file.LogicalAnimations[0], 1)));
        Assert.True(Vector3.Distance(expected, found) < 0.001f, $"{expected} became {found}.");
    }

    private static ModelRoot Read(Mesh mesh, params Clip[] clips) =>
        ModelRoot.ParseGLB(ModelFile.Write("arm", new Model(mesh) { Skeleton = s_arm }.With(clips)));

    /// <summary>
    /// Undoes itself, and serves positions and normals alike.
    /// </summary>
    private static Vector3 Mirrored(Vector3 v) => v with { X = -v.X };
}
