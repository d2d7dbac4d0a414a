namespace Quorrin.Engine;

/// <summary>Counts what players do.</summary>
public interface IAnalytics
{
    /// <summary>Completes on a thread of the pool; false when the service can't be used.</summary>
    Task<bool> Start();

    void Note(string eventName, string parameter, string value);
}

/// <summary>Keeps the events in a file of the player's own data folder and sends them nowhere.</summary>
public sealed class FileAnalytics : IAnalytics
{
    private readonly Lock _lock = new();

    public Task<bool> Start() => Task.Run(static () => Directory.Exists(App.DataFolder));

    public void Note(string eventName, string parameter, string value)
    {
        var line = $"{Time.Universal:yyyy-MM-ddTHH:mm:ssZ} {eventName} {parameter}={value}\n";
        try
        {
            lock (_lock) File.AppendAllText(Path.Combine(App.DataFolder, "analytics.log"), line);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"An event was not counted: {error.Message}");
        }
    }
}
