using System.Collections.Concurrent;

namespace Quorrin.Servers.Master;

/// <summary>The file that remembers everything: one writer at a time, readers beside it, each step a transaction.</summary>
internal sealed class Database : IDisposable
{
    private readonly string _file;
    private readonly DatabaseConnection _writer;
    private readonly SemaphoreSlim _writing = new(1);
    private readonly ConcurrentBag<DatabaseConnection> _readers = [];

    public Database(string file)
    {
        _file = file;
        _writer = new(file);
        try
        {
            _writer.Text("PRAGMA journal_mode = WAL");
            Schema.BringUpToDate(_writer);
        }
        catch
        {
            _writer.Dispose();
            throw;
        }
    }

    /// <summary>Looks through the whole file.</summary>
    public bool IsSound() => _writer.IsSound();

    public async Task<T> ChangeAsync<T>(Func<DatabaseConnection, T> step)
    {
        await _writing.WaitAsync();
        try
        {
            return _writer.InTransaction("BEGIN IMMEDIATE", step);
        }
        finally
        {
            _writing.Release();
        }
    }

    /// <summary>For steps that change nothing: they see one moment of the data and wait for nobody.</summary>
    public T Read<T>(Func<DatabaseConnection, T> look)
    {
        if (!_readers.TryTake(out var reader)) reader = new(_file);
        try
        {
            return reader.InTransaction("BEGIN", look);
        }
        finally
        {
            _readers.Add(reader);
        }
    }

    public void Dispose()
    {
        while (_readers.TryTake(out var reader)) reader.Dispose();
        _writer.Dispose();
        _writing.Dispose();
    }
}
