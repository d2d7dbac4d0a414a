namespace Quorrin.Servers.Master;

/// <summary>Lets a few requests of each player run at once, so that a thousand of them hold up nobody else.</summary>
internal sealed class RequestTurns(int atOnce)
{
    // Only of players who have a request here.
    private readonly Dictionary<string, Queue> _queues = [];

    public async Task<Turn> TakeAsync(string player, CancellationToken stop)
    {
        var queue = Enter(player);
        try
        {
            await queue.Places.WaitAsync(stop);
        }
        catch
        {
            Leave(player, queue);
            throw;
        }

        return new(this, player, queue);
    }

    private Queue Enter(string player)
    {
        lock (_queues)
        {
            if (!_queues.TryGetValue(player, out var queue))
            {
                queue = new(atOnce);
                _queues.Add(player, queue);
            }

            queue.Requests++;
            return queue;
        }
    }

    private void Leave(string player, Queue queue)
    {
        lock (_queues)
            if (--queue.Requests == 0) _queues.Remove(player);
    }

    /// <summary>Its end lets the next request run.</summary>
    public readonly struct Turn(RequestTurns turns, string player, Queue queue) : IDisposable
    {
        public void Dispose()
        {
            queue.Places.Release();
            turns.Leave(player, queue);
        }
    }

    /// <summary>The requests of one player, those that run and those that wait.</summary>
    public sealed class Queue(int atOnce)
    {
        public SemaphoreSlim Places { get; } = new(atOnce);

        public int Requests { get; set; }
    }
}
