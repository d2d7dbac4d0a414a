/*
 * Numbers written into stored graphs; members are looked up by a type's .NET name, so their
 * spelling must match it.
 */
namespace Quorrin.Engine.Storage;

/// <summary>The format's numbers for plain values.</summary>
internal enum PrimitiveCode : byte
{
    None = 0,
    Boolean = 1,
    Byte = 2,
    Char = 3,
    Decimal = 5,
    Double = 6,
    Int16 = 7,
    Int32 = 8,
    Int64 = 9,
    SByte = 10,
    Single = 11,
    TimeSpan = 12,
    DateTime = 13,
    UInt16 = 14,
    UInt32 = 15,
    UInt64 = 16,
}
