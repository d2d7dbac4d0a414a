using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>
/// The file in which the database lies, with a copy from the last start that found it sound. A damaged one is set aside, and the server
/// goes on with the copy.
/// </summary>
internal sealed class DatabaseFile(DataFolder folder, string name)
{
    // Of the file itself and of what SQLite keeps beside it.
    private static readonly string[] s_endings = ["", "-wal", "-shm"];

    private readonly string _previous = name + ".previous";

    private string Path => folder.File(name);

    /// <summary>What players have lost, in words for them; empty when nothing is.</summary>
    public string Loss { get; private set; } = "";

    public Database Open()
    {
        try
        {
            return TryOpen() ?? Replace();
        }
        catch (SqliteException error)
        {
            throw new StartRefusedException($"{Path} cannot be used: {Explain(error)}");
        }
    }

    /// <summary>Keeps the present state for the day on which the file is damaged. The database may be in use.</summary>
    public void Keep() => folder.CopyDatabase(Path, _previous);

    /// <summary>Whoever runs the server can help with these; the others are our mistakes.</summary>
    public static string Explain(SqliteException error) => error.SqliteErrorCode switch
    {
        SQLitePCL.raw.SQLITE_FULL => "the disk is full.",
        SQLitePCL.raw.SQLITE_READONLY or SQLitePCL.raw.SQLITE_PERM => "it may not be written.",
        SQLitePCL.raw.SQLITE_CANTOPEN => "it cannot be opened.",
        SQLitePCL.raw.SQLITE_IOERR => "the disk does not answer as it should.",
        _ => error.Message,
    };

    /// <summary>Null when the file is damaged.</summary>
    private Database? TryOpen()
    {
        var file = new FileInfo(Path);
        if (!file.Exists) return OpenNew();
        if (file.Length == 0) return null;

        Database? data = null;
        try
        {
            data = new Database(Path);
            if (data.IsSound()) return data;
        }
        catch (SqliteException error) when (IsDamage(error))
        {
            // The caller sets the file aside.
        }

        data?.Dispose();
        return null;
    }

    private Database Replace()
    {
        var kept = SetAside();
        if (TryOpenCopy() is { } copy)
        {
            var time = File.GetLastWriteTime(folder.File(_previous)).ToString("d MMMM, HH:mm", CultureInfo.InvariantCulture);
            Loss = $"The data of this server were damaged, so it goes on with those of {time}. What happened after that is lost. "
                + $"The damaged file is kept as {kept}.";
            return copy;
        }

        Loss = $"The data of this server were damaged, so everything here begins anew. The damaged file is kept as {kept}.";
        return OpenNew();
    }

    private Database? TryOpenCopy()
    {
        if (!File.Exists(folder.File(_previous))) return null;
        try
        {
            folder.CopyDatabase(folder.File(_previous), name);
            return TryOpen();
        }
        catch (SqliteException error) when (IsDamage(error))
        {
            return null;
        }
    }

    private static bool IsDamage(SqliteException error) =>
        error.SqliteErrorCode is SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB;

    private Database OpenNew()
    {
        folder.MakePrivate(name);
        try
        {
            return new Database(Path);
        }
        catch
        {
            // Half a file would pass for a damaged one at the next start.
            foreach (var ending in s_endings) File.Delete(Path + ending);
            throw;
        }
    }

    /// <summary>Returns its new name, without the folder, which is nobody else's business.</summary>
    private string SetAside()
    {
        var aside = Path + ".damaged";
        for (var i = 2; File.Exists(aside); i++) aside = $"{Path}.damaged-{i}";
        foreach (var ending in s_endings)
            if (File.Exists(Path + ending)) File.Move(Path + ending, aside + ending, overwrite: true);
        return System.IO.Path.GetFileName(aside);
    }
}
