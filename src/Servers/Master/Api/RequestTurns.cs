namespace Quorrin.Servers.Master;

/// <summary>Lets a few requests of each player run at once, so that a thousand of them hold up nobody else.</summary>
internal sealed class RequestTurns(int atOnce)
{
    // Two players who share a place wait for each other, which few ever notice.
    private const int Places = 1024;

    private readonly SemaphoreSlim[] _places = [.. Enumerable.Range(0, Places).Select(_ => new SemaphoreSlim(atOnce))];

    public async Task<Turn> TakeAsync(string player, CancellationToken stop)
    {
        var place = _places[(uint)player.GetHashCode(StringComparison.Ordinal) % Places];
        await place.WaitAsync(stop);
        return new(place);
    }

    /// <summary>Its end lets the next request run.</summary>
    public readonly struct Turn(SemaphoreSlim place) : IDisposable
    {
        public void Dispose() => place.Release();
    }
}
