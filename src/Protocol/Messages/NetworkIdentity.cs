/*
 * Wraps a uint so that identities compare, hash and print by that number. A uint converts
 * implicitly, which lets ReadNetworkID return what ReadUInt32 yields, while the way back takes a
 * cast. Zero passes through unchecked, so callers have to test IsInvalid.
 */
using Corvane.Netcode.Util;

namespace Corvane.Scene.Core;

/// <summary>The number by which all peers know the same networked component. 0 stands for none.</summary>
public readonly struct NetworkIdentity(uint value) : IComparable, IComparable<NetworkIdentity>, IEquatable<NetworkIdentity>, IFormattable
{
    public const uint VALUE_INVALID = 0;

    public readonly uint Value = value;

    public bool IsInvalid => Value == VALUE_INVALID;

    public static implicit operator NetworkIdentity(uint value) => new(value);
    public static explicit operator uint(NetworkIdentity id) => id.Value;

    public static bool operator ==(NetworkIdentity a, NetworkIdentity b) => a.Value == b.Value;
    public static bool operator !=(NetworkIdentity a, NetworkIdentity b) => a.Value != b.Value;

    public static NetworkIdentity GenerateRandomID(Random random)
    {
        int value;
        // Drawing over the signed range also reaches the upper half of uint: -1 becomes
        // 4294967295. Zero is drawn again because it stands for none. The result can still equal
        // an identity in use or one that NetworkIds.IsAgreed covers.
        do value = random.Next(int.MinValue, int.MaxValue);
        while (value == 0);
        return (uint)value;
    }

    /// <summary>
    /// Null and other types sort before an identity, even a boxed uint, since pattern matching
    /// applies no implicit conversion.
    /// </summary>
    public int CompareTo(object? other) => other is NetworkIdentity id ? CompareTo(id) : 1;
    public int CompareTo(NetworkIdentity other) => Value.CompareTo(other.Value);
    public bool Equals(NetworkIdentity other) => Value == other.Value;
    public override bool Equals(object? other) => other is NetworkIdentity id && Equals(id);
    public override int GetHashCode() => (int)Value;
    public override string ToString() => Value.ToString(System.Globalization.CultureInfo.InvariantCulture);
    public string ToString(string? format, IFormatProvider? provider) => Value.ToString(format, provider);
}

/// <summary>An identity on the wire: four bytes, lowest first.</summary>
public static class NetworkIdentityExtensions
{
    public static NetworkIdentity ReadNetworkID(this Reader reader) => reader.ReadUInt32();

    public static void Write(this Writer writer, NetworkIdentity id) => writer.Write(id.Value);
}
