/*
 * Lets the player browse folders and pick a file to open or a path to save to, then hands the
 * result to a FileRequest. Show builds the window and enters a first folder; after that Enter
 * reads folders in the background and refills the list, while Click and Confirm decide what a name
 * leads to. An accepted name ends in Choose, which stores the path and closes the popup; Cancel
 * closes it without one. Both ways lead to Finish, which answers the request and destroys the
 * object.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Our own file dialog, for systems that have none: a window with the usual places, the files of one folder and a name.</summary>
public class FileList : Script
{
    // Over every screen, under the toasts.
    private const int CanvasOrder = 900;

    private FileRequest _request = null!;
    private Popup _popup = null!;
    private Label _path = null!;
    private Label _notice = null!;
    private RecyclingList _list = null!;
    private TextField _name = null!;
    private List<FolderEntry> _entries = [];
    /// <summary>
    /// Null unless Choose has set it before the popup closes, so closing in another way answers the
    /// request with null.
    /// </summary>
    private string? _chosen;
    private bool _isReading;

    /// <summary>The folder that it shows.</summary>
    public string Folder { get; private set; } = "";

    private static string LastFolder
    {
        get => Settings.GetText("file_list_folder");
        set => Settings.Set("file_list_folder", value);
    }

    /// <summary>Fits <see cref="FileDialogs.Fallback"/>. The request is always answered, also when the scene ends first.</summary>
    public static void Show(FileRequest request)
    {
        var canvas = new SceneObject("File list") { Layer = Layers.UI }.Add<Canvas>();
        canvas.Order = CanvasOrder;

        var list = canvas.Object.Add<FileList>();
        // AddWindow reads the request, and Enter writes to the label that AddWindow makes, so
        // these steps must keep their order.
        list._request = request;
        list.AddWindow(canvas);
        // The first folder that exists wins: the requested one, the one of the last choice, then
        // the usual places. Directory.Exists is false for null and for an empty text.
        list.Enter(((string[])[request.Folder, LastFolder, .. Places().Select(place => place.Path)]).First(Directory.Exists));
    }

    /// <summary>
    /// Runs after Finish too, once the object is destroyed. Answer then gets a second call with
    /// null, and the first answer has to stand.
    /// </summary>
    protected override void OnDestroy() => _request.Answer(null);

    private static IEnumerable<(string Name, Icon Icon, string Path)> Places()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        (string Name, Icon Icon, string Path)[] places =
        [
            ("Pictures", Icons.Image, Environment.GetFolderPath(Environment.SpecialFolder.MyPictures)),
            ("Home folder", Icons.House, home),
            ("Downloads", Icons.PutDown, Path.Combine(home, "Downloads")),
            ("Game folder", Icons.Island, App.DataFolder),
        ];
        return places.Where(place => Directory.Exists(place.Path));
    }

    private void AddWindow(Canvas canvas)
    {
        _popup = Popup.Open(canvas, "File list popup");
        _popup.Look = new Look(Palette.Veil, default, 0);
        _popup.ClosesOutside = false;
        _popup.Closed.Add(this, Finish);

        var badge = _request.IsSaving ? Icons.Save : Icons.Folder;
        var window = _popup.AddWindow(Languages.Translate(_request.Title), badge, 1040, 800, _popup.Close).At(Spot.Center);
        window.AddRow(24, row =>
        {
            row.Across = Align.Stretch;
            row.AddColumn(6, AddPlaces).Wide(230);
            row.AddColumn(12, AddFiles).Growing();
        }).Growing();
        window.AddRow(12, AddAnswers).After(20);
        window.Object.Add<Translation>();
    }

    private void AddPlaces(Column places)
    {
        foreach (var (name, icon, path) in Places()) places.AddMenuRow(Languages.Translate(name), icon, () => Enter(path));
    }

    private void AddFiles(Column files)
    {
        files.AddRow(14, row =>
        {
            // At the root GetDirectoryName gives null, and the same folder is read again.
            row.AddButton("", () => Enter(Path.GetDirectoryName(Folder) ?? Folder), icon: Icons.ChevronUp).Sized(48, 48).Named("Folder up");
            _path = row.AddLabel("", TextStyle.Label).Growing();
        });

        var card = files.AddWidget<Panel>("Files").Growing();
        card.Look = new Look(Palette.Milk, default, 0);
        card.Corner = 24;
        _list = card.AddWidget<RecyclingList>().Fill(12);
        _list.CellHeight = MenuRow.NormalHeight;
        _notice = card.AddNote("", TextStyle.Body).At(Spot.Center);
    }

    private void AddAnswers(Row row)
    {
        row.Across = Align.Start;
        _name = row.AddField("", hint: "File name").Named("File name").Growing();
        _name.Text = _request.Name;
        _name.LeavesEscape = true;
        _name.StaysFocused = true;
        _name.Submitted.Add(this, _ => Confirm());
        row.AddButton("Cancel", _popup.Close);
        row.AddButton(_request.IsSaving ? "Save" : "Open", Confirm, ButtonKind.Primary).Wide(170).Named("Choose file");
        Focus.Set(_name);
        _name.SelectAll();
    }

    // A folder on a network drive may take seconds to answer.
    private void Enter(string folder) => StartRoutine(async () =>
    {
        Folder = folder;
        // A path of 60 characters becomes an ellipsis and its last 47, so the innermost folders
        // stay readable.
        _path.Text = folder.Length > 48 ? $"…{folder[^47..]}" : folder;
        _isReading = true;
        var entries = await Task.Run(() => FolderEntry.ReadAll(folder, _request.Filter));
        // Another folder may have been entered during the wait. If A is left for B, A's late
        // result finds Folder at B and is dropped; _isReading stays true because B is still being
        // read.
        if (Folder != folder) return;

        _isReading = false;
        // Null means unreadable, and the notice tells it apart from an empty folder. FillRow looks
        // entries up by index, so they must be replaced before Show.
        _entries = entries ?? [];
        _notice.Text = _entries.Count > 0 ? "" : Languages.Translate(entries == null ? "This folder can't be read" : "Nothing here yet");
        _list.Show(_entries.Count, AddRow, FillRow);
    });

    private MenuRow AddRow(Widget list)
    {
        var row = list.AddWidget<MenuRow>();
        // A row can be filled with another entry later, so the click reads the text that the row
        // has by then.
        row.Clicked.Add(this, () => Click(row.Text));
        return row;
    }

    private void FillRow(MenuRow row, int index)
    {
        row.Text = _entries[index].Name;
        row.Icon = _entries[index].IsFolder ? Icons.Folder : Icons.Image;
        row.IsChosen = !_entries[index].IsFolder && row.Text == _name.Text;
    }

    /// <summary>A folder opens. The first click on a file chooses it, the second confirms.</summary>
    private void Click(string name)
    {
        // Until the reading is done, the old rows stand under the new Folder, and joining the two
        // would give a wrong path.
        if (_isReading) return;

        var path = Path.Combine(Folder, name);
        if (Directory.Exists(path)) Enter(path);
        else if (_name.Text == name) Confirm();
        else
        {
            _name.Text = name;
            _name.Error = "";
            _list.Redraw();
        }
    }

    /// <summary>The name may be a whole path, too.</summary>
    private void Confirm()
    {
        var name = _name.Text.Trim();
        if (name == "" || name.IndexOfAny(Path.GetInvalidPathChars()) >= 0)
        {
            _name.Error = Languages.Translate("Choose a file or type its name");
            return;
        }

        // A whole path replaces Folder, a relative one is resolved against it: with Folder at
        // /games/maps, ../a.png becomes /games/a.png.
        var path = Path.GetFullPath(name, Folder);
        if (Directory.Exists(path))
        {
            _name.Text = _request.Name;
            Enter(path);
        }
        else if (_request.IsSaving) ConfirmSaving(path);
        else if (File.Exists(path)) Choose(path);
        else _name.Error = Languages.Translate("There is no such file");
    }

    private void ConfirmSaving(string path)
    {
        // The ending is added before the check for an existing file. With the endings png and jpg,
        // photo becomes photo.png, while photo.jpg and photo.v2 stay as they are.
        if (!Path.HasExtension(path) && _request.Filter.Endings is [var ending, ..]) path += $".{ending}";
        if (!File.Exists(path)) Choose(path);
        else
            Dialog.Ask(_name, "Replace the file?", "A file with this name is there already.", "Replace", () =>
                Choose(path), isDanger: true);
    }

    private void Choose(string path)
    {
        _chosen = path;
        LastFolder = Path.GetDirectoryName(path) ?? Folder;
        _popup.Close();
    }

    private void Finish()
    {
        _request.Answer(_chosen);
        Object.Destroy(seconds: 0.3f);
    }
}
