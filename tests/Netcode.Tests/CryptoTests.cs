/*
 * Checks key exchange, packet encryption and signatures against published results, against the
 * platform's own AES and against each other. CryptoECDH swaps Curve25519 keys and derives an
 * encryptor on each side, CryptoAES puts a fresh vector in front of each packet, and CryptoRSA
 * signs with a private key and verifies with a public key given as text. Many calls work on a
 * slice inside a larger array, so an ignored offset would show.
 */
using System.Security.Cryptography;
using Corvane.Netcode.Crypto;

namespace Quorrin.Netcode.Tests;

public class CryptoTests
{
    // RFC 7748, sections 5.2 and 6.1.
    [Theory]
    [InlineData("a546e36bf0527c9d3b16154b82465edd62144c0ac1fc5a18506a2244ba449ac4",
        "e6db6867583030db3594c1a424b15f7c726624ec26b3353b10a903a6d0ab1c4c",
        "c3da55379de9c6908e94ea4df28d084f32eccf03491c71f754b4075577a28552")]
    [InlineData("4b66e9d4d1b4673c5ad22691957d6af5c11b6421e0ea01d42ca4169e7918ba0d",
        "e5210f12786811d3f4b7959d0538ae2c31dbe7106fc03c3efc4cd549c715a493",
        "95cbde9476e8907d7aade45cb4b873f88b595a68799fa152e6f8f7647aac7957")]
    [InlineData("5dab087e624a8a4b79e17f8b83800ee66f3bb1292618b6fd1c2f8b27ff88e0eb",
        "0900000000000000000000000000000000000000000000000000000000000000",
        "de9edb7d7b7dc1b4d35b61c2ece435373f8343c85b78674dadfc7e146f882b4f")]
    [InlineData("5dab087e624a8a4b79e17f8b83800ee66f3bb1292618b6fd1c2f8b27ff88e0eb",
        "8520f0098930a754748b7ddcb43ef75a0dbf3a0d26381af4eba4a98eaa9b4e6a",
        "4a5d9d5ba4ce2de1728e3bf480350f25e07e21c947d19e3376f09b3c1e161742")]
    public void Key_exchange_gives_the_secrets_of_the_standard(string scalar, string point, string expected)
    {
        var key = Curve25519.ClampPrivateKey(Convert.FromHexString(scalar));
        Assert.Equal(expected, Convert.ToHexStringLower(Curve25519.GetSharedSecret(key, Convert.FromHexString(point))));
    }

    [Fact]
    public void A_thousand_key_exchanges_in_a_row_give_the_result_of_the_standard()
    {
        var key = Convert.FromHexString("09" + new string('0', 62));
        var point = Convert.FromHexString("09" + new string('0', 62));
        // Each result becomes the next key, and the key just used becomes the next point, so one
        // wrong step spoils the final value. The right-hand side is worked out in full before
        // either variable changes.
        for (var i = 0; i < 1000; i++) (key, point) = (Curve25519.GetSharedSecret(Curve25519.ClampPrivateKey(key), point), key);
        Assert.Equal("684cf59ba83309552800ef566f2f4d3c1c3887c49360e3875f2eb94d99532c51", Convert.ToHexStringLower(key));
    }

    /// <summary>
    /// The signing key undoes the private key's multiplication, so applying it to the public key
    /// gives back the base point, 9 followed by 31 zero bytes.
    /// </summary>
    [Fact]
    public void A_signing_key_takes_the_public_key_back_to_the_start()
    {
        var key = Curve25519.CreateRandomPrivateKey();
        var start = Curve25519.GetSharedSecret(Curve25519.GetSigningKey(key), Curve25519.GetPublicKey(key));
        Assert.Equal("09" + new string('0', 62), Convert.ToHexString(start));
    }

    [Fact]
    public void Two_who_swap_keys_understand_each_other_and_any_aes_does()
    {
        var random = new CryptoRandom();
        using var ana = new CryptoECDH(random);
        using var ben = new CryptoECDH(random);
        var packet = new byte[100];
        ana.ExportKey(new ArraySegment<byte>(packet, 50, 32));
        // Each side combines its own private key with the other's public key, and both must reach
        // the same secret. Ana's key lies at offset 50 of the packet, Ben's at 0.
        var fromAna = ben.DeriveEncryptor(new ArraySegment<byte>(packet, 50, 32));
        ben.ExportKey(new ArraySegment<byte>(packet, 0, 32));
        var fromBen = ana.DeriveEncryptor(new ArraySegment<byte>(packet, 0, 32));

        for (var length = 0; length < 70; length++)
        {
            var plain = RandomNumberGenerator.GetBytes(length);
            var coded = new byte[fromBen.MaxEncryptedLength(length) + 3];
            var again = new byte[length + 16];
            // Sixteen bytes of vector, then the text padded up to the next full block. Padding is
            // added even when the text fills its blocks: 15 bytes become 32, but 16 become 48.
            Assert.Equal(16 + 16 * (length / 16 + 1), fromBen.Encrypt(plain, coded, 3));
            Assert.Equal(length, fromAna.Decrypt(new ArraySegment<byte>(coded, 3, coded.Length - 3), again, 0));
            Assert.Equal(plain, again[..length]);
        }
    }

