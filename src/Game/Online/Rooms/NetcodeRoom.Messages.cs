/*
 * Defines how the messages of a room are laid out as bytes. Fields follow each other without names
 * or tags, so each write method and its read method must keep the same fields in the same order. A
 * receiver picks the class by the channel and then calls Read. Messages derived from MethodMessage
 * start with an attribute byte that selects the fields, which lets one class serve as both request
 * and answer; the others consist of their fields alone.
 */
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport.Addon;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

// The messages between the two sides of a room. The channel tells the kind of a message.
public partial class NetcodeRoom
{
    /// <summary>
    /// The numbers themselves travel as the channel, so both sides must agree on them. Give a new
    /// kind a new number rather than shifting these.
    /// </summary>
    public enum MessageChannel : byte
    {
        JoinRoom = 0,
        LeaveRoom = 1,
        RoomState = 2,
        CmdSetRoomConfig = 3,
        CmdSetPlayerReady = 4,
        CmdSetRoomHost = 5,
        LoadSceneGame = 6,
    }

    /// <summary>A message whose first byte says which fields follow.</summary>
    public abstract class MethodMessage : ComponentMessage, IMethodMessage
    {
        /// <summary>
        /// Requests can leave this alone. Whoever answers as the server has to set ClientRpc before
        /// writing, since it decides which fields go out; Read replaces it with what arrived.
        /// </summary>
        public MessageAttribute MessageAttribute { get; set; } = MessageAttribute.Command;

        /// <summary>
        /// The attribute has to come first, because ReadFields chooses its branch by it before
        /// reading anything else.
        /// </summary>
        public override void Write(Writer writer)
        {
            writer.Write((byte)MessageAttribute);
            WriteFields(writer);
        }

        /// <summary>
        /// Fields that the received form doesn't carry keep the values they had, so use a fresh
        /// message for each read.
        /// </summary>
        public void Read(Reader reader)
        {
            MessageAttribute = (MessageAttribute)reader.ReadByte();
            ReadFields(reader);
        }

        protected abstract void WriteFields(Writer writer);

        protected abstract void ReadFields(Reader reader);
    }

    /// <summary>A client's request, or the server's refusal.</summary>
    public sealed class NetcodeMMJoinRoomMessage : MethodMessage
    {
        /// <summary>
        /// Down to the ticket these belong to the Command form; the two after it belong to the
        /// ClientRpc form.
        /// </summary>
        public string? roomId;
        public string? roomPassword;
        public string? playerId;
        public string? playerName;

        /// <summary>Proves id and name. Without one the message ends after the name.</summary>
        public string? ticket;

        /// <summary>
        /// ClientBehaviour passes detailInfo on only when this is false.
        /// </summary>
        public bool isSuccess;
        public string? detailInfo;

        public override byte Channel => (byte)MessageChannel.JoinRoom;

        /// <summary>
        /// With any other attribute nothing follows the first byte, and ReadFields then reads
        /// nothing either.
        /// </summary>
        protected override void WriteFields(Writer writer)
        {
            if (MessageAttribute == MessageAttribute.Command)
            {
                writer.Write(roomId);
                writer.Write(roomPassword ?? "");
                writer.Write(playerId);
                writer.Write(playerName);
                // Must stay the last field. Its absence is marked only by the message ending, so
                // anything written behind it would be read as the ticket whenever there is none.
                if (ticket != null) writer.Write(ticket);
            }
            else if (MessageAttribute == MessageAttribute.ClientRpc)
            {
                writer.Write(isSuccess);
                writer.Write(detailInfo);
            }
        }

        protected override void ReadFields(Reader reader)
        {
            if (MessageAttribute == MessageAttribute.Command)
            {
                roomId = reader.ReadString();
                roomPassword = reader.ReadString();
                playerId = reader.ReadString();
                playerName = reader.ReadString();
                // Bytes left after the four strings mean that a ticket follows; with none left it
                // stays null.
                if (reader.Available > 0) ticket = reader.ReadString();
            }
            else if (MessageAttribute == MessageAttribute.ClientRpc)
            {
                isSuccess = reader.ReadBoolean();
                detailInfo = reader.ReadString();
            }
        }
    }

    /// <summary>A member leaves.</summary>
    public sealed class NetcodeMMLeaveRoomMessage : ComponentMessage
    {
        /// <summary>
        /// The whole content of the message: there is no attribute byte before it.
        /// </summary>
        public string? playerId;

        public override byte Channel => (byte)MessageChannel.LeaveRoom;

        public override void Write(Writer writer) => writer.Write(playerId);

