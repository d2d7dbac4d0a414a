namespace Corvane.Netcode.Util;

/// <summary>A message cannot be read: something on its way or somebody at its start has spoilt it.</summary>
public sealed class DamagedMessageException(string message, Exception? cause = null) : ArgumentException(message, cause);
