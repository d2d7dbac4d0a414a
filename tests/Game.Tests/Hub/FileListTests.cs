/*
 * Plays through the in-game file list by its rows and buttons, on real files in the data folder.
 * The constructor routes FileDialogs to FileList.Show and adds a listener to both Opened and
 * Saved, so the answers of either dialog gather in _answers. Tests compare that whole list, so a
 * missing answer fails, and so does a second one. Disposing the test disposes its world.
 */
using KorvelEngine;
using Quorrin.Engine.Interface;

namespace Quorrin.Game.Tests.Hub;

public sealed class FileListTests : IDisposable
{
    private static readonly FileFilter s_pictures = new("Image Files", "png", "jpg");

    private readonly TestWorld _world = new();
    private readonly string _folder = App.DataFolder;
    private readonly List<(bool, string)> _answers = [];

    public FileListTests()
    {
        FileDialogs.Fallback = FileList.Show;
        FileDialogs.Opened.Add((isDone, path) => _answers.Add((isDone, path)));
        FileDialogs.Saved.Add((isDone, path) => _answers.Add((isDone, path)));
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void A_picture_in_a_folder_is_opened_by_clicks_and_other_files_are_not_listed()
    {
        var holiday = Directory.CreateDirectory(Path.Combine(_folder, "holiday")).FullName;
        // The ending is in capitals while the filter says "png", so the match has to ignore case
        // for this row to appear.
        File.WriteAllBytes(Path.Combine(holiday, "Duck.PNG"), [1, 2]);
        File.WriteAllBytes(Path.Combine(holiday, "notes.txt"), [3]);

        FileDialogs.Open("Open file", _folder, "", s_pictures);
        Row("holiday").Click();
        Row("Duck.PNG").Click();
        Assert.DoesNotContain(Find.All<MenuRow>(), row => row.Text == "notes.txt");
        Press("Open");

        Assert.Equal([(true, Path.Combine(holiday, "Duck.PNG"))], _answers);
        Assert.Equal([1, 2], FileDialogs.OpenedBytes!);
    }

    [Fact]
    public void Saving_adds_the_ending_and_asks_before_it_replaces_a_file()
    {
        var path = Path.Combine(_folder, "pond.png");
        File.WriteAllBytes(path, [1]);
        FileDialogs.BytesToSave = [2];

        FileDialogs.Save("Save file", _folder, "pond", s_pictures);
        Press("Save");
        // The old byte is still there after Save, so nothing may be written until the question is
        // answered with Replace.
        Assert.Equal([1], File.ReadAllBytes(path));
        Press("Replace");

        Assert.Equal([(true, path)], _answers);
        Assert.Equal([2], File.ReadAllBytes(path));
    }

    [Fact]
    public void A_list_that_goes_with_its_scene_counts_as_cancelled()
    {
        FileDialogs.Open("Open file", _folder, "", s_pictures);
        // Destroys the list without pressing any button. Whoever waits for an answer must still
        // get one, here (false, ""), or the dialog would count as open for good.
        Find.First<FileList>()!.Object.Destroy();
        _world.Play(0.1f);

        Assert.Equal([(false, "")], _answers);
        Assert.False(FileDialogs.IsOpen);
    }

    private MenuRow Row(string text)
    {
        // Rows may need some frames to appear after a folder is opened, so this waits for the
        // exact text before it looks the row up.
        _world.PlayUntil(() => Find.All<MenuRow>().Exists(row => row.Text == text), $"a row '{text}'");
        return Find.All<MenuRow>().First(row => row.Text == text);
    }

    private void Press(string text)
    {
        // Takes the last match when several buttons share a caption, and throws when there is
        // none. The frame afterwards lets the click take effect.
        Find.All<Button>().Last(button => button.Text == text).Click();
        _world.Frame();
    }
}
