using Quorrin.Engine;

namespace KorvelEngine.Editor;

// Trees, bushes and rocks: one to a cell.
public partial class MakeGrid
{
    // The first entry of the catalogue wants room when it is planted: level, dry ground all around, and none of its like.
    public const int SpacedTree = 1;

    /// <summary>The place in the catalogue plus one; 0 for none.</summary>
    public int[,] tree = null!;

    public SceneObject?[,] treeArray = null!;

    public void RemoveTree(string? _id, float x, float y, float z)
    {
        Changes.RecordRemoval(_id, State.NaturalFeature, new(x, y, z));
        var (row, column) = MapPlace.Of(State.NaturalFeature, new(x, y, z)).Cell;
        ClearTree(row, column);
    }

    private void OnAutoLoadTree(ChunkRange range) => Placed.Load(State.NaturalFeature, range, "NATURAL FEATURES");

    private bool CheckAdjacent(int x, int y, int[,] array, int value, bool corners) =>
        Around(x, y, corners).Any(cell => array[cell.Row, cell.Column] == value);

    private bool CheckAdjacentHeight(int x, int y, int value, bool corners) => Around(x, y, corners).All(cell => cell.height == value);

    /// <param name="rounded">Water across a corner does not count where that corner is round.</param>
    private bool CheckAdjacentWater(int x, int y, bool corners, bool rounded) => Around(x, y, corners)
        .Any(cell => cell.state == State.Water && !(rounded && cell.waterCorner && cell.Row != x && cell.Column != y));

    /// <summary>Without cells that have not come yet.</summary>
    internal IEnumerable<CubeInfoHolder> Around(int x, int y, bool corners)
    {
        for (var row = x - 1; row <= x + 1; row++)
        {
            for (var column = y - 1; column <= y + 1; column++)
            {
                var steps = Math.Abs(row - x) + Math.Abs(column - y);
                if ((steps == 1 || corners && steps == 2) && IsInside(row, column) && HasArrived(row, column))
                    yield return cubeArray[row, column];
            }
        }
    }

    /// <summary>Puts it up whatever the ground is like. Null where another one stands.</summary>
    internal MapObjectControl? PutTree(SavedObject saved)
    {
        var (row, column) = saved.Place.Cell;
        if (!IsInside(row, column) || treeArray[row, column] != null) return null;

        var planted = Placed.Put<RemoveTree>(catalogues.NaturalFeature[saved.SubState].prefab, saved);
        treeArray[row, column] = planted.Object;
        tree[row, column] = saved.SubState + 1;
        return planted;
    }

    /// <summary>Entry <paramref name="val"/> - 1 can be planted on this cell. What was saved stands all the same.</summary>
    public bool CanPlant(int row, int column, int val)
    {
        var cell = cubeArray[row, column];
        if (tree[row, column] != 0 || fence[row, column] != 0 || cell.state == State.Water) return false;
        if (val != SpacedTree) return true;

        return !CheckAdjacent(row, column, tree, SpacedTree, corners: true)
            && CheckAdjacentHeight(row, column, cell.height, corners: true)
            && !CheckAdjacentWater(row, column, corners: true, rounded: true);
    }

    internal void ClearTree(int row, int column)
    {
        DestroyIn(treeArray, row, column);
        tree[row, column] = 0;
    }
}
