using System.Numerics;

namespace Corvane.Netcode.Crypto;

// Keys for signatures on the same curve. They are made once and at leisure, so whole numbers of any size do.
public static partial class Curve25519
{
    private static readonly BigInteger s_order = (BigInteger.One << 252) + BigInteger.Parse("27742317777372353535851937790883648493");

    /// <summary>The signing key undoes the private one: it takes the public key back to the base point.</summary>
    public static byte[] GetSigningKey(byte[] privateKey)
    {
        var signingKey = new byte[KeySize];
        KeyGenInline(new byte[KeySize], signingKey, (byte[])privateKey.Clone());
        return signingKey;
    }

    /// <summary>Gives the private key its form and makes the two that belong to it.</summary>
    public static void KeyGenInline(byte[] publicKey, byte[] signingKey, byte[] privateKey)
    {
        ArgumentNullException.ThrowIfNull(signingKey);
        ClampPrivateKeyInline(privateKey);
        Core(publicKey, signingKey, privateKey, null);
    }

    private static void Invert(byte[] privateKey, byte[] signingKey)
    {
        var inverse = BigInteger.ModPow(new BigInteger(privateKey, isUnsigned: true), s_order - 2, s_order);
        Array.Clear(signingKey);
        inverse.TryWriteBytes(signingKey, out _, isUnsigned: true);
    }
}
