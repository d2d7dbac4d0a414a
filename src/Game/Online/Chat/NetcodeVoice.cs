using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.ChatSystem;

/// <summary>A service that sends messages in the name of this player. The region server checks both name and avatar.</summary>
public abstract class NetcodeVoice : NetworkComponent
{
    protected const int LongestName = 24;

    protected static string? Username => Singleton.Get<SingletonMasterClient>().Username;

    /// <summary>The identity of the player's own avatar in digits; null until it stands.</summary>
    protected static string? OwnAvatar =>
        PlayerCharacter.GetFirst().IsAlive(out var player)
        && player.Get<NetworkAuthority>().IsAlive(out var own) && own.IsRegisteredOnNetwork
            ? $"{own.NetworkID.Value}"
            : null;

    /// <summary>Whether a message that names an avatar means the one with this authority.</summary>
    public static bool IsAbout(string? networkID, NetworkAuthority avatar) =>
        uint.TryParse(networkID, out var id) && avatar.IsRegisteredOnNetwork && id == avatar.NetworkID.Value;

    /// <summary>What others write is one line of a limited length, or it could cover everybody's screen.</summary>
    protected static string OneLine(string? text, int longest)
    {
        text ??= "";
        if (text.Length > longest) text = text[..(char.IsLowSurrogate(text[longest]) ? longest - 1 : longest)] + "…";
        return text.Any(char.IsControl) ? string.Concat(text.Select(letter => char.IsControl(letter) ? ' ' : letter)) : text;
    }
}
