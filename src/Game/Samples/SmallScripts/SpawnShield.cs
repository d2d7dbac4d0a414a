using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Samples;

/// <summary>Leaves a shield effect where its object stands when Space is pressed.</summary>
public class SpawnShield : Script
{
    public Template shieldVFX = null!;
    public Vector3 shieldOffset;

    /// <summary>Seconds.</summary>
    public float delayToDestroy = 5;

    protected override void OnFrame()
    {
        if (!Input.IsPressed(Key.Space)) return;

        var shield = shieldVFX.MakeUnder(Object);
        shield.SetParent(null);
        shield.Position += shieldOffset;
        shield.Destroy(delayToDestroy);
    }
}
