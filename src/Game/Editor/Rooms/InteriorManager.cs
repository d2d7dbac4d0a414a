/*
 * Turns the stored room of CurrentBuilding into scene objects and back again. CurrentBuilding has
 * to be set before the script is enabled and stay set until it is disabled, since both handlers
 * return early without it. OnEnable takes the size from the room, builds floor, bounds and
 * backdrop, then loads furniture and, after it, wall decorations. OnDisable saves the live objects
 * into the room before destroying what is under cubeHolder. While IsOpen is set,
 * BuildingInterior.WriteTo saves the live lists first.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>
/// The view of a room, at the world's origin. It is built when it is switched on, and stored in its house when switched off.
/// </summary>
public class InteriorManager : Script
{
    // What hangs on a wall looks along the wall's x.
    private const int DecorationTurn = 2;

    private static readonly Color s_backdrop = Color.Parse("46557A");

    public MakeGrid mg = null!;

    /// <summary>What the room's camera turns around.</summary>
    public SceneObject editorCamera = null!;

    /// <summary>The parent of the floor and of everything on it.</summary>
    public SceneObject cubeHolder = null!;

    public int rows = 4, columns = 4;
    public InteriorCubeInfoHolder[,] cubeInfo = new InteriorCubeInfoHolder[0, 0];

    public MapObjectControl? CurrentBuilding { get; set; }
    public BuildingInterior Room { get; private set; } = null!;
    public Vector2 Size => new(rows, columns);

    /// <summary>
    /// Walls count as furniture here, but WallDecoration does not: it has a list of its own in the
    /// room.
    /// </summary>
    public static bool IsFurniture(State kind) =>
        kind is State.Interior or State.Table or State.Chair or State.Wardrobe or State.Bed or State.FloorDecoration or State.Wall;

    protected override void OnEnable()
    {
        if (CurrentBuilding == null) return;

        Room = BuildingInterior.Of(CurrentBuilding);
        Room.IsOpen = true;
        GetSize();
        GenerateGrid();
        LoadObjects();
        // Cells are centred on whole numbers, so 4 rows span -0.5 to 3.5 and their middle is 4 / 2
        // - 0.5 = 1.5. The limits of the pan below are those same edges.
        editorCamera.Transform.LocalPosition = new(rows / 2f - 0.5f, 0, columns / 2f - 0.5f);
        var pan = editorCamera.Get<CameraPan>()!;
        pan.min = new(-0.5f);
        pan.max = pan.min + Size;
    }

    protected override void OnDisable()
    {
        if (CurrentBuilding == null) return;

        // SaveData reads the live objects, so it has to run before the lists are cleared and the
        // objects destroyed.
        Room.SaveData();
        Room.IsOpen = false;
        Room.interiorObjects.Clear();
        Room.wallDecorObjects.Clear();
        RemoveInterior();
    }

    public MapObjectControl Furnish(SavedObject saved) =>
        MapObjectControl.MakeLoose(mg.GetObjectEntries(saved.Place.Kind)[saved.SubState].prefab, mg, saved, cubeHolder);

    /// <param name="place">Measured from the wall.</param>
    public MapObjectControl Hang(WallHandler wall, MapPlace place, int subState)
    {
        var saved = new SavedObject("", place, DecorationTurn, subState);
        // With the wall as parent, the place is relative to it, and BuildingInterior can find the
        // wall's index through Object.Parent when it saves.
        var decoration = MapObjectControl.MakeLoose(mg.catalogues.WallDecoration[subState].prefab, mg, saved, wall.Object);
        wall.Hang(decoration.Object);
        return decoration;
    }

    public void GetSize()
    {
        rows = Room.cubeInfo.GetLength(0);
        columns = Room.cubeInfo.GetLength(1);
    }

    public void GenerateGrid()
    {
        cubeInfo = new InteriorCubeInfoHolder[rows, columns];
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++) cubeInfo[row, column] = InteriorCubeInfoHolder.AddTo(this, row, column);

        var middle = new Vector3(rows / 2f - 0.5f, 0, columns / 2f - 0.5f);
        var foundation = GameModels.Get("room_foundation")!.AddTo(cubeHolder);
        foundation.Transform.LocalPosition = middle;
        foundation.Transform.LocalScale = new(rows + 0.4f, 1, columns + 0.4f);
        AddBackdrop();

        // Nobody walks off the floor, with walls or without.
        var bounds = new SceneObject("Bounds", cubeHolder) { Layer = Layers.Default };
        foreach (var side in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
        {
            // Each box is as large as the room and shifted by its full size. With 4 rows the one
            // towards +x is centred at 1.5 + 4 = 5.5 and starts at 3.5, just at the floor's edge.
            var box = bounds.Add<BoxCollider>();
            box.Size = new(rows, 10, columns);
            box.Center = middle + side * new Vector3(rows, 0, columns);
        }
    }

    /// <summary>A plain box around the room, in place of the sky.</summary>
    private void AddBackdrop()
    {
        const float half = 120;
        var side = new FlatMesh().Add(-half, -half, half, half).ToMesh("backdrop");
        FlatMesh.AddRenderer(new SceneObject("Backdrop", cubeHolder) { Position = -Vector3.UnitY / 2 }, s_backdrop).Mesh = side;
        for (var yaw = 0; yaw < 360; yaw += 90)
        {
            var wall = new SceneObject("Backdrop", cubeHolder) { Rotation = Angles.FromEuler(90, yaw, 0) };
            // Each sheet is pushed back against its own up direction by half its width, so the
            // four enclose a square of 240 with their up sides facing inwards.
            wall.Position = -wall.Transform.Up * half;
            FlatMesh.AddRenderer(wall, s_backdrop).Mesh = side;
        }
    }

    public void LoadObjects()
    {
        // The stored order has to be kept, because a decoration's parentIndex is a position in
        // interiorObjects. A wall's mode comes out of its rotation: 10 gives 10 / 8 = 1.
        foreach (var info in Room.interiorInfo)
        {
            Room.interiorObjects.Add(Furnish(info.ToSaved()));
            if (Room.interiorObjects[^1].Get<WallHandler>().IsAlive(out var wall)) wall.Show(info.WallMode);
        }

        foreach (var record in Room.wallDecorInfo)
        {
            // An index of -1 or past the end yields null, and such a decoration is skipped, as is
            // one whose parent is not a wall.
            if (Room.interiorObjects.ElementAtOrDefault(record.parentIndex).IsAlive(out var parent)
                && parent.Get<WallHandler>().IsAlive(out var wall))
                Room.wallDecorObjects.Add(Hang(wall, record.ToSaved(State.WallDecoration).Place, record.subState));
        }
    }

    public void RemoveInterior()
    {
        // Runs backwards so that a child leaving the holder does not shift the indexes still to be
        // visited.
        for (var i = cubeHolder.ChildCount - 1; i >= 0; i--) cubeHolder.GetChild(i).Destroy();
    }
}
