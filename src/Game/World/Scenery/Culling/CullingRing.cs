using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A trigger that is moved through a scene and wakes the <see cref="CullingObject"/>s that it touches.</summary>
public class CullingRing : Script
{
    // Off for a frame, so that what it touches from the start has its listeners when the entry comes.
    protected override void OnCreate() => StartRoutine(async () =>
    {
        var ring = Get<Collider>()!;
        ring.Enabled = false;
        await Wait.NextFrame();
        ring.Enabled = true;
    });
}
