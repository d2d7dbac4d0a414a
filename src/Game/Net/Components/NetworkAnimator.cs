/*
 * Sends the layer states and parameter values of an animator from the owning machine and applies
 * them on the others. On the owner, SyncUpdate compares the animator with what _states and _values
 * last recorded and sends the differences. On a receiver, ReadNetworkState sorts a message by its
 * header byte, and Show applies the change after a delay taken from the message's timestamp.
 * Headers are positions in the arrays that OnCreate fills, so both machines need the same layers
 * and parameters in the same order. Triggers skip the comparison: SetTrigger sends them from
 * whichever machine calls it.
 */
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace Corvane.Scene.Components;

/// <summary>
/// Synchronises an animator with that of its owner. Changes of states and parameters are detected; triggers have to be set here.
/// </summary>
public sealed class NetworkAnimator : NetworkSync
{
    // Headers number the layers, then the parameters. This one stands for a trigger.
    private const byte TriggerHeader = 255;
    /// <summary>
    /// Measured against the value last sent, so slow drift adds up: at 0.0004 per pass, the third
    /// pass differs by 0.0012 and is sent.
    /// </summary>
    private const float SmallestStep = 0.001f;

    // Speeds and directions are far below. Motions that blend by a huge one bend the bones to NaN.
    private const float LargestValue = 1000;

    /// <summary>Null takes the first on the object or below.</summary>
    public Animator? Animator;

    public bool SyncStates = true;
    public bool SyncParameters = true;

    /// <summary>Least seconds between two updates.</summary>
    public float SendIntervalMin = 0.03f;

    private readonly LateMessageFilter _lateFilter = new();
    /// <summary>
    /// The hash last recorded for each layer, at creation or when sent. States that arrive from
    /// others are not written here.
    /// </summary>
    private int[] _states = [];
    /// <summary>
    /// Maps an index of _parameters and _values to the animator's own position, which differs
    /// because triggers are left out: a number, a trigger and a flag give [0, 2].
    /// </summary>
    private int[] _places = [];
    private AnimationParameter[] _parameters = [];
    private float[] _values = [];
    private HostTimestamp _sent = HostTimestamp.MinValue;

    /// <summary>A trigger has arrived from another machine, with the hash of its name.</summary>
    public Signal<int> OnNetworkTrigger { get; } = new();

    protected override void OnCreate()
    {
        if (Animator == null) Animator = GetBelow<Animator>(inactiveToo: true);
        if (Animator == null)
        {
            GiveUp("Animator not set.");
            return;
        }

        _places = [.. Enumerable.Range(0, Animator.ParameterCount)
            .Where(i => Animator.GetParameter(i).Parameter.Kind != ParameterKind.Trigger)];
        _parameters = [.. _places.Select(place => Animator.GetParameter(place).Parameter)];
        _values = [.. _places.Select(place => Animator.GetParameter(place).Value)];
        _states = [.. Enumerable.Range(0, Animator.LayerCount).Select(layer => Animator.GetNextState(layer).Hash)];
        // At most 254 entries pass, so the highest header is 253 and cannot be taken for a
        // trigger.
        if (_states.Length + _parameters.Length >= TriggerHeader) GiveUp("Animator has too many parameters.");
    }

    public void SetTrigger(string triggerName) => SetTrigger(NameHash.Of(triggerName));

    /// <summary>Sets a trigger here at once, and sends it to the others.</summary>
    public void SetTrigger(int id)
    {
        Run(() =>
        {
            if (Animator != null) Animator.SetTrigger(id);
        });
        if (IsRegisteredOnNetwork) SendNetworkMessage(new NetworkMessageAnimatorInt(TriggerHeader, id, SyncChannel));
    }

    protected override void SyncUpdate()
    {
        if (Animator == null) GiveUp("Animator removed.");
        // Checked once for the whole pass, so states and values that changed together leave
        // together. A change within the interval is picked up later, because the comparison is
        // with what was last recorded.
        if (!Authority || Animator == null || _sent.Elapsed.Seconds < SendIntervalMin) return;

        if (SyncStates) SendNewStates(Animator);
        if (SyncParameters) SendNewValues(Animator);
    }

