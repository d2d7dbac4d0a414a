/*
 * Carries a username and an avatar's identity as two strings, either of which may be null.
 */
using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace KorvelEngine.UsernameSystem;

/// <summary>Whose avatar is whose.</summary>
public interface IUsernameMessage
{
    string? Username { get; }

    /// <summary>The avatar's identity in digits.</summary>
    string? NetworkID { get; }
}

/// <inheritdoc cref="IUsernameMessage"/>
public sealed class ServerUsernameMessage(string? username, string? networkID) : ComponentMessage, IUsernameMessage
{
    public string? Username => username;
    public string? NetworkID => networkID;
    /// <summary>
    /// ServerActionMessage has channel 1 too, so the channel alone does not tell them apart.
    /// </summary>
    public override byte Channel => 1;

    /// <summary>
    /// Arguments are evaluated left to right, which has to match the order in Write.
    /// </summary>
    public static ServerUsernameMessage Read(Reader reader) => new(reader.ReadString(), reader.ReadString());

    public override void Write(Writer writer)
    {
        writer.Write(username);
        writer.Write(networkID);
    }
}
