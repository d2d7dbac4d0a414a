namespace Corvane.Netcode.Crypto;

/// <summary>Encrypts and decrypts the packets of one connection. Both return how many bytes they wrote.</summary>
public interface ICryptoEncryptor
{
    int MaxEncryptedLength(int inputLength);

    int MaxDecryptedLength(int inputLength);

    int Encrypt(ArraySegment<byte> input, byte[] output, int offset);

    int Decrypt(ArraySegment<byte> input, byte[] output, int offset);
}
