using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>
/// The tool for one kind of object: shows a preview under the cursor, turns it, checks the spot, and places it on a click.
/// </summary>
public class ObjectPlacer : ObjectKeeper
{
    public const string NearPaths = "too close to paths!";
    public const string NearWater = "too close to water!";
    public const string NearCliff = "too close to a cliff!";
    public const string NearStructure = "too close to another structure!";

    protected const int Directions = 8;

    private static readonly float[] s_oneCell = [1, 1];

    public FollowTime cursor = null!;

    /// <summary>The chosen place in the catalogue.</summary>
    public int subState;

    /// <summary>In eighths of a turn. Models face +z, so at first they look at the camera.</summary>
    public int rotation = Directions / 2;

    public int rotatePerPress = 1;

    /// <summary>The cells that the chosen entry takes along x and z, as it is turned.</summary>
    public int widthX = 1, widthY = 1;

    /// <summary>The footprint below the preview.</summary>
    public Footprint selected = null!;

    public PlacementCheckCollider placementCheck = null!;

    internal Preview? cursorObject;

    private Vector3 _messageAt;
    private string? _message;
    private Vector3? _placedAt;
    private long _placedFrame;

    /// <summary>It furnishes rooms.</summary>
    public bool isInteriorTool => cursor is InteriorCursor;

    /// <summary>Why the preview is red; null while it may be placed.</summary>
    public string? Refusal { get; private set; }

    /// <summary>Null when the sub-state names nothing that players may place.</summary>
    protected ObjectEntry? Entry { get; private set; }

    protected static SaveData Record => EditorHub.Get().Record;

    protected float[] Size => Entry?.size ?? s_oneCell;

    /// <summary>Where the object would be stored.</summary>
    protected MapPlace Place => MapPlace.Of(state, Position - Vector3.UnitY * MapPlace.PivotDepthOf(state));

    protected virtual bool HasChoice => Entry != null;

    /// <summary>The reason of a refusal is told while the pointer rests there, not only on a click.</summary>
    protected virtual bool ShowsRefusals => true;

    protected override void OnEnable() => SubStateChange();

    // The cursor sets up all its placers, also those that have never been shown.
    protected override void OnFirstFrame() { }

    // After the cursor has moved.
    protected override void OnLateFrame()
    {
        if (!HasChoice || !cursor.IsPointing) ShowPreview(false);
        if (!HasChoice) return;

        if (InfoHolder.TakesKeys) RotateObject();
        if (!cursor.IsPointing) return;

        Aim();
        ShowRefusal(FindRefusal());
        PlaceObjects();
        if (Position != _placedAt || Refusal == null && _placedFrame != Time.FrameCount) _placedAt = null;
        ShowPreview(_placedAt == null);
    }

    public override void InitializeEvents()
    {
        var hub = ControlManager.current;
        placementCheck = new(cursor);
        hub.onSubStateChange += SubStateChange;
        hub.onStructureRemove.Add(this, placementCheck.RemoveStructure);
        if (!KeepsObjects) return;

        base.InitializeEvents();
        hub.onSaveEvent += OnSaveEvent;
        hub.onLoadEvent += OnLoadEvent;
    }

    /// <summary>False where a room, a table or the grid keeps what it places.</summary>
    protected virtual bool KeepsObjects => !isInteriorTool;

    public override void OnAutoLoadEvent(ChunkRange range)
    {
        if (Island.KindsOutside.Contains(state)) base.OnAutoLoadEvent(range);
    }

    public virtual void SubStateChange()
    {
        if (state != InfoHolder.state || !IsActiveAndEnabled) return;

        Entry = FindChoice();
        cursorObject?.Object.DestroyNow();
        cursorObject = FindPreviewModel() is { } model ? new(model, Object) : null;
        cursorObject?.Object.SetActive(false);
        placementCheck.SetWidth((int)Size[0], (int)Size[1]);
        UpdateSelected();
    }

    /// <summary>Several kinds share this list, so each replaces only its own.</summary>
    public virtual void OnSaveEvent()
    {
        var records = Record.interiorData ??= [];
        records.RemoveAll(record => record.itemType == state);
        records.AddRange(Describe<InteriorData>((record, _) => record.itemType = state));
    }

    public virtual void OnLoadEvent() => Restore(Record.interiorData?.Where(record => record.itemType == state));

    public virtual void RotateObject()
    {
        if (Input.IsPressed(Key.E)) rotation = (rotation + rotatePerPress) % Directions;
        if (Input.IsPressed(Key.Q)) rotation = (rotation - rotatePerPress + Directions) % Directions;
    }

    public virtual void PlaceObjects()
    {
        // The second half of a double click belongs to the first, also where it meets the next cell.
        if (!cursor.IsClicked || Pointer.ClickCount > 1 || !PlacementCheck()) return;

        Put();
        GameSounds.Play("build");
    }

    /// <summary>False, with a message, where the preview may not stand.</summary>
    public virtual bool PlacementCheck() => ShowIfRefused(Refusal);

