using Corvane.Netcode.Util;

namespace KorvelEngine.Multiplayer;

/// <summary>The messages between one player's game and the server, sent through the <see cref="NetworkPlayerManager"/>.</summary>
public sealed class MemberMessage(MemberMessage.Kind what) : BattleMessage
{
    /// <summary>With a welcome: the id of the player's fighter and input.</summary>
    public string PlayerID = "";

    /// <summary>With a choice: its place among the scene's passive skills.</summary>
    public byte Skill;

    public enum Kind : byte { SceneLoaded, Welcome, ChooseSkill }

    public Kind What => what;

    /// <summary>Null for what is too short, and for a welcome that reaches a server.</summary>
    public static MemberMessage? Read(Reader reader, bool isServer) => (reader.Available > 0 ? (Kind?)reader.ReadByte() : null) switch
    {
        Kind.SceneLoaded => new MemberMessage(Kind.SceneLoaded),
        Kind.Welcome when !isServer => new MemberMessage(Kind.Welcome) { PlayerID = reader.ReadString() ?? "" },
        Kind.ChooseSkill when reader.Available > 0 => new MemberMessage(Kind.ChooseSkill) { Skill = reader.ReadByte() },
        _ => null,
    };

    public override void Write(Writer writer)
    {
        writer.Write((byte)what);
        if (what == Kind.Welcome) writer.Write(PlayerID);
        if (what == Kind.ChooseSkill) writer.Write(Skill);
    }
}
