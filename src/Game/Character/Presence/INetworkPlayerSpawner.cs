using Corvane.Scene.Components;

namespace KorvelEngine;

/// <summary>Knows the avatars of a shared scene.</summary>
public interface INetworkPlayerSpawner
{
    /// <summary>Null before the scene's first frame.</summary>
    NetworkPrefab? GetPlayerOfThisConnection();

    /// <summary>The own avatar and those of everybody else.</summary>
    IReadOnlyList<NetworkPrefab> GetAllSpawnedPlayers();
}
