using Quorrin.Engine;

namespace KorvelEngine;

// Which game is current, and how it comes from and goes to its file.
public partial class PlayerData
{
    private const string FirstName = "player";
    private const string AccountPrefix = $"{FirstName}_";

    private static PlayerData? s_playerData;
    private static string s_fileLoaded = "";

    static PlayerData() => Statics.OnReset(Unload);

    /// <summary>The current game, or null before the first one.</summary>
    public static PlayerData? Get() => s_playerData;

    public static bool IsLoaded() => s_playerData != null && s_fileLoaded != "";

    public static string GetLastSave() => SaveSystem.GetLastSave() is { Length: > 0 } name ? name : FirstName;

    /// <summary>The account whose game was opened last on this machine, or null.</summary>
    public static string? LastAccount =>
        GetLastSave() is var name && name.StartsWith(AccountPrefix) ? Uri.UnescapeDataString(name[AccountPrefix.Length..]) : null;

    public static bool HasLastSave() => HasSave(GetLastSave());
    public static bool HasSave(string filename) => SaveSystem.DoesFileExist(filename);

    /// <summary>Writes the game under the name it was loaded from.</summary>
    public bool Save() => Save(s_fileLoaded, this);

    /// <summary>
    /// Writes a game and makes it current. False when it could not be written; then the name of the last save stays as it was.
    /// </summary>
    public static bool Save(string filename, PlayerData? data, bool inBackground = false)
    {
        if (data == null || string.IsNullOrEmpty(filename)) return false;

        data.filename = filename;
        data.last_save = Time.Local;
        data.version = App.Version;
        s_playerData = data;
        s_fileLoaded = filename;
        if (!(inBackground ? SaveSystem.SaveFileInBackground(filename, data) : SaveSystem.SaveFile(filename, data))) return false;

        if (SaveSystem.GetLastSave() != filename) SaveSystem.SetLastSave(filename);
        return true;
    }

    /// <summary>
    /// Gives a player who has fainted their start values of health, food and water in the file, and leaves the rest of it as it was
    /// saved. The last save is at most a minute old, so they would faint again within that minute.
    /// </summary>
    public void ReviveInFile(string player_id) => SaveSystem.ChangeFileInBackground(filename, saved =>
    {
        var needs = saved.GetPlayerCharacter(player_id).attributes;
        foreach (var need in (AttributeType[])[AttributeType.Health, AttributeType.Hunger, AttributeType.Thirst]) needs.Remove(need);
    });

    public static PlayerData NewGame() => NewGame(GetLastSave());

    /// <summary>Nothing is written until the next save.</summary>
    public static PlayerData NewGame(string filename)
    {
        s_fileLoaded = filename;
        return s_playerData = new(filename);
    }

    /// <summary>Null when there is no such game or its file cannot be read.</summary>
    public static PlayerData? Load(string filename)
    {
        if (s_playerData != null && s_fileLoaded == filename) return s_playerData;

        s_playerData = SaveSystem.LoadFile(filename);
        if (s_playerData == null) return null;

        s_fileLoaded = filename;
        return s_playerData;
    }

    /// <summary>The current game if there is one, else the named one, else a new one under that name.</summary>
    public static PlayerData AutoLoad(string filename) => s_playerData ?? Load(filename) ?? NewGame(filename);

    /// <summary>The current game; at the very first call the last one that was saved, or a new one.</summary>
    public static PlayerData LoadLast() => s_playerData ?? AutoLoad(GetLastSave());

    /// <summary>
    /// Makes the game of an account current. Each has a file of its own, so people who share a machine share nothing else.
    /// </summary>
    public static PlayerData OpenAccount(string account_id)
    {
        var filename = FileOf(account_id);
        if (s_fileLoaded != filename || SaveSystem.IsUnreadable(filename)) Unload();
        SaveSystem.SetLastSave(filename);
        return AutoLoad(filename);
    }

    /// <summary>
    /// Keeps the game of an account for this window, until <see cref="ReleaseAccount"/> or the end of the program. False while another
    /// window has it.
    /// </summary>
    public static bool TryHoldAccount(string account_id)
    {
        if (!SaveLock.TryTake(FileOf(account_id))) return false;

        // Another window may have played on since this one read the file.
        Unload();
        return true;
    }

    /// <summary>From here on another window may play and save it.</summary>
    public static void ReleaseAccount()
    {
        SaveLock.Release();
        Unload();
    }

    public static void Unload()
    {
        s_playerData = null;
        s_fileLoaded = "";
    }

    /// <summary>Deletes a game's file. When it is the current game, a new one takes its place.</summary>
    public static void Delete(string filename)
    {
        if (s_fileLoaded == filename) s_playerData = new(filename);
        SaveSystem.DeleteFile(filename);
    }

    private static string FileOf(string account_id) => $"{AccountPrefix}{Uri.EscapeDataString(account_id).Replace(".", "%2E")}";
}
