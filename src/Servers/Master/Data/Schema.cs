/*
 * Creates the tables of the database and brings an older file up to them, one named step after
 * another. s_steps holds the SQL in the order in which it has to run, since later steps alter,
 * index or refill what earlier ones made. BringUpToDate reads from schema_steps which names a file
 * already has, refuses a file with a name it does not know, then runs the missing steps and
 * records them, in one transaction. Some steps call look_of and address_key, which SQLite does not
 * have itself, so the connection must know these functions before BringUpToDate is called.
 */
namespace Quorrin.Servers.Master;

/// <summary>The tables, and the way from any older file to them. A step that players have run is never edited: add the next one.</summary>
internal static class Schema
{
    /// <summary>
    /// This name stands both in s_steps and in the entry that BringUpToDate makes for a file of
    /// version 1, and the two must agree, or such a file would be refused for an unknown step.
    /// Changing the text here would do the same to files that have already recorded it.
    /// </summary>
    private const string FirstStep = "first tables";

    // Each runs once, in this order, and is remembered by its name.
    private static readonly (string Name, string Statements)[] s_steps =
    [
        (FirstStep, """
        CREATE TABLE facts (name TEXT PRIMARY KEY, value TEXT NOT NULL);

        CREATE TABLE accounts (
            id TEXT PRIMARY KEY,
            username TEXT NOT NULL,
            username_key TEXT NOT NULL UNIQUE,
            password TEXT,
            email TEXT,
            email_key TEXT UNIQUE,
            email_confirmed INTEGER NOT NULL,
            address TEXT NOT NULL,
            x REAL, y REAL, z REAL,
            ref_code TEXT NOT NULL UNIQUE,
            entered_ref_code TEXT,
            won_points INTEGER NOT NULL DEFAULT 0 CHECK (won_points >= 0),
            machine_points INTEGER NOT NULL DEFAULT 0,
            battle_points INTEGER NOT NULL DEFAULT 0,
            victories INTEGER NOT NULL DEFAULT 0,
            battle_since TEXT,
            minutes_played REAL NOT NULL DEFAULT 0,
            created_at TEXT NOT NULL);
        CREATE INDEX accounts_by_machine_points ON accounts (machine_points);
        CREATE INDEX accounts_by_battle_points ON accounts (battle_points);
        CREATE INDEX accounts_by_victories ON accounts (victories);
        CREATE INDEX accounts_by_entered_ref_code ON accounts (entered_ref_code);

        CREATE TABLE tokens (
            hash BLOB PRIMARY KEY,
            account_id TEXT NOT NULL REFERENCES accounts,
            session TEXT NOT NULL,
            ends_at TEXT NOT NULL) WITHOUT ROWID;
        CREATE INDEX tokens_by_session ON tokens (session);
        CREATE INDEX tokens_by_account ON tokens (account_id);

        CREATE TABLE codes (
            account_id TEXT NOT NULL REFERENCES accounts,
            purpose TEXT NOT NULL,
            code TEXT NOT NULL,
            tries_left INTEGER NOT NULL,
            ends_at TEXT NOT NULL,
            PRIMARY KEY (account_id, purpose)) WITHOUT ROWID;

        CREATE TABLE identities (
            provider TEXT NOT NULL,
            subject TEXT NOT NULL,
            account_id TEXT NOT NULL REFERENCES accounts,
            PRIMARY KEY (provider, subject)) WITHOUT ROWID;
        CREATE TABLE proven_identities (
            proof BLOB PRIMARY KEY,
            provider TEXT NOT NULL,
            subject TEXT NOT NULL,
            email TEXT,
            ends_at TEXT NOT NULL) WITHOUT ROWID;

        CREATE TABLE items (
            id TEXT PRIMARY KEY,
            account_id TEXT NOT NULL REFERENCES accounts,
            definition_id TEXT NOT NULL,
            nft_id TEXT,
            convertible INTEGER NOT NULL,
            equipped INTEGER NOT NULL,
            gift INTEGER NOT NULL,
            slot INTEGER NOT NULL,
            created_at TEXT NOT NULL,
            updated_at TEXT NOT NULL);
        CREATE INDEX items_by_account ON items (account_id, slot);

        CREATE TABLE machine_turns (
            account_id TEXT NOT NULL REFERENCES accounts,
            machine TEXT NOT NULL,
            turns INTEGER NOT NULL CHECK (turns >= 0),
            PRIMARY KEY (account_id, machine)) WITHOUT ROWID;

        CREATE TABLE check_ins (
            account_id TEXT NOT NULL REFERENCES accounts,
            season INTEGER NOT NULL,
            day INTEGER NOT NULL,
            made_up INTEGER NOT NULL,
            PRIMARY KEY (account_id, season, day)) WITHOUT ROWID;
        CREATE TABLE weekly_rewards (
            account_id TEXT NOT NULL REFERENCES accounts,
            season INTEGER NOT NULL,
            week INTEGER NOT NULL,
            PRIMARY KEY (account_id, season, week)) WITHOUT ROWID;
        CREATE TABLE diamond_hunts (
            account_id TEXT NOT NULL REFERENCES accounts,
            season INTEGER NOT NULL,
            finished INTEGER NOT NULL,
            PRIMARY KEY (account_id, season)) WITHOUT ROWID;
        CREATE TABLE found_diamonds (
            account_id TEXT NOT NULL REFERENCES accounts,
            season INTEGER NOT NULL,
            diamond_id TEXT NOT NULL,
            PRIMARY KEY (account_id, season, diamond_id)) WITHOUT ROWID;
        CREATE TABLE shop_sales (
            season INTEGER NOT NULL,
            slot INTEGER NOT NULL,
            account_id TEXT NOT NULL REFERENCES accounts,
            sold_at TEXT NOT NULL,
            PRIMARY KEY (season, slot, account_id)) WITHOUT ROWID;

        CREATE TABLE map_cells (
            map_row INTEGER NOT NULL,
            map_column INTEGER NOT NULL,
            account_id TEXT,
            path_type INTEGER NOT NULL,
            state INTEGER NOT NULL,
            height INTEGER NOT NULL,
            water_corner INTEGER NOT NULL,
            cliff_corner INTEGER NOT NULL,
            path_corner INTEGER NOT NULL,
            can_modify INTEGER NOT NULL,
            PRIMARY KEY (map_row, map_column)) WITHOUT ROWID;

        CREATE TABLE map_objects (
            id TEXT PRIMARY KEY,
            uid TEXT NOT NULL,
            account_id TEXT,
            asset_id TEXT NOT NULL,
            item_type TEXT NOT NULL,
            x INTEGER NOT NULL,
            y INTEGER NOT NULL,
            z INTEGER NOT NULL,
            rotation INTEGER NOT NULL,
            sub_state INTEGER NOT NULL,
            is_existing INTEGER NOT NULL,
            desktop_items TEXT,
            change INTEGER NOT NULL,
            created_at TEXT NOT NULL,
            updated_at TEXT NOT NULL);
        CREATE UNIQUE INDEX map_objects_by_uid ON map_objects (uid) WHERE is_existing;
        CREATE INDEX map_objects_by_x ON map_objects (x) WHERE is_existing;
        CREATE INDEX map_objects_by_account ON map_objects (account_id);
        CREATE INDEX map_objects_by_change ON map_objects (change);
        CREATE INDEX diamonds ON map_objects (id) WHERE asset_id = 'Diamond' AND account_id IS NULL AND is_existing;

        CREATE TABLE room_servers (
            ip TEXT NOT NULL,
            port INTEGER NOT NULL,
            players INTEGER NOT NULL,
            reported_at TEXT NOT NULL,
            PRIMARY KEY (ip, port)) WITHOUT ROWID;
        """),

        ("indexes for building", """
        CREATE INDEX map_cells_by_account ON map_cells (account_id) WHERE account_id IS NOT NULL;
        CREATE INDEX removed_map_objects ON map_objects (updated_at) WHERE NOT is_existing;
        """),

        ("closed rooms", "ALTER TABLE room_servers ADD COLUMN is_closed INTEGER NOT NULL DEFAULT 0"),

        ("victories of a day", """
        ALTER TABLE accounts ADD COLUMN victory_day TEXT;
        ALTER TABLE accounts ADD COLUMN victories_that_day INTEGER NOT NULL DEFAULT 0;
        """),

        ("unused ground", """
        ALTER TABLE map_cells ADD COLUMN idle_since TEXT;
        DROP INDEX map_objects_by_account;
        CREATE INDEX map_objects_by_account ON map_objects (account_id, change);
        """),

        ("time of sign-in", "ALTER TABLE tokens ADD COLUMN proven_at TEXT"),

        // Without an owner, it marks ground that a player has painted.
        ("painted ground", "UPDATE map_cells SET idle_since = NULL WHERE account_id IS NULL"),

        ("looks of names", """
        ALTER TABLE accounts ADD COLUMN username_look TEXT;
        UPDATE accounts SET username_look = look_of(username);
        CREATE INDEX accounts_by_username_look ON accounts (username_look);
        """),

        ("looks of wide and joined letters", "UPDATE accounts SET username_look = look_of(username)"),

        ("reached diamonds", """
        CREATE TABLE reached_diamonds (
            account_id TEXT NOT NULL REFERENCES accounts,
            season INTEGER NOT NULL,
            diamond_id TEXT NOT NULL,
            PRIMARY KEY (account_id, season, diamond_id)) WITHOUT ROWID;
        """),

        ("looks of Lisu and Cherokee letters", "UPDATE accounts SET username_look = look_of(username)"),

        // No minute is paid in two battles.
        ("paid time of battles", "ALTER TABLE accounts ADD COLUMN battles_paid_until TEXT"),

        ("looks of all letters in the typeface", "UPDATE accounts SET username_look = look_of(username)"),

        // Until then, whoever had named an address first had it. Most databases come from playing alone, on this very machine.
        ("owners of addresses", """
        ALTER TABLE accounts ADD COLUMN email_named TEXT;
        UPDATE accounts SET email_named = address_key(email), email_key = NULL;
        UPDATE accounts SET email = NULL WHERE email_named IS NULL;
        CREATE INDEX accounts_by_email_named ON accounts (email_named);

        CREATE TABLE machines (
            account_id TEXT NOT NULL REFERENCES accounts,
            sender TEXT NOT NULL,
            seen_at TEXT NOT NULL,
            PRIMARY KEY (account_id, sender)) WITHOUT ROWID;
        INSERT INTO machines SELECT id, '127.0.0.1', created_at FROM accounts;

        DROP TABLE codes;
        CREATE TABLE codes (
            account_id TEXT NOT NULL REFERENCES accounts,
            purpose TEXT NOT NULL,
            asker TEXT NOT NULL,
            code TEXT NOT NULL,
            tries_left INTEGER NOT NULL,
            ends_at TEXT NOT NULL,
            PRIMARY KEY (account_id, purpose, asker)) WITHOUT ROWID;
        """),

        ("looks with a capital I apart from L", "UPDATE accounts SET username_look = look_of(username)"),
    ];

