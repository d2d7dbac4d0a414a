using Quorrin.Engine;

namespace Combat;

/// <summary>An object that goes back to its pool by being switched off, by itself when its life time is over.</summary>
public class Poolable : Script
{
    /// <summary>Seconds from each activation; 0 lives until it is released.</summary>
    public float LifeTime;

    private float _age;

    /// <summary>Whoever took it from the pool has set it up.</summary>
    public Signal Spawned { get; } = new();

    protected override void OnEnable() => _age = 0;

    protected override void OnFrame()
    {
        _age += Time.Delta;
        if (LifeTime > 0 && _age >= LifeTime) Release();
    }

    public void Release() => Object.SetActive(false);
}
