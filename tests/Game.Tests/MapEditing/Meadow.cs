/*
 * Answers the map requests of the game from memory, with rules for ownership, room and unused
 * ground. Serve registers the answers on the ScriptedMaster; most of them read the request, work
 * on Things and Cells and write the reply while holding the lock on Things. Cells holds only
 * ground that differs from lawn or was given an owner, and a missing cell counts as free lawn.
 * Tests can change Player, MostCells and Clock at any time, because the answers read them anew at
 * each request.
 */
using KorvelEngine.Editor;
using KorvelEngine.Game;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.MapEditing;

/// <summary>
/// The shared island as a master server keeps it: flat lawn that is free to build on, what players made of it, and whose it is.
/// It outlasts the scenes that show it.
/// </summary>
internal sealed class Meadow
{
    public readonly List<MongoMapObject> Things = [];
    public readonly Dictionary<string, ClientResponseFindMapCube> Cells = [];

    /// <summary>Whose game asks.</summary>
    public string Player = "ana";

    public int MostCells = 2000;

    /// <summary>Tells when ground was used last.</summary>
    public TimeProvider Clock = TimeProvider.System;

    /// <summary>
    /// The parts stand in the same order as in Describe and DescribeStored, as the tuples are
    /// compared as a whole.
    /// </summary>
    private static readonly (int, int, int, bool, bool, bool) s_lawn = ((int)State.Ground, -1, 0, false, false, false);

    private readonly ScriptedMaster _master;
    private readonly Dictionary<string, DateTimeOffset> _lastUses = [];

    /// <param name="before">The same island behind an earlier master server.</param>
    public Meadow(ScriptedMaster master, Meadow? before = null)
    {
        _master = master;
        if (before != null)
        {
            // The collections are shared, not copied, so both meadows see each change and lock on
            // the same list. Player, MostCells and Clock are not taken over.
            Things = before.Things;
            Cells = before.Cells;
            _lastUses = before._lastUses;
        }
        Serve();
    }

    /// <summary>Also anew, after a test has set other answers.</summary>
    public void Serve()
    {
        _master.Answer("/account", _ => Task.FromResult($$"""{"id":"{{Player}}"}"""));
        _master.Answer("/ref_code", 200, "{}");
        _master.Answer("/estate", _ =>
        {
            lock (Things) return Task.FromResult(Json.Write(new ClientResponseEstate { usedCells = CountOwn(), mostCells = MostCells }));
        });
        Answer<ClientRequestLoadMapCubes>("/load_map_cubes", _ => new ClientResponseLoadMapCubes { mapCubes = [.. Cells.Values] });
        Answer<ClientRequestLoadMapObjects>("/load_map_objects", asked => List(thing => asked.itemTypes!.Contains(thing.itemType!)));
        Answer<ClientRequestLoadMapObjectsOfAccount>("/load_map_objects_of_account", _ => List(thing => thing.ownerAccountId == Player));
        Answer<ClientRequestUpdateMapCubes>("/update_map_cubes", sent => Paint(sent.mapCubes!));
        Answer<ClientRequestUseMapCubes>("/use_map_cubes", sent => Use(sent.mapCubes!));
        // TryCreate adds each accepted thing while they are counted. Of two with the same uid in
        // one request, the second is therefore refused.
        Answer<ClientRequestCreateMapObjects>(
            "/create_map_objects", sent => new ClientResponseCreate { createdCount = sent.mapObjects!.Count(TryCreate) });
        Answer<ClientRequestUpdateMapObjects>("/update_map_objects", sent => Change(sent.mapObjects!));

        ClientRequestUpdateMapObjects List(Predicate<MongoMapObject> wanted) => new() { mapObjects = Things.FindAll(wanted) };
    }

    /// <summary>Somebody else has built there, which an open editor does not know.</summary>
    public void Take(string player, int row, int column)
    {
        var uid = $"Cube_{row}_{column}";
        // Replaces whatever was stored there. The key has to equal the uid, since Paint, Use and
        // IsForeign look cells up by it.
        Cells[uid] = new() { uid = uid, ownerAccountId = player, pathType = -1, canModify = true };
    }

    /// <summary>The player has made these cells like this.</summary>
    public void Shape(State cover, int height, params (int Row, int Column)[] cells)
    {
        foreach (var (row, column) in cells)
        {
            // Take first puts a fresh cell in place, so corners and paths from before are gone
            // when cover and height are set.
            Take(Player, row, column);
            Cells[$"Cube_{row}_{column}"].state = (int)cover;
            Cells[$"Cube_{row}_{column}"].height = height;
        }
    }

    /// <summary>The player has built the first thing of the catalogue there, on the lowest level.</summary>
    public void Put(State kind, int row, int column) => TryCreate(new()
    {
        uid = $"{kind}_{row * 4}_0_{column * 4}",
        itemType = kind.ToString(),
        x = row * 4,
        z = column * 4,
        isExisting = true,
    });

