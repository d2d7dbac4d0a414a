using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Components.Addons;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Puts the fighters on the map, keeps the roster of the living, and declares the winner.</summary>
public partial class NetworkPlayerManager : SingletonNetworkComponentPro<NetworkPlayerManager>
{
    /// <summary>Null leaves the match to the computer.</summary>
    public Template? templatePlayer;

    public Template? templateInputManager;
    public Template[] templateAI = [];

    /// <summary>Offline, the computer's fighters come from <see cref="playerSpawnSetup"/> instead of filling every entry point.</summary>
    public bool shouldSpawnRandomPlayers;

    public PlayerSpawnSetupData playerSpawnSetup = new();

    /// <summary>On a server: how long members may look at the result. The next players wait for the last of them to go.</summary>
    public float resultSeconds = 120;

    /// <summary>On a server: who is the healthiest by then has won. The ring has closed long before.</summary>
    public float longestSeconds = 480;

    private readonly Dictionary<string, NetworkPrefab> _spawnedPlayers = [];
    private readonly List<Transform> _spawnPoints = [];
    private Arena _levelManager = null!;
    private INetworkPlayerManagerBehaviour? _playerManagerBehaviour;

    public NetworkPrefab? LocalPlayer { get; private set; }

    /// <summary>The last one standing, a player or the computer; null until then.</summary>
    public Fighter? Winner { get; private set; }

    public int AliveCount => _spawnedPlayers.Count;

    public static bool IsGameOnline() => IsOnline;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        _playerManagerBehaviour = !IsOnline ? new OfflineBehaviour(this) : IsServer ? new ServerBehaviour(this) : new ClientBehaviour(this);
        if (!Match.RunsRules) return;

        _levelManager = Arena.Instance!;
        _spawnPoints.AddRange(_levelManager.EntryPoints);
        EventBus.Listen<LifeEvent>(this, OnLifeEvent);
        SpawnPlayer();
        SpawnAI();
    }

    public override void OnNetworkConnect(Peer peer) => _playerManagerBehaviour?.OnNetworkConnect(peer);
    public override void OnNetworkDisconnect(Peer peer) => _playerManagerBehaviour?.OnNetworkDisconnect(peer);

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (MemberMessage.Read(reader, IsServer) is { } message) Run(() => _playerManagerBehaviour?.OnMessage(peer, message));
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => false;

    public void SpawnPlayer() => _playerManagerBehaviour!.SpawnPlayer();
    public void SpawnAI() => _playerManagerBehaviour!.SpawnAI();

    /// <summary>True only when the one who is left is a player.</summary>
    public bool IsOnly1PlayerLeft(out Fighter? winner)
    {
        winner = _spawnedPlayers.Count == 1 ? _spawnedPlayers.Values.First().Get<Fighter>() : null;
        return winner != null && winner.IsPlayer;
    }

    public void GameEnd(Fighter winner) => MatchEvent.Trigger(MatchEventType.LevelComplete, winner);

    private void OnLifeEvent(LifeEvent life)
    {
        var fighter = life.AffectedHealth.Fighter;
        if (life.Type != LifeEventType.Death || fighter == null) return;

        _playerManagerBehaviour!.OnPlayerDead(fighter);
        CheckForWinner();
    }

    private void CheckForWinner()
    {
        var hasPlayerWon = IsOnly1PlayerLeft(out var winner);
        if (winner == null || Winner != null) return;

        // Neither the ring nor an arrow that is still in the air may undo the result.
        Winner = winner;
        winner.Health.IsImmune = true;
        _playerManagerBehaviour!.OnMatchEnd();
        if (hasPlayerWon) GameEnd(winner);
    }

    /// <summary>Spawns at a random free entry point and enters the fighter in the roster.</summary>
    private NetworkPrefab Place(Template template, string name)
    {
        if (_spawnPoints.Count == 0) _spawnPoints.AddRange(_levelManager.EntryPoints);

        var point = Chance.Shared.Pick(_spawnPoints);
        _spawnPoints.Remove(point);
        var fighter = NetworkSpawnerHelper.Instance.Spawn(template, point.Position, Quaternion.Identity)!;
        fighter.Object.Name = name;
        _spawnedPlayers.Add(name, fighter);
        return fighter;
    }
}
