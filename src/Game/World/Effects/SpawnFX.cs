using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Removes an effect when it has played.</summary>
public class SpawnFX : Script
{
    /// <summary>Seconds.</summary>
    public float lifetime = 5f;

    protected override void OnFirstFrame() => Object.Destroy(lifetime);
}
