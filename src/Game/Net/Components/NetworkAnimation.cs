/*
 * Splits each clip into eight values and sends those that differ from what the other side is
 * assumed to show. The owner's SyncUpdate measures the clips, compares them with _sentValues and
 * sends a Change for each difference. A receiver decodes it in ReadNetworkState, drops it when it
 * is late, and has Show apply it on the main thread after the delay. Clips are addressed by their
 * place in _states, so both sides need the same clips in the same order.
 */
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Engine.Animation;

namespace Corvane.Scene.Components;

/// <summary>Synchronises the clips of a <see cref="ClipPlayer"/> with those of its owner. Clips added later stay local.</summary>
public sealed class NetworkAnimation : NetworkSync
{
    /// <summary>
    /// Has to equal the number of members in Kind, as headers are split by it: 20 is clip 20 / 8 =
    /// 2 and kind 20 % 8 = 4, its Speed.
    /// </summary>
    private const int Kinds = 8;
    private const float SmallestStep = 0.001f;
    private const float LargestDrift = 0.5f;

    /// <summary>Null takes the first on the object or below.</summary>
    public ClipPlayer? Animation;

    /// <summary>Least seconds between two updates.</summary>
    public float SendIntervalMin = 0.03f;

    private readonly LateMessageFilter _lateFilter = new();
    private ClipState[] _states = [];
    /// <summary>
    /// By header, what the others are assumed to show; Time entries are advanced here between
    /// messages.
    /// </summary>
    private Value[] _sentValues = [];
    private HostTimestamp _lastSentAt = HostTimestamp.MinValue;

    /// <summary>A message's header is the clip's place times 8, plus this.</summary>
    private enum Kind { Enabled, Weight, Wrap, Time, Speed, Layer, Name, Blend }

    protected override void OnCreate()
    {
        if (Animation == null) Animation = GetBelow<ClipPlayer>(inactiveToo: true);
        if (Animation == null) GiveUp("Animation not set.");
        else if (Animation.States.Count * Kinds >= ushort.MaxValue) GiveUp("Animation has too many states.");
        else _states = [.. Animation.States];
        // The starting values count as sent, so only later changes go out by themselves. Without
        // accepted clips this is empty and the loops over it do nothing.
        _sentValues = [.. Enumerable.Range(0, _states.Length * Kinds).Select(Measure)];
    }

    protected override void SyncUpdate()
    {
        if (Animation == null) GiveUp("Animation removed.");
        else if (Authority) SendChanges();
    }

    protected override void SendNetworkState(Peer? peer)
    {
        // Measures afresh but leaves _sentValues alone: the state may go to one peer only, and the
        // rest still need the difference.
        for (var header = 0; header < _sentValues.Length; header++) Send(new Change(header, Measure(header), SyncChannel), peer);
    }

    protected override void ReadNetworkState(Peer peer, Reader reader, MessageReceived info)
    {
        var header = reader.ReadUInt16();
        var value = KindOf(header) switch
        {
            Kind.Enabled or Kind.Wrap or Kind.Blend => new Value(reader.ReadByte()),
            Kind.Layer => new(reader.ReadInt32()),
            Kind.Name => new(0, reader.ReadString() ?? ""),
            _ => new(reader.ReadSingle()),
        };
        // The range check protects the index into _states below. The filter comes last because it
        // remembers what it accepts, and a rejected message must not count as the newest.
        if (header >= _sentValues.Length || !double.IsFinite(value.Number) || !_lateFilter.TryAccept(header, reader, info)) return;

        // Fixed on arrival, not when shown; a timestamp ahead of our clock counts as 0.
        var age = Math.Max((float)info.Timestamp.Elapsed.Seconds, 0);
        Run(() => Show(_states[header / Kinds], KindOf(header), value, age), SecondsUntilShown(info.Timestamp));
    }

    private static Kind KindOf(int header) => (Kind)(header % Kinds);

    private void SendChanges()
    {
        // The others let their clips run on, and so do we in their place.
        for (var i = 0; i < _states.Length; i++)
        {
            var told = _sentValues.AsSpan(i * Kinds, Kinds);
            // Enabled is 1 or 0, so a disabled clip stands still. This has to run before the
            // interval check below, or the time of skipped updates would be missing from the
            // prediction.
            var passed = Quorrin.Engine.Time.Delta * told[(int)Kind.Speed].Number * told[(int)Kind.Enabled].Number;
            told[(int)Kind.Time] = new(told[(int)Kind.Time].Number + passed);
        }

        // Counts from the last change sent, so after a quiet spell the next one goes out at once.
        // Once past this check, all differences go out together.
        if (_lastSentAt.Elapsed.Seconds < SendIntervalMin) return;
        for (var header = 0; header < _sentValues.Length; header++)
        {
            var value = Measure(header);
            // A clip predicted at 2.0 and measured at 2.3 sends no Time; at 2.6 it does.
            var limit = KindOf(header) == Kind.Time ? LargestDrift : SmallestStep;
            if (Math.Abs(value.Number - _sentValues[header].Number) <= limit && value.Text == _sentValues[header].Text) continue;

            // Stored only when sent, so slow changes add up: a weight growing by 0.0004 a pass is
            // sent on the third, at 0.0012.
            _sentValues[header] = value;
            _lastSentAt = Host.Now;
            SendNetworkMessage(new Change(header, value, SyncChannel));
        }
    }

    private Value Measure(int header)
    {
        var state = _states[header / Kinds];
        return KindOf(header) switch
        {
            Kind.Enabled => new(state.Enabled ? 1 : 0),
            Kind.Weight => new(state.Weight),
            Kind.Wrap => new((byte)state.Wrap),
            Kind.Time => new(state.Time),
            Kind.Speed => new(state.Speed),
            Kind.Layer => new(state.Layer),
            Kind.Name => new(0, state.Name),
            _ => new((byte)state.Blend),
        };
    }

    private static void Show(ClipState state, Kind kind, Value value, float age)
    {
        switch (kind)
        {
            case Kind.Enabled: state.Enabled = value.Number != 0; break;
            case Kind.Weight: state.Weight = (float)value.Number; break;
            case Kind.Wrap: state.Wrap = (ClipWrap)value.Number; break;
            // A time of 2.0 with an age of 0.1 s and a speed of 1.5 becomes 2.15. The speed is the
            // one the local clip has at that moment.
            case Kind.Time: state.Time = (float)value.Number + age * state.Speed; break;
            case Kind.Speed: state.Speed = (float)value.Number; break;
            case Kind.Layer: state.Layer = (int)value.Number; break;
            case Kind.Name: state.Name = value.Text; break;
            case Kind.Blend: state.Blend = (ClipBlend)value.Number; break;
        }
    }

    /// <summary>
    /// One shape for every kind, so that a single comparison serves all; a double holds each byte,
    /// int and float exactly.
    /// </summary>
    private readonly record struct Value(double Number, string Text = "");

    private sealed class Change(int header, Value value, byte channel) : ComponentMessage
    {
        public override byte Channel => channel;
        public override bool Timed => true;

        public override void Write(Writer writer)
        {
            // The widths written here must match the reads in ReadNetworkState kind by kind. The
            // cast loses nothing, as OnCreate refuses clip players with too many states.
            writer.Write((ushort)header);
            switch (KindOf(header))
            {
                case Kind.Enabled or Kind.Wrap or Kind.Blend: writer.Write((byte)value.Number); break;
                case Kind.Layer: writer.Write((int)value.Number); break;
                case Kind.Name: writer.Write(value.Text); break;
                default: writer.Write((float)value.Number); break;
            }
        }
    }
}
