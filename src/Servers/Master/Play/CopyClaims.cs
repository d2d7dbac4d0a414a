namespace Quorrin.Servers.Master;

/// <summary>
/// Whose the avatars and other copies are when several region servers share the island. The first who names an identity keeps it, or
/// somebody could take it in a region that its owner has not reached yet.
/// </summary>
internal sealed class CopyClaims(MasterServer server)
{
    // As many copies as a region server allows each player, with all their components.
    private const int MostForEachPlayer = 600;

    // Region servers tell twice a minute who is with them.
    private static readonly TimeSpan s_absence = TimeSpan.FromMinutes(5);

    private readonly Lock _lock = new();
    private readonly Dictionary<uint, string> _owners = [];
    private readonly Dictionary<string, Claims> _byAccount = [];

    /// <summary>Grants all of the identities or, when one of them is somebody else's, none.</summary>
    public CopyClaimAnswer Claim(CopyClaim claim)
    {
        lock (_lock)
        {
            ForgetAbsent();
            if (claim.identities.Exists(id => _owners.TryGetValue(id, out var owner) && owner != claim.accountId)) return new(false);

            if (!_byAccount.TryGetValue(claim.accountId, out var claims))
            {
                claims = new();
                _byAccount.Add(claim.accountId, claims);
            }

            claims.LastSeen = server.Now;
            foreach (var id in claim.identities)
                if (_owners.TryAdd(id, claim.accountId)) claims.Identities.Enqueue(id);
            while (claims.Identities.Count > MostForEachPlayer) _owners.Remove(claims.Identities.Dequeue());
            return new(true);
        }
    }

    /// <summary>The player is still in the world.</summary>
    public void Renew(string account)
    {
        lock (_lock)
            if (_byAccount.TryGetValue(account, out var claims)) claims.LastSeen = server.Now;
    }

    private void ForgetAbsent()
    {
        foreach (var (account, claims) in _byAccount)
        {
            if (server.Now - claims.LastSeen < s_absence) continue;

            foreach (var id in claims.Identities) _owners.Remove(id);
            _byAccount.Remove(account);
        }
    }

    private sealed class Claims
    {
        public DateTime LastSeen;
        public readonly Queue<uint> Identities = [];
    }
}

internal sealed record CopyClaim(string accountId, List<uint> identities);

internal sealed record CopyClaimAnswer(bool isGranted);
