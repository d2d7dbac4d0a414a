namespace KorvelEngine.Editor;

/// <summary>Places furniture. The open room keeps it.</summary>
public class InteriorPlacer : ObjectPlacer;
