using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Components;

/// <summary>Without a single byte, it asks whoever owns a component for its state.</summary>
public sealed class NetworkMessageRequest(byte channel = 0) : ComponentMessage
{
    public override byte Channel => channel;

    public override void Write(Writer writer) { }
}
