namespace Quorrin.Engine;

// A phone signs players in through each provider's own library. A build for phones wraps them in these; desktops use the browser.

public sealed record GoogleSignInConfiguration(string WebClientId, bool UseGameSignIn, bool RequestAuthCode, bool RequestEmail);

public interface IGoogleSignInKit
{
    void Configure(GoogleSignInConfiguration configuration);
    Task SignInSilently();
    void SignOut();

    /// <summary>Gives the authorization code. Giving up cancels it; a failure is a <see cref="SignInKitException"/>.</summary>
    Task<string> SignIn();
}

public interface IFacebookSignInKit
{
    bool IsInitialized { get; }

    /// <summary>Null while nobody is logged in.</summary>
    string? AccessToken { get; }

    void Initialize();
    void ActivateApp();

    /// <summary>Completes however it ends; <see cref="AccessToken"/> tells the outcome.</summary>
    Task LogInWithReadPermissions(IReadOnlyList<string> permissions);
}

public interface IAppleAuthManager
{
    /// <summary>Gets the kit's text when the player has withdrawn their consent.</summary>
    Action<string>? CredentialsRevoked { get; set; }

    /// <summary>Once a frame: results arrive here.</summary>
    void Update();

    /// <summary>Gives the authorization code, or null for a saved password. It fails with a <see cref="SignInKitException"/>.</summary>
    Task<byte[]?> QuickLogin();

    /// <summary>Asks for the full name and the e-mail address, and ends like <see cref="QuickLogin"/>.</summary>
    Task<byte[]?> LoginWithAppleId();
}

/// <param name="status">The name of the kit's error code.</param>
/// <param name="message">The kit's own text.</param>
public sealed class SignInKitException(string status, string message) : Exception(message)
{
    public string Status { get; } = status;
}
