using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// A session at the master server, from sign-in to sign-out. A reply changes only the session in which it was requested, so a late one
/// signs nobody in or out.
/// </summary>
internal sealed class Session
{
    public string? Username;

    public string? Token { get; private set; }

    /// <summary>False while nobody is signed in.</summary>
    public bool RefreshEnable { get; private set; }

    /// <summary>When the token is to be renewed.</summary>
    public DateTime RefreshTime { get; set; }

    /// <summary>Goes on with a new token.</summary>
    public void Begin(string? token)
    {
        Token = token;
        RefreshEnable = true;
        RefreshTime = Time.Universal + SingletonMasterClient.RefreshInterval;
    }
}
