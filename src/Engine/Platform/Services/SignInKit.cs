namespace Quorrin.Engine;

/// <summary>Signs the player in with an account of another company, through that company's own program on a phone.</summary>
public interface ISignInKit
{
    bool IsSupported(string provider);

    /// <summary>The code or token that the game's server can check. A refusal throws with a message for the player.</summary>
    Task<string> SignIn(string provider);

    /// <summary>The same without asking the player; null when the device remembers nobody, or only a saved password.</summary>
    Task<string?> SignInQuickly(string provider) => Task.FromResult<string?>(null);
}

/// <summary>Desktops have no such programs; there the browser does it.</summary>
public sealed class NoSignInKit : ISignInKit
{
    public bool IsSupported(string provider) => false;

    public Task<string> SignIn(string provider) =>
        Task.FromException<string>(new NotSupportedException($"Signing in with {provider} is not supported on this device."));
}
