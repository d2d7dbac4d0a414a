/*
 * Turns the master server's reply into cells of region servers and answers which of them a
 * position needs. The constructor checks the reply, gives cells the servers named for them, lends
 * servers to cells left without, then sorts by load; without positive sizes it makes one cell
 * holding all servers. Afterwards the queries only read: a position becomes a cell index, the cell
 * picks a server, and a flood fill over neighbours collects the others in view.
 */
using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The world cut into cells, each with at least one region server, and the rule which of them a player connects to.</summary>
public sealed class RegionGrid
{
    private const int MaxCells = 65_536;

    private readonly ClientResponseServers _plan;
    private readonly Vector2 _min = new(float.MinValue);
    private readonly Vector2 _max = new(float.MaxValue);

    /// <summary>Throws when the master server's answer names no server.</summary>
    public RegionGrid(ClientResponseServers? reply)
    {
        _plan = Validate(reply);
        Servers = [.. _plan.servers!.Select((server, index) => new Server(server, index))];
        if (_plan.size_x <= 0 || _plan.size_z <= 0)
        {
            Regions = new[,] { { new ServerRegion(_min, _max) } };
            Regions[0, 0].Servers.AddRange(Servers);
        }
        else
        {
            _min = new(_plan.min_x, _plan.min_z);
            _max = new(_plan.max_x, _plan.max_z);
            Regions = new ServerRegion[_plan.size_x, _plan.size_z];
            foreach (var cell in Cells) Regions[cell.X, cell.Z] = MakeCell(cell.X, cell.Z);
            // A pass of its own, since the search for a lender needs the named servers of all
            // cells in place.
            foreach (var cell in Cells) UseNearestServers(cell);
            // Rising load lets GetServer pick the fullest server below its limit, or the least
            // loaded when none is below; the index settles ties.
            foreach (var region in Regions) region.Servers.Sort((a, b) => (a.Connections, a.Index).CompareTo((b.Connections, b.Index)));
        }

        Describe();
    }

    public IReadOnlyList<Server> Servers { get; }
    public ServerRegion[,] Regions { get; }

    private int SizeX => Regions.GetLength(0);
    private int SizeZ => Regions.GetLength(1);

    private IEnumerable<(int X, int Z)> Cells => Enumerable.Range(0, Regions.Length).Select(i => (i / SizeZ, i % SizeZ));

    private ServerRegion this[(int X, int Z) cell] => Regions[cell.X, cell.Z];

    /// <summary>What lies outside the grid belongs to the cell at its border.</summary>
    public (int X, int Z) GetRegionIndex(Vector3 position) =>
        (Along(position.X, _min.X, _max.X, SizeX), Along(position.Z, _min.Y, _max.Y, SizeZ));

    /// <summary>Whether somebody who was connected for that cell has gone far enough into another one.</summary>
    public bool HasLeft((int X, int Z) cell, Vector3 position, out float distance)
    {
        distance = this[cell].Distance(position);
        // Beyond the outer border the distance grows while the clamped index stays the same, so
        // distance alone would ask for a change again and again.
        return distance >= _plan.recalculate_distance && GetRegionIndex(position) != cell;
    }

    public Server GetMainServer(Vector3 position) => this[GetRegionIndex(position)].GetServer(_plan.view_max_connections);

    /// <summary>The main server, then those of the cells around, as far as the view and the budget of players reach.</summary>
    public List<Server> GetServersInView(Vector3 position)
    {
        List<Server> chosen = [GetMainServer(position)];
        // Starts at 0 although the main server is chosen already: the fill begins with that
        // server's own cell and counts it there.
        var connections = 0;
        foreach (var region in FloodFill(GetRegionIndex(position)))
        {
            var distance = region.Distance(position);
            var isSpent = chosen.Count >= _plan.view_max_peers || connections > _plan.view_max_connections;
            if (isSpent || distance > _plan.view_distance)
            {
                var limit = isSpent ? $"{connections} connections" : $"{distance} distance";
                Log.Info($"[Network] Region flood fill ended at {limit} and {chosen.Count} peers.");
                break;
            }

            // With a budget of 100 and 60 used, a server with fewer than 40 players is sought. If
            // there is none, the cell's first is taken still, and a sum above 100 ends the next
            // pass.
            var server = region.GetServer(_plan.view_max_connections - connections);
            connections += server.Connections;
            if (!chosen.Contains(server)) chosen.Add(server);
        }

        return chosen;
    }

