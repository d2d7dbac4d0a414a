using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Where one may till and sow. Without an island everything is lawn.</summary>
public static class Farmland
{
    /// <summary>Nearer than this to the middle of a cell, a soil or plant stands in it.</summary>
    public const float CellRadius = 0.5f;

    // A bunch of flowers is as wide as a cell and stands anywhere in its own.
    private const float FlowerReach = 1f;

    /// <summary>Lawn, or the earth of a field; no path, paving or sand, nor the soccer pitch.</summary>
    public static bool CanTill(Vector3 pos) => !CellAt(pos).IsAlive(out var cell) || IsField(pos)
        || (cell.state == State.Ground && !MakeGrid.current!.ground.IsCovered(cell));

    public static bool HasRoomForSoil(Vector3 pos) => CanTill(pos) && Soil.GetNearest(pos, CellRadius) == null;

    /// <summary>Crops want tilled soil or a field; a tree is content with lawn.</summary>
    public static bool HasRoomFor(PlantData plant, Vector3 pos) => Plant.GetNearest(pos, CellRadius) == null
        && (plant.is_tree ? CanTill(pos) : IsField(pos) || Soil.GetNearest(pos, CellRadius) != null);

    /// <summary>The island's fields cannot show that they are wet, so what is sown there gets soil of its own.</summary>
    public static void TillIfField(Vector3 pos)
    {
        if (IsField(pos) && HasRoomForSoil(pos) && ConstructionData.Get("soil") is { } soil) Construction.Create(soil, pos);
    }

    /// <summary>Flowers, ferns and grass of the island make way for soil, and are back when it is levelled.</summary>
    public static void ShowFlowers(Vector3 soil, bool shown)
    {
        for (var neighbour = 0; neighbour < 9; neighbour++)
        {
            var cell = soil + new Vector3(neighbour / 3 - 1, 0, neighbour % 3 - 1);
            if (!FlowersAt(cell).IsAlive(out var flowers) || Vector3.Distance(flowers.Position, soil) > FlowerReach) continue;

            flowers.SetActive(shown && Soil.GetNearest(flowers.Position, FlowerReach) == null);
        }
    }

    private static SceneObject? FlowersAt(Vector3 pos)
    {
        if (!CellAt(pos).IsAlive(out var cell)) return null;
        if (!MakeGrid.current!.treeArray[cell.Row, cell.Column].IsAlive(out var growing)) return null;

        var control = growing.Get<MapObjectControl>()!;
        return control.entry is { solid: Solid.None or Solid.Heap, template: "" } ? control.look : null;
    }

    private static bool IsField(Vector3 pos) => CellAt(pos).IsAlive(out var cell) && cell.state == State.Path
        && MakeGrid.current!.catalogues.Path.ElementAtOrDefault(cell.pathType) is { cover: GroundCover.Soil };

    private static CubeInfoHolder? CellAt(Vector3 pos) => MakeGrid.current == null ? null : MakeGrid.current.GetCellAt(pos);
}
