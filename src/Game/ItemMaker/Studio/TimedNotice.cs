using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>Shows a notice while its timer runs down.</summary>
public abstract class TimedNotice : Script
{
    /// <summary>Seconds that the notice has left; it rests below 0.</summary>
    public float timeDisplay;

    protected abstract SceneObject Notice { get; }

    protected override void OnFrame()
    {
        if (timeDisplay < 0) return;

        timeDisplay -= Time.Delta;
        Notice.SetActive(timeDisplay > 0);
    }
}
