/*
 * Paints a hat in the item maker, saves it, photographs it in the wardrobe and looks for the paint
 * in the photo. Colours are checked on real pixels through IsGreen, first on the screen and then
 * in the saved file. SaveAs fills in the file dialog and returns the decoded picture, which the
 * caller disposes.
 */
using SkiaSharp;

namespace Quorrin.Journeys;

public class ItemMakerJourney
{
    [Fact]
    public void A_hat_is_painted_worn_and_photographed()
    {
        using var game = new Game(size: "960x540", arguments: ["--scene", "Item Maker Menu"]);
        game.Click("Paint an item");
        game.Click("Paint");
        game.Click("Body");
        game.Click("Body colour 7");
        game.Click("Brush");
        game.Click("Decal colour 3");
        game.Drag((430, 225), (530, 225));
        // The pointer leaves the stroke before the picture is taken. The pixel checked, 480, 225,
        // is the middle of the stroke from 430 to 530.
        game.MoveMouse(480, 60);
        game.WaitFrames(3);
        using (var painted = game.Picture("painted")) Assert.True(IsGreen(painted.GetPixel(480, 225)), "The mark is under the pointer.");

        game.Click("Save");
        SaveAs(game, "hat.png").Dispose();
        game.Click("Back");
        game.Click("To the menu");
        game.WaitFor("Paint an item");
        game.Click("Wardrobe");
        game.Click("Texture 1");
        game.Click("Pose and photo");
        game.Click("Pose001");
        game.Click("Wide or square");
        game.Click("Shutter");
        game.Click("Save photo");

        using var photo = SaveAs(game, "photo.png");
        Assert.Equal((2160, 2160), (photo.Width, photo.Height));

        // The studio has leaves too, but none above the head.
        using var hat = new SKBitmap();
        photo.ExtractSubset(hat, SKRectI.Create(780, 100, 600, 500));
        // More than 3000 of 600 × 500 = 300000 pixels, or one in a hundred, must be green in this
        // part above the head.
        Assert.True(hat.Copy().Pixels.Count(IsGreen) > 3000, "The photo is upright and shows the painted hat.");
    }

    /// <summary>
    /// Red 100, green 140, blue 70 passes, as 140 is above 135 and 130; with green 130 it fails
    /// against red.
    /// </summary>
    private static bool IsGreen(SKColor color) => color.Green > color.Red + 35 && color.Green > color.Blue + 60;

    private static SKBitmap SaveAs(Game game, string name)
    {
        var path = Path.Combine(game.Data, name);
        game.Fill("File name", path);
        game.Picture($"saving {Path.GetFileNameWithoutExtension(name)}").Dispose();
        game.Click("Choose file");
        game.WaitUntil($"'{name}'", () => File.Exists(path));
        return SKBitmap.Decode(path);
    }
}
