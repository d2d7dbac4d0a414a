using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Components;

/// <summary>One changed value of an animator: the header tells which, and the value follows.</summary>
internal abstract class NetworkMessageAnimator(byte header, byte channel) : ComponentMessage
{
    public override byte Channel => channel;
    public override bool Timed => true;

    public override void Write(Writer writer)
    {
        writer.Write(header);
        WriteValue(writer);
    }

    protected abstract void WriteValue(Writer writer);
}

/// <summary>A whole number, a trigger, or the state of a layer without its time.</summary>
internal sealed class NetworkMessageAnimatorInt(byte header, int value, byte channel) : NetworkMessageAnimator(header, channel)
{
    protected override void WriteValue(Writer writer) => writer.Write(value);
}

/// <summary>A flag.</summary>
internal sealed class NetworkMessageAnimatorBool(byte header, bool value, byte channel) : NetworkMessageAnimator(header, channel)
{
    protected override void WriteValue(Writer writer) => writer.Write(value);
}

/// <summary>A number.</summary>
internal sealed class NetworkMessageAnimatorFloat(byte header, float value, byte channel) : NetworkMessageAnimator(header, channel)
{
    protected override void WriteValue(Writer writer) => writer.Write(value);
}

/// <summary>The new state of a layer.</summary>
/// <param name="time">The part of the state's motion that has played, from 0 to 1.</param>
internal sealed class NetworkMessageAnimatorHash(byte header, int hash, float time, byte channel) : NetworkMessageAnimator(header, channel)
{
    protected override void WriteValue(Writer writer)
    {
        writer.Write(hash);
        writer.Write(time);
    }
}
