/*
 * Handles the events of the chat for both sides and prints each as one line with time and address.
 * A server is asked first through OnHostReceiveRequest and hands itself over as listener for the
 * new peer; a client is given as listener when it connects.
 */
using System.Net;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Maths;

namespace Corvane.Netcode.Samples;

/// <summary>Accepts whoever asks, and prints what it hears.</summary>
internal sealed class Talker : HostEvents, IPeerListener
{
    public override void OnHostReceiveRequest(ConnectionRequest request, Reader reader)
    {
        // Reads the one string that Line.Write puts into the connecting message; the two must stay
        // in step.
        Print(request.Remote, $"{reader.ReadString()} wants to connect");
        request.Accept(listener: this);
    }

    public override void OnHostException(IPEndPoint? remote, Exception exception) => Print(remote, exception.Message);

    public void OnPeerConnect(Peer peer) => Print(peer.Remote, "connected");

    public void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
    {
        var text = reader.ReadString();
        var ago = info.Timestamp.Elapsed.Milliseconds;
        Print(peer.Remote, $"\"{text}\", said {ago:0} ms ago (there and back {peer.RTT} ms)");
    }

    public void OnPeerUpdateRTT(Peer peer, ushort rtt) { }

    /// <summary>
    /// The exception may be null, in which case only the reason is printed.
    /// </summary>
    public void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception) =>
        Print(peer.Remote, $"gone: {reason} {exception?.Message}");

    public void OnPeerException(Peer peer, Exception exception) => Print(peer.Remote, exception.Message);

    private static void Print(IPEndPoint? who, string what) =>
        Console.WriteLine($"{DateTime.Now:HH:mm:ss.fff}  {who}  {PlainText.OneLine(what)}");
}
