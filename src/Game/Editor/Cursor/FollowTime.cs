using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>
/// The editor's cursor. It snaps to the cell under the pointer, shows the placer of the chosen tool, and hands strokes to the cells and
/// removals to what it points at. It casts its own rays: the unseen walls along shores would catch the general pointer.
/// </summary>
public class FollowTime : Script
{
    protected const float Reach = 200;

    public MakeGrid mg = null!;

    /// <summary>The layers of the cells, and those of the slots on tables.</summary>
    public int layermask = 1 << Layers.Cells | 1 << Layers.Water, desktopLayerMask = 1 << TableHandler.SlotLayer;

    /// <summary>The placer of each tool that has one.</summary>
    public readonly Dictionary<State, ObjectPlacer> cursors = [];

    public WalkerPlacer player = null!;
    public SceneObject? interiorEditor;

    /// <summary>Shown for tools without a placer.</summary>
    public Footprint mr = null!;

    private readonly List<CubeInfoHolder> _stroke = [];
    private readonly List<Renderer> _renderers = [];
    private CubeInfoHolder? _strokeEnd;
    private MapObjectControl? _outlined;
    private Vector2? _lastRemoval;
    private double _nextSound;

    /// <summary>The last one that the pointer was on.</summary>
    public CubeInfoHolder? Cell { get; private set; }

    /// <summary>The place on a table that the pointer is on, with the tool for small things.</summary>
    public SceneObject? Slot { get; private set; }

    /// <summary>The pointer is in the world, and no window waits for an answer.</summary>
    public bool IsPointing { get; private set; }

    /// <summary>The left button has gone down in the world, in this frame.</summary>
    public bool IsClicked => IsPointing && Input.IsPressed(Key.Mouse0);

    /// <summary>It is still held.</summary>
    public bool IsDragging { get; private set; }

    /// <summary>The cells that a held button has passed in this frame, without gaps however quick the hand was.</summary>
    public List<CubeInfoHolder> Stroke => _stroke;

    protected static Ray PointerRay => Cameras.Main!.RayThrough(Input.PointerPosition);

    protected override void OnFirstFrame()
    {
        ControlManager.current.onStateChange += StateChange;
        ControlManager.current.onPreLoadEvent += DisableCursorPreview;
        foreach (var placer in Object.GetAllBelow<ObjectPlacer>(inactiveToo: true)) placer.InitializeEvents();
        StateChange();
    }

    protected override void OnFrame()
    {
        IsPointing = Cameras.Main != null && !Pointer.IsOverInterface && !Focus.IsInWindow && !FileDialogs.IsOpen && Follow();
        IsDragging = IsClicked || IsDragging && Input.IsHeld(Key.Mouse0);
        FindStroke();
        Outline(FindRemovable());
        if (!InfoHolder.isMapEditorMode) return;

        Paint();
        RemovePointed();
    }

    protected override void OnDisable()
    {
        IsPointing = false;
        IsDragging = false;
        Outline(null);
    }

    /// <summary>Null outside the island, or the room.</summary>
    public virtual CubeInfoHolder? GetCell(int row, int column) => mg.GetCell(row, column);

    public CubeInfoHolder? GetCellAt(Vector3 place) => GetCell(GroundMap.CellOf(place.X), GroundMap.CellOf(place.Z));

    /// <summary>How far below its level the ground is drawn there, or for what floats the water.</summary>
    public virtual float GetDepthAt(Vector3 place, bool floats) => mg.ground.GetDepthAt(place, floats);

    public void StateChange()
    {
        DisableCursorPreview();
        if (cursors.TryGetValue(InfoHolder.state, out var placer)) placer.Object.SetActive(true);
        else if (InfoHolder.state == State.Interior) ActiveInteriorEditor();
        mr.Object.SetActive(placer == null);
    }

    public virtual void DisableCursorPreview()
    {
        player.Object.SetActive(false);
        if (interiorEditor != null) interiorEditor.SetActive(false);
        foreach (var placer in cursors.Values) placer.Object.SetActive(false);
    }

    public void ActivePlayerMode()
    {
        DisableCursorPreview();
        mr.Object.SetActive(true);
        player.Object.SetActive(true);
    }

    public void ActiveInteriorEditor()
    {
        DisableCursorPreview();
        mr.Object.SetActive(true);
        if (interiorEditor != null) interiorEditor.SetActive(true);
    }

    /// <summary>The placed object that the pointer is on. One of the wanted kind may also be missed by a little.</summary>
    public MapObjectControl? FindPointed(State wanted) =>
        PointedThing.Find(PointerRay, wanted, Physics.Ray(PointerRay, out var ground, Reach, layermask) ? ground.Distance : Reach);

    public string ExplainNotOwn(MapObjectControl thing) => mg.GetCellAt(thing.Position).IsAlive(out var below) && !below.isForeign
        ? "Press \"Load my map\" to change what you have built before."
        : "This is not yours to change.";

    /// <summary>Moves to what the pointer is on. False when that is nothing.</summary>
    protected virtual bool Follow()
    {
        Slot = InfoHolder.state == State.DesktopItem && InfoHolder.isMapEditorMode ? FindSlot() : null;
        if (Slot != null)
        {
            Position = Slot.Position;
            return true;
        }

        if (!Physics.Ray(PointerRay, out var hit, Reach, layermask)) return false;
        if (!hit.Object.Get<CubeInfoHolder>().IsAlive(out var cell)) return false;

        Cell = cell;
        Position = new(cell.Row, cell.SurfaceHeight, cell.Column);
        mr.Transform.LocalPosition = -Vector3.UnitY * GetDepthAt(Position, floats: true);
        mr.Show(isRefused: cell.isForeign && InfoHolder.IsTerrainTool && InfoHolder.isMapEditorMode);
        return true;
    }

