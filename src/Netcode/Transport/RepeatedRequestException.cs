namespace Corvane.Netcode.Transport;

/// <summary>
/// A connection request came for a connection that is in use already. Slow lines bring such late copies; they do no harm.
/// </summary>
public sealed class RepeatedRequestException(string message) : InvalidOperationException(message);
