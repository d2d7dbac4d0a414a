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
        if (IsSeparate) Start(DrawSeparately);
        else if ((_context = SharedContext.TryMake()) != null) Start(DrawShared);
        else Routine.Start(DrawBetweenFrames);
    }

    // Mesa's software driver crashes now and then when two threads draw in contexts of one display.
    private bool IsSeparate => _device.IsSoftware && OperatingSystem.IsLinux();

    private void Start(Func<ShaderLibrary?> draw)
    {
        _thread = new Thread(() => DrawAside(draw)) { IsBackground = true, Name = "Shader warm-up" };
        _thread.Start();
    }

    private void DrawAside(Func<ShaderLibrary?> draw)
    {
        ShaderLibrary? compiled = null;
        try
        {
            compiled = draw();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        if (!_isStopped) MainThread.Run(() => End(compiled));
    }

    private ShaderLibrary? DrawSeparately()
    {
        using var context = SeparateContext.TryUse();
        if (context == null) return null;

        // A machine may have another driver for drawing without a window.
        var device = new GraphicsDevice(_device);
        return device.Name == _device.Name ? DrawAll(device) : null;
    }

    private ShaderLibrary? DrawShared()
    {
        try
        {
            return _context!.TryUse() ? DrawAll(new GraphicsDevice(_device)) : null;
        }
        finally
        {
            _context!.Release();
        }
    }

    private ShaderLibrary DrawAll(GraphicsDevice device)
    {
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
        _context?.Dispose();
        _context = null;
        if (compiled == null) Routine.Start(DrawBetweenFrames);
        else if (IsSeparate) Routine.Start(() => CompileBetweenFrames(compiled));
        else
        {
            _device.Shaders.Take(compiled);
            GoOn();
        }
    }

    // Each takes 3 ms, since the driver finds it in its cache.
    private async Task CompileBetweenFrames(ShaderLibrary compiled)
    {
        try
        {
            foreach (var _ in _device.Shaders.CompileAll(compiled)) await Wait.NextFrame();
        }
        finally
        {
            GoOn();
        }
    }

    private void GoOn()
    {
        if (_trials.IsEmpty) IsBusy = false;
        else Begin();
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
