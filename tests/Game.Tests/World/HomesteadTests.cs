/*
 * Settles a small homestead, saves it and reloads it again and again with hours of clock time
 * between, checking that nothing is lost, doubled or carried off. Settle builds the start state in
 * a first Visit; each later pass opens a new Visit on the same folder and clock, asserts, disturbs
 * the world in PlayAnEvening and saves through Leave. The folder and the clock link one pass to
 * the next, so Leave has to run before a Visit is disposed.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Game.Tests.Avatar;
using Quorrin.Game.Tests.Core;
using Quorrin.Game.Tests.Work;

namespace Quorrin.Game.Tests.World;

public class HomesteadTests
{
    private const int Visits = 100;

    [Fact]
    public void After_a_hundred_visits_everything_is_there_once_and_where_it_belongs()
    {
        var folder = Directory.CreateTempSubdirectory("quorrin-").FullName;
        var clock = new Clock();
        using (var world = new Visit(folder, clock))
        {
            Settle();
            world.Leave();
        }

        var things = "";
        Dictionary<string, List<Vector3>> homes = [];
        var size = 0L;
        // Both ends count, so there are 101 passes. Pass 0 takes the baseline from a world that
        // has already been saved and reloaded once.
        for (var number = 0; number <= Visits; number++)
        {
            // The gap is 20 hours before passes 0, 3, 6 and so on, otherwise 3. The fuel from
            // PlayAnEvening has to outlast 3 hours but not 20, hence the campfire check below;
            // before pass 0 no fuel was added.
            clock.Now += TimeSpan.FromHours(number % 3 == 0 ? 20 : 3);
            using var world = new Visit(folder, clock);
            world.Play(0.2f);
            if (number == 0)
            {
                things = ListThings();
                homes = Character.GetAll().GroupBy(one => one.data!.id, one => one.Home)
                    .ToDictionary(kind => kind.Key, kind => kind.ToList());
            }

            Assert.Equal(things, ListThings());
            Assert.All(Character.GetAll(), animal => AssertIsHome(animal, homes[animal.data!.id]));
            Assert.All(Find.All<ItemProvider>(), source => Assert.Equal(source.item_max, source.nb_item));
            // Two ores go in each evening and become two bars. The count stays at 2 because
            // PlayAnEvening destroys the lying items at its end.
            Assert.Equal(number > 0 ? 2 : 0, WorkWorld.CountLying("copper_bar"));
            Assert.Equal(number % 3 != 0, One("campfire").Get<Firepit>()!.IsOn());
            Assert.Equal(7, InventoryData.Get(InventoryType.Storage, One("chest").GetUID())!.CountItem("egg"));

            PlayAnEvening(world);
            world.Leave();
            // The save after the first evening sets the measure. After 100 more evenings the file
            // may be a tenth larger at most, so traces that pile up fail here.
            if (number == 0) size = world.SaveSize;
            else if (number == Visits) Assert.InRange(world.SaveSize, 0, size * 1.1);
        }

        Directory.Delete(folder, recursive: true);
    }

    private static void Settle()
    {
        foreach (var (x, id) in new[] { "chicken", "chicken", "brown_chicken", "cow", "brown_cow" }.Index())
            Character.Create(CharacterData.Get(id)!, new Vector3(-12 + 3 * x, 0, 8));
        for (var x = 0; x < 4; x++) Sow("carrot_plant", new Vector3(6 + x, 0, -8));
        Sow("apple_plant", new Vector3(12, 0, -8));
        foreach (var (x, id) in new[] { "chest", "furnace", "campfire", "bed" }.Index()) Build(id, new Vector3(-12 + 3 * x, 0, -8));
        InventoryData.Get(InventoryType.Storage, One("chest").GetUID())!.AddItem("egg", 7, 0, "eggs");
    }

    /// <summary>Everything that leaves traces, and a wolf that is lured away from its den.</summary>
    private static void PlayAnEvening(Visit world)
    {
        // The bars are done, and the fire is out, after some hours in which nobody is there.
        One("furnace").Get<Furnace>()!.PutItem(ItemData.Get("copper_ore")!, ItemData.Get("copper_bar")!, duration: 2, quantity: 2);
        One("campfire").Get<Firepit>()!.AddFuel(5 * 60);

        foreach (var source in Find.All<ItemProvider>()) source.RemoveItem();
        // The next pass compares ListThings with the baseline, so all five must be back by then,
        // even after the short gap.
        foreach (var id in (string[])["fir", "boulder", "deer", "chicken", "dog"])
            Selectable.GetAll().First(thing => thing.Get<Destructible>().IsAlive(out var life) && !life.IsDead() && IdOf(thing) == id)
                .GetDestructible()!.KillNoLoot();
        // If this second campfire returned with the save, One would find two and fail.
        Build("campfire", new Vector3(0, 0, -14));
        Construction.GetNearest(new Vector3(0, 0, -14))!.Get<Destructible>()!.KillNoLoot();
        foreach (var plant in Plant.GetAll()) plant.Water();

        var wolf = Character.GetAllOf(CharacterData.Get("wolf")!)[0];
        world.Player.Position = wolf.Position + new Vector3(0, 0, 3);
        world.Play(1.2f);
        world.Player.Position += new Vector3(0, 0, 7);
        world.Play(1.8f);
        foreach (var item in Item.GetAll().ToArray()) item.DestroyItem();
    }

    /// <summary>
    /// Any home of the same kind will do, and the nearest counts. With a wander_range of 5,
    /// anything below 7 m passes.
    /// </summary>
    private static void AssertIsHome(Character animal, List<Vector3> homes)
    {
        var distance = homes.Min(home => Vector3.Distance(home, animal.Position));
        Assert.True(distance < animal.data!.wander_range + 2, $"The {animal.data.id} stands {distance:0.0} m from home.");
    }

    private static string ListThings() => string.Join(' ', Selectable.GetAll().Select(IdOf).Where(id => id != "").CountBy(id => id)
        .OrderBy(kind => kind.Key).Select(kind => $"{kind.Key}*{kind.Value}"));

    /// <summary>
    /// Items and things without a living SObject give an empty string, which ListThings filters
    /// out.
    /// </summary>
    private static string IdOf(Selectable thing) =>
        thing.Get<SObject>().IsAlive(out var made) && made is not Item ? made.GetData()!.id : "";

    private static Construction One(string id) => Assert.Single(Construction.GetAllOf(ConstructionData.Get(id)!));

    private static void Build(string id, Vector3 place) => Construction.Create(ConstructionData.Get(id)!, place);

    private static void Sow(string id, Vector3 place)
    {
        Build("soil", place);
        Plant.Create(PlantData.Get(id)!, place, 0);
    }

    private sealed class Visit : AvatarWorld
    {
        private static readonly string[] s_island =
        [
            "dog", "sheep", "deer", "trough", "wolf_den", "apple_tree", "beehive", "pebbles", "toadstools", "fir", "boulder",
            "welcome_chest",
        ];

        private readonly string _folder;

        public Visit(string folder, Clock clock) : base(_ => Open(folder, clock))
        {
            _folder = folder;
            foreach (var (x, template) in s_island.Index())
            {
                // Place and UID come from the index alone, so a prop keeps both in each visit: the
                // dog is Prop_0_0_16 at x = -24, the sheep Prop_1_0_16 at x = -20.
                var placed = Template.Get(template)!.Make(new Vector3(-24 + 4 * x, 0, 16));
                placed.Get<UniqueID>()!.SetUID($"Prop_{x}_0_16");
            }

            Play(0.7f);
        }

        public long SaveSize => new FileInfo(Path.Combine(_folder, "player.farming")).Length;

        public void Leave() => Assert.True(Game.Save());

        private static void Open(string folder, Clock clock)
        {
            App.DataFolder = folder;
            Time.Device = clock;
            GameTemplates.Register();
        }
    }
}
