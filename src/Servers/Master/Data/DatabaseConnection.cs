using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>One connection to the database. Values go in by number (?1, ?2); every statement is prepared once and kept.</summary>
internal sealed class DatabaseConnection : IDisposable
{
    private readonly SqliteConnection _connection;
    private readonly Dictionary<string, SqliteCommand> _prepared = [];

    /// <param name="file">It has to be there. An empty one in the place of a deleted one would pass for sound.</param>
    public DatabaseConnection(string file)
    {
        _connection = new($"Data Source={file};Mode=ReadWrite;Pooling=False;Default Timeout=10");
        try
        {
            _connection.Open();
            Run("PRAGMA foreign_keys = ON");

            // for the steps of Schema
            _connection.CreateFunction<string, string>("look_of", NameLook.KeyOf, isDeterministic: true);
            _connection.CreateFunction<string?, string?>("address_key", EmailAddresses.KeyOf, isDeterministic: true);

            // With the write-ahead log, this loses nothing when the process is killed, and does not wait for the disk each time.
            Run("PRAGMA synchronous = NORMAL");
        }
        catch
        {
            Dispose();   // Windows moves no file that is open
            throw;
        }
    }

    /// <summary>Looks through the whole file.</summary>
    public bool IsSound() => Text("PRAGMA quick_check(1)") == "ok";

    /// <summary>Runs a statement and tells how many rows it changed.</summary>
    public int Run(string statement, params ReadOnlySpan<object?> values) => Prepare(statement, values).ExecuteNonQuery();

    public List<T> All<T>(string query, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        using var rows = Prepare(query, values).ExecuteReader();
        var found = new List<T>();
        while (rows.Read()) found.Add(read(rows));
        return found;
    }

    /// <summary>The first row, or the default (null, 0) when there is none.</summary>
    public T? First<T>(string query, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        using var rows = Prepare(query, values).ExecuteReader();
        return rows.Read() ? read(rows) : default;
    }

    /// <summary>The first number of the first row, or 0.</summary>
    public long Number(string query, params ReadOnlySpan<object?> values) =>
        First(query, row => row.IsDBNull(0) ? 0 : row.GetInt64(0), values);

    public string? Text(string query, params ReadOnlySpan<object?> values) => First(query, row => row.TextOrNull(0), values);

    /// <summary>Everything in the step happens, or nothing of it.</summary>
    public T InTransaction<T>(string begin, Func<DatabaseConnection, T> step)
    {
        Run(begin);
        try
        {
            var result = step(this);
            Run("COMMIT");
            return result;
        }
        finally
        {
            // Still open here means that the step or the commit failed.
            if (SQLitePCL.raw.sqlite3_get_autocommit(_connection.Handle) == 0) Run("ROLLBACK");
        }
    }

    public void Dispose()
    {
        foreach (var command in _prepared.Values) command.Dispose();
        _connection.Dispose();
    }

    private SqliteCommand Prepare(string statement, ReadOnlySpan<object?> values)
    {
        if (!_prepared.TryGetValue(statement, out var command))
        {
            command = _connection.CreateCommand();
            command.CommandText = statement;
            for (var i = 1; i <= values.Length; i++) command.Parameters.Add(new SqliteParameter { ParameterName = "?" + i });
            _prepared.Add(statement, command);
        }

        for (var i = 0; i < values.Length; i++) command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }
}

internal static class RowReading
{
    public static string? TextOrNull(this SqliteDataReader row, int column) => row.IsDBNull(column) ? null : row.GetString(column);

    /// <summary>Times are stored in UTC without saying so.</summary>
    public static DateTime GetUtc(this SqliteDataReader row, int column) => DateTime.SpecifyKind(row.GetDateTime(column), DateTimeKind.Utc);
}
