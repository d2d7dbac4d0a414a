using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Maths;

namespace Corvane.Scene.Components;

/// <summary>First byte of what spawners say to each other.</summary>
public enum SpawnerHeader : byte
{
    /// <summary>Which copies live? One byte.</summary>
    Request = 1,
    /// <summary>A copy lives. A <see cref="NetworkMessageSpawn"/>.</summary>
    Spawn = 2,
    /// <summary>The same of a copy that stood in the scene from the start; its number comes first.</summary>
    Prespawn = 3,
    /// <summary>A copy has gone. A <see cref="NetworkMessageDespawn"/>.</summary>
    Despawn = 4,
}

/// <summary>Asks a spawner for its live copies.</summary>
public sealed class NetworkMessageSpawnRequest(byte channel = 0) : ComponentMessage
{
    public override byte Channel => channel;

    public override void Write(Writer writer) => writer.Write((byte)SpawnerHeader.Request);
}

/// <summary>A copy of a template: where it stands below its parent, its own identity and those of its components.</summary>
public sealed class NetworkMessageSpawn(byte channel = 0) : ComponentMessage
{
    /// <summary>The place among its siblings of a copy that stood in the scene from the start; else null.</summary>
    public int? Index { get; init; }

    public Vector3 Position { get; init; }
    public Quaternion Rotation { get; init; }
    public NetworkIdentity PrefabID { get; init; }

    /// <summary>In the order in which the template has them.</summary>
    public IReadOnlyList<NetworkIdentity> Components { get; init; } = [];

    public override byte Channel => channel;

    /// <summary>It names somebody who could stand there.</summary>
    public bool IsValid => !PrefabID.IsInvalid && Position.IsFinite() && Rotation.LengthSquared() is > 0.5f and < 2f;

    /// <summary>From the header on, which is <see cref="SpawnerHeader.Spawn"/> or <see cref="SpawnerHeader.Prespawn"/>.</summary>
    public static NetworkMessageSpawn Read(Reader reader) => new()
    {
        Index = (SpawnerHeader)reader.ReadByte() == SpawnerHeader.Prespawn ? reader.ReadInt32() : null,
        Position = reader.ReadVector3(),
        Rotation = reader.ReadQuaternion(),
        PrefabID = reader.ReadNetworkID(),
        Components = ReadComponents(reader),
    };

    public override void Write(Writer writer)
    {
        writer.Write((byte)(Index == null ? SpawnerHeader.Spawn : SpawnerHeader.Prespawn));
        if (Index is { } index) writer.Write(index);
        writer.Write(Position);
        writer.Write(Rotation);
        writer.Write(PrefabID);
        foreach (var id in Components) writer.Write(id);
    }

    private static NetworkIdentity[] ReadComponents(Reader reader)
    {
        var ids = new NetworkIdentity[reader.Available / sizeof(uint)];
        for (var i = 0; i < ids.Length; i++) ids[i] = reader.ReadNetworkID();
        return ids;
    }
}

/// <summary>A copy has gone. Behind the header stands its identity.</summary>
public sealed class NetworkMessageDespawn(NetworkIdentity prefabID, byte channel = 0) : ComponentMessage
{
    public override byte Channel => channel;

    public override void Write(Writer writer)
    {
        writer.Write((byte)SpawnerHeader.Despawn);
        writer.Write(prefabID);
    }
}
