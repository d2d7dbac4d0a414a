namespace KorvelEngine.Game;

public class ClientRequestSetPassword
{
    public string? oldPassword;
    public string? newPassword;
}

public class ClientRequestSetEmail
{
    public string? email;
}

public class ClientRequestVerifyEmailCode
{
    public string? code;
}

public class ClientRequestForgottenPasswordSendEmail
{
    /// <summary>Whose password it is, when several accounts have named the address. It may be missing.</summary>
    public string? username;

    public string? email;
}

public class ClientRequestForgottenPasswordReset
{
    /// <inheritdoc cref="ClientRequestForgottenPasswordSendEmail.username"/>
    public string? username;

    public string? email;
    public string? reset_code;
    public string? new_password;
}

public class ClientResponseForgottenPasswordReset
{
    /// <summary>Whose password it was; null from servers that do not tell.</summary>
    public string? username;
}

public class ClientResponseAccount
{
    /// <summary>Also the player's id in the shared world and in battles.</summary>
    public string? id;

    /// <summary>Of the player's wallet.</summary>
    public string? address;

    public string? username;
    public string? email;
    public bool email_confirmed;
    public bool whitelist;

    /// <summary>Where the player enters the shared world.</summary>
    public float x, y, z;

    /// <summary>Where new players enter it; null from servers that do not tell.</summary>
    public float? start_x, start_y, start_z;

    /// <summary>The code of a friend that this player has entered; the player's own one comes from GetRefCode.</summary>
    public string? referralCode;
}

public class ClientResponseUserWonPoints
{
    public int wonPoint;
}

public class ClientResponseGetRefCode
{
    public string? refCode;

    /// <summary>How many players have entered it.</summary>
    public int totalRefs;
}

public class ClientRequestUpdateRefCode
{
    public string? refCode;
}

public class ClientRequestLazyMint
{
    public string? inventoryItemId;
    public string? itemDefinitionId;
}

public class ClientResponseLazyMint
{
    public string? nftItemId;
}

public class ClientRequestSendAnalytics
{
    /// <summary>Minutes since the last report.</summary>
    public float timePlayed;
}
