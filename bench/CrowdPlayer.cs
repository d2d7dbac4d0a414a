using System.Diagnostics;
using System.Net;
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine;
using KorvelEngine.ChatSystem;

namespace Quorrin.Bench;

/// <summary>
/// A game without a scene, with a port and a key of its own. Every four seconds it stands, turns and walks, and sends what an avatar sends
/// meanwhile: about 10 states and 3 reliable messages a second. It notes how long the messages of the others took.
/// </summary>
internal sealed class CrowdPlayer : PeerEvents, IDisposable
{
    public const int Most = 1000;
    public const int LongestDelay = 2000;   // milliseconds

    private const uint FirstIdentity = 100_000, Identities = 8;
    private const uint Movement = 2, Animation = 3, SignOfLife = 5;
    private const int Remembered = 256;
    private const int BeatsInRound = 120, Turn = 45, Walk = 54;   // a beat is a thirtieth of a second
    private const float Stride = 0.15f;

    // When each player's last messages left, by their sequence; 0 for those that do not count.
    private static readonly long[,] s_sent = new long[Most, Remembered];

    private readonly Host _host = new(RegionConnection.CreateHostConfig());
    private readonly int[] _delays = new int[LongestDelay];
    private readonly Peer _peer;
    private readonly Random _chance;
    private readonly int _number;
    private string? _token;
    private long _nextBeat;
    private int _beat, _counted;
    private ushort _sequence;
    private Vector3 _place;
    private float _heading, _turning;

    public CrowdPlayer(int number, IPEndPoint region, string token)
    {
        _number = number;
        _token = token;
        _chance = new Random(number);
        _beat = _chance.Next(BeatsInRound);
        _place = new(_chance.Next(120), 0, _chance.Next(120));
        _peer = _host.Connect(region, RegionConnection.CreatePeerConfig(), this);
    }

    public bool IsCounted { get; set; }
    public long BytesReceived => _host.Statistics.SocketReceiveBytes;

    private uint Identity => FirstIdentity + (uint)_number * Identities;

    /// <summary>Does what is due.</summary>
    public void Play()
    {
        var now = Stopwatch.GetTimestamp();
        if (now < _nextBeat || !_peer.Connected) return;

        _nextBeat = Math.Max(_nextBeat + Stopwatch.Frequency / 30, now);
        if (_token != null) Enter();
        else Move(++_beat % BeatsInRound);
    }

    /// <summary>
    /// Adds how many messages took how many milliseconds, and gives how many of its own were counted. Then it counts anew.
    /// </summary>
    public int TakeCounts(long[] delays)
    {
        for (var i = 0; i < delays.Length; i++) delays[i] += Interlocked.Exchange(ref _delays[i], 0);
        return Interlocked.Exchange(ref _counted, 0);
    }

    public override void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
    {
        var header = NetworkMessageHeader.Read(reader);
        if (header.NetworkID.Value < FirstIdentity) return;

        var sent = s_sent[(header.NetworkID.Value - FirstIdentity) / Identities, header.Sequence % Remembered];
        if (sent != 0) _delays[Math.Min((int)Stopwatch.GetElapsedTime(sent).TotalMilliseconds, LongestDelay - 1)]++;
    }

    public void Dispose() => _host.Dispose();

    private void Enter()
    {
        Send(NetworkIds.PlayerAuthenticator, new ClientAuthenticationRequestMessage(Interlocked.Exchange(ref _token, null)));
        NetworkIdentity[] components = [.. Enumerable.Range(1, 5).Select(i => Identity + (uint)i)];
        Send(NetworkIds.AvatarSpawner,
            new NetworkMessageSpawn { PrefabID = Identity, Components = components, Rotation = Quaternion.Identity });
        Send(NetworkIds.AvatarSpawner, new NetworkMessageSpawnRequest());
    }

    private void Move(int beat)
    {
        if (beat == Turn) _turning = _chance.NextSingle() * 30 - 15;
        if (beat is >= Turn and < Walk) _heading = (_heading + _turning + 360) % 360;
        if (beat >= Turn) _place += new Vector3(float.SinPi(_heading / 180), 0, float.CosPi(_heading / 180)) * Stride;

        if (beat is < 3 or (>= Turn and < Walk))
            Send(Identity + Movement, new Words(isReliable: false, 3, 0, _heading, 0, _place.X, 0, _place.Z));
        else if (beat % (beat < Turn ? 9 : 3) == 0) Send(Identity + Movement, new Words(isReliable: false, 2, _place.X, 0, _place.Z));

        if (beat is 0 or Turn) Send(Identity + Animation, new Words(isReliable: true, 0, beat, 0));
        if (beat is < 3 or (>= Turn and < Turn + 3)) Send(Identity + Animation, new Words(isReliable: true, 4, _chance.NextSingle()));
        if (beat % 30 == 7) Send(Identity + SignOfLife, new PlayerCharacterDespawner.EmptyMessage());
        if (_chance.Next(60 * 30) == 0) Send(NetworkIds.Chat, new ServerChatMessage("", "Has anybody seen my hat?", $"{Identity + 1}"));
    }

    private void Send(uint address, IMessage message)
    {
        var counts = IsCounted && address >= FirstIdentity;
        s_sent[_number, ++_sequence % Remembered] = counts ? Stopwatch.GetTimestamp() : 0;
        if (counts) _counted++;
        _peer.Send(new NetworkMessageComponent(new(0, 8, _sequence, address), message));
    }

    /// <summary>A header and numbers, as movements and animations are.</summary>
    private sealed class Words(bool isReliable, byte header, params float[] numbers) : ComponentMessage
    {
        public override bool Timed => true;
        public override bool Reliable => isReliable;
        public override bool Unique => isReliable;

        public override void Write(Writer writer)
        {
            writer.Write(header);
            foreach (var number in numbers) writer.Write(number);
        }
    }
}