    protected override void SendNetworkState(Peer? peer)
    {
        // Sends the recorded hashes without a play time, which ReadState then takes as null.
        for (var layer = 0; layer < _states.Length; layer++)
            Send(new NetworkMessageAnimatorInt((byte)layer, _states[layer], SyncChannel), peer);
        for (var i = 0; i < _parameters.Length; i++) Send(DescribeValue(i), peer);
    }

    protected override void ReadNetworkState(Peer peer, Reader reader, MessageReceived info)
    {
        var header = reader.ReadByte();
        // Triggers go round the late filter: each is an event of its own, while a state or value
        // replaces the earlier one with the same header. With 2 layers and 3 parameters, headers 0
        // and 1 are states, 2 to 4 are values, and 5 to 254 are warned about.
        if (header == TriggerHeader) ReadTrigger(reader, info);
        else if (!_lateFilter.TryAccept(header, reader, info)) return;
        else if (header < _states.Length) ReadState(header, reader, info);
        else if (header - _states.Length < _parameters.Length) ReadValue(_parameters[header - _states.Length], reader, info);
        else WarnOnce(peer, $"Recieved update from {peer.Remote} with invalid header {header}. Ignoring.");
    }

    private void SendNewStates(Animator animator)
    {
        for (var layer = 0; layer < _states.Length; layer++)
        {
            var (hash, time) = animator.GetNextState(layer);
            if (hash == _states[layer]) continue;

            _states[layer] = hash;
            _sent = Host.Now;
            SendNetworkMessage(new NetworkMessageAnimatorHash((byte)layer, hash, time, SyncChannel));
        }
    }

    private void SendNewValues(Animator animator)
    {
        for (var i = 0; i < _parameters.Length; i++)
        {
            var value = animator.GetParameter(_places[i]).Value;
            if (MathF.Abs(value - _values[i]) <= SmallestStep) continue;

            _values[i] = value;
            _sent = Host.Now;
            SendNetworkMessage(DescribeValue(i));
        }
    }

    private NetworkMessageAnimator DescribeValue(int index)
    {
        var header = (byte)(_states.Length + index);
        return _parameters[index].Kind switch
        {
            ParameterKind.Whole => new NetworkMessageAnimatorInt(header, (int)_values[index], SyncChannel),
            ParameterKind.Flag => new NetworkMessageAnimatorBool(header, _values[index] != 0, SyncChannel),
            _ => new NetworkMessageAnimatorFloat(header, _values[index], SyncChannel),
        };
    }

    private void ReadTrigger(Reader reader, MessageReceived info)
    {
        var hash = reader.ReadInt32();
        Show(info, animator =>
        {
            animator.SetTrigger(hash);
            OnNetworkTrigger.Raise(hash);
        });
    }

    private void ReadState(byte layer, Reader reader, MessageReceived info)
    {
        var hash = reader.ReadInt32();
        float? time = reader.Available >= sizeof(float) ? reader.ReadSingle() : null;
        // A missing time passes; a negative one, NaN or one from a million up drops the whole
        // message.
        if (!SyncStates || time is not (null or >= 0 and < 1e6f)) return;

        // The same change of parameters may have led there already.
        Show(info, animator =>
        {
            if (animator.GetNextState(layer).Hash != hash) animator.Play(hash, layer, time);
        });
    }

    private void ReadValue(AnimationParameter parameter, Reader reader, MessageReceived info)
    {
        var value = parameter.Kind switch
        {
            ParameterKind.Whole => reader.ReadInt32(),
            ParameterKind.Flag => reader.ReadBoolean() ? 1 : 0,
            _ => reader.ReadSingle(),
        };
        // NaN fails this comparison too, so it never reaches the animator. Exactly 1000 still
        // passes.
        if (SyncParameters && MathF.Abs(value) <= LargestValue) Show(info, animator => animator.Set(parameter.Hash, value));
    }

    private void Show(MessageReceived info, Action<Animator> change) => Run(() =>
    {
        // Looked up again here, because the animator may have been removed during the delay.
        if (Animator != null) change(Animator);
    }, SecondsUntilShown(info.Timestamp));
}
