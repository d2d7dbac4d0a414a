using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Logs what is missing in the catalogues.</summary>
public static class EditorDebugMessage
{
    public static void MissingPrefabError(string objectName, int xPos, int yPos) =>
        Log.Error($"missing prefab\nobject name: {objectName}\nx: {xPos}\ny: {yPos}\n");
}
