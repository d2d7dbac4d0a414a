/*
 * Connects one transport host to the game: the session is the listener of its host and peers,
 * keeps the list of connections, and passes events on to NetworkManager and to the listeners. A
 * connection enters the list through Connect, an answered request or a takeover, and leaves it in
 * OnPeerDisconnect. The lock guards the list and the time of the next report, and listeners are
 * called outside it. End sets a flag at which the callbacks for requests, connections and messages
 * return early.
 */
using System.Net;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Core;

public sealed partial class NetworkHost
{
    /// <summary>The time from one start to its end, with everybody connected in it. What comes after the end counts no more.</summary>
    private sealed class Session : IHostListener, IPeerListener
    {
        private static readonly HostTimespan s_betweenReports = HostTimespan.FromSeconds(10);

        private readonly NetworkHost _owner;
        private readonly Lock _lock = new();
        /// <summary>
        /// Holds peers that are still connecting too. Null means that a peer has no listener of its
        /// own, not that it is unknown.
        /// </summary>
        private readonly Dictionary<Peer, IPeerListener?> _listeners = [];
        private HostTimestamp _nextReport;
        private volatile bool _isOver;

        public Session(NetworkHost owner)
        {
            _owner = owner;
            Host = new Host(owner.HostConfiguration, this);
        }

        public Host Host { get; }

        /// <summary>Including those still connecting.</summary>
        public IReadOnlyList<Peer> Peers
        {
            // A copy made under the lock, so End can walk through it while other threads change
            // the list.
            get
            {
                lock (_lock) return [.. _listeners.Keys];
            }
        }

        /// <summary>
        /// Callers hold the lock. Connecting peers count: with MaxConnections 4, three connected
        /// and one connecting are full.
        /// </summary>
        private bool IsFull => _listeners.Count >= _owner.MaxConnections;

        /// <summary>Null when there is no room for another connection.</summary>
        public Peer? Connect(IPEndPoint remote, IPeerListener? listener, IWritable? message)
        {
            // Held from the search to the insertion, so two calls at once cannot both take the
            // last place or both open a connection to one address.
            lock (_lock)
            {
                // For a live connection the existing peer is returned, and the given listener and
                // message are not used. A disposed peer does not match and gets a new connection.
                if (Host.FindPeer(remote) is { Disposed: false } known && _listeners.ContainsKey(known)
                    && (known.Connected || known.Connecting))
                {
                    NetworkManager.Warn($"[Host] Already {(known.Connected ? "connected" : "connecting")} to '{remote}'.", _owner);
                    return known;
                }

                if (IsFull) return null;

                NetworkManager.Info($"[Host] Connecting to '{remote}'.", _owner);
                var peer = Host.Connect(remote, _owner.PeerConfiguration, this, message);
                _listeners[peer] = listener;
                return peer;
            }
        }

        public bool SetListener(IPEndPoint remote, IPeerListener? listener)
        {
            lock (_lock)
            {
                // Null as listener removes only the listener; the peer stays in the list and keeps
                // its place.
                if (Host.FindPeer(remote) is not { } peer || !_listeners.ContainsKey(peer)) return false;

                _listeners[peer] = listener;
                return true;
            }
        }

        public void End()
        {
            // Set before the peers are unregistered. OnPeerDisconnect does nothing from here on,
            // so the loop has to unregister them itself.
            _isOver = true;
            foreach (var peer in Peers) NetworkManager.Unregister(peer);
        }

        public void OnHostReceiveSocket(IPEndPoint remote, byte[] buffer, int length) =>
            _owner.HostEvents.OnHostReceiveSocket(remote, buffer, length);
        public void OnHostReceiveUnconnected(IPEndPoint remote, Reader reader) =>
            _owner.HostEvents.OnHostReceiveUnconnected(remote, reader);
        public void OnHostReceiveBroadcast(IPEndPoint remote, Reader reader) => _owner.HostEvents.OnHostReceiveBroadcast(remote, reader);

        public void OnHostReceiveRequest(ConnectionRequest request, Reader reader)
        {
            if (_isOver) return;

            // Handlers decide first, by accepting, rejecting or disposing the request. One they
            // leave open is accepted by Answer if there is room.
            Notify(() => _owner.HostEvents.OnHostReceiveRequest(request, reader));
            if (request.Disposed || request.Rejected) return;

            if (request.Accepted) TakeOver(request.Peer!);
            else Answer(request);
        }

        public void OnHostException(IPEndPoint? remote, Exception exception)
        {
            if (_isOver) return;

            // Every open port receives datagrams that make no sense.
            if (exception is not (FormatException or InvalidDataException)) ReportRateLimited(exception);
            // Handlers hear of malformed datagrams too; only the log leaves them out.
            Notify(() => _owner.HostEvents.OnHostException(remote, exception));
        }

        public void OnHostShutdown()
        {
            NetworkManager.Info($"[Host] Host listening on '{Host.BindAddress}' was shut down.", _owner);
            if (_isOver) return;

            // Somebody ended the transport's host itself.
            Interlocked.CompareExchange(ref _owner._session, null, this);
            // The exchange above clears the owner's field only while it still holds this session,
            // so a newer one is not lost.
            End();
            Notify(_owner.HostEvents.OnHostShutdown);
        }

