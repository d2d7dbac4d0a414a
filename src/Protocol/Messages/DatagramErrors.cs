using System.Security.Cryptography;
using Corvane.Netcode.Transport;

namespace Corvane.Netcode.Messages;

/// <summary>What damaged and senseless datagrams cause. Every open port receives them, and no log has room for them.</summary>
public static class DatagramErrors
{
    public static bool Include(Exception error) =>
        error is FormatException or InvalidDataException or CryptographicException or RepeatedRequestException;
}
