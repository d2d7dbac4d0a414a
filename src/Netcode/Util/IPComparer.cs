using System.Net;

namespace Corvane.Netcode.Util;

/// <summary>Compares endpoints by address and port. An IPv4 address and its IPv6 form are not the same.</summary>
public class IPComparer : IEqualityComparer<IPEndPoint>
{
    public virtual bool Equals(IPEndPoint? x, IPEndPoint? y) =>
        ReferenceEquals(x, y) || x != null && y != null && x.Port == y.Port && x.Address.Equals(y.Address);

    public virtual int GetHashCode(IPEndPoint endpoint) => HashCode.Combine(endpoint.Address, endpoint.Port);
}