    /// <summary>Slots are small from above, so anywhere on a table counts for the nearest one.</summary>
    private SceneObject? FindSlot()
    {
        var ray = PointerRay;
        if (Physics.Ray(ray, out var hit, Reach, desktopLayerMask, triggersToo: true)) return hit.Object;
        if (!FindPointed(State.Table).IsAlive(out var thing) || !thing.GetAbove<TableHandler>().IsAlive(out var table)) return null;

        SceneObject? nearest = null;
        foreach (var slot in table.itemContainer)
            if (nearest == null || DistanceOf(slot) < DistanceOf(nearest)) nearest = slot;
        return nearest;

        float DistanceOf(SceneObject slot) => Vector3.Cross(slot.Position - ray.Origin, ray.Direction).LengthSquared();
    }

    private void FindStroke()
    {
        _stroke.Clear();
        if (!IsPointing || Cell == null || !IsDragging && !InfoHolder.IsTakingBack)
        {
            _strokeEnd = null;
            return;
        }

        var from = _strokeEnd != null && !IsClicked ? _strokeEnd : Cell;
        var (row, column) = (from.Row, from.Column);
        var alongX = Math.Abs(Cell.Row - row);
        var alongZ = Math.Abs(Cell.Column - column);
        for (int x = 0, z = 0; x + z < alongX + alongZ;)
        {
            // One step along one axis at a time, so that paths and fences join.
            if ((2 * x + 1) * alongZ < (2 * z + 1) * alongX) x++;
            else z++;
            if (GetCell(row + x * Math.Sign(Cell.Row - row), column + z * Math.Sign(Cell.Column - column)).IsAlive(out var cell))
                _stroke.Add(cell);
        }
        if (_stroke.Count == 0) _stroke.Add(Cell);
        _strokeEnd = Cell;
    }

    private void Paint()
    {
        if (IsClicked && Cell != null) TerrainBrush.Press(Cell);
        foreach (var cell in _stroke) PaintCell(cell);
        if (!Input.IsHeld(Key.Mouse0)) InfoHolder.SetClickMode(-1);
        if (mg.changedcubes.Count == 0) return;

        mg.ClearCubes();
        PlayStrokeSound(InfoHolder.state switch { State.Water => "splash", State.Cliff => "drop", _ => "step_2" });
    }

    protected virtual void PaintCell(CubeInfoHolder cell) => TerrainBrush.Pass(cell);

    /// <summary>Not for every cell of a quick drag.</summary>
    public void PlayStrokeSound(string name)
    {
        if (Time.UnscaledNow < _nextSound) return;

        _nextSound = Time.UnscaledNow + 0.15;
        GameSounds.Play(name);
    }

    /// <summary>What the pointer is on, if the chosen tool removes such things.</summary>
    private MapObjectControl? FindRemovable() =>
        IsPointing && InfoHolder.isMapEditorMode && !InfoHolder.IsTerrainTool
        && FindPointed(InfoHolder.state).IsAlive(out var thing) && thing.IsRemovedWith(InfoHolder.state) ? thing : null;

    private void Outline(MapObjectControl? thing)
    {
        if (thing != null && !thing.IsOwn && !InteriorEditor.CanOpen(thing)) thing = null;
        if (ReferenceEquals(thing, _outlined)) return;

        if (_outlined != null) SetOutline(_outlined, false);
        if (thing != null) SetOutline(thing, true);
        _outlined = thing;
    }

    private void SetOutline(MapObjectControl thing, bool isShown)
    {
        thing.look.GetAllBelow(_renderers, inactiveToo: true);
        foreach (var renderer in _renderers) renderer.IsOutlined = isShown;
        _renderers.Clear();
    }

    /// <summary>Houses and bridges take a press each.</summary>
    private static bool IsRemovedInPassing(MapObjectControl thing) =>
        thing.State is not (State.Building or State.BridgeIncline)
        && (Input.IsHeld(Key.Delete) || thing.State is State.Fence or State.NaturalFeature);

    private void RemovePointed()
    {
        var isPressed = Input.IsPressed(Key.Delete) || Input.IsPressed(Key.Mouse1);
        if (isPressed) _lastRemoval = null;
        if (!IsPointing || !isPressed && !Input.IsHeld(Key.Delete) && !Input.IsHeld(Key.Mouse1)) return;

        // A held key takes the next thing only after the pointer has moved on, or the table would follow its cup.
        if (_lastRemoval is { } last && Vector2.Distance(last, Input.PointerPosition) < 4) return;
        if (!FindRemovable().IsAlive(out var thing) || !isPressed && !IsRemovedInPassing(thing)) return;

        _lastRemoval = Input.PointerPosition;
        if (!thing.IsOwn)
        {
            ControlManager.current.SendPlayerMessage(ExplainNotOwn(thing));
            return;
        }

        if (InfoHolder.isInteriorMode) EditorHub.Get().MarkRoomChanged();
        thing.Remove();
        PlayStrokeSound("take");
    }
}
