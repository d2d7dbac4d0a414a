using System.Diagnostics;
using System.IO.Compression;

namespace Quorrin.Engine;

/// <summary>What a bundle says about itself, in its file "index.json".</summary>
public sealed class BundleIndex
{
    /// <summary>The scenes that need this bundle.</summary>
    public string[] scenes = [];
}

/// <summary>
/// Pictures, models, sounds and texts that belong together: a zip archive, or a folder while one works on it. Closing it unloads everything
/// that was loaded from it.
/// </summary>
public sealed class Bundle : IDisposable
{
    private const int MostBytes = 512 << 20;
    private const int BusyMilliseconds = 15;

    private readonly ZipArchive? _archive;
    private readonly Dictionary<string, (Func<Stream> Open, Func<long> GetLength)> _files = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<(Type Type, string Path), object> _loaded = [];

    private Bundle(string path)
    {
        Name = Path.GetFileNameWithoutExtension(path);
        if (Directory.Exists(path))
        {
            foreach (var file in Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories))
                _files[Path.GetRelativePath(path, file).Replace('\\', '/')] = (() => File.OpenRead(file), () => new FileInfo(file).Length);
        }
        else
        {
            _archive = ZipFile.OpenRead(path);
            foreach (var entry in _archive.Entries)
                if (!entry.FullName.EndsWith('/')) _files[entry.FullName] = (entry.Open, () => entry.Length);
        }

        Scenes = Has("index.json") ? Load<BundleIndex>("index.json")!.scenes : [];
    }

    public string Name { get; }
    public IReadOnlyList<string> Scenes { get; }
    public IReadOnlyCollection<string> Files => _files.Keys;

    /// <summary>An archive or a folder. A damaged one throws an <see cref="InvalidDataException"/>.</summary>
    public static Bundle Open(string path) => new(path);

    public static Task<Bundle> OpenAsync(string path) => Task.Run(() => new Bundle(path));

    public bool Has(string path) => _files.ContainsKey(path);

    /// <summary>From any thread; null when the bundle lacks the file.</summary>
    public byte[]? Read(string path)
    {
        if (!_files.TryGetValue(path, out var file)) return null;

        var length = file.GetLength();
        if (length is < 0 or > MostBytes) throw new InvalidDataException($"{path} in '{Name}' is longer than {MostBytes >> 20} MB.");

        // An archive has one place at which it reads.
        lock (_files)
        {
            using var stream = file.Open();
            var bytes = GC.AllocateUninitializedArray<byte>((int)length);
            if (stream.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false) < bytes.Length)
                throw new InvalidDataException($"{path} in '{Name}' is cut short.");

            return bytes;
        }
    }

    /// <summary>The same thing at every call; null when the bundle lacks the file. A damaged file is an error that names it.</summary>
    public T? Load<T>(string path) where T : class
    {
        if (_loaded.TryGetValue((typeof(T), path), out var known)) return (T)known;
        if (Read(path) is not { } bytes) return null;

        var asset = (T)AssetReaders.Read(typeof(T), path, bytes);
        _loaded.Add((typeof(T), path), asset);
        return asset;
    }

    /// <summary>
    /// Reads a file on another thread, so that <see cref="Load{T}"/> has it at once. A damaged one is left for that to report.
    /// </summary>
    public async Task Preload<T>(string path) where T : class
    {
        if (_loaded.ContainsKey((typeof(T), path))) return;

        try
        {
            var asset = await Task.Run(() => Read(path) is { } bytes ? AssetReaders.Read(typeof(T), path, bytes) : null);
            if (asset != null) _loaded.TryAdd((typeof(T), path), asset);
        }
        catch (Exception error) when (error is InvalidDataException or ObjectDisposedException)
        {
            // The bundle may have been closed meanwhile, as it is when the game ends.
        }
    }

    /// <summary>Loads everything that has a reader, a little in each frame, and reports from 0 to 1.</summary>
    public async Task LoadAll(IProgress<float>? progress = null)
    {
        var wanted = _files.Keys.Where(path => AssetReaders.FindType(path) != null).ToArray();
        var contents = await Task.Run(() => Array.ConvertAll(wanted, Read));
        var pause = Stopwatch.StartNew();
        for (var i = 0; i < wanted.Length; i++)
        {
            var type = AssetReaders.FindType(wanted[i])!;
            var path = wanted[i];
            if (!_loaded.ContainsKey((type, path))) _loaded.Add((type, path), AssetReaders.Read(type, path, contents[i]!));
            if (pause.ElapsedMilliseconds < BusyMilliseconds) continue;

            if (progress != null) progress.Report((i + 1f) / wanted.Length);
            await Wait.NextFrame();
            pause.Restart();
        }

        if (progress != null) progress.Report(1);
    }

    public void Dispose()
    {
        foreach (var asset in _loaded.Values) (asset as IDisposable)?.Dispose();
        _loaded.Clear();
        lock (_files)
        {
            _files.Clear();
            _archive?.Dispose();
        }
    }
}
