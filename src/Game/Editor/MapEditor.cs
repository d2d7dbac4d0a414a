/*
 * Builds the whole editor below one "Island" object. The constructor adds the hub, the grid and
 * the scripts that read pictures and saved files; AddInside and AddOutside then each add a camera
 * rig, a cursor and one hidden placer for each kind of thing. The screen is added last and works
 * on the finished editor. Both halves share the grid, the avatar and the player's camera, and
 * InfoHolder.isInteriorMode decides which cursor counts.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>The map editor in a scene: the island, the cursors with their tools, the cameras and the screen.</summary>
public sealed class MapEditor
{
    // The camera is high up, and a builder has to see which corners are round.
    private const float CoarseGroundFrom = 60;

    // Cups on a table stay in view at the lowest quality, too.
    private const float Detail = 1.5f;

    /// <summary>On the meadow that is free to build on, with the edge of the village in view.</summary>
    private static readonly Vector3 s_meadow = new(92, 0, 22);

    private readonly Template _avatar;

    private MapEditor(Template avatar, SceneObject playerCamera)
    {
        _avatar = avatar;
        PlayerCamera = playerCamera;
        var root = new SceneObject("Island");
        Hub = root.Add<EditorHub>();
        Hub.mg = Island.AddGrid(root);
        Grid = Hub.mg;
        Grid.ground.FarFrom = CoarseGroundFrom;
        var edited = root.Add<EditedGrid>();
        edited.fakewaterMat = FlatMesh.MakeMaterial("Pending water", Color.Parse("2FA9D6").WithAlpha(0.75f));
        edited.stencilMat =
        [
            FlatMesh.MakeMaterial("Foreign ground", Color.Parse("2A2F63").WithAlpha(0.5f)),
            FlatMesh.MakeMaterial("Foreign border", Color.Parse("FFF5CC").WithAlpha(0.9f)),
        ];
        // MapImport.CreateFromMap gets this script through the grid and reads its pixels without a
        // null check, so an import can't do without it.
        root.Add<ReadMap>();
        root.Add<SavedIsland>();
        root.Add<SavedRooms>();
    }

    public EditorHub Hub { get; }
    public MakeGrid Grid { get; }
    public SceneObject PlayerCamera { get; }

    /// <summary>What the camera outside looks at, and the awake chunks follow.</summary>
    public SceneObject Center { get; private set; } = null!;

    public CameraMove OutsideRig { get; private set; } = null!;
    public FollowTime OutsideCursor { get; private set; } = null!;
    public InteriorCursor InsideCursor { get; private set; } = null!;
    public InteriorManager Interior { get; private set; } = null!;
    /// <summary>
    /// Ask again after a change of mode instead of keeping the result: both cursors exist all the
    /// time.
    /// </summary>
    public FollowTime Cursor => InfoHolder.isInteriorMode ? InsideCursor : OutsideCursor;

    /// <summary>Call it while hooks are held back, as in a scene's Build.</summary>
    /// <param name="avatar">Who walks around in player mode.</param>
    /// <param name="playerCamera">With a <see cref="TheCamera"/>.</param>
    public static MapEditor Add(Template avatar, SceneObject playerCamera)
    {
        playerCamera.SetActive(false);
        var editor = new MapEditor(avatar, playerCamera);
        // AddInside has to come first, because AddOutside hands Interior to the InteriorEditor and
        // would hand over null otherwise. The screen needs OutsideRig, so it follows both.
        editor.AddInside();
        editor.AddOutside();
        Menus.EditorScreen.Add(editor);
        return editor;
    }

    private void AddOutside()
    {
        Center = Grid.centerobject;
        Center.SetParent(Grid.exterior);
        Grid.firstCenter = s_meadow;
        var pan = Center.Add<CameraPan>();
        // The first number is for rows, the second for columns. With 128 of each, the range is 2
        // to 126 across the rows and -1 to 129 across the columns.
        pan.min = new(2, -1);
        pan.max = new(Grid.rows - 2, Grid.columns + 1);
        new SceneObject("Foreign tint", Grid.exterior).Add<ForeignTint>().mg = Grid;
        new SceneObject("Pending water", Grid.exterior).Add<PendingWater>().mg = Grid;

        OutsideRig = AddCamera(Center);
        OutsideRig.zoom = 29;
        OutsideRig.eye.Detail = Detail;
        var cursor = AddCursor<FollowTime>(Grid.exterior, OutsideRig);
        OutsideCursor = cursor;
        AddPlacer<BuildingPlacer>(cursor, State.Building);
        AddPlacer<SlopeInclinePlacer>(cursor, State.BridgeIncline);
        AddPlacer<FencePlacer>(cursor, State.Fence);
        AddPlacer<TreePlacer>(cursor, State.NaturalFeature);
        AddPlacer<VehiclePlacer>(cursor, State.Vehicle);
        AddPlacer<PropPlacer>(cursor, State.Prop);
        AddPlacer<DecalPlacer>(cursor, State.Decal);
        AddPlacer<TablePlacer>(cursor, State.Table);
        AddPlacer<DesktopItemPlacer>(cursor, State.DesktopItem);

        // No tool puts furniture outside, but an island file may have some there.
        foreach (var kind in Enum.GetValues<State>().Where(kind => InteriorManager.IsFurniture(kind) && kind != State.Table))
            AddPlacer<ObjectPlacer>(cursor, kind, isTool: false);

        new SceneObject("Ruler", Grid.exterior).Add<Ruler>().cursor = cursor;
        // This tool goes into a field of its own on the cursor, not through AddPlacer into
        // cursors.
        cursor.interiorEditor = AddHidden("Interior tool", cursor);
        var opener = cursor.interiorEditor.Add<InteriorEditor>();
        opener.cursor = cursor;
        opener.interior = Interior;
    }

    private void AddInside()
    {
        var root = new SceneObject("Interior", Hub.Object);
        // The inside camera and cursor both hang below this object, so they start switched off
        // with the room.
        root.SetActive(false);
        Interior = root.Add<InteriorManager>();
        Interior.mg = Grid;
        Hub.interior = Interior;
        Interior.cubeHolder = new SceneObject("Room", root);
        Interior.editorCamera = new SceneObject("Room center", root);
        Interior.editorCamera.Add<CameraPan>();

        var rig = AddCamera(Interior.editorCamera);
        rig.zoom = 5;
        var cursor = AddCursor<InteriorCursor>(root, rig);
        InsideCursor = cursor;
        cursor.interior = Interior;
        AddPlacer<WallPlacer>(cursor, State.Wall);
        AddPlacer<WallDecorationPlacer>(cursor, State.WallDecoration);
        AddPlacer<DesktopItemPlacer>(cursor, State.DesktopItem);
        // Wall is left out because WallPlacer already holds that kind, and a second placer would
        // take its place in cursors.
        foreach (var kind in Enum.GetValues<State>().Where(kind => InteriorManager.IsFurniture(kind) && kind != State.Wall))
            AddPlacer<InteriorPlacer>(cursor, kind);
    }

    /// <summary>
    /// The camera hangs below the rig and the rig below center, so that moving center carries the
    /// view along.
    /// </summary>
    private static CameraMove AddCamera(SceneObject center)
    {
        var rig = new SceneObject("Camera rig", center).Add<CameraMove>();
        rig.eye = new SceneObject("Editor camera", rig.Object).Add<Camera>();
        rig.eye.IsMain = true;
        rig.eye.FieldOfView = 36;
        rig.eye.FarBlur = default;
        return rig;
    }

    /// <summary>
    /// Makes a cursor with its footprint and its own hidden walker, which goes into cursor.player
    /// and not into cursors. Both walkers share the avatar and the player's camera, but each gets
    /// the rig of its own cursor as mapEditorCamera.
    /// </summary>
    private T AddCursor<T>(SceneObject parent, CameraMove rig) where T : FollowTime, new()
    {
        var cursor = new SceneObject("Cursor", parent).Add<T>();
        cursor.mg = Grid;
        cursor.mr = Footprint.AddTo(cursor.Object);

        var walker = AddHidden("Player", cursor).Add<WalkerPlacer>();
        cursor.player = walker;
        walker.mg = Grid;
        walker.cursor = cursor;
        walker.avatar = _avatar;
        walker.playerCamera = PlayerCamera;
        walker.mapEditorCamera = rig.Object;
        return cursor;
    }

    /// <summary>
    /// With isTool the placer is also entered in cursors under its kind, where a later one of the
    /// same kind replaces it. Without isTool it is only a child of the cursor, for things that no
    /// tool places there.
    /// </summary>
    private void AddPlacer<T>(FollowTime cursor, State kind, bool isTool = true) where T : ObjectPlacer, new()
    {
        var placer = AddHidden(kind.ToString(), cursor).Add<T>();
        placer.state = kind;
        placer.mg = Grid;
        placer.cursor = cursor;
        placer.selected = Footprint.AddTo(placer.Object);
        if (isTool) cursor.cursors[kind] = placer;
    }

    /// <summary>
    /// The child is switched off before the caller adds a script to it. Fields such as mg and
    /// cursor are filled in only after that, so hooks that ran at once would find them unset.
    /// </summary>
    private static SceneObject AddHidden(string name, FollowTime cursor)
    {
        var child = new SceneObject(name, cursor.Object);
        child.SetActive(false);
        return child;
    }
}
