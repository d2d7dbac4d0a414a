using System.Security.Cryptography;

namespace Quorrin.Servers;

/// <summary>Where a server keeps its files and secrets. Only the user who runs it may look inside what it makes here.</summary>
internal sealed class DataFolder
{
    // How the systems say that another process holds a file.
    private const int SharingViolation = unchecked((int)0x80070020);
    private const int LockedOnLinux = 11;
    private const int LockedOnMac = 35;

    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public DataFolder(string path)
    {
        Path = System.IO.Path.GetFullPath(path);
        if (!OperatingSystem.IsWindows()) Directory.CreateDirectory(Path, OwnerOnly | UnixFileMode.UserExecute);
        else Directory.CreateDirectory(Path);
    }

    public string Path { get; }

    public static DataFolder From(StartOptions options) => new(PathFrom(options));

    /// <summary>For those who only look: makes no folder.</summary>
    public static string PathFrom(StartOptions options)
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return options.Folder("data", System.IO.Path.Combine(home, "Quorrin", "Server"));
    }

    public string File(string name) => System.IO.Path.Combine(Path, name);

    /// <summary>
    /// Holds the folder for one server of a kind until the process ends, however it ends.
    /// Two master servers on one file would not know of each other's sign-in limits.
    /// </summary>
    public FileStream Lock(string name)
    {
        try
        {
            return Create(File(name), FileMode.OpenOrCreate);
        }
        catch (IOException error) when (error.HResult is SharingViolation or LockedOnLinux or LockedOnMac)
        {
            throw new StartRefusedException(
                $"Another server already uses {Path}. Close the game, stop that server, or choose another folder with --data.");
        }
    }

    /// <summary>Copies the database of the first other folder which has one. That one stays.</summary>
    public void TakeOver(string database, IEnumerable<string> folders)
    {
        if (folders.Select(folder => System.IO.Path.Combine(folder, database)).FirstOrDefault(System.IO.File.Exists) is not { } former)
            return;

        CopyDatabase(former, database);
    }

    /// <summary>Through SQLite, so that what is still in the write-ahead log comes along.</summary>
    public void CopyDatabase(string from, string name)
    {
        var copy = name + ".new";
        System.IO.File.Delete(File(copy));
        MakePrivate(copy);
        using (var data = new Master.DatabaseConnection(from)) data.Run("VACUUM INTO ?1", File(copy));

        // SQLite leaves it to the system when the copy reaches the disk, and a power cut may come before that.
        using (var written = new FileStream(File(copy), FileMode.Open, FileAccess.ReadWrite)) written.Flush(flushToDisk: true);
        System.IO.File.Move(File(copy), File(name), overwrite: true);
    }

    /// <summary>Keeps others from reading a file that something else is about to fill.</summary>
    public void MakePrivate(string name)
    {
        if (!System.IO.File.Exists(File(name))) Create(File(name), FileMode.OpenOrCreate).Dispose();
    }

    /// <summary>
    /// A secret from the environment (QUORRIN_DEV_TOKEN) or from its file; the first server that asks makes the file.
    /// </summary>
    public string Secret(string name, Func<string> make)
    {
        if (FindSecret(name) == null) WriteOnce(File(name + ".secret"), make());
        return FindSecret(name)!;
    }

    /// <summary>Null when nobody has made it yet.</summary>
    public string? FindSecret(string name)
    {
        if (Environment.GetEnvironmentVariable("QUORRIN_" + name.ToUpperInvariant()) is { Length: > 0 } given) return given;

        var path = File(name + ".secret");
        return System.IO.File.Exists(path) ? System.IO.File.ReadAllText(path).Trim() : null;
    }

    // Two servers may start at the same moment: the first file stays, and both read that one.
    private static void WriteOnce(string path, string secret)
    {
        var beside = path + "." + RandomNumberGenerator.GetHexString(8);
        using (var writer = new StreamWriter(Create(beside, FileMode.CreateNew))) writer.WriteLine(secret);

        try
        {
            System.IO.File.Move(beside, path, overwrite: false);
        }
        catch (IOException) when (System.IO.File.Exists(path))
        {
            System.IO.File.Delete(beside);
        }
    }

    private static FileStream Create(string path, FileMode mode)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.ReadWrite, Share = FileShare.None };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = OwnerOnly;
        return new(path, options);
    }
}