        public void Read(Reader reader) => playerId = reader.ReadString();
    }

    /// <summary>From the server, the state of the room; from a member, the request for it.</summary>
    public sealed class NetcodeMMRoomStateMessage : ComponentMessage
    {
        /// <summary>
        /// May be null after reading, so ClientBehaviour checks it before use.
        /// </summary>
        public RoomState? roomState;

        public override byte Channel => (byte)MessageChannel.RoomState;

        /// <summary>
        /// The state travels whole, as one JSON text, so a receiver needs no earlier state to
        /// understand it. Request and broadcast share this layout, with no byte to tell them apart.
        /// </summary>
        public override void Write(Writer writer) => writer.Write(Json.Write(roomState));

        public void Read(Reader reader) => roomState = reader.ReadJson(Json.Read<RoomState>);
    }

    /// <summary>The host changes the room.</summary>
    public sealed class NetcodeMMSetRoomConfigMessage : MethodMessage
    {
        /// <summary>
        /// The sender, who fills in their own id in SetRoomConfig.
        /// </summary>
        public string? playerId;
        public RoomConfig roomConfig;

        public override byte Channel => (byte)MessageChannel.CmdSetRoomConfig;

        /// <summary>
        /// Only the request has fields; in any other form the attribute byte is the whole message.
        /// </summary>
        protected override void WriteFields(Writer writer)
        {
            if (MessageAttribute != MessageAttribute.Command) return;

            writer.Write(playerId);
            writer.Write(Json.Write(roomConfig));
        }

        protected override void ReadFields(Reader reader)
        {
            // Mirrors the test in WriteFields. Without it, a message of another form would be read
            // past its end.
            if (MessageAttribute != MessageAttribute.Command) return;

            playerId = reader.ReadString();
            roomConfig = reader.ReadJson(Json.Read<RoomConfig>);
        }
    }

    /// <summary>A member is ready, or no longer.</summary>
    public sealed class NetcodeMMSetPlayerReadyStateMessage : ComponentMessage
    {
        public string? playerId;
        /// <summary>
        /// The state that is wanted, not an order to switch, so the same message applied twice
        /// gives the same result.
        /// </summary>
        public bool isPlayerReady;

        public override byte Channel => (byte)MessageChannel.CmdSetPlayerReady;

        /// <summary>
        /// Id first, then the flag, without an attribute byte; Read relies on this order.
        /// </summary>
        public override void Write(Writer writer)
        {
            writer.Write(playerId);
            writer.Write(isPlayerReady);
        }

        public void Read(Reader reader)
        {
            playerId = reader.ReadString();
            isPlayerReady = reader.ReadBoolean();
        }
    }

    /// <summary>The host hands the role to another member.</summary>
    public sealed class NetcodeMMSetRoomHostMessage : MethodMessage
    {
        /// <summary>
        /// The member who is to become host. The sender's own id isn't part of this message.
        /// </summary>
        public string? roomHostPlayerId;

        public override byte Channel => (byte)MessageChannel.CmdSetRoomHost;

        protected override void WriteFields(Writer writer)
        {
            if (MessageAttribute == MessageAttribute.Command) writer.Write(roomHostPlayerId);
        }

        /// <summary>
        /// In any other form the id keeps its earlier value, null in a new message.
        /// </summary>
        protected override void ReadFields(Reader reader)
        {
            if (MessageAttribute == MessageAttribute.Command) roomHostPlayerId = reader.ReadString();
        }
    }

    /// <summary>From the server, the start of the match; from the host, the request for it.</summary>
    public sealed class NetcodeMMLoadSceneGameMessage : MethodMessage
    {
        /// <summary>
        /// Set only in the server's form. ClientBehaviour hands it to IsBattleScene before raising
        /// the event.
        /// </summary>
        public string? gameName;
        public NetworkIdentity netcodeGameNetID;

        public override byte Channel => (byte)MessageChannel.LoadSceneGame;

        /// <summary>
        /// The reverse of the config and host messages: here the fields travel with ClientRpc, and
        /// the host's request is the attribute byte alone.
        /// </summary>
        protected override void WriteFields(Writer writer)
        {
            if (MessageAttribute != MessageAttribute.ClientRpc) return;

            writer.Write(gameName);
            writer.Write(netcodeGameNetID);
        }

        protected override void ReadFields(Reader reader)
        {
            if (MessageAttribute != MessageAttribute.ClientRpc) return;

            // Name before id, as written. After a request both keep their defaults.
            gameName = reader.ReadString();
            netcodeGameNetID = reader.ReadNetworkID();
        }
    }
}
