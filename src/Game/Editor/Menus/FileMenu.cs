/*
 * Runs the row of file buttons and what follows from them. AddTo builds the row and the card about
 * the own island, and AddSave completes it later with the count of cells and Save. Actions that
 * would replace or leave the island pass through ConfirmUnsaved, and loads that worked end in
 * ShowPrompt. OnFrame keeps the buttons in step with the hub, while the count of cells comes from
 * the server after the first frame and after each save.
 */
using System.Globalization;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>The buttons that load, import, save and leave, with the questions that they ask.</summary>
public class FileMenu : Script
{
    private const int MaxListed = 5;

    private EditorHub _hub = null!;
    private Widget _screen = null!;
    private Button _save = null!, _makeWater = null!, _loadOwn = null!, _openShared = null!;
    private Label _cells = null!;
    private SceneObject _prompt = null!;
    /// <summary>
    /// The last answer of the server, null until there is one. It is kept so that a change of
    /// language can write the text anew without asking again.
    /// </summary>
    private ClientResponseEstate? _estate;

    public Row Buttons { get; private set; } = null!;

    /// <summary>The buttons that change the whole island.</summary>
    public SceneObject OnlyOutside { get; private set; } = null!;

    public static FileMenu AddTo(Widget screen, EditorHub hub)
    {
        var menu = screen.Object.Add<FileMenu>();
        // ListFiles finds it with Get, so it has to be on the same object as the menu.
        screen.Object.Add<SaveManager>();
        menu._hub = hub;
        menu._screen = screen;
        menu.Buttons = screen.AddRow(12).At(Spot.TopRight, 32, 28).Named("Files");
        menu.OnlyOutside = menu.Buttons.AddRow(12, row =>
        {
            menu._makeWater = row.AddButton("Make water", menu.MakeWater, ButtonKind.Chosen, Icons.Waves);
            menu._loadOwn = row.AddButton("Load my map", hub.MapEditorLoadEvent, icon: Icons.Load);
            menu._openShared = row.AddButton("Shared island", () => menu.ConfirmUnsaved(OpenShared), icon: Icons.Map);
            row.AddButton("Load file", () => menu.ConfirmUnsaved(menu.ListFiles), icon: Icons.Folder);
            row.AddButton("Import picture", () => menu.ConfirmUnsaved(menu.ImportPicture), icon: Icons.Image);
        }).Object;
        menu._makeWater.Object.SetActive(false);
        menu.AddPrompt();
        return menu;
    }

    protected override void OnCreate()
    {
        // The buttons show only while building outside: neither walking nor being in a room is
        // enough by itself to bring them back.
        _hub.onSwitchMode.Add(this, isPlayerMode => OnlyOutside.SetActive(!isPlayerMode && !InfoHolder.isInteriorMode));
        // An import leaves dry beds and reshapes the ground, so each drawing of the ground is the
        // moment to look whether there is water to make.
        _hub.mg.ground.Drawn.Add(this, () => _makeWater.Object.SetActive(_hub.mg.HasPendingWater()));
        _hub.mg.Changes.Saved.Add(this, _ => StartRoutine(FetchEstate));
        Languages.Changed.Add(this, ShowCells);
    }

    protected override void OnFirstFrame() => StartRoutine(FetchEstate);

    protected override void OnFrame()
    {
        _save.IsWaiting = _hub.IsSaving;
        var isOwnIsland = _hub.mg.Changes.IsOwnIsland;
        _loadOwn.Object.SetActive(!isOwnIsland);
        _openShared.Object.SetActive(isOwnIsland);
        // The count belongs to the shared island. Its plate stays hidden on an own one, and until
        // the first answer has come.
        _cells.Parent!.Object.SetActive(!isOwnIsland && _cells.Text != "");

        var wantsBack = Input.IsPressed(Key.Escape) || Gamepad.IsPressed(GamepadButton.East);
        // The order matters, since TryCloseCard acts as well as answers. One press closes the card
        // or the catalogue, and only a press that finds neither leaves the editor. In a room it
        // never leaves.
        if (wantsBack && InfoHolder.TakesKeys && !TryCloseCard() && !InfoHolder.isInteriorMode) GoBack();
    }

    /// <summary>With how much of the shared island the player has, and may have.</summary>
    public void AddSave()
    {
        // OnFrame reads _save and _cells without a null check, so this has to run before the first
        // frame.
        var plate = Buttons.AddRow().Tall(60).Named("Cells");
        plate.Look = Look.Glass;
        plate.Corner = 20;
        plate.Padding = new Sides(20, 0);
        _cells = plate.AddLabel("", TextStyle.SmallStrong);
        _save = Buttons.AddButton("Save", _hub.Save, ButtonKind.Primary, Icons.Save);
    }

    public void GoBack() => ConfirmUnsaved(EditorHub.BackToMenu);

    private void AddPrompt()
    {
        var card = _screen.AddCard(600, padding: 28).At(Spot.Bottom, 0, 210).Named("Own island");
        card.TakesKeys = false;
        card.Gap = 12;
        card.AddLabel("This island is your own", TextStyle.Heading3);
        card.AddLabel("Change all of it and walk around on it. Save keeps it in your island file, and the shared island stays as it is. "
            + "\"Shared island\" at the top takes you back there.").MaxLines = 4;
        _prompt = card.Object;
        _prompt.SetActive(false);
        _prompt.Add<ResetIfEnabled>();
        card.AddButton("OK").After(8).Object.Add<OkButton>().gobject = _prompt;
    }

