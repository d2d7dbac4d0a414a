using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>Puts this player's avatar into the shared world, and takes it out for everybody when the player leaves.</summary>
public class MetaverseSpawners : NetworkComponent, INetworkPlayerSpawner
{
    public NetworkSpawner networkPlayerSpawner = null!;

    private NetworkPrefab? currentPlayer;

    /// <summary>Composes the players' share of the shared world.</summary>
    public static MetaverseSpawners Add(Template avatar)
    {
        var players = new SceneObject("Players");
        var spawner = players.Add<NetworkSpawner>(added =>
        {
            added.NetworkIDSerialized = NetworkIds.AvatarSpawner;
            added.Prefab = avatar;
        });
        players.Add<PlayerNetworkInventory>();
        players.Add<ElbowRoom>();
        return players.Add<MetaverseSpawners>(added =>
        {
            added.NetworkIDSerialized = NetworkIds.WorldSpawners;
            added.networkPlayerSpawner = spawner;
        });
    }

    public NetworkPrefab? GetPlayerOfThisConnection() => currentPlayer;
    public IReadOnlyList<NetworkPrefab> GetAllSpawnedPlayers() => networkPlayerSpawner.GetSpawnedPrefabs();

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        SpawnClientSelfPlayer();
    }

    protected override void OnQuit() => Despawn();

    protected override void OnDestroy()
    {
        Despawn();
        base.OnDestroy();
    }

    private void SpawnClientSelfPlayer()
    {
        networkPlayerSpawner.SetAuthority(true);
        currentPlayer = networkPlayerSpawner.Spawn(SingletonNetwork.GetSpawnLocation(), Quaternion.Identity);

        var authority = currentPlayer.Get<NetworkAuthority>()!;
        authority.SetAuthority(true);
        authority.Claim(1);
        SingletonNetwork.SetTracker(currentPlayer.Transform);
    }

    private void Despawn()
    {
        if (networkPlayerSpawner != null) networkPlayerSpawner.Despawn(currentPlayer);
    }
}
