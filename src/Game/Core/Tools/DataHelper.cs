using Quorrin.Engine.Storage;

namespace KorvelEngine.Old;

/// <summary>Turns single records into bytes and back.</summary>
public static class DataHelper
{
    /// <summary>Null for null. The record's class and the others named may be in it.</summary>
    public static byte[]? SerializeToByteArray(object? record, params Type[] classes) =>
        record == null ? null : new ObjectGraph("Quorrin", [record.GetType(), .. classes]).ToBytes(record);

    /// <summary>Null for null. An <see cref="InvalidCastException"/> when the bytes hold another record.</summary>
    public static T? Deserialize<T>(byte[]? byteArray, params Type[] classes) where T : class =>
        byteArray == null ? null : new ObjectGraph("Quorrin", [typeof(T), .. classes]).Read<T>(byteArray)
        ?? throw new InvalidCastException($"The bytes hold another record than {typeof(T).Name}.");
}
