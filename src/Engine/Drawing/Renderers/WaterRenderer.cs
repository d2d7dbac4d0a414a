/*
 * Keeps its water on the main scenery while the component is enabled; water set before that waits
 * for OnEnable.
 */
namespace Quorrin.Engine.Drawing;

/// <summary>Shows a surface of water. Its mesh is given in world space.</summary>
public sealed class WaterRenderer : Component
{
    private bool _isShown;

    public Water? Water
    {
        get;
        set
        {
            // The old water must go before the field is overwritten, as nothing else here
            // remembers it.
            if (_isShown && field != null) Scenery.Main.Remove(field);
            field = value;
            if (_isShown && field != null) Scenery.Main.Add(field);
        }
    }

    protected internal override void OnEnable()
    {
        _isShown = true;
        if (Water != null) Scenery.Main.Add(Water);
    }

    protected internal override void OnDisable()
    {
        _isShown = false;
        if (Water != null) Scenery.Main.Remove(Water);
    }
}
