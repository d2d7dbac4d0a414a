using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Netcode.Messages;
using Corvane.Scene.Components;
using KorvelEngine;

namespace Quorrin.Servers.Region;

/// <summary>What the messages of each kind of component look like. Everything else would only confuse the games that get it.</summary>
internal static class ComponentMessages
{
    // Metres, degrees or metres a second: the island and everything on it stays well inside.
    private const float LargestNumber = 512;
    private const float LongestSeconds = 1e6f;
    private const int VectorLength = 3 * sizeof(float);
    private const int RotationBit = 1;
    private const int PositionBit = 2;

    private static readonly byte[] s_playerStateRequest =
        Envelope.BytesOf(new UpdatePlayerStateMessage(UpdatePlayerStateMessage.MessageType.RequestMessage));

    /// <summary>Whether it asks the owner for the component's state.</summary>
    public static bool IsRequest(ComponentKind kind, ReadOnlySpan<byte> body) => kind switch
    {
        ComponentKind.Authority => body is [(byte)AuthorityHeader.Request],
        ComponentKind.PlayerState => body.SequenceEqual(s_playerStateRequest),
        ComponentKind.Transform or ComponentKind.Animator or ComponentKind.Other => body.IsEmpty,
        _ => false,
    };

    /// <summary>Whether it is a state that others may hear. Grants and revokes never are: they go between neighbours only.</summary>
    public static bool IsState(ComponentKind kind, ReadOnlySpan<byte> body) => kind switch
    {
        ComponentKind.Authority => body is [(byte)AuthorityHeader.Claim, ..] && body.Length == 9 && IsTime(body[5..]),
        ComponentKind.Transform => body.Length % sizeof(float) == 1 && body.Length > 1 && AreNear(body[1..]),
        ComponentKind.Animator => body.Length is 2 or 5 || body.Length == 9 && IsTime(body[5..]),
        ComponentKind.PlayerState => body is [(byte)UpdatePlayerStateMessage.MessageType.ResponseMessage, ..],
        ComponentKind.KeepAlive => body.IsEmpty,
        ComponentKind.Other => !body.IsEmpty,
        _ => false,
    };

    /// <summary>The priority of a claim that <see cref="IsState"/> has let pass.</summary>
    public static uint PriorityOf(ReadOnlySpan<byte> claim) => MemoryMarshal.Read<uint>(claim[1..]);

    /// <summary>Avatars send rotation and position with three axes each, and nothing else. False for any other transform state.</summary>
    public static bool TryReadAvatarMove(ReadOnlySpan<byte> state, out Vector3? position)
    {
        var isWhole = state.Length == 1 + VectorLength * BitOperations.PopCount((uint)state[0] & (RotationBit | PositionBit));
        position = isWhole && (state[0] & PositionBit) != 0 ? MemoryMarshal.Read<Vector3>(state[^VectorLength..]) : null;
        return isWhole;
    }

    public static bool IsNear(Vector3 position) => position.Length() <= LargestNumber;

    private static bool IsTime(ReadOnlySpan<byte> bytes) => MemoryMarshal.Read<float>(bytes) is >= 0 and < LongestSeconds;

    // False for NaN too.
    private static bool AreNear(ReadOnlySpan<byte> numbers)
    {
        foreach (var number in MemoryMarshal.Cast<byte, float>(numbers))
            if (number is not (>= -LargestNumber and <= LargestNumber)) return false;

        return true;
    }
}
