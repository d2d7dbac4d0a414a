/*
 * Sets up a small island whose server is a script in memory. The constructor registers models and
 * templates, lets the master answer and only then adds the grid. Draw, Lay and Put fill the lists
 * Cells and Things, and the answers pick the records of the requested chunks from these lists.
 * Load plays the world until the whole island has come. Records are shared, not copied, so a test
 * can alter one that it got back, and later replies show the change.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using KorvelEngine.Game;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.Grid;

/// <summary>The grid of the shared world, 80 by 40 cells, and a master server that keeps what the test lays out.</summary>
internal sealed class IslandWorld : TestWorld, IDisposable
{
    public readonly ScriptedMaster Master = new();
    public readonly List<MongoMapCube> Cells = [];
    public readonly List<MongoMapObject> Things = [];

    public IslandWorld(bool isShared = true)
    {
        GameModels.OpenWorks();
        GameTemplates.Register();
        Rules = Add<TheGameplay>();
        Rules.isMetaverseScene = isShared;
        Serve();
        SceneObject.Compose(() => Grid = Island.Add());
        Grid.rows = 80;
        Grid.columns = 40;
    }

    public TheGameplay Rules { get; }
    public MakeGrid Grid { get; private set; } = null!;

    /// <summary>
    /// The lists are read when a request is answered, so records added after the constructor are
    /// served too. Calling this again replaces refusals that a test has set up. The two waits let a
    /// test hold back the cells of certain ranges, or all things.
    /// </summary>
    public void Serve(Func<ChunkRange, Task>? cellsWaitFor = null, Task? thingsWaitFor = null)
    {
        Master.Answer("/use_map_cubes", 200, "{}");
        Master.Answer("/load_map_cubes", async body =>
        {
            var asked = Json.Read<ClientRequestLoadMapCubes>(body)!;
            var range = new ChunkRange(asked.minX, asked.maxX, asked.minY, asked.maxY);
            if (cellsWaitFor != null) await cellsWaitFor(range);
            var found = Cells.FindAll(cell => range.Contains(cell.chunkX, cell.chunkY));
            return Json.Write(new ClientRequestUpdateMapCubes { mapCubes = found });
        });
        Master.Answer("/load_map_objects", async body =>
        {
            if (thingsWaitFor != null) await thingsWaitFor;
            var asked = Json.Read<ClientRequestLoadMapObjects>(body)!;
            var range = new ChunkRange(asked.minX, asked.maxX, asked.minY, asked.maxY);
            // Things are stored in quarter cells, so a chunk of 10 cells is 40 wide: x 316 belongs
            // to chunk 7.
            var found = Things.FindAll(thing => asked.itemTypes!.Contains(thing.itemType!) && range.Contains(thing.x / 40, thing.z / 40));
            return Json.Write(new ClientRequestUpdateMapObjects { mapObjects = found });
        });
    }

    /// <summary>
    /// Lays cells out as seen from above, x to the right and z up, with the lower left one at a place; rows are parted by blanks.
    /// Digits are lawn of that height, ~ w W water of height 0 to 2, # and a earth of height 0 and 1, + is paving, : sand, = a field and
    /// % boards.
    /// </summary>
    public void Draw(int x, int z, string drawing, bool isRound = false)
    {
        var lines = drawing.Split(' ');
        for (var j = 0; j < lines.Length; j++)
        {
            for (var i = 0; i < lines[j].Length; i++)
            {
                var (state, height, path) = lines[j][i] switch
                {
                    '~' => (State.Water, 0, -1),
                    'w' => (State.Water, 1, -1),
                    'W' => (State.Water, 2, -1),
                    '#' => (State.Path, 0, 0),
                    'a' => (State.Path, 1, 0),
                    '+' => (State.Path, 0, 1),
                    ':' => (State.Path, 0, 2),
                    '=' => (State.Path, 0, 3),
                    '%' => (State.Path, 0, 4),
                    var digit => (State.Ground, digit - '0', -1),
                };
                // The first line is the top one: of three lines drawn at z 20, it goes to z 22.
                var cell = Lay(x + i, z + lines.Length - 1 - j);
                cell.state = (int)state;
                cell.height = height;
                cell.pathType = path;
                cell.waterCorner = isRound;
                cell.pathCorner = isRound;
                cell.cliffCorner = isRound && height > 0;
            }
        }
    }

    public MongoMapCube Lay(int row, int column)
    {
        // The chunk is set from the cell and not from the uid, so a record whose uid a test spoils
        // is still served with its chunk.
        Cells.Add(new() { uid = $"Cube_{row}_{column}", pathType = -1, canModify = true, chunkX = row / 10, chunkY = column / 10 });
        return Cells[^1];
    }

    public MongoMapObject Put(State kind, string name, float x, float z, int rotation = 0)
    {
        Things.Add(RecordOf(kind, name, x, z, rotation));
        return Things[^1];
    }

    /// <summary>
    /// Makes a record with a new _id without handing it to the master, which suits changes that are
    /// announced directly. An unknown name gives subState -1. Places are cut to quarter cells: 5.5
    /// becomes 22.
    /// </summary>
    public MongoMapObject RecordOf(State kind, string name, float x, float z, int rotation = 0) => new()
    {
        _id = Guid.NewGuid().ToString(),
        itemType = kind.ToString(),
        subState = kind == State.Fence ? 0 : Array.FindIndex(Grid.GetObjectEntries(kind), entry => entry.name == name),
        x = (int)(x * 4),
        y = kind is State.Prop or State.Decal or State.Vehicle ? -3 : 0,
        z = (int)(z * 4),
        rotation = rotation,
        isExisting = true,
    };

    public MakeGrid Load()
    {
        PlayUntil(() => Island.IsWhole, "the whole island", 60);
        return Grid;
    }

    /// <summary>
    /// Inactive objects are included, because things in sleeping chunks count as well.
    /// </summary>
    public List<MapObjectControl> FindPlaced() => Grid.Object.GetAllBelow<MapObjectControl>(inactiveToo: true);

    /// <summary>The top of what one stands on there; null without anything.</summary>
    public static float? HeightAt(float x, float z) =>
        Physics.Ray(new(x, 20, z), -Vector3.UnitY, out var hit, mask: Layers.Ground) ? MathF.Round(hit.Point.Y, 2) : null;

    /// <summary>
    /// A using statement calls Dispose through the interface, and naming IDisposable again on this
    /// class leads that call here. The inner Dispose is the inherited one; calling it directly on
    /// an IslandWorld would leave the master open.
    /// </summary>
    void IDisposable.Dispose()
    {
        Master.Dispose();
        Dispose();
    }
}
