/*
 * Tests the island map from two sides: what players may do to ground and things by requests to the
 * master server, and how the design on disk turns into cells and objects. A request test starts a
 * server, adds players, and compares the counts in the replies with what a later load shows.
 * Cube_4_7 is the cell in row 4, column 7; a thing is named by its type and its x, y and z, with
 * four units of x or z to a cell. So Thing("Prop", 1, 5) stands on Cube_1_5 and is called
 * Prop_4_0_20.
 */
using System.Net;
using System.Text.Json.Nodes;
using KorvelEngine.Editor;
using Quorrin.Servers.Master;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

public class MapTests
{
    [Theory]
    [InlineData(7.5, 0)]
    [InlineData(7.75, 1)]     // the last twentieth of a chunk counts to the next
    [InlineData(15.5, 1)]
    [InlineData(19.9, 2)]
    [InlineData(500, 2)]
    [InlineData(-3, 0)]
    public void Positions_fall_into_the_chunks_of_the_game(double metres, int chunk)
    {
        // The cast cuts off what is left after multiplying by 4, so 7.75 becomes 31 and 19.9
        // becomes 79. Twenty cells in chunks of 8 give chunks 0 to 2, the last one half full;
        // positions beyond either end fall to the nearest chunk, as 500 and -3 show.
        Assert.Equal(chunk, new MapAxis(Cells: 20, ChunkSize: 8).ChunkOfPosition((int)(metres * 4)));
    }

    [Fact]
    public async Task The_ground_comes_by_chunks_and_nobody_changes_anothers()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();

        // 6 x 10 cells in chunks of 4: the last chunk is 2 x 2.
        var corner = await LoadCellsAsync(ana, 1, 2);
        Assert.Equal(["Cube_4_8", "Cube_4_9", "Cube_5_8", "Cube_5_9"], corner.Select(cell => cell.Text("uid")).Order());
        Assert.All(corner, cell => Assert.Equal((1, 2), (cell.Number("chunkX"), cell.Number("chunkY"))));

        Assert.Equal((2, 2), await ChangeCellsAsync(ana, height: 3, "Cube_4_7", "Cube_2_4"));
        // Both of Ben's cells are matched, but Cube_4_7 became Ana's with her change, so he
        // changes one of two and her height of 3 is still there at the end.
        Assert.Equal((1, 2), await ChangeCellsAsync(ben, height: 5, "Cube_4_7", "Cube_4_6"));
        // A cell beyond the map (rows end at 5) makes the request fail, while somebody else's
        // ground in a list just lowers the count. The request for a single cell answers Forbidden
        // for such ground.
        await RefusalAsync(ChangeCellsAsync(ben, height: 5, "Cube_6_0"));
        await RefusalAsync(ben.PostAsync("/update_map_cube", new { mapCubeId = "Cube_4_7" }), HttpStatusCode.Forbidden);

