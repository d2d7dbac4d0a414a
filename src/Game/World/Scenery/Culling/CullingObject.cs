using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Shows what is below it only while a <see cref="CullingRing"/> touches its trigger.</summary>
public class CullingObject : Script
{
    /// <summary>The mask of the colliders that switch it. The first of them that leaves switches it off.</summary>
    public int layer = 1 << Layers.CullingRing;

    /// <summary>Switched with the renderers.</summary>
    public SceneObject? FX;

    private List<Renderer> _renderers = [];

    public Signal TriggerEnter { get; } = new();
    public Signal TriggerExit { get; } = new();

    protected override void OnCreate()
    {
        _renderers = Object.GetAllBelow<Renderer>();
        SetEnabled(false);
    }

    protected override void OnTriggerBegin(Collider other) => Switch(other, true);

    protected override void OnTriggerEnd(Collider other) => Switch(other, false);

    private void Switch(Collider other, bool entered)
    {
        if (!Layers.Contains(layer, other.Object.Layer)) return;

        SetEnabled(entered);
        (entered ? TriggerEnter : TriggerExit).Raise();
    }

    private void SetEnabled(bool enabled)
    {
        foreach (var renderer in _renderers)
            if (renderer != null) renderer.Enabled = enabled;
        if (FX != null) FX.SetActive(enabled);
    }
}
