namespace Quorrin.Engine;

/// <summary>A full-screen advert: load it, then show it once.</summary>
public interface IAdvert
{
    bool IsLoaded { get; }
    Signal Loaded { get; }
    Signal<string> FailedToLoad { get; }
    Signal Opening { get; }
    Signal Closed { get; }

    void Load();

    /// <summary>Does nothing unless it is loaded.</summary>
    void Show();

    void Destroy();
}

/// <summary>Builds without an advertiser have nothing to show, and say so.</summary>
public sealed class NoAdvert : IAdvert
{
    public bool IsLoaded => false;
    public Signal Loaded { get; } = new();
    public Signal<string> FailedToLoad { get; } = new();
    public Signal Opening { get; } = new();
    public Signal Closed { get; } = new();

    public void Load() => MainThread.Run(() => FailedToLoad.Raise("This build has no adverts."), 0);
    public void Show() { }
    public void Destroy() { }
}
