using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>Something to read that hangs over a head.</summary>
public abstract class OverheadItem : Script
{
    /// <summary>The feet of whom it belongs to; null while it is free.</summary>
    public Transform? transformToFollow;

    public Widget frame = null!;
    public Label text = null!;
}
