using System.Numerics;
using Quorrin.Engine;

namespace Quorrin.Tests;

/// <summary>
/// A world without window, sound and graphics that is played by hand. When it ends, everything in it is gone, and an error that was logged
/// and not expected fails the test.
/// </summary>
public class TestWorld : IDisposable
{
    private readonly List<LogEntry> _errors = [];
    private readonly List<LogEntry> _warnings = [];
    private readonly List<string> _expected = [];
    private readonly SynchronizationContext? _contextBefore = SynchronizationContext.Current;
    private readonly string _dataFolder = Path.Combine(Path.GetTempPath(), $"quorrin-test-{Guid.NewGuid():N}");

    public TestWorld()
    {
        Loop.Claim();
        App.DataFolder = _dataFolder;
        Log.WritesToConsole = false;
        Log.Written += Note;
    }

    /// <summary>Plays game time in frames of a sixtieth of a second.</summary>
    public void Play(float seconds)
    {
        for (var frames = MathF.Ceiling(seconds * 60f - 0.001f); frames > 0; frames--) Frame();
    }

    public void Frame(float seconds = 1 / 60f) => Loop.Frame(seconds);

    /// <summary>Plays until something holds, at most so many seconds on the clock on the wall; for what comes from other threads.</summary>
    public void PlayUntil(Func<bool> condition, string what, double limitSeconds = 30)
    {
        var end = DateTime.UtcNow.AddSeconds(limitSeconds);
        while (!condition())
        {
            if (DateTime.UtcNow > end) throw new TimeoutException($"Waited {limitSeconds} s in vain: {what}");
            Frame();
            Thread.Sleep(1);
        }
    }

    /// <summary>Plays until other threads have done their work, and gives or throws what came of it.</summary>
    public T Await<T>(Task<T> work, double limitSeconds = 30)
    {
        PlayUntil(() => work.IsCompleted, $"a {typeof(T).Name}", limitSeconds);
        return work.GetAwaiter().GetResult();
    }

    public T Add<T>(Vector3 at = default, string? name = null) where T : Component, new()
    {
        var added = new SceneObject(name ?? typeof(T).Name) { Position = at };
        return added.Add<T>();
    }

    /// <summary>
    /// The bytes that something steady allocates on this thread, at the least of some times: now and then the runtime itself does, when it
    /// replaces its first code.
    /// </summary>
    public static long MeasureGarbage(Action steady)
    {
        var least = long.MaxValue;
        for (var round = 0; round < 5; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            steady();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }

    /// <summary>An error with this text in it may be logged, and must be.</summary>
    public void ExpectError(string text) => _expected.Add(text);

    /// <summary>Expects an error that comes from another thread, and plays until it is there.</summary>
    public void AwaitError(string text)
    {
        ExpectError(text);
        PlayUntil(() => HasError(text), $"the error '{text}'");
    }

    /// <summary>What something has warned of. Others may warn meanwhile, even threads that an earlier test has left behind.</summary>
    public string[] WarningsOf(SceneThing source)
    {
        lock (_errors) return [.. _warnings.Where(warning => warning.Source == source).Select(static warning => warning.Text)];
    }

    public virtual void Dispose()
    {
        Loop.End();
        Log.Written -= Note;
        SynchronizationContext.SetSynchronizationContext(_contextBefore);
        if (Directory.Exists(_dataFolder)) Directory.Delete(_dataFolder, recursive: true);
        GC.SuppressFinalize(this);

        lock (_errors)
        {
            foreach (var text in _expected)
            {
                var found = _errors.RemoveAll(error => error.Text.Contains(text));
                if (found == 0) throw new InvalidOperationException($"No error with '{text}' was logged.");
            }

            if (_errors.Count == 0) return;
            throw new InvalidOperationException(
                "Errors were logged:\n" + string.Join('\n', _errors.CountBy(Describe).Select(error => $"{error.Value} times {error.Key}")));
        }
    }

    private bool HasError(string text)
    {
        lock (_errors) return _errors.Exists(error => error.Text.Contains(text));
    }

    private static string Describe(LogEntry error) => $"{error.Source}: {error.Error?.ToString() ?? error.Text}";

    private void Note(LogEntry entry)
    {
        if (entry.Level == LogLevel.Info) return;
        lock (_errors) (entry.Level == LogLevel.Warning ? _warnings : _errors).Add(entry);
    }
}
