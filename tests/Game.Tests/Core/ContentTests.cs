/*
 * Tests how game content is loaded and checked. Most tests write a few small JSON files, and one a
 * C# file, into a fresh temporary folder, run GameContent.Load or one of the checks on it and
 * compare the messages or objects that come out. The others take the game's own content, partly
 * inside a GameWorld, so they can fail after a change to the content alone. The nested action
 * classes are there to be named by "class" in the JSON.
 */
using KorvelEngine;
using KorvelEngine.Editor;

namespace Quorrin.Game.Tests.Core;

public class ContentTests
{
    /// <summary>
    /// Each case is the whole of items/a.json, loaded beside a b.json that holds 'berries' on its
    /// second line. That neighbour is the near match for 'berrys' and the other half of the
    /// duplicate id. An entry without an id is named by its title, and one without either just by
    /// its line.
    /// </summary>
    [Theory]
    [InlineData("""[{ "id": "jam", "craft_items": ["berrys"] }]""",
        "items/a.json:1: 'jam': craft_items names 'berrys', but there is no such item; did you mean 'berries'?")]
    [InlineData("""[{ "id": "jam", "craft_near": "my_own_kitchen" }]""",
        "items/a.json:1: 'jam': craft_near names 'my_own_kitchen', but there is no such group; write it down first")]
    [InlineData("""[{ "id": "berries" }]""",
        "items/b.json:2: 'berries': There is a second 'berries', the first is in items/a.json:1; give this one another id.")]
    [InlineData("[\n{\n\"id\": \"jam\",\n\"dammage\": 3 }]", "items/a.json:4: 'jam': There is no field 'dammage'; did you mean 'damage'?")]
    [InlineData("""[{ "id": "jam", "damage": 1.5 }]""", "items/a.json:1: 'jam': damage must be a whole number.")]
    [InlineData(
        """[{ "id": "jam", "equip_slot": "Nose" }]""", "items/a.json:1: 'jam': equip_slot is 'Nose'; it must be one of None, Hand,")]
    [InlineData("[{ \"id\": \"jam\" }\n{ }]", "items/a.json:2: ")]
    [InlineData("""[{ "title": "Jam" }]""", "items/a.json:1: 'Jam': This has no id;")]
    [InlineData("""[{ "id": "jam", "durability": -12 }]""", "items/a.json:1: 'jam': durability is -12; it must be 0 or more.")]
    [InlineData("""[{ "id": "jam", "inventory_max": 0 }]""", "items/a.json:1: 'jam': inventory_max is 0; it must be 1 or more.")]
    public void A_mistake_is_named_with_its_line_and_the_way_out(string file, string message)
    {
        var folder = Directory.CreateTempSubdirectory("content-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "items"));
        File.WriteAllText(Path.Combine(folder, "items", "a.json"), file);
        File.WriteAllText(Path.Combine(folder, "items", "b.json"), "[\n{ \"id\": \"berries\" }]");

        var error = Assert.Throws<ContentException>(() => GameContent.Load(folder));
        // Only the beginning is compared, so the list of slots after "None, Hand," may grow
        // without breaking the case.
        Assert.StartsWith(message, error.Message);
        // One slip must give one mistake, without others that follow from it.
        Assert.Single(error.Mistakes);
    }

    [Theory]
    [InlineData("\"index\": 1, \"template\": \"aple_tree\"",
        "template names 'aple_tree', but there is no such template; did you mean 'apple_tree'?")]
    [InlineData("\"index\": 1, \"soldi\": \"Post\"", "There is no field 'soldi'; did you mean 'solid'?")]
    [InlineData("\"index\": 1, \"solid\": \"Pots\"", "solid is 'Pots'; it must be one of None, Post,")]
    [InlineData("\"index\": 0", "index is 0, but this is entry 1 of its list.")]
    public void A_mistake_in_a_catalogue_is_named_too(string fields, string message)
    {
        var folder = Directory.CreateTempSubdirectory("content-").FullName;
        File.WriteAllText(Path.Combine(folder, "catalogues.json"), $$"""
            { "Prop": [
              { "name": "bench", "index": 0 },
              { "name": "oak", {{fields}} } ] }
            """);

        // The known templates are handed in as a list, so none has to be registered; 'apple_tree'
        // is the sole candidate for the suggestion.
        Assert.StartsWith(
            $"catalogues.json:3: 'oak': {message}", Assert.Single(CatalogueCheck.FindMistakes(folder, ["apple_tree"])).ToString());
    }

    [Fact]
    public void A_text_without_a_translation_is_named_with_its_place()
    {
        // content and src have to be neighbours, because CodeTexts looks for the sources in
        // "../src" as seen from the content folder, and "Game" is one of the folders it reads.
        var root = Directory.CreateTempSubdirectory("content-");
        var folder = root.CreateSubdirectory("content/languages").Parent!.FullName;
        // "Jam" is the one text translated, so the item's title is not reported while its
        // description is.
        File.WriteAllText(Path.Combine(folder, "languages", "vi.json"), """{ "code": "vi", "texts": { "interface": { "Jam": "Mứt" } } }""");
        File.WriteAllText(Path.Combine(folder, "items.json"), """[{ "id": "jam", "title": "Jam", "desc": "Sticky." }]""");
        // The file is only parsed, so it need not compile. "Open" is found by its call, "Sweet" by
        // the parameter caption, the jars by Toasts, "Plum" because AddSticker hands it on to
        // AddLabel, and "Jelly" by its icon. The log line, the widget name "Lid" and "Top", which
        // goes to a parameter called name, must stay out.
        File.WriteAllText(Path.Combine(root.CreateSubdirectory("src/Game").FullName, "Jar.cs"), """
            Log.Info("Nobody but us reads this line.");
            window.AddButton("Open", Open).Named("Lid");
            AddShelf("Top", "Sweet");
            Toasts.ShowBad($"Only {jars.Count} jars are left");
            private void AddShelf(string name, string caption) { }
            AddSticker("Plum");
            private void AddSticker(string fruit) => AddLabel(fruit);
            private readonly Kind[] _kinds = [new("Jelly", Icons.Jar)];
            """);

        // The whole list is compared in order, so an extra find fails as well as a lost one.
        // Backslashes are replaced because the paths are made with the separator of the system.
        Assert.Equal(
            [
                "items.json:1: 'vi' has no translation of \"Sticky.\"",
                "../src/Game/Jar.cs:2: 'vi' has no translation of \"Open\"",
                "../src/Game/Jar.cs:3: 'vi' has no translation of \"Sweet\"",
                "../src/Game/Jar.cs:4: 'vi' has no translation of \"Only {0} jars are left\"",
                "../src/Game/Jar.cs:6: 'vi' has no translation of \"Plum\"",
                "../src/Game/Jar.cs:8: 'vi' has no translation of \"Jelly\"",
            ],
            TranslationCheck.FindMissing(folder).Select(missing => missing.ToString().Replace('\\', '/')));
    }

    [Fact]
    public void An_item_that_nobody_can_get_is_named()
    {
        var folder = Directory.CreateTempSubdirectory("content-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "items"));
        // Five of the six can be had: jam from the stall, jar from the template lying in the
        // world, spoon among the things carried, juice as the product of Press on jam, and shoes,
        // which are in both outfits. The hat is in just one of the two and is the one to be
        // reported.
        File.WriteAllText(Path.Combine(folder, "items", "a.json"), """
            [{ "id": "jam" }, { "id": "jar" }, { "id": "spoon" }, { "id": "juice" },
             { "id": "hat" }, { "id": "shoes" }]
            """);
        Directory.CreateDirectory(Path.Combine(folder, "actions"));
        File.WriteAllText(Path.Combine(folder, "actions", "a.json"), """[{ "class": "Press", "items": ["jam"], "juice": "juice" }]""");
        File.WriteAllText(Path.Combine(folder, "shops.json"), """[{ "id": "stall", "items": ["jam"] }]""");
        File.WriteAllText(Path.Combine(folder, "catalogues.json"), """{ "Prop": [{ "name": "lying_jar", "template": "jar" }] }""");
        File.WriteAllText(Path.Combine(folder, "rewards.json"), """{ "outfits": [["hat", "shoes"], ["shoes"]], "carried": ["spoon"] }""");

        var mistake = Assert.Single(SupplyCheck.FindMistakes(folder, GameContent.Load(folder)));
        Assert.StartsWith("items/a.json:2: 'hat': nobody can get this; offer it in shops.json", mistake.ToString());
    }

    /// <summary>
    /// Named by "class" in the test's actions/a.json. Its field has the same name as the key
    /// "juice" there, and Products passes the item on, which is what makes juice obtainable in
    /// SupplyCheck.
    /// </summary>
    private class Press : SAction
    {
        public ItemData? juice = null;

        public override IEnumerable<IdData?> Products => [juice];
    }

    [Fact]
    public void Every_language_has_every_text() =>
        Assert.Empty(TranslationCheck.FindMissing(Path.Combine(AppContext.BaseDirectory, "../../../../content")));

    [Fact]
    public void Actions_find_their_items()
    {
        var folder = Directory.CreateTempSubdirectory("content-").FullName;
        File.WriteAllText(Path.Combine(folder, "groups.json"), """[{ "group_id": "round" }, { "group_id": "fire" }]""");
        Directory.CreateDirectory(Path.Combine(folder, "items"));
        // The actions reach items in three ways: "round" is a group and finds egg, "Consumable" is
        // a type and finds soup, and "axe" and "egg" are ids.
        File.WriteAllText(Path.Combine(folder, "items", "a.json"),
            """[{ "id": "egg", "groups": ["round"] }, { "id": "soup", "type": "Consumable" }, { "id": "axe" }]""");
        Directory.CreateDirectory(Path.Combine(folder, "actions"));
        File.WriteAllText(Path.Combine(folder, "actions", "a.json"), """
            [
              { "class": "Juggle", "items": ["round", "axe"] },
              { "class": "Heat", "items": ["Consumable", "egg"], "merge_target": "fire" }
            ]
            """);

        var content = GameContent.Load(folder);
        Assert.Equal(["Juggle Heat", "Heat", "Juggle"],
            content.Items.Select(item => string.Join(' ', item.actions.Select(action => action.GetType().Name))));
        // The other item belongs to all groups, "fire" among them, which is the merge target of
        // Heat. Egg must then find the very object that soup holds, not an equal one.
        Assert.Same(content.Items[1].actions[0], content.Items[0].FindMergeAction(new ItemData { groups = content.Groups }));
    }

    /// <summary>
    /// The test compares the type names, so these two must keep the names that the JSON uses. Heat
    /// derives from MAction and is what FindMergeAction gives back.
    /// </summary>
    private class Juggle : SAction;
    private class Heat : MAction;

    [Fact]
    public void Costs_are_counted_and_definitions_are_shared()
    {
        // These are the real recipes and loot: a new price for the sprinkler or another order in
        // driftwood_box changes what is expected here.
        var content = GameContent.Get();
        var sprinkler = content.Constructions.Single(construction => construction.id == "sprinkler");
        var copper = content.Items.Single(item => item.id == "copper_bar");

        Assert.Equal(3, sprinkler.GetCraftCost().craft_items[copper]);
        Assert.Equal("3 copper_bar, 1 iron_bar, near workbench", sprinkler.GetCraftCost().ToString());
        Assert.Same(copper, content.Loot.Single(table => table.id == "driftwood_box").loot[1].item);
    }

    [Fact]
    public void Everybody_finds_two_things_to_wear_for_every_part_of_the_body()
    {
        var slots = GameContent.Get().Items.CountBy(item => item.equip_slot).ToDictionary();

        // A slot that no item uses has no entry in the dictionary, so the lookup throws and the
        // test fails for 0 just as it does for 1.
        Assert.All(Enum.GetValues<EquipSlot>(), slot => Assert.InRange(slots[slot], 2, 99));
    }

    [Fact]
    public void Whatever_is_defined_can_stand_in_the_world_and_comes_back_with_it()
    {
        // Templates are registered before anything is created from them. The second Enter loads
        // the scene again, and a count of exactly 1 then shows that each object came back and was
        // not doubled.
        using var world = new GameWorld().Enter();
        GameModels.OpenWorks();
        GameTemplates.Register();
        IdData[] definitions = [.. GameContent.Get().Crafts, .. GameContent.Get().Spawns];
        foreach (var definition in definitions) SObject.Create(definition, default);

        world.Enter();
        Assert.All(definitions, definition => Assert.Equal(1, SObject.CountSceneObjects(definition)));
    }

    [Fact]
    public void Definitions_are_there_only_in_menus_and_in_the_shared_world()
    {
        using var world = new GameWorld();
        // Even with a TheData in a scene, nothing is found until the world has been entered.
        new SceneObject("Data").Add<TheData>();
        Assert.Null(ItemData.Get("axe"));

        world.Enter();
        Assert.Equal("Axe", ItemData.Get("axe")!.title);
        // Ids are case-sensitive: "axe" is the id and "Axe" the title.
        Assert.Null(ItemData.Get("Axe"));
        Assert.Same(ItemData.Get("axe"), CraftData.Get("axe"));
        Assert.NotNull(TheAudio.Get());

        // Loading the items once more must leave the same ones in the same order, none of them
        // twice.
        CraftData.Load("items");
        Assert.Equal(GameContent.Get().Items, CraftData.GetAll());
    }
}