    private static void OpenShared() => SceneNav.GoTo(SceneNameConfig.MAP_EDITOR_SCENE);

    /// <summary>What lies over the island goes before the island does.</summary>
    private bool TryCloseCard()
    {
        // The state is read before the card is switched off. If the card was open, the catalogue
        // is left alone until the next press.
        var wasPrompted = _prompt.IsActive;
        _prompt.SetActive(false);
        return wasPrompted || _hub.Get<UIMoveController>()!.TryCloseSubMenu();
    }

    private async Task FetchEstate()
    {
        // Without an answer the old count stays on screen.
        if ((await SingletonMasterClient.Estate()).Result is not { } estate) return;

        _estate = estate;
        ShowCells();
    }

    private void ShowCells()
    {
        if (_estate == null) return;

        var text = Languages.Translate("{0} of {1} cells");
        // The text is translated before the numbers go in, so a translation has to keep {0} and
        // {1}. With 40 used and 200 allowed it reads "40 of 200 cells".
        _cells.Text = string.Format(CultureInfo.InvariantCulture, text, _estate.usedCells, _estate.mostCells);
    }

    private void ShowPrompt()
    {
        // Switching it off first makes the card start anew even when it is still open, for the
        // ResetIfEnabled on it.
        _prompt.SetActive(false);
        _prompt.SetActive(true);
    }

    /// <summary>
    /// Runs goOn at once when nothing is unsaved. Otherwise goOn is handed to the question and
    /// waits for "Go on".
    /// </summary>
    private void ConfirmUnsaved(Action goOn)
    {
        if (!_hub.HasUnsaved) goOn();
        else Dialog.Ask(_screen, "Not saved yet", "Your last changes will be lost.", "Go on", goOn, sign: Icons.Warning, isDanger: true);
    }

    private void MakeWater()
    {
        _hub.mg.AddWaterToMap();
        // AddWaterToMap only changes the cells, so the change is noted here.
        _hub.mg.Changes.MarkChanged();
        _makeWater.Object.SetActive(false);
        GameSounds.Play("splash");
    }

    private void ImportPicture() => StartRoutine(async () =>
    {
        _hub.ReadMapWebGL(await ImageLoadManager.OpenTexture());
        ShowPrompt();
    });

    private void ListFiles()
    {
        var files = Get<SaveManager>()!;
        // Fills saveFiles, which the next statement reads.
        files.GetLoadViles();
        // The player's own file is left out because "My last save" already stands for it. The rest
        // are sorted by path, last first, and cut to five.
        var others = files.saveFiles
            .Where(path => path.EndsWith($".{SavedIsland.Ending}", StringComparison.Ordinal) && path != SavedIsland.Path)
            .OrderDescending().Take(MaxListed).ToList();

        var popup = Popup.Open(_screen, "Island files");
        popup.Look = new Look(Palette.Veil, default, 0);
        // Each listed file adds 72 to the height: 276 with none, 636 with five.
        var window = popup.AddWindow("Load file", Icons.Folder, 560, 276 + others.Count * 72, popup.Close).At(Spot.Center);
        AddChoice("My last save", () => Loaded(_hub.OldLoadSetup()), ButtonKind.Primary, Icons.Load);
        foreach (var path in others)
            AddChoice(Path.GetFileNameWithoutExtension(path), () => Loaded(_hub.LoadFile(path)), icon: Icons.Clock);
        // The loader lives on the button, so it goes when the window does. Unlike the other
        // choices this button doesn't close the window, which has to stay until the file has been
        // read.
        var fetcher = window.AddButton("Another file", icon: Icons.Folder).After(12).Object.Add<LoadWebGL>();
        fetcher.Get<Button>()!.Clicked.Add(this, () => StartRoutine(() => ChooseFile(fetcher, popup)));
        fetcher.Delivered.Add(this, Loaded);
        window.Object.Add<Translation>();

        void AddChoice(string name, Action load, ButtonKind kind = ButtonKind.Quiet, Icon? icon = null)
        {
            // A click gets two actions, closing the window and loading.
            var button = window.AddButton(name, popup.Close, kind, icon).After(12);
            button.Clicked.Add(load);
        }
    }

    private static async Task ChooseFile(LoadWebGL fetcher, Popup dialog)
    {
        // Nothing chosen, or the window was closed while the player was choosing: there is nothing
        // left to load into.
        if (await FileChoice.Pick(new("Island Files", SavedIsland.Ending)) is not { } file || fetcher == null) return;

        // OutputRoutine gets the path as a file URI. Its result reaches Loaded through Delivered,
        // not through this method.
        await fetcher.OutputRoutine(new Uri(file.Path).AbsoluteUri);
        if (dialog != null) dialog.Object.Destroy();
    }

    private void Loaded(bool hasWorked)
    {
        // A load that failed leaves the card as it was.
        if (hasWorked) ShowPrompt();
    }
}
