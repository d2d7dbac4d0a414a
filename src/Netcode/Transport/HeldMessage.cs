namespace Corvane.Netcode.Transport;

/// <summary>A copy of an ordered message that waits for those before it.</summary>
internal readonly record struct HeldMessage(byte[] Buffer, int Length, MessageReceived Info, long Since);
