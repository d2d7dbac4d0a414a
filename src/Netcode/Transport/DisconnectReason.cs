namespace Corvane.Netcode.Transport;

/// <summary>Why a connection ended or never came about.</summary>
public enum DisconnectReason
{
    /// <summary>An error on this side, which comes along.</summary>
    Exception = 0,
    /// <summary>This side closed it.</summary>
    Disconnected = 1,
    /// <summary>The other side closed it.</summary>
    Terminated = 2,
    /// <summary>The host refused the request.</summary>
    Rejected = 3,
    /// <summary>The host could not prove that it is the one we wanted.</summary>
    BadSignature = 4,
    /// <summary>The other side stopped answering.</summary>
    Timeout = 5,
    /// <summary>The peer or its host was disposed.</summary>
    Disposed = 6,
}
