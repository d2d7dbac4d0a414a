using System.Collections.Concurrent;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Has the graphics driver compile the shaders of pictures that come later. Drivers compile at the first draw, so each
/// <see cref="ShaderTrial"/> is really drawn: on a thread with a context of its own or, where the driver has none to give, one a frame.
/// </summary>
public sealed class ShaderWarmUp : IDisposable
{
    private readonly GraphicsDevice _device;
    private readonly ConcurrentQueue<ShaderTrial> _trials = new();
    private SharedContext? _context;
    private Thread? _thread;
    private volatile bool _isStopped;

    /// <summary>Some shaders have not been compiled yet.</summary>
    public bool IsBusy { get; private set; }

    internal ShaderWarmUp(GraphicsDevice device) => _device = device;

    public void Dispose()
    {
        _isStopped = true;
        _thread?.Join();
        _context?.Dispose();
        _context = null;
    }

    internal void Add(IEnumerable<ShaderTrial> trials)
    {
        foreach (var trial in trials) _trials.Enqueue(trial);
        if (!IsBusy) Begin();
    }

    private void Begin()
    {
        IsBusy = true;
        _context = SharedContext.TryMake();
        if (_context == null)
        {
            Routine.Start(DrawBetweenFrames);
            return;
        }

        _thread = new Thread(DrawAside) { IsBackground = true, Name = "Shader warm-up" };
        _thread.Start();
    }

    private void DrawAside()
    {
        ShaderLibrary? compiled = null;
        try
        {
            if (_context!.TryUse()) compiled = DrawAll();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        _context!.Release();
        if (!_isStopped) MainThread.Run(() => End(compiled));
    }

    private ShaderLibrary DrawAll()
    {
        var device = new GraphicsDevice(_device);
        while (!_isStopped && _trials.TryDequeue(out var trial))
        {
            trial.Draw(device);
            device.EndFrame();
        }

        // Another context may use what is finished, and nothing before. Nobody else would free the targets of these pictures.
        device.FreeTargets();
        device.Finish();
        return device.Shaders;
    }

    private void End(ShaderLibrary? compiled)
    {
        _thread!.Join();
        _thread = null;
        _context!.Dispose();
        _context = null;
        if (compiled == null) Routine.Start(DrawBetweenFrames);
        else
        {
            _device.Shaders.Take(compiled);
            if (_trials.IsEmpty) IsBusy = false;
            else Begin();
        }
    }

    private async Task DrawBetweenFrames()
    {
        try
        {
            while (_trials.TryDequeue(out var trial))
            {
                trial.Draw(_device);
                await Wait.NextFrame();
            }
        }
        finally
        {
            IsBusy = false;
        }
    }
}
