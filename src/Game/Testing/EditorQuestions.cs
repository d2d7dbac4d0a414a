using System.Globalization;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>What journeys can ask about the island's cells and the map editor.</summary>
internal static class EditorQuestions
{
    /// <summary>Where to click a place of the world, from the top left.</summary>
    /// <param name="place">x, y and z.</param>
    [Question("spot")]
    private static float[] PixelOf(string place)
    {
        var pixel = Cameras.Main!.ToScreen(new(NumbersOf(place)));
        return [pixel.X, Window.Height - pixel.Y];
    }

    /// <param name="place">Row and column.</param>
    [Question("cell")]
    private static string CoverOf(string place)
    {
        var numbers = NumbersOf(place);
        var cell = MakeGrid.current!.cubeArray[(int)numbers[0], (int)numbers[1]];
        return $"{cell.Cover} {cell.height}{(cell.isForeign ? " foreign" : "")}";
    }

    [Question("unsaved")]
    private static bool HasUnsaved() => EditorHub.Get().HasUnsaved || EditorHub.Get().IsSaving;

    /// <summary>What stands in the room of a house, or in the open one.</summary>
    [Question("room")]
    private static int CountFurniture(string house) => InfoHolder.isInteriorMode
        ? EditorHub.Get().interior.Room.interiorObjects.Count
        : Find.All<MapObjectControl>(inactiveToo: true).Where(placed => placed.Place.Uid == house)
            .Sum(placed => BuildingInterior.Of(placed).interiorInfo.Length);

    private static float[] NumbersOf(string text) =>
        Array.ConvertAll(text.Split(' '), word => float.Parse(word, CultureInfo.InvariantCulture));
}
