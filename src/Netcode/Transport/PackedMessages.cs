using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>The messages in the body of a packet: a single one, or several that stand behind their lengths.</summary>
/// <param name="most">How many of them are read.</param>
internal readonly struct PackedMessages(ArraySegment<byte> body, bool isCombined, int most, IPEndPoint remote)
{
    private const int LengthField = 4;

    public Enumerator GetEnumerator() => new(body, isCombined, most, remote);

    /// <summary>Goes from message to message and throws where their lengths make no sense.</summary>
    public struct Enumerator(ArraySegment<byte> rest, bool isCombined, int most, IPEndPoint remote)
    {
        private ArraySegment<byte> _rest = rest;
        private int _count;

        public ArraySegment<byte> Current { get; private set; }

        public bool MoveNext()
        {
            if (isCombined ? _rest.Count == 0 : _count > 0) return false;
            if (_count == most) throw new FormatException($"Packet from {remote} has more than {most} messages");

            var length = _rest.Count;
            if (isCombined)
            {
                length = ReadLength();
                _rest = _rest[LengthField..];
            }

            Current = _rest[..length];
            _rest = _rest[length..];
            _count++;
            return true;
        }

        private readonly int ReadLength()
        {
            if (_rest.Count < LengthField)
                throw new FormatException($"Message {_count} from {remote} at offset {_rest.Offset} is too short");

            var length = Serializer.ReadInt32(_rest.Array!, _rest.Offset);
            if (length <= 0)
                throw new FormatException($"Message {_count} length {length} from {remote} at offset {_rest.Offset} is negative");
            if (length > _rest.Count - LengthField)
                throw new FormatException(
                    $"Message {_count} length {length} from {remote} at offset {_rest.Offset} extends beyond packet length {_rest.Count}");

            return length;
        }
    }
}
