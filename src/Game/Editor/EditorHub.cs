/*
 * Ties the map editor scene together: number keys choose tools, and the hub's signals carry what
 * happens to the grid, the files and the player. OnFirstFrame hands shared assets to the static
 * InfoHolder and adds the handlers that the later steps count on. Save raises the save event,
 * whose handlers fill Record, then writes the files and raises the database event; the outcome
 * comes back to Report. The loading methods meet in TryLoad, which sets Record before it raises
 * the load event. A map picture goes through ReadMapWebGL and CreateMap instead, without a Record.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;
using Curve = Quorrin.Engine.Animation.Curve;

namespace KorvelEngine.Editor;

/// <summary>The hub in the map editor: its keys, and the ways to load, import, save and leave.</summary>
public class EditorHub : ControlManager
{
    private const float ImportDelaySeconds = 0.5f;
    private const float ProbeRed = 0.6f;

    /// <summary>The tools of the keys 1 to 8.</summary>
    public static readonly State[] OutsideKeys =
        [State.Water, State.Cliff, State.Path, State.Building, State.BridgeIncline, State.Fence, State.Ruler, State.NaturalFeature];

    /// <inheritdoc cref="OutsideKeys"/>
    public static readonly State[] InsideKeys =
        [State.Wall, State.Flooring, State.WallDecoration, State.Interior, State.Chair, State.Bed, State.Wardrobe, State.FloorDecoration];

    /// <summary>
    /// Both must be assigned from outside before the first frame, since OnFirstFrame already reads
    /// the grid's size and its Changes.
    /// </summary>
    public MakeGrid mg = null!;
    public InteriorManager interior = null!;

    /// <summary>The last one moves the camera between its views.</summary>
    public Curve[] ac = [Curve.Straight, Curve.Soft, Curve.Soft];

    /// <summary>The hover and the click of the editor's buttons.</summary>
    public SoundSource[] sounds = [];

    /// <summary>The materials that show the grid; the first is the lawn's.</summary>
    public Material[] ground = [];

    /// <inheritdoc cref="InfoHolder.tex"/>
    public Texture? pathtex;

    public bool gridon, solidon;
    public byte[]? loadbytes;

    /// <summary>
    /// The second flag outlives the write: Report reads it when the answer to the save arrives.
    /// </summary>
    private bool _isWritingFile, _hasFileFailed;
    /// <summary>
    /// The value of mg.Changes.Revision that the files hold. HasUnsaved compares it with the
    /// current one.
    /// </summary>
    private int _savedRevision;

    /// <summary>Raised before <see cref="ControlManager.onSendPlayerMessage"/>, for a message that is no refusal.</summary>
    public Signal GoodNewsFollows { get; } = new();

    /// <summary>The player has done what the last message asked for.</summary>
    public Signal MessageIsDone { get; } = new();

    /// <summary>
    /// Null outside the map editor mode; SwitchColliders passes that null on to the followers.
    /// </summary>
    public override BuildingTool? Tool =>
        InfoHolder.isMapEditorMode ? new(InfoHolder.state, InfoHolder.GetSubState()) : null;

    /// <summary>
    /// Inside this class the plain name File means this script and not System.IO.File.
    /// </summary>
    public SavedIsland File => Get<SavedIsland>()!;
    public SavedRooms Rooms => Get<SavedRooms>()!;
    /// <summary>What is being saved or loaded. While there is none, reading it makes an empty one of the grid's size.</summary>
    [AllowNull]
    public SaveData Record
    {
        get => field ??= new SaveData().Resize(mg.rows, mg.columns);
        private set;
    }

    public bool IsSaving => _isWritingFile || mg.Changes.IsSaving;

    /// <summary>The files do not have it, or the master server has not answered yet.</summary>
    public bool HasUnsaved => _savedRevision != mg.Changes.Revision || mg.Changes.HasUnsent;

    /// <summary>
    /// The cast throws when the current manager is of another kind, so call it only in the editor
    /// scene.
    /// </summary>
    public static EditorHub Get() => (EditorHub)current;

    protected override void OnFirstFrame()
    {
        InfoHolder.Init();
        ShareAssets();
        base.OnFirstFrame();
        // The table is indexed by the tool's number less one. This entry is what Choose finds for
        // natural features until another sub-state is picked.
        InfoHolder.subStates[(int)State.NaturalFeature - 1] = TreePlacer.FirstSubState;
        onLoadEvent.Add(this, () => mg.OnLoadEvent());
        onSaveEvent.Add(this, () => mg.OnSaveEvent());
        onMapEditorLoadEvent.Add(this, () => mg.OnMapEditorLoadTree());
        onMapEditorLoadEvent.Add(this, () => mg.OnMapEditorLoadFence());
        onStateChange += SwitchColliders;
        onSubStateChange += SwitchColliders;
        onSwitchMode.Add(this, _ => SwitchColliders());
        onPlaceObjectInterior.Add(this, _ => MarkRoomChanged());
        mg.Changes.OwnLoaded.Add(this, ReportOwn);
        mg.Changes.Saved.Add(this, Report);
    }

    protected override void OnFrame()
    {
        if (!InfoHolder.TakesKeys) return;

        var tools = InfoHolder.isInteriorMode ? InsideKeys : OutsideKeys;
        // Counts on consecutive codes for the digit keys. Key 3 gives i = 2, which is Path outside
        // and WallDecoration inside a house.
        for (var i = 0; i < tools.Length; i++)
            if (Input.IsPressed(Key.Digit1 + i)) Choose(tools[i]);

        if (Input.IsPressed(Key.G)) ToggleGrid();
        if (Input.IsPressed(Key.T)) TogglePlainGrass();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        pathtex?.Dispose();
        // InfoHolder is static and outlives this object, so it must let go of the disposed path
        // mask, and both modes must be switched off for the next scene.
        InfoHolder.ForgetAssets();
        InfoHolder.SetMapEditorMode(false);
        InfoHolder.SetInteriorMode(false);
    }

    /// <param name="subState">Null keeps what was last chosen with this tool.</param>
    public void Choose(State tool, int? subState = null)
    {
        // The tool is set before its sub-state, because sub-states are remembered for each tool.
        // The two notifications come last, so that listeners reading Tool see the new pair.
        InfoHolder.SetState(tool);
        if (subState != null) InfoHolder.SetSubState(subState.Value);
        StateChange();
        SubStateChange();
    }

    public void SendGoodNews(string text)
    {
        GoodNewsFollows.Raise();
        SendPlayerMessage(text);
    }

    /// <summary>Something in the open room is different now.</summary>
    public void MarkRoomChanged()
    {
        interior.Room.IsChanged = true;
        mg.Changes.MarkChanged();
    }

    /// <summary>Writes the island file, and sends the changes to the master server.</summary>
    public void Save()
    {
        if (IsSaving) return;

        // Half an island would replace the whole one in the file.
        if (mg.Streamer.IsOn && (!mg.IsFullyLoaded() || mg.Placed.IsLoading) || !Rooms.IsReady)
        {
            // Reached while a streamed grid or its objects are still arriving, and also, with
            // streaming on or off, while the rooms file has not been read.
            SendPlayerMessage("The island has not loaded yet. Nothing was saved.");
            return;
        }

        // Dropping the old record makes the next read of Record build an empty one, so nothing of
        // the last saved or loaded island remains in it when the handlers fill it.
        Record = null;
        SaveEvent();
        // Taken before the first await, so it belongs to what the record holds. If it is 7 here
        // and an edit makes it 8 during the write, 7 is stored and HasUnsaved stays true.
        var revision = mg.Changes.Revision;
        StartRoutine(async () =>
        {
            _isWritingFile = true;
            _hasFileFailed = !await TryWriteFiles(Record);
            if (!_hasFileFailed) _savedRevision = revision;
            _isWritingFile = false;
            // Raised after a failed write too. _hasFileFailed has to be settled by now, because
            // Report chooses its message by it.
            DatabaseSaveEvent();
        });
    }

    /// <summary>Loads the island file. False, and nothing changes, when it is missing or damaged.</summary>
    public bool OldLoadSetup() => LoadFile(SavedIsland.Path);

    public bool LoadFile(string path) => TryLoad(SerializationManager.Load(path));

    /// <summary>Loads an island file that somebody else has read.</summary>
    public bool LoadWebGL(byte[] bytes)
    {
        // Kept whether or not the bytes turn out to hold an island.
        loadbytes = bytes;
        return TryLoad(SerializationManager.Load(bytes));
    }

    /// <summary>
    /// Turns down an unreadable picture or a wrong size before anything changes, then gives the
    /// picture to ReadMap and leaves the building of the grid to CreateMap.
    /// </summary>
    public void ReadMapWebGL(Texture? newMapTex)
    {
        if (newMapTex?.Picture is not { } picture)
        {
            InfoHolder.SetSaveFailed(true);
            return;
        }
        if (!ImageLoadManager.IsMapSize(picture.Width, picture.Height))
        {
            SendPlayerMessage(ImageLoadManager.WrongSize);
            return;
        }

        Choose(State.Water);
        // One fixed pixel for each of the two widths; the coordinates rely on the size check
        // above. A red of 0.7 passes 1 to ReadMap, and 0.5 passes 0.
        var probe = picture.Width == ReadMap.FullWidth ? picture[655, 685] : picture[347, 367];
        Get<ReadMap>()!.SetTexture(newMapTex, probe.R >= ProbeRed ? 1 : 0);
        StartRoutine(CreateMap);
    }

    public static void BackToMenu() => SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);

    private void ShareAssets()
    {
        sounds = [AddSound("Hover sound", volume: 0.15f), AddSound("Click sound", volume: 1)];
        ground = [mg.GetGroundMat(), mg.GetGroundMat(issand: true)];
        // One pixel for each cell, unsmoothed so that neighbouring cells do not blend. InfoHolder
        // and EditedGrid get the same texture, which OnDestroy disposes.
        pathtex = new(new Picture(mg.rows, mg.columns, Color.Black)) { Name = "Path mask", IsSmooth = false };
        InfoHolder.SetAC(ac);
        InfoHolder.SetSounds(sounds);
        InfoHolder.SetControlManager(Object);
        InfoHolder.SetTexture(pathtex);
        Get<EditedGrid>()!.pathMask = pathtex;
    }

    private SoundSource AddSound(string name, float volume) => new SceneObject(name, Object).Add<SoundSource>(source =>
    {
        source.Clip = GameSounds.Get("click");
        // The player's volume scales the given one, and counts as 1 without player data: 0.15 at
        // half volume gives 0.075. It is read once, when the source is made.
        source.Volume = volume * (PlayerData.Get()?.sfx_volume ?? 1);
    });

    private void SwitchColliders()
    {
        foreach (var follower in ToolFollowers) follower.FollowTool(Tool);
    }

    private async Task CreateMap()
    {
        await Wait.Seconds(ImportDelaySeconds);
        mg.CreateFromMap();
        // Choosing the current tool again runs the tool handlers on the new grid. The state is
        // read after the wait, so a tool picked meanwhile is kept.
        Choose(InfoHolder.state);
    }

    private bool TryLoad(SaveData? record)
    {
        // Must stay ahead of ClearObjects: a file that cannot be used leaves the scene as it was.
        if (record == null) return false;

        mg.ClearObjects();
        // The handlers of the load event read Record, so it is set before LoadEvent.
        Record = record;
        InfoHolder.SetLoading(true);
        LoadEvent();
        InfoHolder.SetLoading(false);
        // Read after the load event, so that changes made by loading itself do not count as
        // unsaved.
        _savedRevision = mg.Changes.Revision;
        Choose(State.Water);
        return true;
    }

    private void ReportOwn(Exception? error)
    {
        if (error != null) SendPlayerMessage(MasterServerError.Explain(error));
        else if (mg.loadedMapObjects.Count == 0) SendGoodNews("Nothing of yours stands on the island yet.");
        else SendGoodNews("You can now change everything that you have built.");
    }

    /// <summary>Whatever happens to the files, the master server still gets the changes.</summary>
    private async Task<bool> TryWriteFiles(SaveData record)
    {
        try
        {
            // The rooms are written even when the island was not, as the awaited call stands
            // before isWritten in the condition. Both must succeed for true.
            var isWritten = await File.TryWrite(record);
            return await Rooms.TryWrite() && isWritten;
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            // Turning the error into false lets Save go on to the database event. A cancellation
            // is not caught here.
            Log.Error($"The island files are not written: {error}");
            return false;
        }
    }

    private void Report(SaveResult result)
    {
        // Only the first case that fits is told, so a server error or refusal takes precedence
        // over a failed file.
        if (result.Error != null)
        {
            SendPlayerMessage("The server did not take your changes. They are kept here: save again later.");
        }
        else if (result.Refusal != "")
        {
            SendPlayerMessage($"{Languages.Translate("Not everything is saved.")} {Languages.Translate(result.Refusal)}");
        }
        else if (result.RefusedCells + result.RefusedObjects > 0)
        {
            // Translated before the numbers go in, because the text with its placeholders is what
            // the translation is looked up by.
            var text = Languages.Translate(
                "The shared island refused {0} cells and {1} objects: not your ground, or too many. They are kept here.");
            SendPlayerMessage(string.Format(CultureInfo.InvariantCulture, text, result.RefusedCells, result.RefusedObjects));
        }
        else if (_hasFileFailed)
        {
            SendPlayerMessage(result.IsOnlyFile
                ? "Your island is not saved: its file could not be written."
                : "The shared island is saved, but the island file with your rooms could not be written.");
        }
        else
        {
            SendGoodNews(result.IsOnlyFile
                ? "Your own island is saved in its file."
                : "Everything that you have changed is saved.");
            GameSounds.Play("success");
        }
    }

    private void ToggleGrid()
    {
        gridon = !gridon;
        foreach (var material in ground) material.SetColor("_GridColor", Color.White.WithAlpha(gridon ? 1 : 0));
    }

    private void TogglePlainGrass()
    {
        solidon = !solidon;
        // Changes the first material only, so sand keeps its look. Switching off writes white with
        // alpha 0.
        ground[0].SetColor("_GrassColor2", solidon ? new(0.4f, 0.8f, 0.3f) : Color.White.WithAlpha(0));
    }
}
