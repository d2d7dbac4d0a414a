using System.Globalization;
using System.Security.Cryptography;

namespace Quorrin.Servers.Master;

/// <summary>Turns passwords into something that tells them apart but cannot be turned back. Slow on purpose, against guessing.</summary>
internal sealed class PasswordHash(int rounds)
{
    private const int SaltBytes = 16;
    private const int HashBytes = 32;

    // Many sign-ins at once must leave processors for those who play.
    private readonly SemaphoreSlim _places = new(Math.Max(1, Environment.ProcessorCount / 2));

    // Of each sender one password is looked at, so that hundreds of guesses wait for each other and not the others for them.
    private readonly RequestTurns _senders = new(atOnce: 1);

    /// <param name="password">What the player typed.</param>
    /// <param name="caller">Who waits for it. Null for the server itself.</param>
    public async Task<string> MakeAsync(string password, Caller? caller)
    {
        var salt = RandomNumberGenerator.GetBytes(SaltBytes);
        var hash = await ComputeAsync(password, salt, rounds, caller);
        return $"{rounds}.{Convert.ToBase64String(salt)}.{Convert.ToBase64String(hash)}";
    }

    /// <summary>Takes as long for an account that does not exist (null), so that nobody learns names from the clock.</summary>
    public async Task<bool> MatchesAsync(string password, string? stored, Caller caller)
    {
        if (stored?.Split('.') is not [var usedRounds, var salt, var expected])
        {
            await ComputeAsync(password, new byte[SaltBytes], rounds, caller);
            return false;
        }

        var storedRounds = int.Parse(usedRounds, CultureInfo.InvariantCulture);
        var hash = await ComputeAsync(password, Convert.FromBase64String(salt), storedRounds, caller);
        return CryptographicOperations.FixedTimeEquals(hash, Convert.FromBase64String(expected));
    }

    private async Task<byte[]> ComputeAsync(string password, byte[] salt, int usedRounds, Caller? caller)
    {
        var stop = caller?.Aborted ?? CancellationToken.None;
        using var turn = await _senders.TakeAsync(caller?.Sender ?? "", stop);
        await _places.WaitAsync(stop);
        try
        {
            return await Task.Run(() => Rfc2898DeriveBytes.Pbkdf2(password, salt, usedRounds, HashAlgorithmName.SHA512, HashBytes));
        }
        finally
        {
            _places.Release();
        }
    }
}
