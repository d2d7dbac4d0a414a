using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Components;

/// <summary>One thing that changed about a figure: the header says which, and its value follows.</summary>
internal sealed class NetworkMessageAnimator(byte header, byte channel, Action<Writer> writeValue) : ComponentMessage
{
    public override byte Channel => channel;
    public override bool Timed => true;

    public static NetworkMessageAnimator Whole(byte header, int value, byte channel) => new(header, channel, writer => writer.Write(value));
    public static NetworkMessageAnimator Flag(byte header, bool value, byte channel) => new(header, channel, writer => writer.Write(value));
    public static NetworkMessageAnimator Number(byte header, float value, byte channel) =>
        new(header, channel, writer => writer.Write(value));

    /// <param name="time">The part of the state's motion that has played, from 0 to 1.</param>
    public static NetworkMessageAnimator State(byte header, int hash, float time, byte channel) => new(header, channel, writer =>
    {
        writer.Write(hash);
        writer.Write(time);
    });

    public override void Write(Writer writer)
    {
        writer.Write(header);
        writeValue(writer);
    }
}
