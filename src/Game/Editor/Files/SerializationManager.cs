/*
 * Writes island records to disk and reads them back through a formatter that is built anew for
 * each call from one fixed list of types. Both Load overloads wrap their source in a function for
 * Read, which opens, decodes and checks it, and then they turn its result into a message for the
 * player. Read and TryWrite only log a failure.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Storage;

namespace KorvelEngine.Editor;

/// <summary>Turns island files into records and back, and tells the player how a load went.</summary>
public static class SerializationManager
{
    /// <summary>
    /// 16 * 1,048,576 = 16,777,216 bytes, set on the formatter for writing as well as for reading.
    /// </summary>
    private const int MaxBytes = 16 << 20;

    public static ObjectGraph GetBinaryFormatter() => new(
        "Quorrin", typeof(SaveData), typeof(CubeData), typeof(ObjectData), typeof(BuildingData), typeof(InclineData), typeof(BridgeData),
        typeof(VehicleData), typeof(PropData), typeof(InteriorData), typeof(TableData), typeof(DecalData), typeof(WallDecorationData))
    {
        MaxBytes = MaxBytes,
        MaxEntries = 2 << 20,
    };

    public static byte[]? ObjectToByteArray(object? obj) => obj == null ? null : GetBinaryFormatter().ToBytes(obj);

    /// <summary>False, and logged, when the disk refuses. Works on any thread.</summary>
    /// <param name="keepAs">Where a file that was there before is kept.</param>
    public static bool TryWrite(string path, SaveData record, string? keepAs = null)
    {
        try
        {
            Files.Replace(path, stream => GetBinaryFormatter().Write(stream, record), keepAs);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Only disk errors end as false; any other exception reaches the caller.
            Log.Warning($"'{path}' cannot be written: {error.Message}");
            return false;
        }
    }

    public static SaveData? Load(string path)
    {
        if (!File.Exists(path))
        {
            EditorHub.Get().SendPlayerMessage(Languages.Translate("could not find file at ") + Path.GetFileName(path));
            return null;
        }

        // A file that vanishes after the check above still ends as null, because Read opens it
        // inside its own try.
        var record = Read(() => File.OpenRead(path));
        if (record != null) EditorHub.Get().SendGoodNews(Languages.Translate("successfully loaded file at ") + Path.GetFileName(path));
        else EditorHub.Get().SendPlayerMessage(Languages.Translate("could not open file at ") + Path.GetFileName(path));
        return record;
    }

    public static SaveData? Load(byte[] data)
    {
        var record = Read(() => new MemoryStream(data));
        if (record != null) EditorHub.Get().SendGoodNews("successfully loaded file");
        else EditorHub.Get().SendPlayerMessage("could not open file");
        return record;
    }

    /// <summary>Null, and logged, for what is no sound island file. Works on any thread.</summary>
    public static SaveData? Read(Func<Stream> open)
    {
        try
        {
            // Opened inside the try, so that a failure to open is handled like a failure to
            // decode, and disposed on every way out.
            using var stream = open();
            var record = GetBinaryFormatter().Read<SaveData>(stream);
            // A record may decode well and still name things the catalogues lack; it then falls
            // through to the warning and the null at the end.
            if (record != null && new SaveDataCheck(Catalogues.Get()).IsValid(record)) return record;

            Log.Warning("The island file holds no island, or one with cells or objects that this game does not know.");
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"The island file cannot be read: {error.Message}");
        }
        return null;
    }
}
