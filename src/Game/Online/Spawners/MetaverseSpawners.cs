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

    private NetworkPrefab? _currentPlayer;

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
        players.Add<StepAsideOnArrival>();
        AddPetSpawners();
        return players.Add<MetaverseSpawners>(added =>
        {
            added.NetworkIDSerialized = NetworkIds.WorldSpawners;
            added.networkPlayerSpawner = spawner;
        });
    }

    public NetworkPrefab? GetPlayerOfThisConnection() => _currentPlayer;
    public IReadOnlyList<NetworkPrefab> GetAllSpawnedPlayers() => networkPlayerSpawner.GetSpawnedPrefabs();

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        SpawnClientSelfPlayer();
    }

    protected override void OnQuit() => Despawn();

    protected override void OnDestroy()
    {
        // The connection lasts when the same island is loaded again, and the old avatar would keep all of the old one in memory.
        if (_currentPlayer != null) SingletonNetwork.SetTracker(null);
        Despawn();
        base.OnDestroy();
    }

    // Every game has the same items in the same order, and so the same identities.
    private static void AddPetSpawners()
    {
        var pets = new SceneObject("Pets");
        foreach (var (number, item) in GameContent.Get().Items.Where(item => item.equip_slot == EquipSlot.Pet).Index())
            new SceneObject(item.id, pets).Add<NetworkSpawner>(spawner =>
            {
                spawner.NetworkIDSerialized = NetworkIds.FirstEquipmentSpawner + (uint)number;
                spawner.Prefab = WornTemplates.For(item);
            });
    }

    private void SpawnClientSelfPlayer()
    {
        networkPlayerSpawner.SetAuthority(true);
        _currentPlayer = networkPlayerSpawner.Spawn(SpawnPoint.Take(), Quaternion.Identity);

        var authority = _currentPlayer.Get<NetworkAuthority>()!;
        authority.SetAuthority(true);
        authority.Claim(1);
        SingletonNetwork.SetTracker(_currentPlayer.Transform);
    }

    private void Despawn()
    {
        if (networkPlayerSpawner != null) networkPlayerSpawner.Despawn(_currentPlayer);
    }
}
