using Corvane.Addon;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>Tells under which id the player joins a room.</summary>
public interface IPlayerIDProvider
{
    /// <summary>Null while it is not known.</summary>
    string? GetPlayerID();
}

/// <summary>The address of the game's own host, for players without an account.</summary>
public class PeerAsPlayerIDProvider : IPlayerIDProvider
{
    public string? GetPlayerID()
    {
        var host = NetworkHostHelper.Instance.IsAlive(out var helper) ? helper.NetworkHost : NetworkHost.Singleton;
        return host != null ? host.GetBindAddress().ToString().Replace("0.0.0.0", "127.0.0.1") : null;
    }
}

/// <summary>The id of the signed-in account, which it requests as soon as it is made.</summary>
public class MongoAccountAsPlayerIDProvider : IPlayerIDProvider
{
    private string? _playerID;

    public MongoAccountAsPlayerIDProvider() => Routine.Start(async () =>
    {
        var account = await SingletonMasterClient.GetAccountAwaitable();
        Username = account?.username;
        _playerID = account?.id ?? new PeerAsPlayerIDProvider().GetPlayerID();
    });

    /// <summary>Known together with the id; null without an account.</summary>
    public string? Username { get; private set; }

    public string? GetPlayerID() => _playerID;
}
