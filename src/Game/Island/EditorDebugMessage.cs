using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Tells those who fill the catalogues what the island misses.</summary>
public static class EditorDebugMessage
{
    public static void MissingPrefabError(string objectName, int xPos, int yPos) =>
        Log.Error($"missing prefab\nobject name: {objectName}\nx: {xPos}\ny: {yPos}\n");
}
