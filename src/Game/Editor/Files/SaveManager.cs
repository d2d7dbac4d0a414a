using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Knows the files in the player's folder.</summary>
public class SaveManager : Script
{
    public string[] saveFiles = [];

    /// <summary>For a save button that takes a name. The editor has one island file, which its hub writes.</summary>
    public void OnSave() { }

    public void GetLoadViles()
    {
        try
        {
            saveFiles = Directory.GetFiles(Directory.CreateDirectory(SavedIsland.Folder).FullName);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The island files cannot be listed: {error.Message}");
            saveFiles = [];
        }
    }
}
