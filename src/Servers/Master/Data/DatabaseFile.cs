using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>
/// The file in which the database lies, with a copy that is some minutes old while the server runs. A damaged one is set aside, and the
/// server goes on with the copy.
/// </summary>
internal sealed class DatabaseFile(DataFolder folder, string name)
{
    // Of the file itself and of what SQLite keeps beside it.
    private static readonly string[] s_endings = ["", "-wal", "-shm"];

    private readonly string _previous = name + ".previous";

    private string Path => folder.File(name);

    /// <summary>Neither the file nor a copy is there.</summary>
    public bool IsNew => !File.Exists(Path) && !File.Exists(folder.File(_previous));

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
            throw Refuse(error);
        }
    }

    public StartRefusedException Refuse(SqliteException error) => new($"{Path} cannot be used: {Explain(error)}");

    /// <summary>Keeps the present state for the day on which the file is damaged. The database may be in use.</summary>
    public void Keep()
    {
        using (var data = new DatabaseConnection(Path))
            if (!data.IsSound()) throw new IOException("It is damaged, so the last copy stays. The next start goes on with that one.");

        folder.CopyDatabase(Path, _previous);
    }

    /// <summary>Whoever runs the server can help with these; the others are our mistakes.</summary>
    public static string Explain(SqliteException error) => error.SqliteErrorCode switch
    {
        SQLitePCL.raw.SQLITE_FULL => "the disk is full.",
        SQLitePCL.raw.SQLITE_IOERR when error.SqliteExtendedErrorCode == SQLitePCL.raw.SQLITE_IOERR_SHMSIZE => "the disk is full.",
        SQLitePCL.raw.SQLITE_READONLY or SQLitePCL.raw.SQLITE_PERM => "it may not be written.",
        SQLitePCL.raw.SQLITE_CANTOPEN => "it cannot be opened.",
        SQLitePCL.raw.SQLITE_IOERR => "the disk does not answer as it should.",
        _ => error.Message,
    };

    /// <summary>Null when the file is damaged. One that is missing beside its copy counts as damaged.</summary>
    private Database? TryOpen()
    {
        if (IsNew) return OpenNew();
        if (new FileInfo(Path) is not { Exists: true, Length: > 0 }) return null;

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
            // Every language writes the name of a month in its own way.
            var time = File.GetLastWriteTime(folder.File(_previous)).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);
            Loss = kept == null
                ? $"The data of this server were missing, so it goes on with those of {time}. What happened after that is lost."
                : $"The data of this server were damaged, so it goes on with those of {time}. What happened after that is lost. "
                    + $"The damaged file is kept as {kept}.";
            return copy;
        }

        Loss = kept == null
            ? "The data of this server were missing, so everything here begins anew."
            : $"The data of this server were damaged, so everything here begins anew. The damaged file is kept as {kept}.";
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

    /// <summary>Returns its new name, without the folder, which is nobody else's business. Null when there was no file.</summary>
    private string? SetAside()
    {
        var isThere = File.Exists(Path);
        var aside = Path + ".damaged";
        for (var i = 2; File.Exists(aside); i++) aside = $"{Path}.damaged-{i}";
        foreach (var ending in s_endings)
            if (File.Exists(Path + ending)) File.Move(Path + ending, aside + ending, overwrite: true);
        return isThere ? System.IO.Path.GetFileName(aside) : null;
    }
}
