/*
 * Builds a village scene under one root object and sets four villagers walking round its fountain.
 * Add lays the ground from a text map, places buildings and plants by coordinates, then puts the
 * walkers and the main camera under the same root and returns it. The fountain, the four circles
 * and the camera share one centre point, so moving it moves them together, while the other things
 * keep their own numbers. From then on Stroller works alone, reading the walk clip's pace once and
 * moving its object frame by frame.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>The page of the gallery on which four friends stroll round a village square.</summary>
public static class GalleryVillage
{
    /// <summary>
    /// The raw string drops the indentation of its closing quotes, so the map is 28 rows of 34
    /// symbols; keep the rows equally long when editing.
    /// </summary>
    private const string Ground = """
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~::::::::::::::::::::~~~~~~
        ~~~~~~:::.1111111111111111.::~~~~~
        ~~~~~::..111111111111111111.::~~~~
        ~~~~::...1111111111111111111.::~~~
        ~~~::.....111111111111111111..:~~~
        ~~~::.........................:~~~
        ~~~::.........................:~~~
        ~~~::.........................:~~~
        ~~~::.........................:~~~
        ~~~::.........................:~~~
        ~~~::........+++++++++........:~~~
        ~~~::.......+++++++++++.......:~~~
        ~~~::.......+++++++++++.......:~~~
        ~~~::#######+++++++++++.......:~~~
        ~~~::#######+++++++++++.......:~~~
        ~~~::.......+++++++++++.......:~~~
        ~~~::.......+++++++++++.......:~~~
        ~~~::........+++++++++........:~~~
        ~~~::...........##............:~~~
        ~~~~::..........##...........::~~~
        ~~~~~:::........##.........:::~~~~
        ~~~~~~~::::::::::::::::::::::~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        """;

    /// <summary>
    /// X and Z are the centre of the + patch, counting columns from 0 at the left and rows from 0
    /// at the bottom: columns 12 to 22 give 17, rows 7 to 14 give 10.5.
    /// </summary>
    private static readonly Vector3 s_middle = new(17, 0.08f, 10.5f);

    public static SceneObject Add()
    {
        var village = new Diorama("Village", Ground);
        AddHouses(village);
        AddGreen(village);
        foreach (var (i, friend) in ((Villager[])[Villager.Guide, Villager.Gardener, Villager.Angler, Villager.Woodcutter]).Index())
        {
            var stroller = friend.AddTo(village.Object, "walk").Add<Stroller>();
            stroller.Middle = s_middle;
            // Radii alternate between 2.3 and 2.9 while the start angles fall by 24 degrees (150,
            // 126, 102, 78), so neighbours walk on different circles. Radius has to be set before
            // the first frame, when Stroller reads it.
            stroller.Radius = 2.3f + i % 2 * 0.6f;
            stroller.Degrees = 150 - i * 24;
        }

        var camera = new SceneObject("Camera", village.Object).Add<Camera>();
        camera.IsMain = true;
        camera.FieldOfView = 38;
        camera.Position = s_middle + new Vector3(6.5f, 3.1f, -7);
        camera.Transform.LookAt(s_middle + new Vector3(0.6f, 1.2f, 0.8f));
        return village.Object;
    }

    private static void AddHouses(Diorama village)
    {
        village.Put("cottage", 11.5f, 17, -10);
        village.Put("cottage_blue", 18, 17.5f);
        village.Put("flower_stall", 23.5f, 14.5f, 40);
        village.Put("windmill", 13, 22, -20);
        village.Put("fountain", 17, 10.5f).Position = s_middle;
        village.Put("bench", 12.4f, 12.6f, -70);
        village.Put("dog", 13.4f, 13.6f, -50);
        village.Plant("lamp", (12.6f, 8), (14.6f, 14.2f), (20.8f, 13.6f));
    }

    private static void AddGreen(Diorama village)
    {
        village.Plant("cherry_tree", (7.4f, 14.4f), (22.4f, 18));
        village.Plant("fir_tall", (17, 22), (21, 22.4f));
        village.Plant("palm", (4, 7.6f));
        village.Plant("lilac_bush", (14.8f, 15.6f), (9.6f, 13.4f));
        village.Plant("tulips_red", (11, 8.6f), (14.4f, 6), (19.4f, 6.2f));
        village.Plant("daisies", (10.2f, 12.4f), (13.4f, 5.6f), (20.4f, 5.8f));
        village.Line("fence", (6, 9), (1, 0), 5);
    }
}

/// <summary>Walks in a circle, as fast as its feet do.</summary>
public class Stroller : Script
{
    // All go round at the pace of somebody on this circle, so that they stay together.
    private const float DefaultRadius = 2.6f;

    private float _speed;

    public Vector3 Middle { get; set; }
    public float Radius { get; set; } = DefaultRadius;
    public float Degrees { get; set; }

    protected override void OnFirstFrame()
    {
        _speed = GameModels.Get("moves")!.FindClip("walk")!.Speed;
        // Equal turning speed means a wider circle needs faster feet: 2.9 / 2.6 plays the clip at
        // about 1.12, 2.3 / 2.6 at about 0.88. A radius changed later would not reach the
        // animator.
        Get<Animator>()!.Speed = Radius / DefaultRadius;
    }

    protected override void OnFrame()
    {
        // Speed over radius gives radians per second, hence the conversion to degrees. Dividing by
        // DefaultRadius instead of Radius keeps the angles between the strollers constant.
        Degrees = Angles.Wrap(Degrees + _speed / DefaultRadius * Angles.ToDegrees * Time.Delta);
        // The spoke of length Radius is turned by Degrees to find the place; the extra 90 turns
        // the body off the spoke, along the circle.
        Transform.SetPose(
            Middle + Vector3.Transform(Vector3.UnitZ * Radius, Angles.FromEuler(0, Degrees, 0)), Angles.FromEuler(0, Degrees + 90, 0));
    }
}
