using System.Numerics;

namespace KorvelEngine.Editor;

// The grid's traffic with the master server, which components beside it carry out.
public partial class MakeGrid
{
    public CellStreamer Streamer { get; private set; } = null!;
    public PlacedObjects Placed { get; private set; } = null!;
    public MapChanges Changes { get; private set; } = null!;
    public FrameBudget Budget { get; } = new();

    /// <summary>All cells and objects have come and are drawn.</summary>
    public bool IsWhole => IsBuilt && (!Streamer.IsOn || IsFullyLoaded()) && !IsBusy;

    public bool IsBusy => Streamer.RangesUnderWay > 0 || Placed.IsLoading || ground.IsBusy;

    public bool IsFullyLoaded() => IsBuilt && Streamer.HasEverything();

    /// <summary>The cell has arrived from the master server. Always true where nothing is streamed.</summary>
    public bool HasArrived(int row, int column) => Streamer.HasArrived(row, column);

    public bool HasCellsAround(int row, int column)
    {
        for (var i = row - 1; i <= row + 1; i++)
            for (var j = column - 1; j <= column + 1; j++)
                if (IsInside(i, j) && !HasArrived(i, j)) return false;
        return true;
    }

    /// <summary>The ground at the place has come and is drawn. Outside the grid, that of the nearest chunk.</summary>
    public bool HasGroundAt(Vector3 place) =>
        IsBuilt && ground.HasDrawn(Math.Clamp(ChunkOf(place.X), 0, cubeholdsizex - 1), Math.Clamp(ChunkOf(place.Z), 0, cubeholdsizey - 1));

    /// <summary>Ground and objects have come, and their colliders are awake.</summary>
    public bool IsReadyAt(Vector3 place) => HasGroundAt(place) && GetChunk(place.X, place.Z).IsActiveInHierarchy && !AwaitsObjectsAt(place);

    /// <summary>A bridge or stairs may still be on their way to this place.</summary>
    private bool AwaitsObjectsAt(Vector3 place) => Placed.IsLoadingChunk(ChunkOf(place.X), ChunkOf(place.Z));

    private void AddStorage()
    {
        Streamer = Object.Add<CellStreamer>(streamer => streamer.Grid = this);
        Placed = Object.Add<PlacedObjects>(placed => placed.Grid = this);
        Changes = Object.Add<MapChanges>(changes => changes.Grid = this);
        Object.Add<GroundInUse>(use => use.Grid = this);
    }
}
