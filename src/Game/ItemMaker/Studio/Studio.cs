using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The bright round room in which all of the item maker happens. What is on show stands at its middle.</summary>
public class Studio : Script
{
    /// <summary>Where the middle of a model floats, above the plinth.</summary>
    public static readonly Vector3 ShowSpot = new(0, 1.24f, 0);

    // From the camera's upper left.
    private const float SunAside = -138;
    private const float SunHeight = 48;

    private Camera _camera = null!;

    /// <summary>Carries an object from scene to scene, up to the first that has no studio, however the player gets there.</summary>
    public static void KeepInside(Component kept)
    {
        Scenes.Keep(kept.Object);
        Scenes.Loaded.Add(kept, _ =>
        {
            if (Find.First<Studio>() == null) kept.Object.Destroy();
        });
    }

    /// <summary>The light and a camera that looks along +z, tilted down.</summary>
    public static Camera AddCamera(float tilt, float fieldOfView)
    {
        var camera = new SceneObject("Camera") { Rotation = Angles.FromEuler(tilt, 0, 0) }.Add<Camera>();
        camera.IsMain = true;
        camera.FieldOfView = fieldOfView;
        camera.Far = 100;
        camera.FocusDistance = 3;
        camera.FarBlur = Vector3.Zero;
        camera.LayerMask = ~(1 << Layers.Painting | 1 << Layers.PaintingCursor);
        camera.Object.Add<Studio>();
        Playlist.Add(camera.Object);
        return camera;
    }

    public static SceneObject AddRoom()
    {
        var room = new SceneObject("Room");
        foreach (var part in (string[])["studio_floor", "studio_walls", "studio_stage"]) Put(room, part, 0, 0);

        Put(room, "easel", -34, 4.7f, size: 1.15f);
        Put(room, "paint_pots", -22, 4.6f);
        Put(room, "flower_pot", 24, 5.3f, size: 1.5f);
        Put(room, "wardrobe", 90, 5.5f);
        Put(room, "floor_lamp", 66, 5.4f);
        Put(room, "sofa", 51, 5.3f);
        Put(room, "loom", 154, 5.1f);
        Put(room, "flower_pot", 118, 5.4f, size: 1.5f);
        Put(room, "bookshelf", 193, 5.6f);
        Put(room, "workbench", 257, 5.3f);
        Put(room, "paint_pots", 275, 5);
        Put(room, "stool", -52, 4.9f);
        return room;
    }

    public static SceneObject AddGarden()
    {
        var garden = new SceneObject("Garden");
        Put(garden, "studio_lawn", 0, 0);
        for (var i = 0; i < 14; i++)
        {
            Put(garden, i % 3 == 0 ? "rose_bush" : i % 3 == 1 ? "bush" : "lilac_bush", i * 26 + 5, 7 + i % 2, size: 1.3f);
            Put(garden, i % 2 == 0 ? "tulips_red" : "daisies", i * 26 + 16, 3.5f + i % 3 * 0.9f);
            Put(garden, "apple_tree", i * 26 + 18, 11 + i % 3 * 1.5f);
        }

        return garden;
    }

    /// <summary>A dark ground, against which pale colours can be judged.</summary>
    public static SceneObject AddPlainBackdrop() => Put(null, "studio_backdrop", 0, 0);

    /// <summary>A model at a bearing in degrees from +z and a distance from the middle, which it faces.</summary>
    public static SceneObject Put(SceneObject? parent, string model, float bearing, float distance, float turn = 0, float size = 1)
    {
        var copy = GameModels.Get(model)!.AddTo(parent);
        var place = Vector3.Transform(Vector3.UnitZ * distance, Angles.FromEuler(0, bearing, 0));
        copy.Transform.SetPose(place, Angles.FromEuler(0, distance == 0 ? turn : bearing + 180 + turn, 0));
        copy.Transform.LocalScale = new Vector3(size);
        return copy;
    }

    protected override void OnCreate()
    {
        _camera = Get<Camera>()!;

        // Metallic and smoothness need light by pixels, which the level "Low" leaves out.
        var isSoftware = GraphicsDevice.Current is { IsSoftware: true };
        _camera.OwnQuality = new Quality
        {
            HasSamples = !isSoftware,
            HasOcclusion = !isSoftware,
            HasShadows = !isSoftware,
            HasMirror = false,
            HasBloom = false,
            HasFarBlur = _camera.FarBlur.Z > 0,
        };
    }

    protected override void OnEnable() => Scenery.Main.Air.Set(Daylight.Studio with
    {
        Side = Daylight.Light("FFF1E6", 0.32f),
        Zenith = Daylight.Day.Zenith,
        Middle = Daylight.Day.Middle,
        Horizon = Daylight.Day.Horizon,
    });

    // The sun goes round with the camera, so that no side of a model has to be painted in the shade.
    protected override void OnLateFrame()
    {
        // The player's graphics level may have switched them off at the main camera.
        _camera.HasShadows = true;
        Scenery.Main.Air.Light.SunDirection = Daylight.Towards(Transform.Euler.Y + SunAside, SunHeight);
    }

    protected override void OnDisable() => Scenery.Main.Air.Set(Daylight.Day);
}
