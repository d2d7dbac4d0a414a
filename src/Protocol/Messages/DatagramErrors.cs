using System.Security.Cryptography;
using System.Text.Json;

namespace Corvane.Netcode.Messages;

/// <summary>What damaged and senseless datagrams cause. Every open port receives them, and no log has room for them.</summary>
public static class DatagramErrors
{
    public static bool Include(Exception error) =>
        error is FormatException or InvalidDataException or JsonException or CryptographicException or ArgumentException
            or InvalidOperationException;
}
