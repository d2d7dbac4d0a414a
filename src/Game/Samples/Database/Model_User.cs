using LiteDB;

namespace KorvelEngine.Samples;

/// <summary>A user as a document; the names of the properties are those of its fields.</summary>
public class Model_User
{
    /// <summary>Given by the database.</summary>
    [BsonId]
    public ObjectId? _id { get; set; }

    public string? name { get; set; }
    public int ActiveConnection { get; set; }

    // These three are set only when a document is read.
    public string? Username { get; private set; }
    public string? Email { get; private set; }
    public string? ShaPassword { get; private set; }
}
