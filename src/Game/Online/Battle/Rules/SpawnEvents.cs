/*
 * Carries spawn news over the EventBus: each Trigger wraps its arguments in a record struct and
 * raises it, so the sender needs no reference to its listeners.
 */
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

public record struct PlayerSpawnedEvent(SceneObject newlySpawnedPlayer, bool isLocalPlayer)
{
    public static void Trigger(SceneObject newlySpawnedPlayer, bool isLocalPlayer) =>
        EventBus.Raise(new PlayerSpawnedEvent(newlySpawnedPlayer, isLocalPlayer));
}

public record struct PlayerFinishRandomUsernameEvent(CharacterUsername Username)
{
    public static void Trigger(CharacterUsername username) => EventBus.Raise(new PlayerFinishRandomUsernameEvent(username));
}
