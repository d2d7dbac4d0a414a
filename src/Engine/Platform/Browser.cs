using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>Opens pages in the player's own browser.</summary>
public static class Browser
{
    /// <summary>Tests and journeys look here instead of opening pages. Null opens them.</summary>
    public static Action<string>? Opener { get; set; }

    /// <summary>Only whole http and https addresses; false for any other, since they may come from another player's text.</summary>
    public static bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            Log.Warning($"'{address}' is no web address and stays closed.");
            return false;
        }

        if (Opener != null)
        {
            Opener(uri.AbsoluteUri);
            return true;
        }

        if (SDL_OpenURL(uri.AbsoluteUri)) return true;
        Log.Warning($"No browser opens for {uri.Host}: {SDL_GetError()}");
        return false;
    }
}
