using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Knows the island files in the player's folder.</summary>
public class SaveManager : Script
{
    public string[] saveFiles = [];

    public void GetLoadViles()
    {
        try
        {
            saveFiles = Directory.GetFiles(Directory.CreateDirectory(IslandFile.Folder).FullName, $"*.{IslandFile.Ending}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The island files cannot be listed: {error.Message}");
            saveFiles = [];
        }
    }
}
