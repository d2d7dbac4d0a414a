using System.Collections.Concurrent;
using System.Diagnostics;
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

    // How Windows says that another program has the file, and the others that it is locked.
    private const int SharingViolation = unchecked((int)0x80070020);
    private const int LockViolation = unchecked((int)0x80070021);
    private const int LockedOnLinux = 11;
    private const int LockedOnMac = 35;

    // Virus scanners and backups hold a file for a moment, mostly one that was just written.
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan s_pause = TimeSpan.FromMilliseconds(20);

    // Since when others hold a file. One that they keep costs the patience twice a minute at most. In between a save waits only as long as
    // a scanner takes, since the file may be free again.
    private static readonly TimeSpan s_memory = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan s_shortPatience = TimeSpan.FromSeconds(0.3);
    private static readonly ConcurrentDictionary<string, long> s_heldSince = new();

    // Two threads that write the same file take turns.
    private static readonly Lock[] s_turns = [.. Enumerable.Range(0, 16).Select(static _ => new Lock())];

    public static void Replace(string path, string content) => Replace(path, Encoding.UTF8.GetBytes(content));
    public static void Replace(string path, byte[] content) => Replace(path, stream => stream.Write(content));

    /// <summary>
    /// For content that is too big to hold twice. An error leaves the old file as it was. While another program has it open, this waits,
    /// for a second at most.
    /// </summary>
    /// <param name="keepAs">Where the old file is kept; without it the old file is gone.</param>
    public static void Replace(string path, Action<Stream> write, string? keepAs = null)
    {
        path = Path.GetFullPath(path);
        var beside = $"{path}.new";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        lock (s_turns[(path.GetHashCode() & int.MaxValue) % s_turns.Length])
        {
            if (s_heldSince.TryGetValue(path, out var since) && Stopwatch.GetElapsedTime(since) > s_memory)
                s_heldSince.TryRemove(path, out _);

            FileStream? stream = null;
            WhenFree([path, beside], () => stream = new(beside, FileMode.Create, FileAccess.Write, FileShare.None, 1 << 16));
            try
            {
                using (stream)
                {
                    write(stream!);
                    stream!.Flush(flushToDisk: true);
                }

                WhenFree([path, beside, keepAs ?? path], () =>
                {
                    if (keepAs != null && File.Exists(path)) File.Replace(beside, path, keepAs);
                    else File.Move(beside, path, overwrite: true);
                });
                s_heldSince.TryRemove(path, out _);
            }
            catch
            {
                if (!IsInUse(beside)) File.Delete(beside);
                throw;
            }
        }
    }

    public static bool IsDiskFull(Exception error) => error.HResult is NoSpace or DiskFull or HandleDiskFull;

    /// <summary>Another program has the file, and may soon let it go.</summary>
    public static bool IsHeld(Exception error) =>
        error.HResult is SharingViolation or LockViolation or LockedOnLinux or LockedOnMac;

    /// <summary>Somebody has the file open, be it this very program.</summary>
    public static bool IsInUse(string path)
    {
        try
        {
            if (File.Exists(path)) new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None).Dispose();
            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return IsHeld(error);
        }
    }

    /// <summary>Null when there is no such file. Other troubles throw.</summary>
    public static byte[]? Read(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

    /// <summary>Repeats a step that fails because another program has one of the files. The first is the one to replace.</summary>
    private static void WhenFree(string[] files, Action step)
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                step();
                return;
            }
            catch (Exception error) when (IsHeld(error) || MayBeHeld(error))
            {
                var since = s_heldSince.GetOrAdd(files[0], start);
                if (Stopwatch.GetElapsedTime(since) >= s_patience && Stopwatch.GetElapsedTime(start) >= s_shortPatience)
                {
                    if (!IsHeld(error) && !files.Any(IsInUse)) throw;
                    throw new IOException($"Another program has '{files[0]}' open.", SharingViolation);
                }
            }

#pragma warning disable QRN005 // Whoever saves at the end of a scene or of the program has nothing else to do.
            Thread.Sleep(s_pause);
#pragma warning restore QRN005
        }
    }

    // Windows often refuses to replace an open file in the words that it has for missing rights.
    private static bool MayBeHeld(Exception error) =>
        OperatingSystem.IsWindows() && error is (IOException or UnauthorizedAccessException) && !IsDiskFull(error);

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
