namespace Quorrin.Engine;

/// <summary>A small document database in a file: records are added and read back, all of them, in order.</summary>
public sealed class DocumentStore<T>(string path) where T : class
{
    private readonly Lock _lock = new();

    /// <summary>Returns when the record is on the disk.</summary>
    public void Insert(T record)
    {
        lock (_lock)
        {
            var all = FindAll();
            all.Add(record);
            Files.Replace(path, Json.Write(all));
        }
    }

    public List<T> FindAll()
    {
        lock (_lock) return Files.Read(path) is { } bytes ? Json.Read<List<T>>(bytes) ?? [] : [];
    }
}
