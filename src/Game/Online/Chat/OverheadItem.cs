using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>Something to read that hangs over a head.</summary>
public abstract class OverheadItem : Script
{
    /// <summary>The feet of whom it belongs to; null while it is free.</summary>
    public Transform? transformToFollow;

    /// <summary>Whom it belongs to.</summary>
    internal SceneObject? Avatar;

    /// <summary>Canvas units above its usual place.</summary>
    internal float Rise;

    /// <summary>Tells whether the owner lies in bed.</summary>
    internal Animator? Body;

    /// <summary>Metres from the owner's feet to the head.</summary>
    internal float AboveFeet;

    /// <summary>How high its owner's head was seen in the last frame, in canvas units; infinite while it was not.</summary>
    internal float HeadHeight;

    internal float Rank => LabelStack.Rank(HeadHeight, Rise);

    /// <summary>The widget that is moved.</summary>
    public abstract Widget Frame { get; }

    /// <param name="head">Where the head is, in canvas units from the left end of the frame.</param>
    internal virtual void PointAt(float head) { }
}
