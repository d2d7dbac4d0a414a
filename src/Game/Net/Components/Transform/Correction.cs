using System.Numerics;
using Corvane.Netcode.Transport;

namespace Corvane.Scene.Components;

/// <summary>When a new state shows that the extrapolation was wrong, the object glides to the right place instead of jumping.</summary>
internal sealed class Correction
{
    private const float FadeSeconds = 0.12f;
    private const float Unseen = 0.001f;

    private Vector4? _lastGuess;
    private Vector4 _error;

    /// <summary>The time of the state that was shown last.</summary>
    public HostTimestamp LastTime { get; private set; }

    /// <param name="place">Where the object was at <paramref name="time"/>, for all that is known.</param>
    /// <param name="lastTruth">The same for <see cref="LastTime"/>.</param>
    /// <param name="snap">A larger error is a jump that the owner made; 0 for never.</param>
    public Vector4 Smooth(Vector4 place, HostTimestamp time, Vector4 lastTruth, float snap)
    {
        _error += (_lastGuess ?? lastTruth) - lastTruth;
        var isJump = snap > 0 && _error.Length() > snap;
        _error *= MathF.Exp(-MathF.Abs((float)(time - LastTime).Seconds) / FadeSeconds);
        if (isJump || _error.Length() < Unseen) _error = default;

        _lastGuess = place;
        LastTime = time;
        return place + _error;
    }
}
