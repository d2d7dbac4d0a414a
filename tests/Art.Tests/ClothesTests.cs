/*
 * Builds finished garments by name and checks how much of each vertex follows a bone of the right
 * leg or arm. Build fetches the near mesh and its skeleton, and Share reads the weight of one bone
 * at one vertex. The sleeve tests find their cloth by its place relative to the shoulder, so their
 * distances depend on the cut of the shirt.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Tests;

public class ClothesTests
{
    /// <summary>An edge from the shin's bone straight to the thigh's stands out as a spike when somebody sits.</summary>
    [Theory]
    [InlineData("jeans")]
    [InlineData("checked_trousers")]
    public void Trousers_bend_around_the_knee(string name)
    {
        var (cloth, skeleton) = Build(name);
        for (var i = 0; i < cloth.Corners.Count; i++)
        {
            var start = Share(cloth.Vertices[cloth.Corners[i]], skeleton["LowerLeg.R"]);
            // Three corners make a triangle, and the last one leads back to the first: corner 5 is
            // paired with 3, after 3 with 4 and 4 with 5.
            var end = Share(cloth.Vertices[cloth.Corners[i % 3 == 2 ? i - 2 : i + 1]], skeleton["LowerLeg.R"]);
            // An edge from a vertex wholly on the shin to one without any share in it would differ
            // by 1.
            Assert.InRange(end - start, -0.7f, 0.7f);
        }
    }

    [Fact]
    public void The_whole_hem_of_a_short_sleeve_follows_the_arm()
    {
        var (shirt, skeleton) = Build("striped_shirt");
        var shoulder = skeleton.Bones[skeleton["UpperArm.R"]].Position;
        var alongArm = Vector3.Normalize(new(1, -1, 0));
        // Picks a thin ring around the arm's axis: 'along' is the distance down the arm, and what
        // remains without it is the distance from the axis.
        var hem = shirt.Vertices.FindAll(vertex =>
        {
            var away = vertex.Position - shoulder;
            var along = Vector3.Dot(away, alongArm);
            return along is > 0.08f and < 0.1125f && (away - alongArm * along).Length() is > 0.062f and < 0.070f;
        });

        // Assert.All passes on an empty list, so a ring that misses the hem has to fail here.
        Assert.True(hem.Count > 14);
        Assert.All(hem, vertex => Assert.InRange(Share(vertex, skeleton["UpperArm.R"]), 0.9f, 1));
    }

    [Fact]
    public void No_cloth_covers_the_hem_of_a_short_sleeve_when_the_arm_goes_up()
    {
        var (shirt, skeleton) = Build("striped_shirt");
        var shoulder = skeleton.Bones[skeleton["UpperArm.R"]].Position;
        // A quarter turn around Z takes the hanging arm's direction (1, -1, 0) to (1, 1, 0).
        var upwards = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2);
        var alongArm = Vector3.Normalize(new(1, 1, 0));
        var belowArm = Vector3.Normalize(new(1, -1, 0));
        foreach (var vertex in shirt.Vertices)
        {
            var down = vertex.Position - shoulder;
            // Bends the cloth as skinning does: a share of 0 stays, 1 turns fully, and 0.5 ends
            // halfway along the straight line between both places.
            var away = Vector3.Lerp(down, Vector3.Transform(down, upwards), Share(vertex, skeleton["UpperArm.R"]));
            if (Vector3.Dot(away, alongArm) > 0.084f) Assert.InRange(Vector3.Dot(away, belowArm), -1, 0.0695f);
        }
    }

    private static (Mesh Cloth, Skeleton Skeleton) Build(string name)
    {
        var designs = Family.All().SelectMany(family => family.Designs).OfType<ModelDesign>();
        var model = designs.Single(design => design.Name == name).Build().Near;
        return (model.Parts[0].Mesh, model.Skeleton!);
    }

    /// <summary>
    /// A bone that is missing or has no weight counts as 0.
    /// </summary>
    private static float Share(Vertex vertex, int bone)
    {
        foreach (var part in vertex.Bones)
            if (part.Bone == bone && part.Weight > 0) return part.Weight;
        return 0;
    }
}
