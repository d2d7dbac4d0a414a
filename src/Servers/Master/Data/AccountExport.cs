using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quorrin.Servers.Master;

/// <summary>Everything that is kept about one account, as JSON. New tables with an account_id are in it without further ado.</summary>
internal static class AccountExport
{
    private static readonly string[] Secrets = ["password", "hash", "session", "code"];

    /// <summary>Prints the record of the account named with --account; the server may be running meanwhile.</summary>
    public static void Print(StartOptions options)
    {
        var file = DataFolder.From(options).File(MasterServer.DatabaseName);
        var name = options.Text("account");
        options.RefuseOthers();
        if (!File.Exists(file)) throw new StartRefusedException($"There is no {file}. Name the server's folder with --data.");

        using var data = new DatabaseConnection(file);
        var account = data.Text("SELECT id FROM accounts WHERE username_key = ?1", Accounts.KeyOf(name))
            ?? throw new StartRefusedException($"Nobody is called '{name}'. Name the account with --account.");
        Console.WriteLine(Collect(data, account).ToJsonString(new JsonSerializerOptions { WriteIndented = true }));
    }

    public static JsonObject Show(Visit visit) => Collect(visit.Data, visit.AccountId);

    private static JsonObject Collect(DatabaseConnection data, string account)
    {
        var record = new JsonObject { ["accounts"] = Rows(data, "accounts", "id", account) };
        var tables = data.All("SELECT m.name FROM sqlite_master m JOIN pragma_table_info(m.name) c WHERE m.type = 'table' AND c.name = 'account_id'", row => row.GetString(0));
        foreach (var table in tables) record[table] = Rows(data, table, "account_id", account);
        return record;
    }

    private static JsonArray Rows(DatabaseConnection data, string table, string key, string account)
    {
        return new([.. data.All($"SELECT * FROM {table} WHERE {key} = ?1", row =>
        {
            var fields = new JsonObject();
            for (var i = 0; i < row.FieldCount; i++)
                if (!Secrets.Contains(row.GetName(i))) fields[row.GetName(i)] = row.IsDBNull(i) ? null : JsonValue.Create(row.GetValue(i));
            return fields;
        }, account)]);
    }
}