    /// <summary>
    /// BEGIN IMMEDIATE takes SQLite's write lock before anything is read. Two processes that open
    /// the same file at once therefore cannot both find a step missing and both run it. Changes of
    /// tables and of user_version belong to the transaction just as rows do, so rolling it back
    /// leaves no step half done. A new file has version 0 and no names, so it runs every step; one
    /// of version 1 skips only the first; one of version 2 runs those whose names it lacks.
    /// </summary>
    public static void BringUpToDate(DatabaseConnection data) => data.InTransaction("BEGIN IMMEDIATE", _ =>
    {
        // The table must be there before the statements below use it, and IF NOT EXISTS lets a
        // file that already has it pass. It cannot be a step itself, because the finished steps
        // are read from it. Its primary key keeps a name from being recorded twice.
        data.Run("CREATE TABLE IF NOT EXISTS schema_steps (name TEXT PRIMARY KEY)");

        // The first servers counted steps instead of naming them, and knew one.
        if (data.Number("PRAGMA user_version") == 1) data.Run("INSERT OR IGNORE INTO schema_steps VALUES (?1)", FirstStep);

        // The names are read only after the entry for a file of version 1 has been made. Otherwise
        // that file would seem to have no steps, and the first one would fail at CREATE TABLE
        // facts, which is already there.
        var done = data.All("SELECT name FROM schema_steps", row => row.GetString(0));
        // Except leaves the names that the file has and s_steps lacks. A file with only 'first
        // tables' and 'closed rooms' passes, and the gaps are filled below; one with a name that
        // is not in the list is refused before any step runs. So a step may be neither renamed nor
        // removed, or files that have recorded it would no longer open.
        if (done.Except(s_steps.Select(step => step.Name)).FirstOrDefault() is { } unknown)
            throw new StartRefusedException($"A newer server wrote this data (step '{unknown}'). Please update.");

        // Where keeps the order of s_steps, and that order matters: 'painted ground' clears
        // idle_since, which 'unused ground' adds. Several steps repeat the same UPDATE with
        // look_of under names of their own, so that a file which has run an earlier one computes
        // the looks again with the function as it is now. In a new file they find no accounts and
        // change nothing.
        foreach (var (name, statements) in s_steps.Where(step => !done.Contains(step.Name)))
        {
            // A step and its name are written in the same transaction. If a step stayed without
            // its name, the next start would repeat it, and adding is_closed, for instance, would
            // fail because the column exists.
            data.Run(statements);
            data.Run("INSERT INTO schema_steps VALUES (?1)", name);
        }

        // Keeps those first servers from opening the file.
        return data.Run("PRAGMA user_version = 2");
    });
}
