using System.Numerics;

namespace KorvelEngine;

/// <summary>One cell of the world and the servers in charge of it. Its corners are x and z.</summary>
public sealed class ServerRegion(Vector2 min, Vector2 max)
{
    public List<Server> Servers { get; } = [];
    public Vector2 Min => min;
    public Vector2 Max => max;

    /// <summary>It has no server of its own and borrows those of another cell.</summary>
    public bool Empty { get; set; }

    /// <summary>The last one with fewer players than that, so that players gather; the first when all have more.</summary>
    public Server GetServer(int maxConnections) => Servers.FindLast(server => server.Connections < maxConnections) ?? Servers[0];

    /// <summary>0 inside, else the way to the nearest corner: the distances that master servers name are measured so.</summary>
    public float Distance(Vector3 position)
    {
        var (x, z) = (position.X, position.Z);
        if (min.X < x && x < max.X && min.Y < z && z < max.Y) return 0;

        return new Vector2(Math.Min(Math.Abs(x - min.X), Math.Abs(x - max.X)), Math.Min(Math.Abs(z - min.Y), Math.Abs(z - max.Y))).Length();
    }
}
