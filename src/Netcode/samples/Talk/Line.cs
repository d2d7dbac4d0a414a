using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Samples;

/// <summary>A line of talk. It arrives once, and after those before it.</summary>
internal sealed record Line(string Text) : IMessage
{
    public HostTimestamp Timestamp { get; } = Host.Now;
    public byte Channel => 1;
    public bool Timed => true;
    public bool Reliable => true;
    public bool Ordered => true;
    public bool Unique => true;

    public void Write(Writer writer) => writer.Write(Text);
}