    /// <summary>What its owner has not used for a week is free to all, and stays as it was painted.</summary>
    public void ReleaseUnused()
    {
        lock (Things)
        {
            // A cell without a recorded use, such as one from Take or Shape, counts as last used
            // in the year 1 and is freed at once. A use exactly seven days old still holds.
            foreach (var (uid, cell) in Cells)
                if (_lastUses.GetValueOrDefault(uid) + TimeSpan.FromDays(7) < Clock.GetUtcNow()) cell.ownerAccountId = null;
        }
    }

    /// <summary>
    /// The reply is also written to text inside the lock, so no other request can change the lists
    /// halfway through.
    /// </summary>
    private void Answer<T>(string path, Func<T, object> reply) where T : class => _master.Answer(path, body =>
    {
        lock (Things) return Task.FromResult(Json.Write(reply(Json.Read<T>(body)!)));
    });

    private int CountOwn() => Cells.Values.Count(cell => cell.ownerAccountId == Player);

    /// <summary>What does not fit is refused together, as if it were one patch.</summary>
    private ClientResponseUpdate Paint(List<MongoMapCube> sent)
    {
        // Cells that already look as sent drop out first. They are never refused, even on foreign
        // ground.
        var changed = sent.FindAll(cell => Describe(cell) != DescribeStored(cell.uid!));
        var refused = changed.RemoveAll(cell => IsForeign(cell.uid!));
        // Cells painted back to lawn are removed before room is counted, and stay removed even if
        // the rest is refused. With 10 allowed and 8 owned, giving back 2 and taking 4 new ones
        // makes 6 + 4 = 10, which fits; counted the other way round it would be 12.
        foreach (var cell in changed.Where(IsLawn)) Cells.Remove(cell.uid!);
        changed.RemoveAll(IsLawn);

        // Only cells not yet stored need new room; repainting an own cell costs nothing. It is all
        // or nothing: without room, none of the remaining cells is stored.
        var hasRoom = CountOwn() + changed.Count(cell => !Cells.ContainsKey(cell.uid!)) <= MostCells;
        foreach (var cell in changed.Where(_ => hasRoom))
        {
            Cells[cell.uid!] = new()
            {
                uid = cell.uid,
                ownerAccountId = Player,
                state = cell.state,
                pathType = cell.pathType,
                height = cell.height,
                waterCorner = cell.waterCorner,
                cliffCorner = cell.cliffCorner,
                pathCorner = cell.pathCorner,
                canModify = true,
            };
            _lastUses[cell.uid!] = Clock.GetUtcNow();
        }
        return new()
        {
            matchedCount = sent.Count,
            modifiedCount = sent.Count - refused - (hasRoom ? 0 : changed.Count),
            refusal = !hasRoom ? $"You can have {MostCells} cells of the island. Take back strokes or remove things to free some."
                : refused > 0 ? "This ground belongs to another player."
                : null,
            withoutRoom = hasRoom ? null : changed.ConvertAll(cell => cell.uid!),
        };
    }

    private ClientResponseUpdate Use(List<string> sent)
    {
        // Only cells that the player owns are renewed; foreign, free and unknown ones are counted
        // as matched but not as modified.
        var own = sent.FindAll(uid => Cells.TryGetValue(uid, out var cell) && cell.ownerAccountId == Player);
        foreach (var uid in own) _lastUses[uid] = Clock.GetUtcNow();
        return new() { matchedCount = sent.Count, modifiedCount = own.Count };
    }

    private ClientResponseUpdate Change(List<MongoMapObject> sent)
    {
        // Finding and removing are one step here: a change is known if a thing with its _id was
        // taken out. Those with isExisting are then added again in their new form, so a change
        // without it is a deletion. Unknown ids are passed over.
        var known = sent.FindAll(change => Things.RemoveAll(thing => thing._id == change._id) > 0);
        foreach (var change in known.Where(change => change.isExisting))
        {
            change.ownerAccountId = Player;
            Things.Add(change);
        }
        return new() { matchedCount = known.Count, modifiedCount = known.Count };
    }

    private bool TryCreate(MongoMapObject thing)
    {
        // Positions are in quarters of a cell, so x 376 belongs to row 376 / 4 = 94. Only this one
        // cell is checked for its owner, not the whole area that the thing covers.
        if (IsForeign($"Cube_{thing.x / 4}_{thing.z / 4}") || Things.Exists(other => other.uid == thing.uid)) return false;

        thing._id = Guid.NewGuid().ToString();
        thing.ownerAccountId = Player;
        Things.Add(thing);
        return true;
    }

    /// <summary>
    /// False for ground that is not stored and for ground without an owner, so both are open to
    /// everyone.
    /// </summary>
    private bool IsForeign(string uid) => Cells.TryGetValue(uid, out var cell) && cell.ownerAccountId is { } owner && owner != Player;

    private static bool IsLawn(MongoMapCube cell) => Describe(cell) == s_lawn;

    private static (int, int, int, bool, bool, bool) Describe(MongoMapCube cell) =>
        (cell.state, cell.pathType, cell.height, cell.waterCorner, cell.cliffCorner, cell.pathCorner);

    private (int, int, int, bool, bool, bool) DescribeStored(string uid) => Cells.TryGetValue(uid, out var cell)
        ? (cell.state, cell.pathType, cell.height, cell.waterCorner, cell.cliffCorner, cell.pathCorner)
        : s_lawn;
}
