/*
 * Sends questions through the real client to a freshly started server and checks that the replies
 * arrive with their fields filled. Ask plays the world until a reply is there and fails on an
 * error, so the tests work on bare results.
 */
using KorvelEngine.Game;
using Quorrin.Game.Tests.Core;
using static KorvelEngine.Game.SingletonMasterClient;

namespace Quorrin.Game.Tests.Master;

/// <summary>The real client before the real server: what one writes, the other has to read.</summary>
public sealed class RealMasterTests : IDisposable
{
    private readonly GameWorld _world = new();
    private readonly RealMaster _server = new();

    public void Dispose()
    {
        _world.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void One_reply_of_each_family_arrives_filled()
    {
        // Comes first because it also signs ana in for the questions below.
        Ask(Register(new() { username = "ana", password = "warm-kettle", email = "ana@example.org" }));

        var shelf = Ask(EventShopGetData()).prizeDefinitions![0]!;
        Assert.True(shelf is { prizeReferenceId.Length: 24, cost: > 0, amount: > 0, buyerIds: [], updatedAt.Year: > 2000 });

        Assert.True(Ask(CandyMachinePlay(new())) is { slotValues.Length: > 0, prizeType.Length: > 0, amount: > 0 });

        var best = Ask(BattleRoyaleGetLeaderboardVictories(1)).Single();
        Assert.Equal(("Captain Fenn", 21), (best.playerName, best.numberOfVictories));

        // Neither uid nor chunkX is set here, yet both must come back. The uid joins type and
        // place: Table, 380, -3 and 68 give Table_380_-3_68.
        var table = new MongoMapObject
        {
            createdAt = Time.Local,
            assetId = "garden_table",
            itemType = "Table",
            x = 380,
            y = -3,
            z = 68,
            rotation = 2,
            subState = 1,
            tableDesktopItems = [new() { itemType = "DesktopItem", subState = -1, rotation = 3 }],
        };
        Assert.Equal(1, Ask(CreateMapObjects(new() { mapObjects = [table] })).createdCount);
        var found = Ask(LoadMapObjectsOfAccount(new() { itemTypes = ["Table"] })).mapObjects!.Single();
        Assert.True(found is { uid: "Table_380_-3_68", rotation: 2, subState: 1, chunkX: 9, tableDesktopItems: [{ rotation: 3 }] });
    }

    /// <summary>
    /// The exception is checked before the result, so a refusal shows up as itself and not as a
    /// missing value.
    /// </summary>
    private T Ask<T>(Task<ResultWrapper<T>> question)
    {
        var answer = _world.Await(question);
        Assert.Null(answer.Exception);
        return answer.Result!;
    }
}