    /// <summary>A diagonal turn changes nothing.</summary>
    public void UpdateWidth()
    {
        if (rotation % 2 == 1) return;

        var isAcross = rotation % 4 != 0;
        widthX = (int)Size[isAcross ? 1 : 0];
        widthY = (int)Size[isAcross ? 0 : 1];
    }

    public virtual void AddNewMapObject(MapObjectControl placed, string assetId) =>
        mg.Changes.RecordPlaced(placed.Place, assetId, placed.Turn, placed.SubState);

    protected bool ShowIfRefused(string? refusal)
    {
        if (InfoHolder.GetLoading() || refusal == null) return true;
        if (Pointer.ClickCount > 1) return false;

        ControlManager.current.SendPlayerMessage(refusal);
        GameSounds.Play("failure");
        return false;
    }

    protected virtual void UpdateSelected() => selected.SetSize(Size[0], Size[1]);

    protected virtual ObjectEntry? FindChoice()
    {
        subState = InfoHolder.GetSubState();
        return mg.GetObjectEntries(state).ElementAtOrDefault(subState) is { placeable: true } entry ? entry : null;
    }

    protected virtual Model? FindPreviewModel() => Entry?.FindModel();

    /// <summary>Stands where the object would, on the surface. An even number of cells has its middle on a border between two.</summary>
    protected virtual void Aim()
    {
        UpdateWidth();
        var shift = rotation % 2 == 1 ? Vector3.Zero : new Vector3((widthX + 1) % 2, 0, (widthY + 1) % 2) / 2;
        Transform.SetPose(cursor.Position + shift, Angles.FromEuler(0, rotation * 45, 0));

        var sunk = state == State.BridgeIncline ? 0 : cursor.GetDepthAt(Position, floats: Entry is { canPlaceOnWater: true });
        selected.Transform.LocalPosition = -Vector3.UnitY * sunk;
        if (cursorObject != null) cursorObject.Object.Transform.LocalPosition = -Vector3.UnitY * sunk;
    }

    protected virtual string? FindRefusal()
    {
        placementCheck.Measure(Position, rotation);
        var isFlat = state == State.Decal || Entry is FloorDecorationEntry { isCarpet: true };
        return placementCheck switch
        {
            { isForeign: true } => ControlManager.ForeignGround,
            { inPath: true } => NearPaths,
            { onWater: true } when Entry is not { canPlaceOnWater: true } => NearWater,
            { height: < 0 } => isInteriorTool ? "too close to the edge of the room!" : NearCliff,
            _ when placementCheck.inStructure && !isFlat || IsSpotTaken() => NearStructure,
            _ => null,
        };
    }

    protected virtual bool IsSpotTaken() =>
        cursor is InteriorCursor room ? room.interior.Room.FindAt(Place) != null : mg.objectPositionList.Contains(Place);

    protected virtual MapObjectControl Put()
    {
        var saved = new SavedObject("", Place, rotation, subState);

        // Furniture gets no record: the master server would put it into the sea, where rooms are built.
        var placed = cursor is InteriorCursor room ? room.interior.Furnish(saved) : Rebuild(saved);
        if (isInteriorTool) ControlManager.current.PlaceObjectInterior(placed.Object);
        else AddNewMapObject(placed, Entry!.name);

        RecordPlacement();
        return placed;
    }

    /// <summary>Until the pointer moves on, the new object under the preview counts as no obstacle: no red preview.</summary>
    protected void RecordPlacement()
    {
        _message = NearStructure;
        _messageAt = Position;
        _placedAt = Position;
        _placedFrame = Time.FrameCount;
    }

    /// <summary>A record of each object that it keeps.</summary>
    protected List<T> Describe<T>(Action<T, MapObjectControl>? complete = null) where T : ObjectData, new()
    {
        var records = new List<T>();
        foreach (var placed in objects.SelectMany(list => list).Where(placed => placed != null))
        {
            var control = placed.Get<MapObjectControl>()!;
            records.Add(ObjectData.Of<T>(control.Place, control.Turn, control.SubState));
            complete?.Invoke(records[^1], control);
        }
        return records;
    }

    protected void Restore<T>(IEnumerable<T>? records, Action<T, MapObjectControl>? complete = null) where T : ObjectData
    {
        foreach (var record in records ?? [])
        {
            var saved = record.ToSaved(state);
            mg.Placed.Rebuild(saved);
            if (mg.Placed.FindAt(saved.Place).IsAlive(out var control)) complete?.Invoke(record, control);
        }
    }

    private void ShowPreview(bool isShown)
    {
        selected.Object.SetActive(isShown);
        cursorObject?.Object.SetActive(isShown);
    }

    private void ShowRefusal(string? refusal)
    {
        Refusal = refusal;
        cursorObject?.Show(refusal != null);
        selected.Show(refusal != null);
        if (refusal == _message || refusal == null && Position == _messageAt) return;

        _message = refusal;
        _messageAt = Position;
        if (refusal != null && ShowsRefusals) ControlManager.current.SendPlayerMessage(refusal);
    }
}