        public void OnPeerConnect(Peer peer)
        {
            if (_isOver) return;

            NetworkManager.Info($"[Host] Connection to '{peer.Remote}' established.", _owner);
            // Keeps a listener that Connect or TakeOver has stored; null is only for a peer not
            // yet listed.
            lock (_lock) _listeners.TryAdd(peer, null);
            if (_owner.AutoRegister) NetworkManager.Register(peer, true);
            Notify(peer, listener => listener.OnPeerConnect(peer));
        }

        public void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
        {
            // Without a filter everything passes. A refused message reaches neither NetworkManager
            // nor a listener.
            if (_isOver || _owner.AcceptsMessage is { } accepts && !accepts(peer, reader.Available)) return;

            NetworkManager.Receive(peer, reader, info);
            if (FindListener(peer) is { } own) Deliver(own, peer, reader, info);
            Deliver(_owner.PeerEvents, peer, reader, info);
        }

        public void OnPeerUpdateRTT(Peer peer, ushort rtt)
        {
            if (!_isOver) Notify(peer, listener => listener.OnPeerUpdateRTT(peer, rtt));
        }

        public void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception)
        {
            if (_isOver) return;

            // The log allowance is asked only when there is an exception, so ordinary disconnects
            // use none of it.
            if (exception != null && NetworkManager.PeerLines.TryTake()) NetworkManager.ReportReceived(exception, _owner);
            NetworkManager.Info($"[Host] Disconnected from '{peer.Remote}': {reason}", _owner);
            // Must come before the removal, because Notify looks up the peer's own listener in the
            // list.
            Notify(peer, listener => listener.OnPeerDisconnect(peer, reader, reason, exception));
            lock (_lock) _listeners.Remove(peer);
            NetworkManager.Unregister(peer);
        }

        public void OnPeerException(Peer peer, Exception exception)
        {
            if (_isOver) return;

            if (!DatagramErrors.Include(exception)) ReportRateLimited(exception);
            Notify(peer, listener => listener.OnPeerException(peer, exception));
        }

        // Any datagram can cause one, and anybody can send thousands a second.
        private void ReportRateLimited(Exception exception)
        {
            lock (_lock)
            {
                // Host and peer errors share this limit. After a report at second 100, one at 104
                // is dropped, not postponed, and one at 110 is logged.
                if (Host.Now < _nextReport) return;

                _nextReport = Host.Now + s_betweenReports;
            }

            NetworkManager.ReportReceived(exception, _owner);
        }

        private void Answer(ConnectionRequest request)
        {
            // Checking and accepting under one lock keeps simultaneous requests from exceeding the
            // limit.
            lock (_lock)
            {
                if (!IsFull)
                {
                    _listeners.TryAdd(request.Accept(_owner.PeerConfiguration, this), null);
                    NetworkManager.Info($"[Host] Connection request from '{request.Remote}' accepted.", _owner);
                    return;
                }
            }

            request.Reject();
            // The request is rejected in any case; only the log line depends on the allowance.
            if (!NetworkManager.PeerLines.TryTake()) return;

            NetworkManager.Warn(
                $"[Host] Maximum connections {_owner.MaxConnections} reached. Connection request from '{request.Remote}' rejected.",
                _owner);
        }

        /// <summary>Somebody who listens to the host has accepted it already, perhaps with a listener.</summary>
        private void TakeOver(Peer peer)
        {
            NetworkManager.Info($"[Host] Connection request from '{peer.Remote}' already accepted.", _owner);
            lock (_lock)
            {
                // From here the peer's callbacks come to this session. Those on other threads wait
                // at the lock until the previous listener is stored as the peer's own.
                var listener = peer.SetListener(this);
                if (!peer.Disposed) _listeners[peer] = listener;
            }
            // The peer may have connected before this session listened to it, so the steps for a
            // new connection are made up for here.
            if (peer.Connected) OnPeerConnect(peer);
        }

        /// <summary>First the peer's own listener, then those for all peers.</summary>
        private void Notify(Peer peer, Action<IPeerListener> call)
        {
            // Two separate calls, so an exception in the peer's own listener does not keep the
            // event from the others.
            if (FindListener(peer) is { } own) Notify(() => call(own));
            Notify(() => call(_owner.PeerEvents));
        }

        // Without the delegate of Notify, which would be garbage for every message.
        private void Deliver(IPeerListener listener, Peer peer, Reader reader, MessageReceived info)
        {
            try
            {
                // Whoever read before has moved the position, so each listener starts again at the
                // first byte.
                reader.Reset(reader.First);
                listener.OnPeerReceive(peer, reader, info);
            }
            catch (Exception error)
            {
                NetworkManager.Report(error, _owner);
            }
        }

        private IPeerListener? FindListener(Peer peer)
        {
            lock (_lock) return _listeners.GetValueOrDefault(peer);
        }

        private void Notify(Action call)
        {
            // An exception in a handler is reported and goes no further, so the callback that
            // raised the event continues with its next step.
            try
            {
                call();
            }
            catch (Exception error)
            {
                NetworkManager.Report(error, _owner);
            }
        }
    }
}
