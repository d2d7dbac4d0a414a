namespace Quorrin.Engine.Storage;

/// <summary>The first byte of each record.</summary>
internal enum RecordCode : byte
{
    Header = 0,
    SameClass = 1,
    SystemClass = 4,
    Class = 5,
    Text = 6,
    Array = 7,
    Plain = 8,
    Reference = 9,
    Null = 10,
    End = 11,
    Library = 12,
    FewNulls = 13,
    ManyNulls = 14,
    PrimitiveArray = 15,
    ObjectArray = 16,
    TextArray = 17,
}

/// <summary>What a class or an array says about its values.</summary>
internal enum MemberKind : byte
{
    Primitive = 0,
    Text = 1,
    Object = 2,
    SystemClass = 3,
    Class = 4,
    ObjectArray = 5,
    TextArray = 6,
    PrimitiveArray = 7,
}
