/*
 * Checks the file dialog service without a real dialog, by putting a Fallback in its place that
 * answers as a user would. Requests go in through Open and Save, and results come back through the
 * Opened and Saved events and the bytes the service keeps.
 */
namespace Quorrin.Engine.Tests;

public class FileDialogTests
{
    private static readonly FileFilter s_pictures = new("Image Files", "png", "jpg");

    [Fact]
    public void A_chosen_file_stays_with_the_service_until_the_next_dialog_is_cancelled()
    {
        using var world = new TestWorld();
        var path = Path.Combine(App.DataFolder, "duck.png");
        File.WriteAllBytes(path, [1, 2, 3]);
        var heard = new List<(bool, string)>();
        FileDialogs.Opened.Add((chosen, file) => heard.Add((chosen, file)));

        FileDialogs.Fallback = request =>
        {
            request.Answer(path);
            // The first answer settles a request; a second one must not raise the event again or
            // drop the bytes.
            request.Answer(null);
        };
        FileDialogs.Open("Open file", "", "", s_pictures);
        Assert.Equal([(true, path)], heard);
        Assert.Equal([1, 2, 3], FileDialogs.OpenedBytes!);

        FileDialogs.Fallback = request => request.Answer(null);
        FileDialogs.Open("Open file", "", "", s_pictures);
        Assert.Equal([(true, path), (false, "")], heard);
        Assert.Null(FileDialogs.OpenedBytes);
    }

    [Fact]
    public void Saving_writes_what_was_handed_over_before_the_dialog_opened()
    {
        using var world = new TestWorld();
        var path = Path.Combine(App.DataFolder, "photos", "pond.png");
        FileRequest? open = null;
        var saved = 0;
        FileDialogs.Fallback = request => open = request;
        // A success adds 1 and a failure 100, so a sum of 1 means exactly one success and nothing
        // else.
        FileDialogs.Saved.Add((written, _) => saved += written ? 1 : 100);

        FileDialogs.BytesToSave = [7, 7];
        FileDialogs.Save("Save file", "", "MySaveFile", s_pictures);
        // Replaced while the dialog is still open, to show that Save has already taken its bytes.
        FileDialogs.BytesToSave = [];
        open!.Answer(path);
        Assert.Equal([7, 7], File.ReadAllBytes(path));
        Assert.Equal(1, saved);
    }
}
