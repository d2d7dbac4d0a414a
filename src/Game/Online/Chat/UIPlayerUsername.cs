using Quorrin.Engine;

namespace KorvelEngine.UsernameSystem;

/// <summary>
/// Sends the player's name again and again: at once when somebody appears, then ever more rarely. A name that arrives before its avatar is
/// lost, so once is not enough.
/// </summary>
public class UIPlayerUsername : Script
{
    // Region servers pass a name on no more often than this.
    private const float ShortestPause = 0.25f;
    private const float LongestPause = 8f;

    private NetcodeUsername? _usernameSystem;
    private float _pause = ShortestPause;
    private float _sinceSent = ShortestPause;

    protected override void OnCreate() => _usernameSystem = NetcodeComponentManager.GetNetcodeComponent<NetcodeUsername>();

    protected override void OnFrame()
    {
        _sinceSent += Time.UnscaledDelta;
        if (_sinceSent < _pause || _usernameSystem == null || !_usernameSystem.SendChatMessage()) return;

        _sinceSent = 0;
        _pause = MathF.Min(2 * _pause, LongestPause);
    }

    /// <summary>A peer has connected that does not know the name yet.</summary>
    public void OnConnect_GetUsername() => _pause = ShortestPause;
}