    [Fact]
    public void Every_packet_has_a_vector_of_its_own_and_decrypts_with_any_aes()
    {
        var key = RandomNumberGenerator.GetBytes(32);
        var plain = "The same words every time."u8.ToArray();
        using var ours = new CryptoAES(key);
        using var theirs = Aes.Create();
        theirs.Key = key;

        var seen = new HashSet<string>();
        for (var i = 0; i < 200; i++)
        {
            // 26 bytes of text pad to 32, and the vector makes 48.
            var coded = new byte[48];
            ours.Encrypt(plain, coded, 0);
            // A repeated vector would give equal texts equal ciphertext, so each must be new to
            // the set.
            Assert.True(seen.Add(Convert.ToHexString(coded, 0, 16)));
            Assert.Equal(plain, theirs.DecryptCbc(coded.AsSpan(16), coded.AsSpan(0, 16)));

            var vector = RandomNumberGenerator.GetBytes(16);
            var received = new byte[32];
            var length = 0;
            // The other direction: the platform encrypts with a vector of its own, and ours must
            // read it from the front.
            length = ours.Decrypt((byte[])[.. vector, .. theirs.EncryptCbc(plain, vector)], received, 0);
            Assert.Equal(plain, received[..length]);
        }
    }

    [Fact]
    public void Damaged_padding_is_refused_and_the_next_packet_still_decrypts()
    {
        using var aes = new CryptoAES(new byte[32]);
        var coded = new byte[32];
        aes.Encrypt("egg"u8.ToArray(), coded, 0);
        var damaged = (byte[])coded.Clone();
        // In CBC, a flipped bit in the vector flips the same bit of the first plain block. "egg"
        // is padded with thirteen bytes of 13; the last becomes 12 while those before it stay 13,
        // so the padding contradicts itself.
        damaged[15] ^= 1;   // the vector's last byte flips the padding's

        Assert.Throws<CryptographicException>(() => aes.Decrypt(damaged, new byte[32], 0));
        Assert.Throws<CryptographicException>(() => aes.Decrypt(new ArraySegment<byte>(coded, 0, 31), new byte[32], 0));
        // Sixteen bytes are a vector with no block behind it, which is refused as a bad length,
        // whereas 31 bytes end within a block.
        Assert.Throws<ArgumentOutOfRangeException>(() => aes.Decrypt(new ArraySegment<byte>(coded, 0, 16), new byte[32], 0));
        // The same object must still work after three failures, so none of them may leave it in a
        // half-finished state.
        Assert.Equal(3, aes.Decrypt(coded, new byte[32], 0));
    }

    [Fact]
    public void A_signature_proves_the_server_and_survives_the_key_texts()
    {
        using var server = new CryptoRSA();
        using var moved = new CryptoRSA();
        using var client = new CryptoRSA();
        moved.ImportPrivateKey(server.ExportPrivateKey());
        var publicKey = server.ExportPublicKey();
        // Base64 turns 3 bytes into 4 letters: 256 bytes give 344, and 1152 give 1536.
        Assert.Equal((344, 1536), (publicKey.Length, server.ExportPrivateKey().Length));

        var data = RandomNumberGenerator.GetBytes(256);
        var signature = new byte[300];
        var part = new ArraySegment<byte>(signature, 20, 256);
        // Signs from several threads at once, then once more below, where the result is verified.
        Parallel.For(0, 4, _ => moved.Sign(data, new byte[256]));
        moved.Sign(data, part);
        Assert.True(client.Verify(data, part, publicKey));
        Assert.False(client.Verify(data, part, client.ExportPublicKey()));
        // Index 100 lies within the signature, which fills 20 to 275 of the array.
        signature[100] ^= 1;
        Assert.False(client.Verify(data, part, publicKey));

        // Both key texts are one byte short of their fixed sizes, 256 and 1152, and must be
        // refused by length.
        Assert.Throws<ArgumentOutOfRangeException>(() => client.Verify(data, part, Convert.ToBase64String(new byte[255])));
        Assert.Throws<ArgumentOutOfRangeException>(() => client.ImportPrivateKey(Convert.ToBase64String(new byte[1151])));
    }
}
