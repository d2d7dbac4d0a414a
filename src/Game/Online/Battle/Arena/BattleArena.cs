using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>The round valley in which battles are fought. It is the same in every process, and all of its floor lies at y = 0.</summary>
public class BattleArena : Script
{
    /// <summary>From the middle to the cliffs.</summary>
    public const float Radius = 76;

    /// <summary>What stops fighters, missiles and looks.</summary>
    public const int ObstacleMask = 1 << Layers.Default;

    private const float Hour = 15.5f;
    private const float CameraPitch = 52;
    private const float CameraDistance = 21;
    private const string Music = "ring_of_twenty";

    private ArenaPlan _plan = null!;

    /// <summary>From the point that the camera follows to the camera.</summary>
    public static Vector3 CameraOffset { get; } = Vector3.Transform(-Vector3.UnitZ * CameraDistance, Angles.FromEuler(CameraPitch, 0, 0));

    /// <summary>The first twenty are spread evenly; the rest lie between them.</summary>
    public Transform[] EntryPoints { get; private set; } = [];

    /// <summary>Free ground for orbs and potions.</summary>
    public Vector3[] LootPlaces { get; private set; } = [];

    /// <summary>One lies a short run from each entry point.</summary>
    public Vector3[] WeaponPlaces { get; private set; } = [];

    public Vector3[] BoxPlaces { get; private set; } = [];

    /// <summary>Trees, walls and all else that stands on the ground.</summary>
    public IReadOnlyList<SceneObject> Scenery => _plan.Scenery;

    /// <summary>Adds ground, cover, light and music to the scene. Paths are not baked yet.</summary>
    public static BattleArena Build()
    {
        Outdoors.Add(Hour);
        var plan = new ArenaPlan(new SceneObject("Arena"));
        var entries = ArenaLayout.Draw(plan);
        plan.AddGround();
        return plan.Root.Add<BattleArena>(arena =>
        {
            arena._plan = plan;
            arena.EntryPoints = Array.ConvertAll(entries, arena.AddEntryPoint);
            arena.LootPlaces = [.. plan.LootPlaces];
            arena.WeaponPlaces = [.. plan.WeaponPlaces];
            arena.BoxPlaces = [.. plan.BoxPlaces];
        });
    }

    /// <summary>The main camera, turned for <see cref="CameraOffset"/>.</summary>
    public static Camera AddCamera() => new SceneObject("Camera").Add<Camera>(camera =>
    {
        camera.IsMain = true;
        camera.FieldOfView = 34;
        camera.Near = 4;
        camera.Far = 48;
        camera.Detail = 1.4f;
        camera.FarBlur = new Vector3(28, 16, 0.4f);
        camera.Transform.SetPose(CameraOffset, Angles.FromEuler(CameraPitch, 0, 0));
    });

    /// <summary>Whether a circle lies within the cliffs and touches no cover.</summary>
    public bool IsFree(Vector3 position, float radius) => _plan.IsFree(new Vector2(position.X, position.Z), radius);

    public Editor.GroundCell GroundAt(Vector3 position) => _plan.CellAt(new Vector2(position.X, position.Z));

    protected override void OnFirstFrame()
    {
        if (!App.IsHeadless) StartRoutine(PlayMusic);
    }

    private static async Task PlayMusic() => TheAudio.Music("music", await GameSounds.ReadTrack(Music));

    private Transform AddEntryPoint(Vector3 position)
    {
        var point = new SceneObject("Entry point", Object).Add<EntryPoint>().Transform;
        point.Position = position;
        point.LookAt(Vector3.Zero);
        return point;
    }
}

/// <summary>Marks a place where a fighter enters.</summary>
public class EntryPoint : Component;
