namespace Corvane.Netcode.Crypto;

/// <summary>One side of a key exchange: two that swap their public keys get the same secret.</summary>
public interface ICryptoExchanger
{
    int KeyLength { get; }

    void ExportKey(ArraySegment<byte> output);

    ICryptoEncryptor DeriveEncryptor(ArraySegment<byte> remoteKey);
}
