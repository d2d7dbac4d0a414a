using System.Numerics;
using KorvelEngine;
using KorvelEngine.Game;

namespace Quorrin.Game.Tests.Net;

public class RegionGridTests
{
    /// <summary>Two by two cells of 100 m. The far corner has no server of its own; the cell at the origin has two.</summary>
    [Theory]
    [InlineData(50, 50, 100, 9, 500, "1 2 3")]      // the fuller of two, then the neighbours along x and z
    [InlineData(50, 50, 30, 9, 500, "0 2 3")]       // the fuller one has no room
    [InlineData(50, 50, 45, 9, 500, "1 2")]         // the budget of players is spent
    [InlineData(50, 50, 100, 1, 500, "1")]
    [InlineData(90, 95, 100, 9, 20, "1 2 3")]       // near a corner
    [InlineData(99, 50, 100, 9, 20, "1")]           // near an edge, which does not count
    [InlineData(150, 150, 100, 1, 500, "3")]        // borrowed
    [InlineData(900, -900, 100, 9, 20, "2")]        // outside
    public void A_player_talks_to_the_servers_in_view(float x, float z, int players, int peers, float view, string chosen)
    {
        using var world = new TestWorld();
        var grid = new RegionGrid(Reply(players, peers, view));

        Assert.Equal(chosen, string.Join(' ', grid.GetServersInView(new(x, 0, z)).Select(server => server.Index)));
    }

    [Theory]
    [InlineData(50, 50, false)]
    [InlineData(102, 101, false)]     // not far enough yet
    [InlineData(101, 50, true)]
    [InlineData(-900, 50, false)]     // off the grid, but no other cell is nearer
    public void Servers_change_when_the_player_has_left_the_cell(float x, float z, bool hasLeft)
    {
        using var world = new TestWorld();

        Assert.Equal(hasLeft, new RegionGrid(Reply(100, 9, 500)).HasLeft((0, 0), new Vector3(x, 0, z), out _));
    }

    [Fact]
    public void Without_a_grid_all_servers_share_the_world()
    {
        using var world = new TestWorld();
        var reply = Reply(players: 10, peers: 9, view: 50);
        reply.size_x = 0;
        reply.regions = null;
        var grid = new RegionGrid(reply);

        Assert.Equal([3], grid.GetServersInView(new(-5000, 0, 70)).Select(server => server.Index));
        Assert.False(grid.HasLeft((0, 0), new(1e9f, 0, 0), out _));
    }

    private static ClientResponseServers Reply(int players, int peers, float view) => new()
    {
        servers = [.. new[] { 5, 40, 10, 0 }.Select(load => new ClientResponseServer { address = "127.0.0.1:1", connections = load })],
        regions = [[[1, 0, 77], [3]], [[2]]],
        size_x = 2,
        size_z = 2,
        max_x = 200,
        max_z = 200,
        recalculate_distance = 5,
        view_distance = view,
        view_max_connections = players,
        view_max_peers = peers,
    };
}
