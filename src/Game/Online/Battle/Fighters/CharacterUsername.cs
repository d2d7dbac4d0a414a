using Combat;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>A fighter's name: the account's for the local player, a random one for the computer.</summary>
public class CharacterUsername : Script
{
    /// <summary>Null until it is known, and when the master server had none to give.</summary>
    public string? username;

    protected override void OnCreate() => EventBus.Listen<PlayerSpawnedEvent>(this, OnSpawned);

    public string? GetUsername() => username;

    public void SetUsername(string? name)
    {
        username = name;
        PlayerFinishRandomUsernameEvent.Trigger(this);
    }

    private void OnSpawned(PlayerSpawnedEvent spawned)
    {
        if (spawned.newlySpawnedPlayer != Object) return;

        var usernameDatabase = UsernameDatabase.Instance;
        if (spawned.isLocalPlayer) SetUsername(Singleton.Get<SingletonMasterClient>().Username);
        else if (!Get<Fighter>()!.IsPlayer && usernameDatabase != null && Match.RunsRules)
            StartRoutine(async () => SetUsername(await usernameDatabase.GetRandomUsername()));
    }
}
