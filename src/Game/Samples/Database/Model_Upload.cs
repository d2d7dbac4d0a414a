using LiteDB;
using Quorrin.Engine;

namespace KorvelEngine.Samples;

/// <summary>Adds one user to an embedded document database, and logs the names of all that are in it.</summary>
public class Model_Upload : Script
{
    /// <summary>The setting that holds the connection string. Without it the database is a file in the data folder.</summary>
    public const string MONGO_URI = "document_database";

    public const string DATABASE_NAME = "testDatabase";

    private const string TestName = "Fennimore";

    /// <summary>With all names, or with null after an error.</summary>
    public Signal<List<string>?> Finished { get; } = new();

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        var connection = Settings.GetText(MONGO_URI);
        var file = Path.Combine(App.DataFolder, $"{DATABASE_NAME}.db");
        try
        {
            var names = await Task.Run(() => InsertAndList(connection == "" ? new() { Filename = file } : new(connection)));
            foreach (var name in names) Log.Info(name);
            Finished.Raise(names);
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            // The message may quote the connection string, and that may hold a password.
            Log.Error($"The database '{DATABASE_NAME}' can't be used: {error.GetType().Name}.");
            Finished.Raise(null);
        }
    });

    private static List<string> InsertAndList(ConnectionString connection)
    {
        using var db = new LiteDatabase(connection);
        var users = db.GetCollection<Model_User>("collectionName");
        users.Insert(new Model_User { name = TestName });
        return [.. users.FindAll().Select(user => user.name ?? "")];
    }
}
