/*
 * Builds two fixed scenes from text maps and lists of placed models: an islet seen from above, and
 * a lawn at the water's edge. Prepare loads the models ahead of time; AddSignIn and AddHub then
 * each build one whole scene. Both go the same way: sky and fixed light first, then a Diorama made
 * from the map, then helpers that place models on it, then the camera. The helpers give positions
 * in map coordinates, so a change to the shape or size of a map means checking the helpers that
 * use it.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>The places behind the sign-in screen and the hub, each with its camera. It is always afternoon there.</summary>
public static class HomeBackdrop
{
    /// <summary>
    /// The placements below fit this map if a column is x and a row, counted up from the bottom one
    /// as 0, is z. The lighthouse at (35.5, 26.5) falls in column 35 of row 26, in the middle of
    /// the small islet on the right. The = cells, columns 9 to 13 of rows 9 to 11, lie under the
    /// beds of AddGarden. A row added or removed at the bottom would shift the ground under
    /// everything.
    /// </summary>
    private const string Islet = """
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~:::::~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~::.111.::~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~::.11111.::~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~::..111..::~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~:::...:::~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~:::::~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~::::~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~::..::~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~:....:~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~:....:~~~~~~~
        ~~~~~~~~::::::::::~~~~~~~~~~~~~~~::..::~~~~~~~
        ~~~~~~::1222222211:::~~~~~~~~~~~~~::::~~~~~~~~
        ~~~~~:112222222221111::~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~::1222222222221111:::~~~~~~~~~~~~~~~~~~~~~
        ~~~~:.122222222222111111::~~~~~~~~~~~~~~~~~~~~
        ~~~::.1222222222211111111::~~~~~~~~~~~~~~~~~~~
        ~~~::.1122222222111111111.:::::~~~~~~~~~~~~~~~
        ~~~::.1112222211111111111......::~~~~~~~~~~~~~
        ~~~::.1111111111111111111.......::~~~~~~~~~~~~
        ~~~::..111111111111111111........::~~~~~~~~~~~
        ~~~::...1111111111111111.........::~~~~~~~~~~~
        ~~~::.....111111111111...........::~~~~~~~~~~~
        ~~~::.......................##...:::~~~~~~~~~~
        ~~~::................#########...:::~~~~~~~~~~
        ~~~:::...=====.##############...::::~~~~~~~~~~
        ~~~~::...=====.#######..##.....::::~~~~~~~~~~~
        ~~~~:::..=====..........##..::::::~~~~~~~~~~~~
        ~~~~~:::..............::::::::::~~~~~~~~~~~~~~
        ~~~~~~::::..........::::::::~~~~~~~~~~~~~~~~~~
        ~~~~~~~~:::::.....:::::~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~:::::::::::~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~::::::~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        """;

    /// <summary>
    /// Laid out like Islet, with x by column and z up from the bottom row. The camera of AddHub
    /// stands just below that row, at z -0.6, and looks up the map, so the lawn in the last rows is
    /// the foreground and the spit and sandbanks lie far behind. The avatar's place, (20, 4.5), is
    /// in the strip of commas, columns 19 to 21.
    /// </summary>
    private const string Shore = """
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~::::~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~::::::~~~~~~~~~~~~~~::::~~~~~
        ~~~~~~~~~~~::::::~~~~~~~~~~~~~::..::~~~~
        ~~~~~~~~~~~~::::~~~~~~~~~~~~~~:....:~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~:....:~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~::..::~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~::::~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~:::::~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:.....::~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:......::~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:......::~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:......::~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:......::~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:.....::~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:....::~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:....::~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:....::~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:....::~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:....::~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:.....::~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:......::~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:.......::~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:........:::~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~:..........::::~~~~~~~~:::::~~~~~~~~~
        ~~~:...........::::::::::::::::::~~~~~~~
        ~~~:.............:::::::.......::~~~~~~~
        ~~~:...............,,,.........::~~~~~~~
        ~~~:...............,,,.........::~~~~~~~
        ~~~:...............,,,.........::~~~~~~~
        ~~~:...............,,,.........::~~~~~~~
        ~~~:...........,,,,,,,,,,,.....::~~~~~~~
        ~~~:...........,,,,,,,,,,,.....::~~~~~~~
        ~~~:::::::::::::::::::::::::::::~~~~~~~~
        """;

    // Bluer than any hour on the island, so that the white name of the game stands out, and with the sun in people's faces.
    private static readonly Daylight s_postcard = Daylight.Day with
    {
        SunDirection = Daylight.Towards(-145, 38),
        Sun = Daylight.Light("FFE4B8", 2.3f),
        Horizon = Daylight.Light("92D2FA", 1.5f),
        Middle = Daylight.Light("4FA8F5", 1.35f),
        FogMost = 0.55f,
        Bloom = 0.025f,
    };

    // What the two pictures show. A model that is missing here is read only when the picture is made, which then takes longer.
    private static readonly string[] s_signInModels =
    [
        "windmill", "cottage", "cottage_blue", "market_stall", "lamp", "bench", "sign", "dog", "fir", "fir_small", "cherry_tree", "tree",
        "apple_tree", "palm", "palm_small", "lilac_bush", "bush", "pumpkin_plant_4", "cabbage_plant_3", "wheat_field", "fence",
        "sunflower", "cow", "chicken", "brown_chicken", "lighthouse", "jetty", "gull_flying", "sailboat", "boat", "boulder",
    ];

    /// <summary>
    /// Holds the name of each model that AddLawn and AddSeaView place, so a new one there belongs
    /// here too. Nine names also stand in the list for the sign-in screen; repeating them keeps
    /// this list complete if that one changes.
    /// </summary>
    private static readonly string[] s_hubModels =
    [
        "butterfly", "rug", "dog", "chicken", "chick", "tulip_red", "daisy", "cornflower", "lilac_bush", "rose_bush", "jetty", "cottage",
        "lighthouse", "sailboat", "palm", "palm_small", "ripple",
    ];

    /// <summary>Reads the models behind the sign-in screen on other threads, and then those of the hub.</summary>
    public static Task Prepare() => Routine.Start(async () =>
    {
        // The models of a villager come from its own ListModels, not from the lists above, so
        // another villager in the scene has to be added here as well. Union drops names that occur
        // twice.
        string[] people = [.. Villager.Guide.ListModels(), .. Villager.Gardener.ListModels(), .. Villager.Angler.ListModels()];
        await GameModels.Preload(people.Union(s_signInModels));
        // Starts only once the first set is done, so the hub's models do not compete with those of
        // the screen that is prepared first.
        await GameModels.Preload(s_hubModels);
    }).AsTask();

    /// <summary>An islet from above, left of the sign-in card.</summary>
    public static void AddSignIn()
    {
        AddSky(cloudTurn: 9);
        var islet = new Diorama("Islet", Islet);
        AddVillage(islet);
        AddTrees(islet);
        AddGarden(islet);
        AddHarbour(islet);
        // The eye's x of 26.6 is right of the main island's middle, which is near 18, and this
        // moves the island to the left of the picture. The target lies 8.2 lower and 36 further
        // on, which makes the focus distance about 36.9.
        var camera = AddCamera(new(26.6f, 11.5f, -22f), new(26.6f, 3.3f, 14f), fieldOfView: 38);
        // Puts the blur of far things back to its default value. The hub sets one of its own, with
        // its subject about 5 units from the eye; here even the sea end of the jetty is more than
        // 27 away.
        camera.FarBlur = default;
        camera.Detail = 2.2f;
    }

    /// <summary>A lawn by the sea. Returns the place in the middle of the picture where the avatar stands, facing the camera.</summary>
    public static SceneObject AddHub()
    {
        AddSky(cloudTurn: 13);
        var shore = new Diorama("Shore", Shore);
        AddLawn(shore);
        AddSeaView(shore);
        // Eye and target differ by 0.57 in height and 5.1 in depth, so the focus lies at about
        // 5.13, on the avatar's place: the target has the same x and z as the stage below.
        AddCamera(new(20, 1.35f, -0.6f), new(20, 0.78f, 4.5f), fieldOfView: 29).FarBlur = new(8.5f, 14f, 0.6f);

        var stage = new SceneObject("Stage");
        // Half a turn about the vertical axis takes +Z to -Z, so what stands here looks from z 4.5
        // back to the camera at z -0.6.
        stage.Transform.SetPose(new(20, 0.04f, 4.5f), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI));
        return stage;
    }

    /// <summary>
    /// With OwnLight set, Outdoors no longer asks the day cycle for its light, so neither the clock
    /// nor the "--hour" option changes these pictures. No LightManager is added either, and so the
    /// weather does not dim them.
    /// </summary>
    private static void AddSky(float cloudTurn)
    {
        var outdoors = Outdoors.Add();
        outdoors.OwnLight = s_postcard;
        outdoors.Clouds.FixedTurn = cloudTurn;
    }

    /// <summary>
    /// Makes the scene's main camera, sharp at the distance of its target. The position is set
    /// before LookAt, because the direction to the target depends on where the camera stands. The
    /// camera is returned so that the caller can adjust its blur and detail.
    /// </summary>
    private static Camera AddCamera(Vector3 eye, Vector3 target, float fieldOfView)
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.IsMain = true;
        camera.FieldOfView = fieldOfView;
        camera.Position = eye;
        camera.FocusDistance = Vector3.Distance(eye, target);
        camera.Transform.LookAt(target);
        return camera;
    }

    /// <summary>
    /// The numbers are x, z, the turn in degrees and the size; turn and size may be left out. The
    /// dog, for example, stands at (26.6, 11), turned by 40 and 1.2 times as large.
    /// </summary>
    private static void AddVillage(Diorama islet)
    {
        islet.Put("windmill", 11.5f, 21, -25);
        islet.Put("cottage_blue", 19.5f, 18.2f, -15);
        islet.Put("cottage", 28.5f, 16.2f, 10);
        islet.Put("market_stall", 23.4f, 13.2f, -10, 0.85f);
        islet.Put("lamp", 26.2f, 9.6f);
        islet.Put("lamp", 19, 12.4f, 180);
        islet.Put("bench", 28.6f, 9.9f);
        islet.Put("sign", 22.8f, 9.4f, -20);
        islet.Put("dog", 26.6f, 11, 40, 1.2f);
        islet.Put(Villager.Guide, "wave", 24.2f, 10.6f, 10);
        islet.Put(Villager.Gardener, "water", 14.2f, 10.2f, 80);
    }

    private static void AddTrees(Diorama islet)
    {
        // Each pair is the x and z of one plant. The pairs with a z of 38 and more, here and for
        // two other kinds below, put trees on the small far island at the top of the map.
        islet.Plant("fir", (7.6f, 21.5f), (15.8f, 22.4f), (21, 22), (28.8f, 38.6f));
        islet.Plant("fir_small", (8.2f, 19.4f), (23.3f, 20.5f), (30, 38));
        islet.Plant("cherry_tree", (8.6f, 16.3f), (23.6f, 17.6f), (31.8f, 16.4f));
        islet.Plant("tree", (13.5f, 15.5f), (6, 12), (27, 38));
        islet.Plant("apple_tree", (31.7f, 13));
        islet.Plant("palm", (17, 6.6f), (30.6f, 9.6f));
        islet.Plant("palm_small", (19.4f, 7.4f));
        islet.Plant("lilac_bush", (16, 13), (11, 15), (30, 12.8f));
        islet.Plant("bush", (7, 14.4f), (20.6f, 13.2f), (15.4f, 19.6f));
    }

    private static void AddGarden(Diorama islet)
    {
        // Start, step and count of a row. The three beds keep to the = cells of the map, one row
        // of cells each at z 9, 10 and 11: six cabbages 0.8 apart, for example, run from x 9 to
        // 13.
        islet.Line("pumpkin_plant_4", (9.2f, 9), (1.2f, 0), 4);
        islet.Line("cabbage_plant_3", (9, 10), (0.8f, 0), 6);
        islet.Line("wheat_field", (9, 11), (1, 0), 5);
        islet.Line("fence", (9, 8), (1, 0), 5);
        // Runs away from the camera along the left side of the beds, from (7.7, 9.4) to (7.9,
        // 11.2).
        islet.Line("sunflower", (7.7f, 9.4f), (0.1f, 0.9f), 3);
        islet.Put("cow", 12.5f, 12.7f, -60);
        islet.Put("chicken", 15.4f, 8.6f, -50);
        islet.Put("brown_chicken", 16.6f, 9, 70);
    }

    private static void AddHarbour(Diorama islet)
    {
        islet.Put("lighthouse", 35.5f, 26.5f, 20);
        // Three pieces, at z 3, 5 and 7, join the beach to the open water. Position is overwritten
        // after Put so that all have the same height of -0.1, whatever the ground beneath them.
        for (var z = 3; z <= 7; z += 2) islet.Put("jetty", 24.4f, z).Position = new(24.4f, -0.1f, z);
        // Stands at the sea end of the jetty, and so gets the height of its pieces in the same
        // way; a change to one needs the other.
        islet.Put(Villager.Angler, "fish", 24.7f, 3, -50).Position = new(24.7f, -0.1f, 3);
        islet.Put("gull_flying", 33, 14).Add<Circling>().radius = 7;
        islet.Put("sailboat", 29.4f, 3.8f, -60, 1.5f).Add<Bobbing>();
        islet.Put("sailboat", 6, 36, 70, 1.4f).Add<Bobbing>();
        islet.Put("boat", 22.2f, 3.8f, 10).Add<Bobbing>();
        // The first lies off the beach, the other two at the foot of the lighthouse.
        islet.Plant("boulder", (13, 4.6f), (33.4f, 25), (37.6f, 24.8f));
    }

    private static void AddLawn(Diorama shore)
    {
        shore.Put("butterfly", 21.6f, 5.6f).Add<Circling>().radius = 0.9f;
        // Lies at the avatar's place, which AddHub also gives as (20, 4.5), so the two have to
        // move together. The size is named because the turn before it is left out.
        shore.Put("rug", 20, 4.5f, size: 1.15f);
        shore.Put("dog", 19.3f, 6f, -25, 1.1f);
        shore.Put("chicken", 21.75f, 5.1f, 55, 0.9f);   // clear of where the avatar parks
        shore.Put("chick", 19.5f, 4.1f, -30);
        shore.Plant("tulip_red", (18.2f, 4.2f), (21.9f, 6), (22.3f, 4.4f));
        shore.Plant("daisy", (18.6f, 6.2f), (18.45f, 3.5f), (21.6f, 3.6f), (21.7f, 6.3f));
        shore.Plant("cornflower", (18.3f, 6f), (21.8f, 3.8f));
        shore.Plant("lilac_bush", (16.4f, 6.2f));
        shore.Plant("rose_bush", (23.4f, 6.4f));
    }

    private static void AddSeaView(Diorama shore)
    {
        // Runs from the edge of the land out to sea, at z 9, 11 and 13, with its height set after
        // Put as in AddHarbour.
        for (var z = 9; z <= 13; z += 2) shore.Put("jetty", 17, z).Position = new(17, -0.1f, z);
        shore.Put("cottage", 7.5f, 22, -40);
        shore.Put("lighthouse", 32, 29.5f, 20, 0.72f);
        shore.Put("sailboat", 24.4f, 24, 70, 1.2f).Add<Bobbing>();
        shore.Put("sailboat", 11.5f, 26, -60).Add<Bobbing>();
        shore.Plant("palm", (13.6f, 31.6f));
        shore.Plant("palm_small", (14.8f, 31));
    }
}
