namespace Corvane.Netcode.Crypto;

/// <summary>Proves who a host is: it signs with its private key, others verify with the public one.</summary>
public interface ICryptoAuthenticator
{
    int SignatureLength { get; }

    string ExportPublicKey();

    string ExportPrivateKey();

    void ImportPrivateKey(string privateKey);

    void Sign(ArraySegment<byte> data, ArraySegment<byte> output);

    bool Verify(ArraySegment<byte> data, ArraySegment<byte> signature, string remotePublicKey);
}