        var changed = await LoadCellsAsync(ana, 1, 1);
        Assert.Equal(3, changed.Single(cell => cell.Text("uid") == "Cube_4_7").Number("height"));
        Assert.Equal(5, changed.Single(cell => cell.Text("uid") == "Cube_4_6").Number("height"));
    }

    [Fact]
    public async Task Only_free_ground_is_changed_or_built_on_and_only_that_gets_an_owner()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();

        // The design's own ground, the ground under its hut, and a free cell sent as it is.
        Assert.Equal((0, 2), await ChangeCellsAsync(ana, height: 3, "Cube_2_1", "Cube_2_6"));
        // The client's canModify is not taken over: false is sent, and the cell can still be
        // modified afterwards. The looks sent are the planted ones, so the cell counts as modified
        // but gets no owner.
        var asItIs = new { uid = "Cube_1_5", pathType = -1, canModify = false };
        Assert.Equal(1, (await ana.PostAsync("/update_map_cubes", new { mapCubes = new[] { asItIs } })).Number("modifiedCount"));
        var cells = (await LoadCellsAsync(ana, 0, 1)).ToDictionary(cell => cell.Text("uid"));
        Assert.True(cells["Cube_1_5"].Is("canModify") && !cells["Cube_2_6"].Is("canModify"));
        Assert.All(cells.Values, cell => Assert.Null(cell["ownerAccountId"]));

        // A barn of three cells along x; turned, it would reach onto locked ground.
        Assert.Equal(0, await PlaceAsync(ana, Thing("Building", 2, 2, rotation: 2)));
        Assert.Equal(1, await PlaceAsync(ana, Thing("Building", 2, 2)));
        Assert.Equal((1, 2), await ChangeCellsAsync(ben, height: 3, "Cube_3_2", "Cube_4_2"));
        Assert.Equal(0, await PlaceAsync(ben, Thing("Prop", 1, 2), Thing("Prop", 2, 1), Thing("Prop", 500, 2), Thing("Prop", -1, 2)));
        // The same cell takes a prop with subState 0 further down, so it is the subState that
        // keeps this one out.
        Assert.Equal(0, await PlaceAsync(ben, Thing("Prop", 1, 5, subState: 1)));   // a diamond

        // Without the barn its ground is free again, except where it was changed or something else stands.
        Assert.Equal((1, 1), await ChangeCellsAsync(ana, height: 1, "Cube_3_2"));
        Assert.Equal(1, await PlaceAsync(ana, Thing("Prop", 1, 2)));
        await ana.PostAsync("/delete_map_object/Building_8_0_8");
        Assert.Equal((1, 3), await ChangeCellsAsync(ben, height: 3, "Cube_1_2", "Cube_2_2", "Cube_3_2"));

        // Nor does anything get there by being moved.
        Assert.Equal(1, await PlaceAsync(ben, Thing("Prop", 1, 5)));
        var bench = await ben.GetAsync("/find_map_object/Prop_4_0_20");
        // x 4 and z 8 are Cube_1_2, where Ana's prop stands, so a move is held to the same rule as
        // a new thing.
        var moved = new { _id = bench.Text("_id"), isExisting = true, x = 4, z = 8 };
        Assert.Equal(0, (await ben.PostAsync("/update_map_objects", new { mapObjects = new[] { moved } })).Number("modifiedCount"));
    }

    [Fact]
    public async Task An_account_gets_so_many_cells_and_objects_and_no_more()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { MostCells = 3, MostObjects = 2 });
        var ana = await server.AddPlayerAsync();

        // The limit of two objects lets in the first two, which share Cube_1_2, so they use up
        // both objects but one cell of three.
        Assert.Equal(2, await PlaceAsync(ana, Thing("Prop", 1, 2), Thing("NaturalFeature", 1, 2), Thing("Prop", 1, 3)));
        // Cells that touch are taken together or not at all: rows 2 to 4 of column 2 need three
        // cells where two are left, so just the lone Cube_4_5 gets in. Cube_2_2 then fills the
        // last place.
        Assert.Equal((1, 4), await ChangeCellsAsync(ana, height: 3, "Cube_2_2", "Cube_3_2", "Cube_4_2", "Cube_4_5"));
        Assert.Equal((1, 1), await ChangeCellsAsync(ana, height: 3, "Cube_2_2"));
        await RefusalAsync(ana.PostAsync("/create_map_object", Thing("Prop", 2, 2)), HttpStatusCode.Forbidden);

        await ana.PostAsync("/delete_map_object/Prop_4_0_8");
        // The NaturalFeature still stands on Cube_1_2, so the deletion frees an object but no
        // cell. The prop on Cube_4_2 would need a fourth cell; the one on Cube_2_2 stands on
        // ground Ana already has and gets the free object.
        Assert.Equal(1, await PlaceAsync(ana, Thing("Prop", 4, 2), Thing("Prop", 2, 2)));
    }

    [Theory]
    [InlineData("/update_map_cubes", """{"mapCubes":[{"uid":"Cube_1_2","state":2}]}""")]
    [InlineData("/update_map_cubes", """{"mapCubes":[{"uid":"Cube_1_2","state":3,"pathType":2}]}""")]
    [InlineData("/update_map_cubes", """{"mapCubes":[null]}""")]
    [InlineData("/create_map_objects", """{"mapObjects":[{"assetId":"a","itemType":"Prop","x":4,"z":8,"subState":2}]}""")]
    [InlineData("/create_map_objects", """{"mapObjects":[{"assetId":"a","itemType":"Path","x":4,"z":8}]}""")]
    [InlineData("/create_map_objects", """{"mapObjects":[{"assetId":"a","itemType":"Prop","x":4,"y":9999,"z":8}]}""")]
    [InlineData("/create_map_objects", """{"mapObjects":[null]}""")]
    [InlineData("/update_map_objects", """{"mapObjects":[null]}""")]
    [InlineData("/inventory_update", """{"items":[null]}""")]
    public async Task What_no_game_would_send_is_a_bad_request(string path, string json)
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();

        // One bad entry fails the request, unlike ground that is taken, which is answered with a
        // smaller count.
        await RefusalAsync(ana.PostAsync(path, JsonNode.Parse(json)));
    }

    [Fact]
    public async Task What_a_player_builds_is_seen_by_all_and_removed_by_nobody_else()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();
        // The uid sent here has no effect: the server makes its own from type and place,
        // Prop_12_0_20. By that name two benches at the same place are one.
        var bench = new { uid = "ignored", assetId = "Bench", itemType = "Prop", x = 12, y = 0, z = 20, rotation = 3 };

        var before = (long)(await ana.PostAsServerAsync("/map_changes", new { after = -1 }))["change"]!;
        Assert.Equal(1, (await ana.PostAsync("/create_map_objects", new { mapObjects = new[] { bench, bench } })).Number("createdCount"));
        // A list skips what is already there and counts one of two, while the request for a single
        // thing answers with a conflict.
        await RefusalAsync(ben.PostAsync("/create_map_object", bench), HttpStatusCode.Conflict);

        var seen = (await LoadEverythingAsync(ben)).Single(thing => thing.Text("assetId") == "Bench");
        Assert.Equal("Prop_12_0_20 3", seen.Show("uid", "rotation"));
        Assert.Equal((await ana.GetAsync("/account")).Text("id"), seen.Text("ownerAccountId"));

        var removal = new { mapObjects = new[] { new { _id = seen.Text("_id"), isExisting = false } } };
        await RefusalAsync(ben.PostAsync("/update_map_objects", removal), HttpStatusCode.Forbidden);
        await RefusalAsync(ben.PostAsync("/delete_map_object/Prop_12_0_20"), HttpStatusCode.Forbidden);
        await RefusalAsync(ben.PostAsync("/delete_map_object/Building_10_0_24"), HttpStatusCode.Forbidden);   // the island's own hut

        Assert.Equal(1, (await ana.PostAsync("/update_map_objects", removal)).Number("modifiedCount"));
        Assert.Equal(0, (await ana.PostAsync("/update_map_objects", removal)).Number("matchedCount"));
        await RefusalAsync(ben.GetAsync("/find_map_object/Prop_12_0_20"), HttpStatusCode.NotFound);

        // Single holds the rule that a thing has one entry with its present state: the bench was
        // built and removed since the mark, and the answer tells just the removal.
        var change = (await ana.PostAsServerAsync("/map_changes", new { after = before })).List("mapObjects").Single();
        Assert.Equal(seen.Text("_id") + " false", change.Show("_id", "isExisting"));
    }

    [Fact]
    public async Task A_patch_is_taken_whole_or_not_at_all_and_what_lacks_room_is_named()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { MostCells = 5 });
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();
        Assert.Equal((3, 3), await ChangeCellsAsync(ana, height: 1, "Cube_1_5", "Cube_2_5", "Cube_3_5"));

        // A terrace of three, which would hang over its edge, and a single cell. Room would not help with Ben's ground.
        await ChangeCellsAsync(ben, height: 1, "Cube_4_2");
        // Cube_2_7 and Cube_3_8 touch just at a corner, and still the three make one patch. Were
        // Cube_3_8 a patch of its own, it would find room and be missing from withoutRoom.
        var terrace = new[] { "Cube_1_7", "Cube_2_7", "Cube_3_8" };
        var reply = await SendAsync([.. terrace, "Cube_1_2", "Cube_4_2"], []);
        // Three cells were in use, so two are free: the terrace needs three and stays out,
        // Cube_1_2 gets in and makes four of five. Matched counts the five cells sent, whatever
        // became of them.
        Assert.Equal((1, 5), (reply.Number("modifiedCount"), reply.Number("matchedCount")));
        Assert.Contains("Take back", reply.Text("refusal"));
        Assert.Equal(terrace, reply["withoutRoom"]!.AsArray().Select(uid => (string)uid!).Order());
        var estate = await ana.GetAsync("/estate");
        Assert.Equal("4 5", estate.Show("usedCells", "mostCells"));

        // What is taken back makes room at once, for the same save and for others.
        reply = await SendAsync(terrace, ["Cube_1_5", "Cube_2_5"]);
        Assert.Equal((5, 0), (reply.Number("modifiedCount"), reply["withoutRoom"]?.AsArray().Count ?? 0));
        Assert.Equal((1, 1), await ChangeCellsAsync(ben, height: 5, "Cube_1_5"));

        // Things are named in the same way.
        var bench = new { mapObjects = new[] { Thing("Prop", 4, 4) } };
        Assert.Equal("Prop_16_0_16", (string)(await ana.PostAsync("/create_map_objects", bench))["withoutRoom"]![0]!);

        // Height 0 with pathType -1 is how the cells taken back were planted, so sending it gives
        // them back to the island.
        Task<JsonNode> SendAsync(string[] raised, string[] takenBack) => ana.PostAsync("/update_map_cubes", new
        {
            mapCubes = raised.Select(uid => new { uid, height = 2, pathType = -1 })
                .Concat(takenBack.Select(uid => new { uid, height = 0, pathType = -1 })),
        });
    }

    /// <summary>
    /// Sends 300 random requests and checks two rules after each: the account has at most 12 cells,
    /// and each of them either lies below one of its buildings or looks different from how it was
    /// planted.
    /// </summary>
    [Fact]
    public async Task No_mix_of_requests_gets_an_account_more_ground_than_it_may_have_and_uses()
    {
        const int mostCells = 12;
        // MostObjects is set high so that the limit of cells is the one that is met.
        await using var server = await TestServer.StartAsync(settings => settings with { MostCells = mostCells, MostObjects = 2000 });
        var ana = await server.AddPlayerAsync();
        var account = (await ana.GetAsync("/account")).Text("id");
        // These looks are the measure for all later checks, so they must be read before the first
        // request changes anything.
        var planted = (await ListCellsAsync()).FindAll(cell => cell.Is("canModify")).ToDictionary(cell => cell.Text("uid"));
        // The fixed seed repeats the same requests in each run, so the request number in a failure
        // can be found again.
        var chance = new Random(1);
        for (var request = 0; request < 300; request++)
        {
            Func<Task>[] requests = [PaintAsync, BuildAsync, MoveAndRemoveAsync];
            await requests[chance.Next(requests.Length)]();

            var own = (await ListCellsAsync()).FindAll(cell => cell.Text("ownerAccountId") == account);
            var built = (await ListThingsAsync()).SelectMany(FindCellsBelow).ToHashSet();
            Assert.True(own.Count <= mostCells, $"request {request}: {own.Count} cells");
            Assert.All(own, cell => Assert.True(
                built.Contains(cell.Text("uid")) || LooksOf(cell) != LooksOf(planted[cell.Text("uid")]), $"request {request}: {cell}"));
        }

        // Some of it goes back to how it was planted.
        Task PaintAsync() => ana.PostAsync("/update_map_cubes", new
        {
            mapCubes = chance.GetItems(planted.Values.ToArray(), chance.Next(1, 12)).Select(cell => chance.Next(2) == 0
                ? cell
                : new JsonObject { ["uid"] = cell.Text("uid"), ["pathType"] = -1, ["height"] = chance.Next(3) }),
        });

        // The barns crowd into rows 1 to 3 and columns 5 to 7, so overlaps, shared ground and
        // refusals come up often. subState 0 takes three cells and 1 takes one.
        Task BuildAsync() => PlaceAsync(ana, [.. Enumerable.Range(0, 3).Select(_ =>
            Thing("Building", chance.Next(1, 4), chance.Next(5, 8), subState: chance.Next(2), rotation: chance.Next(8)))]);

        // Removing some buildings and moving others in one request gives up ground and claims it
        // at the same time.
        async Task MoveAndRemoveAsync()
        {
            var changes = (await ListThingsAsync()).ConvertAll(thing => new
            {
                _id = thing.Text("_id"),
                isExisting = chance.Next(2) == 0,
                x = 4 * chance.Next(1, 4),
                z = 4 * chance.Next(5, 8),
                rotation = chance.Next(8),
            });
            await ana.PostAsync("/update_map_objects", new { mapObjects = changes });
        }

        async Task<List<JsonNode>> ListCellsAsync() =>
            (await ana.PostAsync("/load_map_cubes", new { maxX = 9, maxY = 9 })).List("mapCubes");

        async Task<List<JsonNode>> ListThingsAsync() =>
            (await ana.PostAsync("/load_map_objects_of_account", new { itemTypes = new[] { "Building" } })).List("mapObjects");

        // The ground comes from MapFootprint itself, so the test is about who owns the cells, not
        // about the shape of a footprint. The sizes must agree with the buildings that BuildAsync
        // sends.
        static IEnumerable<string> FindCellsBelow(JsonNode barn) => MapFootprint
            .Of(barn.Number("x"), barn.Number("z"), barn.Number("rotation"), barn.Number("subState") == 0 ? [3, 1] : [1, 1])
            .Cells.Select(cell => $"Cube_{cell.Row}_{cell.Column}");

        static string LooksOf(JsonNode cell) => cell.Show("state", "pathType", "height", "cliffCorner");
    }

    [Fact]
    public async Task Ground_belongs_to_its_maker_until_a_week_after_its_last_use_and_keeps_its_looks()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();
        string[] bed = ["Cube_4_7"], pond = ["Cube_1_7"], path = ["Cube_1_2"], built = ["Cube_1_5", "Cube_2_5"];
        await ChangeCellsAsync(ana, height: 3, [.. bed, .. pond, .. path, .. built]);
        Assert.Equal(1, await PlaceAsync(ana, Thing("Prop", 1, 5)));
        await server.RestartAsync();

        // In the game a bed stands on one, another gets a stroke. Ben's word about ground that is not his counts for nothing.
        server.Advance(TimeSpan.FromDays(5));
        await ana.SignInAsync();
        await ben.SignInAsync();
        Assert.Equal(1, (await ana.PostAsync("/use_map_cubes", new { mapCubes = bed })).Number("modifiedCount"));
        Assert.Equal(0, (await ben.PostAsync("/use_map_cubes", new { mapCubes = path })).Number("modifiedCount"));
        await ChangeCellsAsync(ana, height: 4, pond);
        server.Advance(TimeSpan.FromDays(5));
        await server.RestartAsync();
        // Ten days have passed, five since the bed and the pond were last used. The path is past
        // its week, and Ana's sign-in on day 5 did not keep it: it has no owner, hence the blank
        // end of its entry, but still height 3. Cube_2_5 was not used either and stays Ana's,
        // because it touches Cube_1_5 with the prop on it.
        Assert.Equal(["Cube_1_2 3 ", "Cube_1_5 3 ana", "Cube_1_7 4 ana", "Cube_2_5 3 ana", "Cube_4_7 3 ana"], await ListShapedAsync());

        server.Advance(TimeSpan.FromDays(8));
        await server.RestartAsync();
        await ben.SignInAsync();
        // The last use of bed and pond is 13 days back, so Ben gets them and the path. Cube_2_5 is
        // still held by the prop beside it, which makes three of four. At height 0 his cells drop
        // out of the list below.
        Assert.Equal((3, 4), await ChangeCellsAsync(ben, height: 0, [.. bed, .. pond, .. path, "Cube_2_5"]));
        Assert.Equal(["Cube_1_5 3 ana", "Cube_2_5 3 ana"], await ListShapedAsync());

        async Task<IEnumerable<string>> ListShapedAsync()
        {
            await ana.SignInAsync();
            var account = (await ana.GetAsync("/account")).Text("id");
            var cells = await ana.PostAsync("/load_map_cubes", new { maxX = 9, maxY = 9 });
            return cells.List("mapCubes").Where(cell => cell.Number("height") >= 3)
                .Select(cell => $"{cell.Text("uid")} {cell["height"]} {(cell["ownerAccountId"] == null ? "" : NameOf(cell))}").Order();

            string NameOf(JsonNode cell) => cell.Text("ownerAccountId") == account ? "ana" : "ben";
        }
    }

    [Fact]
    public async Task A_flood_of_changes_hides_nobody_elses()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();
        // The 200 benches stand on Cube_1_5 and differ in y alone, so they cost one cell but have
        // 200 different names.
        var tower = Enumerable.Range(0, 200).Select(y => new { assetId = "Bench", itemType = "Prop", x = 4, y, z = 20 }).ToArray();
        Task<JsonNode> Ask(long after) => ana.PostAsServerAsync("/map_changes", new { after });
        async Task<JsonNode> RemoveAsync()
        {
            var own = (await ana.PostAsync("/load_map_objects_of_account", new { itemTypes = new[] { "Prop" } })).List("mapObjects");
            // isExisting is left out, and a missing value means removal, as the count of 200 below
            // shows.
            return await ana.PostAsync("/update_map_objects", new { mapObjects = own.Select(thing => new { _id = thing.Text("_id") }) });
        }

        // What nobody has seen comes and goes without a word.
        var change = (long)(await Ask(-1))["change"]!;
        server.Advance(TimeSpan.FromSeconds(1));
        Assert.Equal(200, await PlaceAsync(ana, tower));
        Assert.Equal(200, (await RemoveAsync()).Number("modifiedCount"));
        Assert.Empty((await Ask(change)).List("mapObjects"));

        Assert.Equal(200, await PlaceAsync(ana, tower));
        Assert.Equal(1, await PlaceAsync(ben, new { assetId = "Hut", itemType = "Prop", x = 16, y = 0, z = 28 }));
        // The Hut comes after 200 benches and must still be in the first answer, although one
        // player's benches are told in portions of five. So the portions cannot simply run in
        // order of time.
        Assert.Contains((await Ask(change)).List("mapObjects"), thing => thing.Text("assetId") == "Hut");

        await RemoveAsync();
        // None of Ana's benches stands at this moment, so it is the number of her changes that is
        // limited here, not the number of her things. Two minutes later she may build again.
        await RefusalAsync(PlaceAsync(ana, tower), HttpStatusCode.TooManyRequests);
        server.Advance(TimeSpan.FromMinutes(2));
        Assert.Equal(200, await PlaceAsync(ana, tower));
    }

    [Fact]
    public async Task A_great_many_changes_are_told_in_portions()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var change = (long)(await ana.PostAsServerAsync("/map_changes", new { after = -1 }))["change"]!;
        var tower = Enumerable.Range(0, 60).Select(y => new { assetId = "Bench", itemType = "Prop", x = 4, y, z = 20 }).ToArray();
        Assert.Equal(60, await PlaceAsync(ana, tower));

        List<int> portions = [];
        do
        {
            var told = await ana.PostAsServerAsync("/map_changes", new { after = change });
            portions.Add(told.List("mapObjects").Count);
            // The next question starts from the mark in the reply. With the old mark the loop
            // would get the same portion again and never end.
            change = (long)told["change"]!;
        }
        while (portions[^1] > 0);
        Assert.Equal([.. Enumerable.Repeat(5, 12), 0], portions);
    }

    [Fact]
    public async Task A_new_design_of_the_island_leaves_what_players_built()
    {
        var content = Directory.CreateTempSubdirectory("quorrin-test-").FullName;
        CopyFolder(TestServer.Content, content);
        await using var server = await TestServer.StartAsync(settings => settings with { Content = content });
        var ana = await server.AddPlayerAsync();
        await ana.PostAsync("/create_map_object", new { assetId = "Bench", itemType = "Prop", x = 12, y = 0, z = 20 });
        await ChangeCellsAsync(ana, height: 7, "Cube_1_3");
        // After eight days Ana no longer owns Cube_1_3, so the test also covers ground that has
        // its looks from a player but no owner.
        server.Advance(TimeSpan.FromDays(8));
        await server.RestartAsync();
        await ana.SignInAsync();

        Redesign(content, "things.txt", "Hut", "Barn");
        Redesign(content, "map.txt", "|~~. ", "|~~2 ");
        await server.RestartAsync();

        var names = (await LoadEverythingAsync(ana)).Select(thing => thing.Text("assetId"));
        // The natural feature is missing because LoadEverythingAsync does not ask for that type.
        Assert.Equal(["Barn", "Bench", "Diamond", "Diamond"], names.Order());
        var heights = (await LoadCellsAsync(ana, 0, 0)).ToDictionary(cell => cell.Text("uid"), cell => cell.Number("height"));
        Assert.Equal((7, 2), (heights["Cube_1_3"], heights["Cube_1_2"]));
        Directory.Delete(content, recursive: true);
    }

    [Fact]
    public void The_drawing_and_the_list_become_the_records_of_the_game()
    {
        var island = IslandDesignFile.Read(TestServer.Content);

        var cells = island.Cells.ToDictionary(
            cell => $"Cube_{cell.Key.Row}_{cell.Key.Column}",
            cell => ((int)cell.Value.State, cell.Value.PathType, cell.Value.Height, cell.Value.CliffCorner));
        Assert.Equal((3, 1, 0, false), cells["Cube_4_1"]);
        Assert.Equal((0, -1, 1, true), cells["Cube_3_3"]);
        Assert.Equal((0, -1, 2, false), cells["Cube_2_4"]);   // a pillar has no corner to round
        // Places in the list are in cells and may be halves: the hut at 2.5 6 becomes x 10 and z
        // 24. The order of the objects is compared too.
        Assert.Equal(
            [("NaturalFeature_12_6_16", 1, 0), ("Building_10_0_24", 1, 2), ("Prop_4_-3_4", 1, 0), ("Prop_16_-3_32", 1, 0)],
            island.Objects.Select(thing => (thing.Uid, thing.Entry.Index, thing.Rotation)));
    }

    [Fact]
    public void The_end_of_a_drawn_fence_runs_towards_its_neighbour()
    {
        var content = Directory.CreateTempSubdirectory("quorrin-test-").FullName;
        CopyFolder(TestServer.Content, content);
        Redesign(content, "map.txt", "6 |~~. .", "6 |~~.f.");
        Redesign(content, "map.txt", "5 |~~. . .", "5 |~~.f.f.");

        var fences = IslandDesignFile.Read(content).Objects.Where(thing => thing.Kind == State.Fence);
        // Fence_4_0_20 is the corner with two neighbours and is left out, since the rule is about
        // ends. Fence_4_0_24 has its neighbour along z and gets rotation 2, Fence_8_0_20 has it
        // along x and gets 0.
        Assert.Equal([("Fence_4_0_24", 2), ("Fence_8_0_20", 0)], fences.Select(fence => (fence.Uid, fence.Rotation))
            .Where(fence => fence.Uid != "Fence_4_0_20").Order());
        Directory.Delete(content, recursive: true);
    }

    /// <summary>
    /// Each case spoils one place in a good design. A cell takes two signs, so a row of six cells
    /// has 12, and taking away the F leaves 11.
    /// </summary>
    [Theory]
    [InlineData("things.txt", "Hut", "Castle", "things.txt(2): error CONTENT: there is no thing 'Castle'")]
    [InlineData("things.txt", "2.5 6", "2,5m 6", "things.txt(2): error CONTENT: word 2 must be a number")]
    [InlineData("things.txt", "4 8", "4 80", "things.txt(4): error CONTENT: this place is outside")]
    [InlineData("things.txt", "east", "left", "things.txt(2): error CONTENT: 'left' is no direction")]
    [InlineData("map.txt", "1F", "1X", "map.txt(14): error CONTENT: the legend has no thing 'X' (x = 3)")]
    [InlineData("map.txt", "1F", "1", "map.txt(14): error CONTENT: this row has 11 signs")]
    public void A_mistake_in_the_design_is_named_with_its_line(string file, string right, string wrong, string message)
    {
        var content = Directory.CreateTempSubdirectory("quorrin-test-").FullName;
        CopyFolder(TestServer.Content, content);
        Redesign(content, file, right, wrong);

        Assert.Contains(message, Assert.Throws<StartRefusedException>(() => IslandDesignFile.Read(content)).Message);
        Directory.Delete(content, recursive: true);
    }

    private static object Thing(string itemType, int row, int column, int subState = 0, int rotation = 0) =>
        new { assetId = "thing", itemType, x = row * 4, z = column * 4, subState, rotation };

    /// <summary>
    /// Things that are left out lower the count without an error. An array such as tower becomes
    /// the params list itself, so it is sent as 200 things and not as one.
    /// </summary>
    private static async Task<int> PlaceAsync(TestPlayer player, params object[] mapObjects) =>
        (await player.PostAsync("/create_map_objects", new { mapObjects })).Number("createdCount");

    /// <summary>
    /// Replace changes each occurrence and does nothing when there is none, so the text before must
    /// match the file to the space and be long enough to hit just the intended places.
    /// </summary>
    private static void Redesign(string content, string file, string before, string after)
    {
        var path = Path.Combine(content, "island", file);
        File.WriteAllText(path, File.ReadAllText(path).Replace(before, after));
    }

    private static async Task<List<JsonNode>> LoadEverythingAsync(TestPlayer player)
    {
        var request = new { itemTypes = new[] { "prop", "Building" }, minX = 0, maxX = 99, minY = 0, maxY = 99 };
        return (await player.PostAsync("/load_map_objects", request)).List("mapObjects");
    }

    /// <summary>
    /// x and y are numbers of chunks, not of cells; x counts along the rows and y along the
    /// columns.
    /// </summary>
    private static async Task<List<JsonNode>> LoadCellsAsync(TestPlayer player, int x, int y) =>
        (await player.PostAsync("/load_map_cubes", new { minX = x, maxX = x, minY = y, maxY = y })).List("mapCubes");

    /// <summary>
    /// Matched counts the cells sent, modified those that were accepted; cells the player may not
    /// have make the difference.
    /// </summary>
    private static async Task<(int Modified, int Matched)> ChangeCellsAsync(TestPlayer player, int height, params string[] uids)
    {
        var reply = await player.PostAsync("/update_map_cubes", new { mapCubes = uids.Select(uid => new { uid, height, pathType = -1 }) });
        return (reply.Number("modifiedCount"), reply.Number("matchedCount"));
    }

    private static void CopyFolder(string from, string to)
    {
        foreach (var file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }
}
