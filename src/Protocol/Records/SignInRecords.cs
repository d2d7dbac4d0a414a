namespace KorvelEngine.Game;

public class ClientResponseError
{
    public string? message;
}

public class ClientResponseGameMaintenance
{
    public bool access;

    /// <summary>What every player should know, such as a loss of data; null or empty for nothing.</summary>
    public string? notice;

    /// <summary>The address at which a host offers the island to other machines; else null.</summary>
    public string? host;
}

/// <summary>By this a game knows its own server from other programs that answer at the same port.</summary>
public class ClientResponseJoin
{
    public const string Game = "Quorrin";

    public string? game;
}

public class ClientRequestGameVersion
{
    public string? version;
}

public class ClientResponseGameVersion
{
    /// <summary>False: this version is too old.</summary>
    public bool access;
}

/// <summary>With an address, or with what a provider has told about the player.</summary>
public class ClientRequestRegister
{
    public string? username;
    public string? password;
    public string? email;
    public string? googleIdToken;
    public string? googleAccessToken;
    public string? facebookToken;
    public string? appleJwtToken;
    public string? referralCode;
    public string? version;
}

public class ClientResponseRegister
{
    public string? token;
}

public class ClientRequestLogin
{
    public string? username;
    public string? password;
    public string? version;
}

public class ClientResponseLogin
{
    public string? token;
}

public class ClientRequestGoogleAuthenticate
{
    public string? googleAccessToken;
    public string? googleIdToken;
    public string? version;
}

/// <summary>Here as with the other providers, an empty token means that the player has no account yet.</summary>
public class ClientResponseGoogleAuthenticate
{
    public string? token;
}

public class ClientRequestGoogleAuthenticateMobile
{
    public string? googleAuthorizationCode;
    public string? version;
}

public class ClientResponseGoogleAuthenticateMobile
{
    public string? token;
    public string? googleAccessToken;
    public string? googleIdToken;
}

public class ClientRequestFacebookAuthenticate
{
    public string? code;
    public string? redirectUri;
    public string? version;
}

public class ClientResponseFacebookAuthenticate
{
    public string? token;
    public string? facebookAccessToken;
}

public class ClientRequestFacebookAuthenticateMobile
{
    public string? facebookAccessToken;
    public string? version;
}

public class ClientResponseFacebookAuthenticateMobile
{
    public string? token;
    public string? facebookAccessToken;
}

public class ClientRequestAppleAuthenticate
{
    public string? appleAuthorizationCode;
    public string? version;
}

public class ClientResponseAppleAuthenticate
{
    public string? token;
    public string? registerToken;

    /// <summary>The registration form shows its notice.</summary>
    public bool warning;
}

public class ClientResponseRefresh
{
    public string? token;
}

/// <summary>How many things were made; for turns, how many were bought.</summary>
public class ClientResponseCreate
{
    public long createdCount;

    /// <summary>Why the rest was refused, in words for the player; null when nothing was.</summary>
    public string? refusal;

    /// <summary>The uids of what was refused only for want of room. They can be sent again when the player has freed some.</summary>
    public List<string>? withoutRoom;
}

public class ClientResponseUpdate
{
    public long modifiedCount;
    public long matchedCount;

    /// <inheritdoc cref="ClientResponseCreate.refusal"/>
    public string? refusal;

    /// <inheritdoc cref="ClientResponseCreate.withoutRoom"/>
    public List<string>? withoutRoom;
}

public class ClientResponseDelete
{
    public long deletedCount;
}
