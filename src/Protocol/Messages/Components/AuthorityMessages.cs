using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Components;

/// <summary>First byte of what is said about the ownership of an object.</summary>
public enum AuthorityHeader : byte
{
    /// <summary>Who owns it?</summary>
    Request = 1,
    /// <summary>You do.</summary>
    Grant = 2,
    /// <summary>You do not.</summary>
    Revoke = 3,
    /// <summary>I do. A <see cref="NetworkMessageClaim"/>.</summary>
    Claim = 4,
}

/// <summary>A request, a grant or a revoke: one byte. The last two go between neighbours and are never passed on.</summary>
public sealed class NetworkMessageAuthority(AuthorityHeader header, byte channel = 0) : ComponentMessage
{
    public override byte Channel => channel;
    public override bool Timed => header != AuthorityHeader.Request;

    public override void Write(Writer writer) => writer.Write((byte)header);
}

/// <summary>Somebody takes an object, or says again that it is theirs.</summary>
/// <param name="priority">The higher claim wins.</param>
/// <param name="seconds">How long ago the claim was made.</param>
public sealed class NetworkMessageClaim(uint priority, float seconds, byte channel = 0) : ComponentMessage
{
    public override byte Channel => channel;
    public override bool Timed => true;

    public override void Write(Writer writer)
    {
        writer.Write((byte)AuthorityHeader.Claim);
        writer.Write(priority);
        writer.Write(seconds);
    }
}
