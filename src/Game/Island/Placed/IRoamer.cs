namespace KorvelEngine.Editor;

/// <summary>Something that is placed on the island and then walks off, so that it cannot hang on a chunk.</summary>
public interface IRoamer
{
    /// <summary>Called before its first hook.</summary>
    void LeaveHome(MapObjectControl home);
}
