namespace KorvelEngine;

/// <summary>
/// Collects the time of single frames, which is too short for the digits of a saved number: taken off one by one, it would be rounded up or
/// away.
/// </summary>
public struct Portions(float least)
{
    private float _collected;

    /// <summary>All that has been collected, or nothing as long as that is less than a portion.</summary>
    public float Take(float more)
    {
        _collected += more;
        if (_collected < least) return 0;

        var portion = _collected;
        _collected = 0;
        return portion;
    }
}
