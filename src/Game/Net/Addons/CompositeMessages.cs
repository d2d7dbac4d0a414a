using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport.Addon;

/// <summary>A message that is made of others.</summary>
public interface ICompositeMessage<T> : IMessage
{
    List<T> ListMessages { get; }

    void Add(T message);
}

/// <summary>Several messages that are sent as one, back to back. The delivery settings of each are ignored.</summary>
public class CompositeWriteOnlyMessage(List<IMessage>? messages = null) : ComponentMessage, ICompositeMessage<IMessage>
{
    public List<IMessage> ListMessages { get; set; } = messages ?? [];

    public void Add(IMessage message) => ListMessages.Add(message);

    public override void Write(Writer writer)
    {
        foreach (var message in ListMessages) message.Write(writer);
    }
}

/// <summary>The same, read into as many messages of the same kinds in the same order.</summary>
public class CompositeReadWriteMessage(List<IReadableWritableMessage>? messages = null)
    : ComponentMessage, ICompositeMessage<IReadableWritableMessage>
{
    public List<IReadableWritableMessage> ListMessages { get; set; } = messages ?? [];

    public void Add(IReadableWritableMessage message) => ListMessages.Add(message);

    public void Read(Reader reader)
    {
        foreach (var message in ListMessages) message.Read(reader);
    }

    public override void Write(Writer writer)
    {
        foreach (var message in ListMessages) message.Write(writer);
    }
}
