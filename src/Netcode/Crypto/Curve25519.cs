using System.Security.Cryptography;

namespace Corvane.Netcode.Crypto;

/// <summary>
/// The X25519 function of RFC 7748: two sides that swap public keys get the same secret. All keys have 32 bytes, the lowest first.
/// </summary>
public static partial class Curve25519
{
    public const int KeySize = 32;

    private static readonly byte[] s_basePoint = [9, .. new byte[KeySize - 1]];

    /// <summary>Gives a random key the form that the curve wants.</summary>
    public static void ClampPrivateKeyInline(byte[] key)
    {
        if (key == null) throw new ArgumentNullException(nameof(key), "Key is null");
        CheckLength(key, nameof(key), "key must be");

        key[0] &= 0xF8;
        key[31] = (byte)(key[31] & 0x3F | 0x40);
    }

    public static byte[] ClampPrivateKey(byte[] rawKey)
    {
        if (rawKey == null) throw new ArgumentNullException(nameof(rawKey), "Raw key is null");
        CheckLength(rawKey, nameof(rawKey), "rawKey must be");

        var key = (byte[])rawKey.Clone();
        ClampPrivateKeyInline(key);
        return key;
    }

    public static byte[] CreateRandomPrivateKey() => ClampPrivateKey(RandomNumberGenerator.GetBytes(KeySize));

    public static byte[] GetPublicKey(byte[] privateKey)
    {
        var publicKey = new byte[KeySize];
        GetPublicKeyInline(privateKey, publicKey);
        return publicKey;
    }

    public static void GetPublicKeyInline(byte[] privateKey, byte[] publicKey) => Core(publicKey, null, privateKey, null);

    public static byte[] GetSharedSecret(byte[] privateKey, byte[] peerPublicKey)
    {
        var secret = new byte[KeySize];
        GetSharedSecretInline(privateKey, peerPublicKey, secret);
        return secret;
    }

    public static void GetSharedSecretInline(byte[] privateKey, byte[] peerPublicKey, byte[] sharedSecret) =>
        Core(sharedSecret, null, privateKey, peerPublicKey ?? throw new ArgumentNullException(nameof(peerPublicKey)));

    /// <summary>Multiplies the peer's key, or without one the base point, by the private key.</summary>
    /// <param name="publicKey">Gets the product.</param>
    /// <param name="signingKey">Gets the signing key; null when none is wanted.</param>
    public static void Core(byte[] publicKey, byte[]? signingKey, byte[] privateKey, byte[]? peerPublicKey)
    {
        ArgumentNullException.ThrowIfNull(publicKey);
        ArgumentNullException.ThrowIfNull(privateKey);
        CheckLength(publicKey, nameof(publicKey), "publicKey must be");
        CheckLength(privateKey, nameof(privateKey), "privateKey must be");
        if (signingKey != null) CheckLength(signingKey, nameof(signingKey), "signingKey must be null or");
        if (peerPublicKey != null) CheckLength(peerPublicKey, nameof(peerPublicKey), "peerPublicKey must be null or");

        Multiply(privateKey, FieldNumber.Read(peerPublicKey ?? s_basePoint)).Write(publicKey);
        if (signingKey != null) Invert(privateKey, signingKey);
    }

    /// <summary>
    /// The point added to itself as often as the scalar says. The two points of the ladder always lie one
    /// step apart, which is why their x coordinates are enough; each is kept as a fraction.
    /// </summary>
    private static FieldNumber Multiply(ReadOnlySpan<byte> scalar, FieldNumber x)
    {
        var x2 = FieldNumber.One;
        var z2 = default(FieldNumber);
        var x3 = x;
        var z3 = FieldNumber.One;
        var swapped = 0UL;
        for (var i = 255; i >= 0; i--)
        {
            var bit = (ulong)(scalar[i >> 3] >> (i & 7) & 1);
            FieldNumber.Swap(swapped ^ bit, ref x2, ref x3);
            FieldNumber.Swap(swapped ^ bit, ref z2, ref z3);
            swapped = bit;

            var sum2 = x2 + z2;
            var difference2 = x2 - z2;
            var (left, right) = ((x3 - z3) * sum2, (x3 + z3) * difference2);
            var added = left + right;
            var taken = left - right;
            x3 = added * added;
            z3 = x * (taken * taken);

            var sumSquare = sum2 * sum2;
            var differenceSquare = difference2 * difference2;
            var step = sumSquare - differenceSquare;
            x2 = sumSquare * differenceSquare;
            z2 = step * (sumSquare + step * 121665);
        }

        FieldNumber.Swap(swapped, ref x2, ref x3);
        FieldNumber.Swap(swapped, ref z2, ref z3);
        return x2 * z2.Inverse();
    }

    private static void CheckLength(byte[] key, string name, string rule)
    {
        if (key.Length != KeySize) throw new ArgumentException($"{rule} {KeySize} bytes long (but was {key.Length} bytes long)", name);
    }
}
