namespace Quorrin.Engine;

/// <summary>A moment of the frame in which a part of the engine works. Parts join once and stay for the whole run.</summary>
public sealed class Stage
{
    private readonly List<Action> _parts = [];

    public void Add(Action part) => _parts.Add(part);

    internal void Run()
    {
        foreach (var part in _parts)
        {
            try
            {
                part();
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
    }
}
