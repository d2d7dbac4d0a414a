/*
 * Supplies a component that notes the words sent to it, and the message that carries one. Word
 * writes the string and Parrot reads it back.
 */
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Quorrin.Game.Tests.Net;

/// <summary>Remembers every word it hears.</summary>
internal sealed class Parrot : NetworkComponent
{
    public readonly List<string> Words = [];
    public bool KeepsSecrets;

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        var word = reader.ReadString()!;
        // The word is read before Run, so the delayed action holds a string and no longer needs
        // the reader.
        Run(() => Words.Add(word));
    }

    /// <summary>
    /// False keeps the message from being passed on to that peer.
    /// </summary>
    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        !(KeepsSecrets && reader.ReadString() == "secret");
}

/// <summary>One word.</summary>
internal sealed class Word(string text) : ComponentMessage
{
    public override void Write(Writer writer) => writer.Write(text);
}
