using System.Text;

namespace Quorrin.Engine;

/// <summary>
/// Files are replaced whole: written beside, flushed and swapped, so that whoever reads finds the old or the new one, also after the
/// program was killed in the middle. Missing folders are made.
/// </summary>
public static class Files
{
    // How Linux and macOS say that the disk is full, and the two ways of Windows.
    private const int NoSpace = 28;
    private const int DiskFull = unchecked((int)0x80070070);
    private const int HandleDiskFull = unchecked((int)0x80070027);

    // Two threads that write the same file take turns.
    private static readonly Lock[] s_turns = [.. Enumerable.Range(0, 16).Select(static _ => new Lock())];

    public static void Replace(string path, string content) => Replace(path, Encoding.UTF8.GetBytes(content));
    public static void Replace(string path, byte[] content) => Replace(path, stream => stream.Write(content));

    /// <summary>For content that is too big to hold twice. An error leaves the old file as it was.</summary>
    /// <param name="keepAs">Where the old file is kept; without it the old file is gone.</param>
    public static void Replace(string path, Action<Stream> write, string? keepAs = null)
    {
        path = Path.GetFullPath(path);
        var beside = $"{path}.new";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        lock (s_turns[(path.GetHashCode() & int.MaxValue) % s_turns.Length])
        {
            try
            {
                using (var stream = new FileStream(beside, FileMode.Create, FileAccess.Write, FileShare.None, 1 << 16))
                {
                    write(stream);
                    stream.Flush(flushToDisk: true);
                }

                if (keepAs != null && File.Exists(path)) File.Replace(beside, path, keepAs);
                else File.Move(beside, path, overwrite: true);
            }
            catch
            {
                File.Delete(beside);
                throw;
            }
        }
    }

    public static bool IsDiskFull(Exception error) => error.HResult is NoSpace or DiskFull or HandleDiskFull;

    /// <summary>Null when there is no such file. Other troubles throw.</summary>
    public static byte[]? Read(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

    /// <summary>
    /// Renames a file that cannot be understood, so that nothing overwrites it and somebody may still save it. Returns the new path.
    /// </summary>
    public static string SetAside(string path, string reason)
    {
        var aside = $"{path}.damaged";
        for (var i = 2; File.Exists(aside); i++) aside = $"{path}.damaged-{i}";
        File.Move(path, aside);
        Log.Warning($"'{path}' can't be read ({reason}). It is kept as '{Path.GetFileName(aside)}'.");
        return aside;
    }
}
