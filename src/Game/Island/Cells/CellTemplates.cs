using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The unseen blocks that the island's ground is made of. They lie on their backs: their z points up and is 1.5 m long.</summary>
public static class CellTemplates
{
    public const string BorderTag = "Border";

    public static readonly Template Cell = new("Cube", cell =>
    {
        AddBlock(cell);
        cell.Add<CubeInfoHolder>();
    });

    /// <summary>Has <see cref="BorderTag"/>, since nobody sees it.</summary>
    public static readonly Template Border = new("Border Cube", wall =>
    {
        AddBlock(wall).Size = new(1, 1, 5);
        wall.Tag = BorderTag;
    });

    /// <summary>Above water that touches land, so that no animal gets in. People and clicks pass through.</summary>
    public static readonly Template ShoreWall = new("Shore Wall", wall =>
    {
        wall.Layer = Layers.WaterObstacle;
        wall.Add<BoxCollider>(box =>
        {
            box.Size = new(1, 1, 6);
            box.Center = new(0, 0, 2.5f);
        });
    });

    /// <summary>In the order of <see cref="PathPiece"/>. Their top is what one sees and walks on.</summary>
    public static readonly Template[] PathPieces = [.. Enum.GetValues<PathPiece>().Select(piece => new Template($"Path {piece}", path =>
    {
        path.Layer = Layers.Paths;
        path.Add<BoxCollider>(box =>
        {
            box.Size = new(1, 1, 0.1f);
            box.Center = new(0, 0, -0.05f);
        });
        if (TheGameplay.Get().isMapEditorScene) path.Add<PathCollisionControl>();
    }))];

    private static BoxCollider AddBlock(SceneObject block)
    {
        block.Tag = "Cube";
        block.Layer = Layers.Cells;
        block.Transform.LocalScale = new(1, 1, CubeInfoHolder.LevelHeight);
        return block.Add<BoxCollider>();
    }
}
