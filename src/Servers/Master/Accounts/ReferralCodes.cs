/*
 * Works on two columns of the accounts table: a player's own code and the one code they entered.
 * Friends are counted from the second at each request, so no stored total has to be kept in step.
 */
namespace Quorrin.Servers.Master;

/// <summary>Codes that players hand to their friends, to see how many came because of them.</summary>
internal static class ReferralCodes
{
    public static ClientResponseGetRefCode Show(RequestContext context)
    {
        var code = context.Text("SELECT ref_code FROM accounts WHERE id = ?1")!;
        var friends = (int)context.Data.Number("SELECT count(*) FROM accounts WHERE entered_ref_code = ?1", code);
        return new() { refCode = code, totalRefs = friends };
    }

    public static Done Enter(RequestContext context, ClientRequestUpdateRefCode request)
    {
        // Cleaned first, since the comparison with the player's own code is exact: " abc1 "
        // becomes "ABC1".
        var code = Clean(request.refCode);
        RefuseUnknown(context.Data, code);
        if (code == Show(context).refCode) throw new Refusal("This is your own code. Hand it to a friend!");

        // IS NULL lets only the first code in: a second one matches no row, Run gives 0 and the
        // refusal follows.
        if (context.Run("UPDATE accounts SET entered_ref_code = ?2 WHERE id = ?1 AND entered_ref_code IS NULL", code) == 0)
            throw new Refusal("You have entered a code already.");
        return new();
    }

    /// <summary>As codes are stored, whatever letters somebody has typed.</summary>
    public static string Clean(string? typed) => (typed ?? "").Trim().ToUpperInvariant();

    public static void RefuseUnknown(DatabaseConnection data, string code)
    {
        if (data.Number("SELECT count(*) FROM accounts WHERE ref_code = ?1", code) == 0)
            throw Refusal.Missing("Nobody has this referral code.");
    }
}
