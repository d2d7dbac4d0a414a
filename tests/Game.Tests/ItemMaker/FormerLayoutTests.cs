using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.ItemMaker;

namespace Quorrin.Game.Tests.ItemMaker;

public sealed class FormerLayoutTests : IDisposable
{
    private readonly StudioWorld _world = new("");

    public void Dispose() => _world.Dispose();

    /// <summary>The file's second texture has six colours: the toe, the middle and the heel of each shoe.</summary>
    [Theory]
    [InlineData("sneakers", "Sneakers")]
    [InlineData("rain_boots", "Rain boots")]
    public void Shoes_painted_before_they_changed_shape_keep_each_colour_in_its_place_on_every_later_visit(string model, string title)
    {
        var file = StudioWorld.PathOf($"TextureEdit/{model}/texturesave");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.Copy(Path.Combine(AppContext.BaseDirectory, "old-files", $"0.1.0.{model}"), file);
        var painted = SaveModelSystem.LoadTexturesOfModelEditNew(model)!.GetByteDataSave()[1];

        OpenPainting(title, "Texture 1");
        AssertColorsInPlace();

        _world.Click("Save");
        _world.PlayUntil(() => _world.Painter.Model.GetLengthByteLoad() == 3, "the painting in the list");
        Assert.Equal(painted, SaveModelSystem.LoadTexturesOfModelEditNew(model)!.GetByteDataSave()[1]);
        var before = _world.Painting.Pixels.ToArray();

        OpenPainting(title, "Texture 2");
        Assert.Equal(before, _world.Painting.Pixels.ToArray());
    }

    private void OpenPainting(string title, string texture)
    {
        _world.Restart("Model Selection");
        _world.Click("Shoes");
        _world.Click(title);
        _world.Click("My textures");
        _world.Click(texture);
        _world.Click("Paint");
        _world.Play(1);
    }

    private void AssertColorsInPlace()
    {
        var mesh = _world.Painter.Model.Shape.Show(new Vector3(50, 0, 0)).GetBelow<MeshRenderer>()!.Mesh!;
        var wrong = new List<string>();
        for (var i = 0; i < mesh.Points.Length; i++)
        {
            var point = mesh.Points[i];
            if (MathF.Min(MathF.Abs(point.Z), MathF.Abs(point.Z - 0.07f)) < 0.012f) continue;

            var spot = mesh.TextureSpots[i];
            var color = _world.Painting.Sample(spot.X, spot.Y).ToHex();
            if (color != ColorOf(point)) wrong.Add($"{point}: {color}, not {ColorOf(point)} {mesh.Normals[i]}");
        }

        Assert.Equal([], wrong);
    }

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
