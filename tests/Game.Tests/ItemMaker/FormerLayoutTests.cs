/*
 * Checks that textures saved for an earlier shape of a model still look right on the present one.
 * One test puts an old save file in place, opens it in the painter and compares the colour of each
 * triangle with the one its position calls for, then saves and opens the result again. The other
 * saves two small pictures itself and checks which of them is replaced by the default texture.
 * Both go through the real scenes, and each Restart makes these read the files again.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.ItemMaker;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.ItemMaker;

public sealed class FormerLayoutTests : IDisposable
{
    /// <summary>
    /// No scene is loaded here, because the saved files must be in place before one reads them.
    /// </summary>
    private readonly StudioWorld _world = new("");

    public void Dispose() => _world.Dispose();

    /// <summary>The file's second texture has six colours: the front, the middle and the back of each side.</summary>
    [Theory]
    [InlineData("sneakers", "Shoes", "Sneakers")]
    [InlineData("rain_boots", "Shoes", "Rain boots")]
    [InlineData("straw_hat", "Hats", "Straw hat")]
    public void What_was_painted_before_a_model_changed_shape_keeps_each_colour_in_its_place(string model, string kind, string title)
    {
        var file = StudioWorld.PathOf($"TextureEdit/{model}/texturesave");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.Copy(Path.Combine(AppContext.BaseDirectory, "old-files", $"0.1.0.{model}"), file);
        // The stored bytes of the second texture, kept to show later that saving leaves them
        // alone. Its button is Texture 1, as the buttons count from zero.
        var painted = SaveModelSystem.LoadTexturesOfModelEditNew(model)!.GetByteDataSave()[1];

        OpenPainting(kind, title, "Texture 1");
        AssertColorsInPlace();

        _world.Click("Save");
        // Two pictures came from the old file and the save adds a third.
        _world.PlayUntil(() => _world.Painter.Model.GetLengthByteLoad() == 3, "the painting in the list");
        Assert.Equal(painted, SaveModelSystem.LoadTexturesOfModelEditNew(model)!.GetByteDataSave()[1]);
        var before = _world.Painting.Pixels.ToArray();

        // The new picture must come back texel for texel. If it were converted once more on
        // loading, its colours would move.
        OpenPainting(kind, title, "Texture 2");
        Assert.Equal(before, _world.Painting.Pixels.ToArray());
    }

    [Fact]
    public void A_small_picture_that_a_player_wears_is_not_taken_for_the_former_default_texture()
    {
        byte[][] pngs = [StudioWorld.Png(new Color(1, 0, 0), 512), StudioWorld.Png(new Color(0, 1, 0), 512)];
        SaveModelSystem.SaveTexturesOfModelEditNew("sneakers", [.. pngs], [0, 0], [0, 0]);
        _world.Restart("Wardrobe");
        _world.Click("Shoes");
        // The red picture, first in the file, has given way to the default texture. The green one
        // after it is the player's own and must stay, though it is just as small.
        Assert.Equal(_world.Wardrobe.currentModel.defaultTexture.ToPng(), _world.Wardrobe.currentModel.bytesLoad[0]);
        _world.Click("Texture 1");
        _world.Click("Back");

        _world.Restart("Wardrobe");
        Assert.Equal(new Color(0, 1, 0), _world.Wardrobe.Worn(ModelType.Shoes).material.MainTexture!.Picture![0, 0]);
    }

    private void OpenPainting(string kind, string title, string texture)
    {
        _world.Restart("Model Selection");
        _world.Click(kind);
        _world.Click(title);
        _world.Click("My textures");
        _world.Click(texture);
        _world.Click("Paint");
        _world.Play(1);
    }

    // Near the border of two colours, either is right.
    private void AssertColorsInPlace()
    {
        const float Border = 0.02f;
        // The points are the mesh's own coordinates, so the place at which the shape is shown does
        // not matter.
        var mesh = _world.Painter.Model.Shape.Show(new Vector3(50, 0, 0)).GetBelow<MeshRenderer>()!.Mesh!;
        foreach (var corners in mesh.Indices.Chunk(3))
        {
            var point = corners.Select(corner => mesh.Points[corner]).Aggregate(Vector3.Add) / 3;
            // Distances of the triangle's centre from the planes between colours. A centre at z =
            // 0.06 is only 0.01 from the plane at 0.07 and is skipped; one at z = 0.04 is checked
            // if x is at least 0.02 from zero.
            float[] borders = [point.X, point.Z, point.Z - 0.07f];
            if (borders.Min(MathF.Abs) < Border) continue;

            var spot = corners.Select(corner => mesh.TextureSpots[corner]).Aggregate(Vector2.Add) / 3;
            // The point stands on both sides only so that a failure tells where it happened.
            Assert.Equal((point, ColorOf(point)), (point, _world.Painting.Sample(spot.X, spot.Y).ToHex()));
        }
    }

    /// <summary>
    /// The arms are tried in order, so the one for z above 0.07 must come before the one for z
    /// above 0. A point with x = 0.1 and z = 0.03 gives FFFFFF.
    /// </summary>
    private static string ColorOf(Vector3 point) => (point.X > 0, point.Z) switch
    {
        (true, > 0.07f) => "F0544C",
        (true, > 0) => "FFFFFF",
        (true, _) => "45A8EE",
        (false, > 0.07f) => "F8C537",
        (false, > 0) => "303040",
        (false, _) => "58B368",
    };
}
