/*
 * Packs a place, a template's name and a list of ids into one message, in which the ids come last
 * because their number is not written.
 */
using System.Numerics;
using Corvane.Netcode.Util;

namespace KorvelEngine.Multiplayer;

/// <summary>Has one peer alone make a copy of a template, with these ids for its networked components.</summary>
public sealed class NetworkMessageSpawn(Vector3 position, Quaternion rotation, string templateId, uint[] componentIds) : BattleMessage
{
    public Vector3 Position => position;
    public Quaternion Rotation => rotation;
    public string TemplateID => templateId;
    public uint[] ComponentIds => componentIds;

    public static NetworkMessageSpawn Read(Reader reader)
    {
        var position = reader.ReadVector3();
        var rotation = reader.ReadQuaternion();
        var name = reader.ReadString() ?? "";
        // The number of ids follows from the bytes left: 12 bytes make 3 ids. It is taken once,
        // before the loop, since Available shrinks with each read. Anything added to the message
        // must go before the ids.
        var ids = new uint[reader.Available / sizeof(uint)];
        for (var i = 0; i < ids.Length; i++) ids[i] = reader.ReadUInt32();
        return new NetworkMessageSpawn(position, rotation, name, ids);
    }

    public override void Write(Writer writer)
    {
        writer.Write(position);
        writer.Write(rotation);
        writer.Write(templateId);
        foreach (var id in componentIds) writer.Write(id);
    }
}
