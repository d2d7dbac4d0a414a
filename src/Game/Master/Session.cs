using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// One stay at the master server, from signing in to signing out. A reply changes only the stay in which it was asked for, so nothing that
/// comes late signs anybody out or back in.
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
