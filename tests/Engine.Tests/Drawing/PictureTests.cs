/*
 * Checks that pictures survive being written to PNG and read back, that texts can be stored in
 * such a file, and that damaged data is refused with false instead of an exception. Pictures are
 * compared by their raw pixels, so a change of one step in one channel is enough to fail.
 */
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Tests;

public class PictureTests
{
    [Fact]
    public void A_saved_picture_keeps_every_pixel_even_the_colour_of_clear_ones()
    {
        // Clear white and a pixel with alpha 77 would both change if colours were multiplied by
        // alpha on the way.
        var picture = new Picture(3, 2, Color.FromBytes(255, 255, 255, 0)) { [2, 1] = Color.FromBytes(9, 200, 30, 77) };

        Assert.True(PictureFile.TryDecode(PictureFile.ToPng(picture), out var read));
        Assert.True(picture.Pixels.SequenceEqual(read.Pixels));
    }

    [Fact]
    public void Files_begin_with_the_top_row_and_pictures_with_the_bottom_one()
    {
        // 1 x 2 pixels, red above blue, written by another program.
        var file = Convert.FromBase64String(
            "iVBORw0KGgoAAAANSUhEUgAAAAEAAAACCAIAAAAW4yFwAAAADUlEQVR4nGP4zwAC/wEIAAH/2ZC7NQAAAABJRU5ErkJggg==");

        Assert.True(PictureFile.TryDecode(file, out var picture));
        // Blue is the lower pixel in the file, so it has to be in row 0.
        Assert.Equal(Color.FromBytes(0, 0, 255), picture[0, 0]);
        Assert.Equal(Color.FromBytes(255, 0, 0), picture[0, 1]);
    }

    [Fact]
    public void A_text_in_a_picture_file_is_found_again_and_changes_no_pixel()
    {
        var plain = PictureFile.ToPng(new Picture(3, 2, Color.FromBytes(9, 200, 30)));
        // The second text goes into a file that already has one, and both must be found
        // afterwards.
        var file = PngText.Add(PngText.Add(plain, "Title", "Hat"), "Made with", "a brush");

        Assert.Equal(("Hat", "a brush"), (PngText.Find(file, "Title"), PngText.Find(file, "Made with")));
        Assert.Null(PngText.Find(plain, "Title"));
        // A file that breaks off after 50 bytes gives null, like one without the text.
        Assert.Null(PngText.Find(file.AsSpan(0, 50), "Title"));
        Assert.True(PictureFile.TryDecode(file, out var read));
        // Encoding the pixels once more gives the same bytes as before the texts were added.
        Assert.Equal(plain, PictureFile.ToPng(read));
    }

    [Fact]
    public void What_is_no_picture_is_refused_without_an_error()
    {
        var png = PictureFile.ToPng(new Picture(40, 40, Color.White));
        var jpeg = PictureFile.ToJpeg(new Picture(40, 40, Color.White));

        // Nothing at all, the start of another format, files cut off early and late, and plain
        // zeros.
        foreach (var bad in (byte[][])[[], "GIF89a"u8.ToArray(), png[..20], png[..^30], jpeg[..30], new byte[5000]])
            Assert.False(PictureFile.TryDecode(bad, out _));
        // The whole JPEG is read, so the short one was refused for its missing end and not for its
        // format.
        Assert.True(PictureFile.TryDecode(jpeg, out _));
    }

    [Fact]
    public void Filling_changes_only_pixels_of_exactly_the_same_colour()
    {
        var picture = new Picture(2, 1, Color.White) { [1, 0] = Color.FromBytes(255, 255, 254) };

        picture.Replace(Color.White, new Color(0.5f, 0, 0));

        // 0.5 * 255 = 127.5 is rounded up to 128. The neighbour is one step of blue away from
        // white and stays.
        Assert.Equal(Color.FromBytes(128, 0, 0), picture[0, 0]);
        Assert.Equal(Color.FromBytes(255, 255, 254), picture[1, 0]);
    }
}
