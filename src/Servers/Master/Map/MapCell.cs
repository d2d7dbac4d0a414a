using KorvelEngine.Editor;

namespace Quorrin.Servers.Master;

/// <summary>How a cell of the ground looks. Two are equal when a game would draw them alike.</summary>
/// <param name="PathType">The index of its path, or -1 where there is none.</param>
internal readonly record struct MapCell(State State, int PathType, int Height, bool WaterCorner, bool CliffCorner, bool PathCorner);
