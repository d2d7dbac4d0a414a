using System.Numerics;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Maths;

namespace Corvane.Addon;

/// <summary>
/// A value that is the same everywhere: <c>_isOpen.SubscribeSync(this, false, ShowDoor)</c>. It travels in the messages of one component,
/// and the side with authority over that component takes no value from others.
/// </summary>
/// <remarks>
/// A type without a class of its own below travels as an object graph. Others may leave out any reference in it, so look before use.
/// </remarks>
public class SyncVarProperty<T>(SyncVarType<T> type) : IMessage, IDisposable
{
    // A lost message is resent within seconds, in which a sender's sequence does not advance by so much.
    private const int LargestSequenceGap = 8192;
    private const double OvertakingSeconds = 10;

    private (Peer Peer, ushort Sequence, HostTimestamp Time)? _newest;
    private NetworkComponent? _target;
    private Action<T>? _changed;
    private T _value = default!;

    public SyncVarProperty() : this(SyncVarGraph<T>.Type) { }

    /// <summary>Several values on one component need channels of their own.</summary>
    public byte Channel { get; set; }

    public HostTimestamp Timestamp => Host.Now;
    public bool Timed => false;
    public bool Reliable => true;
    public bool Ordered => false;
    public bool Unique => true;

    /// <summary>A new value is sent to all, then passed to the handler.</summary>
    public T Value
    {
        get => _value;
        set
        {
            if (EqualityComparer<T>.Default.Equals(_value, value)) return;

            _value = value;
            DoSync();
            if (_changed != null) _changed(value);
        }
    }

    /// <summary>Binds the value to a component, sends it, and calls the handler with it as with every later one.</summary>
    public virtual void SubscribeSync(NetworkComponent targetObject, T initialValue, Action<T>? onValueChanged = null)
    {
        Bind(targetObject, initialValue, onValueChanged);
        DoSync();
        if (_changed != null) _changed(initialValue);
    }

    public virtual void UnsubscribeSync()
    {
        if (_target is IMessageSource source) source.OnNetworkMessageEvent -= OnNetworkMessageFromTargetObject;
        _target = null;
        _changed = null;
    }

    public void Dispose()
    {
        UnsubscribeSync();
        GC.SuppressFinalize(this);
    }

    public virtual void Write(Writer writer) => type.Write(writer, _value);

    /// <summary>Sends the value to all, changed or not.</summary>
    public virtual void DoSync()
    {
        if (_target != null && _target.IsRegisteredOnNetwork) _target.SendNetworkMessage(this);
    }

    public bool IsChannelCorrect(in MessageReceived info) => info.Channel == Channel;

    public virtual bool IsMessageReadable(Reader reader) => reader.Available >= type.MinBytes;

    private protected void Bind(NetworkComponent targetObject, T initialValue, Action<T>? onValueChanged)
    {
        UnsubscribeSync();
        _target = targetObject;
        _value = initialValue;
        _changed = onValueChanged;
        if (targetObject is IMessageSource source) source.OnNetworkMessageEvent += OnNetworkMessageFromTargetObject;
    }

    /// <summary>On the thread that the message came on; the value is taken on the main thread.</summary>
    protected virtual T Read(Reader reader) => type.Read(reader);

    protected virtual void OnNetworkMessageFromTargetObject(Peer peer, Reader reader, MessageReceived info)
    {
        if (_target is not IMessageSource { IsAuthority: false } || NetworkManager.IsLocal(peer)) return;
        if (!IsChannelCorrect(info) || !IsMessageReadable(reader)) return;

        var value = Read(reader);
        var sequence = NetworkManager.SequenceOf(reader);
        _target.Run(() =>
        {
            if (TryAccept(peer, sequence)) Take(value);
        });
    }

    /// <summary>False for an old value: one that was lost may come again behind a newer one.</summary>
    private bool TryAccept(Peer peer, ushort sequence)
    {
        if (_newest is { } newest && newest.Peer == peer && newest.Time.Elapsed.Seconds < OvertakingSeconds
            && (short)(newest.Sequence - sequence) is > 0 and < LargestSequenceGap)
            return false;

        _newest = (peer, sequence, Host.Now);
        return true;
    }

    // It is not sent again: two peers that change a value at once would swap it forever.
    private void Take(T value)
    {
        if (EqualityComparer<T>.Default.Equals(_value, value)) return;

        _value = value;
        if (_changed != null) _changed(value);
    }
}

/// <summary>How values of a type are serialised.</summary>
/// <param name="MinBytes">A message with fewer is none of this type.</param>
public sealed record SyncVarType<T>(int MinBytes, Func<Reader, T> Read, Action<Writer, T> Write);

public sealed class SyncVarBool() : SyncVarProperty<bool>(new(1, static r => r.ReadBoolean(), static (w, v) => w.Write(v)));
public sealed class SyncVarByte() : SyncVarProperty<byte>(new(1, static r => r.ReadByte(), static (w, v) => w.Write(v)));
public sealed class SyncVarInt() : SyncVarProperty<int>(new(4, static r => r.ReadInt32(), static (w, v) => w.Write(v)));
public sealed class SyncVarLong() : SyncVarProperty<long>(new(8, static r => r.ReadInt64(), static (w, v) => w.Write(v)));
public sealed class SyncVarFloat() : SyncVarProperty<float>(new(4, static r => r.ReadSingle(), static (w, v) => w.Write(v)));
public sealed class SyncVarDouble() : SyncVarProperty<double>(new(8, static r => r.ReadDouble(), static (w, v) => w.Write(v)));
public sealed class SyncVarDecimal() : SyncVarProperty<decimal>(new(16, static r => r.ReadDecimal(), static (w, v) => w.Write(v)));
public sealed class SyncVarString() : SyncVarProperty<string?>(new(4, static r => r.ReadString(), static (w, v) => w.Write(v)));
public sealed class SyncVarVector2() : SyncVarProperty<Vector2>(new(8, static r => r.ReadVector2(), static (w, v) => w.Write(v)));
public sealed class SyncVarVector3() : SyncVarProperty<Vector3>(new(12, static r => r.ReadVector3(), static (w, v) => w.Write(v)));
public sealed class SyncVarVector4() : SyncVarProperty<Vector4>(new(16, static r => r.ReadVector4(), static (w, v) => w.Write(v)));
public sealed class SyncVarColor() : SyncVarProperty<Color>(new(16, static r => r.ReadColor(), static (w, v) => w.Write(v)));
