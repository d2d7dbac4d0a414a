using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Messages;

/// <summary>
/// What networked components say to each other. It arrives for sure, once and in any order; those that travel otherwise say so.
/// </summary>
public abstract class ComponentMessage : IMessage
{
    public virtual HostTimestamp Timestamp => Host.Now;
    public virtual byte Channel => 0;
    public virtual bool Timed => false;
    public virtual bool Reliable => true;
    public virtual bool Ordered => false;
    public virtual bool Unique => true;

    public abstract void Write(Writer writer);
}
