using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>White ribbons that slide down a waterfall, faster and longer as they go, and begin again at its top.</summary>
public sealed class FallingRibbons : Script
{
    private const float Seconds = 0.9f;

    private static readonly Vector3 s_top = new(0, -0.16f, 0.115f), s_foot = new(0, -1.5f, 0.225f);

    /// <summary>The share of the way that it is ahead of the others.</summary>
    public float Lead { get; set; }

    protected override void OnFrame()
    {
        var share = (float)((Time.Now / Seconds + Lead) % 1);
        Transform.LocalPosition = Vector3.Lerp(s_top, s_foot, share * (0.5f + 0.5f * share));
        Transform.LocalScale = new(1, 0.1f + share, 1);
    }
}
