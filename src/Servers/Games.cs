using System.Diagnostics;

namespace Quorrin.Servers;

/// <summary>
/// The games on this machine that a server was started for. It ends with the last of them; one that was started by hand stays.
/// </summary>
internal sealed class Games
{
    private readonly TaskCompletionSource _allGone = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly Lock _lock = new();
    private int _count;

    /// <param name="starter">The process of the game that started the server, or 0.</param>
    public Games(int starter)
    {
        IsOwned = starter != 0;
        if (IsOwned) TryJoin(starter);
    }

    /// <summary>A game has started it, not somebody at a terminal.</summary>
    public bool IsOwned { get; }

    public Task AllGone => _allGone.Task;

    /// <summary>False when the server is on its way out already.</summary>
    public bool TryJoin(int process)
    {
        if (!IsOwned) return true;
        lock (_lock)
        {
            if (_allGone.Task.IsCompleted) return false;
            _count++;
        }

        _ = WaitForAsync(process);
        return true;
    }

    private async Task WaitForAsync(int process)
    {
        try
        {
            using var game = Process.GetProcessById(process);
            await game.WaitForExitAsync();
        }
        catch (ArgumentException)
        {
            // It was gone before we looked.
        }

        lock (_lock)
            if (--_count == 0) _allGone.SetResult();
    }
}
