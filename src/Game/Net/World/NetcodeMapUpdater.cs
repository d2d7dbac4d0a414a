using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Receives from the region servers what was placed, changed or taken away on the island.</summary>
public class NetcodeMapUpdater : NetworkComponent
{
    /// <summary>The player's own changes come too, and with several region servers each comes more than once.</summary>
    public Signal<MongoMapObject> OnMapSingleUpdated { get; set; } = new();

    /// <summary>For several changes at once. Region servers send each by itself, so nothing raises it today.</summary>
    public Signal<MongoMapObject[]> OnMapBatchUpdated { get; set; } = new();

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (MapUpdateMessage.Read(reader).updatedMapObject is not { } mapObject) return;

        var text = Json.Write(mapObject);
        Run(() => OnMapSingleUpdated.Raise(mapObject));
        Log.Info(text);
    }
}
