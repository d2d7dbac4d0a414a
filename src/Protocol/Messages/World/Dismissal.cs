using Corvane.Netcode.Util;

namespace Corvane.Netcode.Messages;

/// <summary>Why a region server sends a player away, in words for that player. It travels in the goodbye.</summary>
public sealed class Dismissal(string reason) : IWritable
{
    /// <summary>Null when the goodbye holds no text.</summary>
    public static string? Read(Reader? reader)
    {
        try
        {
            return reader is { Available: > 0 } ? reader.ReadString() : null;
        }
        catch (ArgumentException)
        {
            return null;
        }
    }

    public void Write(Writer writer) => writer.Write(reason);
}
