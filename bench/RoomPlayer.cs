using System.Diagnostics;
using System.Net;
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine.MatchmakingSystem;
using KorvelEngine.Game;
using KorvelEngine.Multiplayer;
using NetworkMessageSpawn = Corvane.Scene.Components.NetworkMessageSpawn;

namespace Quorrin.Bench;

/// <summary>A player in a match without a scene: it walks in a circle and strikes the air, and sends what a game sends for that.</summary>
internal sealed class RoomPlayer : PeerEvents, IDisposable
{
    private const double SecondsBetweenAttacks = 1.5;
    private const double SecondsBetweenSteps = 0.03;
    private const uint LowestSpawner = NetworkIds.SpawnerHelper - 8;

    private readonly string _ticket;
    private readonly Host _host = new(RoomNetwork.CreateHostConfig());
    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly Dictionary<uint, NetworkMessageSpawn> _spawnsByAuthority = [];
    private readonly Lock _lock = new();
    private readonly Peer _peer;
    private NetworkMessageSpawn? _fighter;
    private uint _input;
    private bool _isInMatch;
    private double _nextAsk, _nextStep, _nextAttack = Random.Shared.NextDouble() * SecondsBetweenAttacks;
    private ushort _sequence = (ushort)Random.Shared.Next();

    public RoomPlayer(string name, string serverToken, IPEndPoint room)
    {
        Name = name;
        _ticket = RoomTicket.Issue(serverToken, name, name, DateTime.UtcNow);
        _peer = _host.Connect(room, RoomNetwork.CreatePeerConfig(), this);
    }

    public string Name { get; }
    public bool IsFighting => _fighter != null && _input != 0;

    /// <summary>When it last pressed the button, until somebody has seen that; else 0.</summary>
    public long UnseenAttack { get; set; }

    public override void OnPeerConnect(Peer peer) =>
        peer.Send(Wrap(NetworkIds.Room, new NetcodeRoom.NetcodeMMJoinRoomMessage { playerId = Name, playerName = Name, ticket = _ticket }));

    public override void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
    {
        var id = NetworkMessageHeader.Read(reader).NetworkID.Value;
        var first = reader.Available > 0 ? reader.Buffer[reader.Position] : -1;
        lock (_lock)
        {
            if (id == NetworkIds.Room) _isInMatch |= info.Channel == (byte)NetcodeRoom.MessageChannel.LoadSceneGame;
            else if (id == NetworkIds.SpawnerHelper && first >= 0)
                _input = BitConverter.ToUInt32(reader.Buffer, reader.Last - sizeof(uint));
            else if (id is >= LowestSpawner and < NetworkIds.SpawnerHelper && first == (byte)SpawnerHeader.Spawn)
                Note(NetworkMessageSpawn.Read(reader));
            else if (first == (byte)AuthorityHeader.Grant && _spawnsByAuthority.TryGetValue(id, out var own)) _fighter = own;
        }
    }

    /// <summary>Does what is due. True when it has begun an attack.</summary>
    public bool Play()
    {
        var now = _clock.Elapsed.TotalSeconds;
        if (!IsFighting)
        {
            if (_isInMatch && now >= _nextAsk) AskForFighter(now);
            return false;
        }

        if (now >= _nextStep) Step(now);
        if (now < _nextAttack) return false;

        _nextAttack = now + SecondsBetweenAttacks * (1 + Random.Shared.NextDouble() / 5);
        UnseenAttack = Stopwatch.GetTimestamp();
        foreach (var buttons in (BattleButtons[])[BattleButtons.Shoot, BattleButtons.None])
            _peer.Send(Wrap(_input, new NetworkInputManager.SyncMessage(Name, default, buttons)));
        return true;
    }

    public void Leave() => _peer.Disconnect();

    public void Dispose() => _host.Dispose();

    private void Note(NetworkMessageSpawn spawn)
    {
        if (spawn.Components.Count > 0) _spawnsByAuthority[spawn.Components[0].Value] = spawn;
    }

    private void AskForFighter(double now)
    {
        _nextAsk = now + 0.5;
        _peer.Send(Wrap(NetworkIds.BattlePlayers, new MemberMessage(MemberMessage.Kind.SceneLoaded)));
        lock (_lock)
            foreach (var id in _spawnsByAuthority.Keys.Take(NetcodeRoom.MaxPlayers))
                _peer.Send(Wrap(id, new NetworkMessageAuthority(AuthorityHeader.Request)));
    }

    private void Step(double now)
    {
        _nextStep = now + SecondsBetweenSteps;
        var (sin, cos) = MathF.SinCos((float)now * 3);
        _peer.Send(Wrap(_fighter!.Components[1].Value, new Pose((float)now * 172 % 360, _fighter.Position + new Vector3(sin, 0, cos))));
    }

    private NetworkMessageComponent Wrap(uint address, IMessage message) => new(new(0, 8, ++_sequence, address), message);

    private sealed class Pose(float heading, Vector3 position) : ComponentMessage
    {
        public override bool Timed => true;
        public override bool Reliable => false;
        public override bool Unique => false;

        public override void Write(Writer writer)
        {
            writer.Write((byte)(SyncHeader.Rotation | SyncHeader.Position));
            writer.Write(new Vector3(0, heading, 0));
            writer.Write(position);
        }
    }
}
