using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>The change of one piece from its near to its far model, or back.</summary>
internal struct Fade
{
    private float _farShare;
    private int _seenIn;    // the number of a picture

    /// <summary>Goes on towards one model and returns the far one's share. What was out of the picture changes at once.</summary>
    public float MoveTo(bool isFar, float step, int picture)
    {
        var goal = isFar ? 1f : 0f;
        _farShare = _seenIn == picture - 1 ? Vectors.MoveToward(_farShare, goal, step) : goal;
        _seenIn = picture;
        return _farShare;
    }
}
