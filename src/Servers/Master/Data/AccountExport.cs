/*
 * Gathers an account's rows from the database into a dictionary of table name to rows, each row a
 * dictionary of column name to value. Print does this from the command line over its own
 * connection, Show inside a player's request; both rely on Collect, which finds the tables through
 * the schema.
 */
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>Everything that is kept about one account, as JSON. New tables with an account_id are in it without further ado.</summary>
internal static class AccountExport
{
    /// <summary>
    /// Matched against whole column names, case included, so a secret column with another name
    /// needs its own entry.
    /// </summary>
    private static readonly string[] s_secrets = ["password", "hash", "session", "code"];

    /// <summary>Prints the record of the account named with --account; the server may be running meanwhile.</summary>
    public static void Print(StartOptions options)
    {
        var file = Path.Combine(DataFolder.PathFrom(options), MasterServer.DatabaseName);
        var name = options.Text("account");
        options.RefuseOthers();
        if (!File.Exists(file)) throw new StartRefusedException($"There is no {file}. Name the server's folder with --data.");

        using var data = new DatabaseConnection(file);
        var account = data.Text("SELECT id FROM accounts WHERE username_key = ?1", Accounts.KeyOf(name))
            ?? throw new StartRefusedException($"Nobody is called '{name}'. Name the account with --account.");
        Console.WriteLine(JsonSerializer.Serialize(Collect(data, account), new JsonSerializerOptions { WriteIndented = true }));
    }

    public static object Show(RequestContext context) => Collect(context.Data, context.AccountId);

    private static Dictionary<string, List<Dictionary<string, object?>>> Collect(DatabaseConnection data, string account)
    {
        // The join yields a row per matching column, so each table comes once, as the dictionary's
        // keys require.
        var tables = data.All(
            "SELECT t.name FROM sqlite_master t JOIN pragma_table_info(t.name) c WHERE t.type = 'table' AND c.name = 'account_id'",
            row => row.GetString(0));
        // SQLite binds values but not table names, so the name, taken from the schema, goes into
        // the text.
        var record = tables.ToDictionary(
            table => table, table => data.All($"SELECT * FROM {table} WHERE account_id = ?1", ReadFields, account));
        // This table is keyed by id, so it needs its own query.
        record["accounts"] = data.All("SELECT * FROM accounts WHERE id = ?1", ReadFields, account);
        return record;
    }

    private static Dictionary<string, object?> ReadFields(SqliteDataReader row)
    {
        // NULL columns stay in the record as null.
        return Enumerable.Range(0, row.FieldCount).Where(column => !s_secrets.Contains(row.GetName(column)))
            .ToDictionary(row.GetName, column => row.IsDBNull(column) ? null : row.GetValue(column));
    }
}
