namespace Corvane.Netcode.Crypto;

/// <summary>A source of bytes that nobody can foretell.</summary>
public interface ICryptoRandom
{
    void GetBytes(byte[] output, int offset, int count);
}
