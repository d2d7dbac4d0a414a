using System.Text;
using System.Text.Json;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;

namespace Quorrin.Engine;

/// <summary>Makes pictures, sounds and the like from the bytes of their files. Each part of the engine adds its own kinds.</summary>
public static class AssetReaders
{
    private static readonly Dictionary<Type, Func<string, byte[], object>> s_readers = [];
    private static readonly Dictionary<string, Type> s_endings = new(StringComparer.OrdinalIgnoreCase);

    static AssetReaders()
    {
        Add(static (_, bytes) => bytes);
        Add(static (_, bytes) => Encoding.UTF8.GetString(bytes), ".txt");
        Add(Sound.Read, ".wav", ".ogg");
        Add(Model.Read, ".glb");
        Add(Texture.Read, ".png", ".jpg");
    }

    /// <summary>The reader gets the file's path for its messages. Files with these endings are loaded as this class when all are.</summary>
    public static void Add<T>(Func<string, byte[], T> read, params string[] endings) where T : class
    {
        s_readers[typeof(T)] = read;
        foreach (var ending in endings) s_endings[ending] = typeof(T);
    }

    internal static Type? FindType(string path) => s_endings.GetValueOrDefault(Path.GetExtension(path));

    /// <summary>Classes without a reader of their own are records in a .json file.</summary>
    internal static object Read(Type type, string path, byte[] bytes)
    {
        if (s_readers.TryGetValue(type, out var read)) return read(path, bytes);
        try
        {
            return Json.Read(type, bytes) ?? throw new InvalidDataException($"{path} is empty.");
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"{path}: {error.Message}", error);
        }
    }
}
