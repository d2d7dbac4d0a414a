using Quorrin.Engine;

namespace Corvane.Scene.Components;

/// <summary>
/// How far in the past an object is shown. Over a slow connection that is further than usual, or all of it would be guessed.
/// </summary>
internal sealed class InterpolationDelay
{
    private const float Reserve = 0.08f;      // seconds in which a lost state is followed by two more
    private const float Longest = 0.5f;
    private const float MostHaste = 0.1f;     // nobody sees a walk that is a tenth faster or slower

    private volatile float _way;
    private float _extra;

    /// <summary>A state took so many seconds to come. On any thread.</summary>
    public void Note(float seconds) => _way += (Math.Clamp(seconds, 0, Longest) - _way) * 0.1f;

    /// <summary>Once a frame; gives the seconds, never fewer than the usual ones.</summary>
    public float Follow(float usual)
    {
        var step = MostHaste * Time.Delta;
        _extra += Math.Clamp(Math.Max(_way + Reserve - usual, 0) - _extra, -step, step);
        return usual + _extra;
    }
}