    private static ClientResponseServers Validate(ClientResponseServers? reply)
    {
        // Regions matter only for positive sizes, as the single cell needs none. The product is a
        // long because 65,536 times 65,536 wraps to 0 in int and would pass.
        var fault = reply switch
        {
            null => "No response",
            { servers: null } => "Servers array is null",
            { servers: [] } => "No servers",
            { size_x: > 0, size_z: > 0, regions: null } => "Regions array is null",
            { size_x: > 0, size_z: > 0 } when (long)reply.size_x * reply.size_z > MaxCells => "Too many regions",
            _ => null,
        };
        if (fault == null) return reply!;

        Log.Error($"[Network] {fault}");
        throw reply == null ? new ArgumentNullException(null, fault) : new InvalidOperationException(fault);
    }

    /// <summary>
    /// From 0 to 100 with size 4, 30 gives 1.2 and so cell 1, while 100 gives 4 and is clamped to
    /// 3. Equal borders would divide by zero.
    /// </summary>
    private static int Along(float value, float min, float max, int size) =>
        min == max ? 0 : Math.Clamp((int)((value - min) / (max - min) * size), 0, size - 1);

    private ServerRegion MakeCell(int x, int z)
    {
        Vector2 Corner(int i, int j) => _min + (_max - _min) * new Vector2((float)i / SizeX, (float)j / SizeZ);

        var region = new ServerRegion(Corner(x, z), Corner(x + 1, z + 1));
        var named = _plan.regions!.ElementAtOrDefault(x)?.ElementAtOrDefault(z) ?? [];
        region.Servers.AddRange(named.Where(index => index >= 0 && index < Servers.Count).Select(index => Servers[index]));
        return region;
    }

    private void UseNearestServers((int X, int Z) cell)
    {
        if (this[cell].Servers.Count > 0) return;

        this[cell].Empty = true;
        // Cells that borrowed earlier have servers too, so Empty keeps them from lending on. When
        // no cell has its own, all servers step in, so no list stays empty.
        var lender = FloodFill(cell).FirstOrDefault(region => !region.Empty && region.Servers.Count > 0);
        this[cell].Servers.AddRange(lender?.Servers ?? Servers);
    }

    /// <summary>Every cell once, the nearest first.</summary>
    private IEnumerable<ServerRegion> FloodFill((int X, int Z) start)
    {
        // Cells are marked when queued, not when visited, so none is queued twice. Nearness counts
        // steps along x or z: a diagonal neighbour is two away.
        HashSet<(int X, int Z)> met = [start];
        var waiting = new Queue<(int X, int Z)>(met);
        while (waiting.TryDequeue(out var cell))
        {
            yield return this[cell];
            foreach (var (x, z) in new[] { (cell.X + 1, cell.Z), (cell.X - 1, cell.Z), (cell.X, cell.Z + 1), (cell.X, cell.Z - 1) })
                if (x >= 0 && x < SizeX && z >= 0 && z < SizeZ && met.Add((x, z))) waiting.Enqueue((x, z));
        }
    }

    private void Describe()
    {
        foreach (var server in Servers) Log.Info($"[Network] Server [{server.Index:00}] = {server.Address}");
        if (_plan.size_x <= 0 || _plan.size_z <= 0) return;

        // Shorter lists are padded to the longest, so that the columns line up.
        var width = Cells.Max(cell => this[cell].Servers.Count);
        string List(List<Server> servers) =>
            string.Join(',', Enumerable.Range(0, width).Select(i => i < servers.Count ? $"{servers[i].Index:00}" : "  "));

        foreach (var row in Cells.Chunk(SizeZ))
            Log.Info($"[Network] Regions: {string.Concat(row.Select(cell => $"[{List(this[cell].Servers)}]"))}");
    }
}
