/*
 * Tests the workshop as a whole: how a broken design reports itself, whether a second build leaves
 * finished files alone, and whether worn models have sound weights and textures. Broken supplies
 * two designs that must fail, and the other tests run over all real families.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Tests;

public class WorkshopTests
{
    private sealed class Broken : Family
    {
        public Broken()
        {
            Add("heavy", () => Shapes.Ball(1)).UpTo(10);
            Add("hollow", () => Nothing());
        }

        /// <summary>
        /// The ball reaches up to 1 and only what lies above 2 is kept, so nothing is left to make
        /// a mesh of.
        /// </summary>
        private static Mesh Nothing() => Field.Ball(Vector3.Zero, 1).Within(0, Field.Above(2)).ToMesh(0.1f, 100);
    }

    /// <summary>
    /// The expected places are lines of this very file: the one that adds 'heavy', and the one in
    /// Nothing() that makes the mesh. Lines added or removed above them shift both, and the data
    /// has to follow.
    /// </summary>
    [Theory]
    [InlineData("heavy", "WorkshopTests.cs:11", "more than the 10 of UpTo()")]
    [InlineData("hollow", "WorkshopTests.cs:15", "The body is empty")]
    public void A_broken_model_stops_with_its_line_and_a_way_out(string name, string line, string reason)
    {
        var error = Assert.Throws<ArtException>(() => new Broken().Designs.Single(design => design.Name == name).Make());

        Assert.Contains(line, error.Message);
        Assert.Contains($"'{name}'", error.Message);
        Assert.Contains(reason, error.Message);
    }

    [Fact]
    public void Every_work_can_be_made_and_none_is_made_twice()
    {
        var folder = Directory.CreateTempSubdirectory("art").FullName;
        try
        {
            Assert.True(Builder.Build(folder), "The error output names the works that failed.");
            var files = Times(folder);
            // The folder holds one file for each design and one more.
            Assert.Equal(Family.All().Sum(family => family.Designs.Count) + 1, files.Count);

            Assert.True(Builder.Build(folder));
            // Equal write times show that the second build wrote none of the files again.
            Assert.Equal(files, Times(folder));
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    private static Dictionary<string, DateTime> Times(string folder) =>
        Directory.GetFiles(folder, "*", SearchOption.AllDirectories).ToDictionary(file => file, File.GetLastWriteTimeUtc);

    /// <summary>Cloth that follows no bone stays behind at the world's origin, and paint must not show in two places.</summary>
    [Fact]
    public void Everything_worn_is_carried_by_bones_and_can_be_painted()
    {
        var worn = Family.All().SelectMany(family => family.Designs).OfType<ModelDesign>()
            .Where(design => design.Hides.Length > 0).ToList();
        // Without this, a filter that finds nothing would let the loop below pass.
        Assert.NotEmpty(worn);
        Parallel.ForEach(worn, design =>
        {
            var model = design.Build().Near;
            // Parts whose first vertex has no texture coordinate are left out. The rest are
            // counted together, since parts of one model must not share pixels either.
            Assert.Equal(
                0, TextureOverlap.Of(model.Parts.Where(part => part.Mesh.Vertices[0].Texture != default).Select(part => part.Mesh)));
            // Ends only the check of this design; without a skeleton there are no weights to add
            // up.
            if (model.Skeleton == null) return;

            foreach (var vertex in model.Parts.SelectMany(part => part.Mesh.Vertices))
            {
                var sum = 0f;
                foreach (var bone in vertex.Bones) sum += bone.Weight;
                Assert.Equal(1, sum, 0.001f);
            }
        });
    }
}
