using System.Numerics;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>A box that opens at a touch, fades away and throws out a few random items.</summary>
public class PickableLootBox : Pickable
{
    /// <summary>Items inside; a box with fewer points holds one for each point.</summary>
    public int Count = 2;

    public Template[] items = [];
    public SpawnAndJumpPoints[] points = [];
    public float jumpPower = 2;
    public int numJumps = 1;

    /// <summary>Scenes may set it; where an item lands is up to its point alone.</summary>
    public float offsetForwardJump = 1;

    /// <summary>Seconds of the jump.</summary>
    public float duration = 0.8f;

    public SceneObject modelRenderer = null!;

    /// <summary>In seconds.</summary>
    public float FadeTime = 5;

    public readonly List<SceneObject> itemObjects = [];

    private List<Renderer> _boxRenderer = [];

    public Signal Opened { get; } = new();
    public bool Picked { get; private set; }

    protected override void OnCreate()
    {
        DisablesObject = false;
        _boxRenderer = modelRenderer.GetAllBelow<Renderer>();
    }

    public override bool CheckIfPickable() => !Picked && base.CheckIfPickable();

    /// <summary>Draws the items and spawns them at their landing points, offline or on the server.</summary>
    public void ActiveItems()
    {
        if (items.Length == 0 || !Match.RunsRules) return;

        foreach (var point in points.Take(Count))
        {
            var turn = Angles.FromEuler(0, Chance.Shared.Range(0f, 360f), 0);
            var item = NetworkSpawnerHelper.Instance.Spawn(Chance.Shared.Pick(items), LandingOf(point), turn)!.Object;
            item.Get<Collider>()!.Enabled = false;
            itemObjects.Add(item);
        }
    }

    /// <summary>They can be caught in the air, once they are clear of the box and of whoever opened it.</summary>
    public void Jump()
    {
        for (var i = 0; i < itemObjects.Count; i++) Throw(itemObjects[i], points[i].spawn.Position);
        Delay(duration / 2, ActiveColliders);
    }

    /// <summary>Lets an item jump from a place to where it lies now.</summary>
    public void Throw(SceneObject item, Vector3 from)
    {
        var landing = item.Position;
        item.Position = from;
        Tween.Jump(item.Transform, landing, jumpPower, numJumps, duration);
    }

    public void ActiveColliders()
    {
        foreach (var item in itemObjects) item.Get<Collider>()!.Enabled = true;
    }

    protected override void Pick(SceneObject? picker)
    {
        Picked = true;
        Get<Collider>()!.Enabled = false;
        foreach (var renderer in _boxRenderer)
            Tween.Count(1, 0, FadeTime, alpha => renderer.Opacity = alpha, renderer);
        Delay(FadeTime, () => modelRenderer.SetActive(false));
        Opened.Raise();
    }

    // A box beside a wall must not throw its items into it.
    private Vector3 LandingOf(SpawnAndJumpPoints point) => Arena.IsInSight(Position, point.jump.Position) ? point.jump.Position : Position;
}

/// <summary>Where an item of a loot box starts and where it lands.</summary>
public record SpawnAndJumpPoints(Transform spawn, Transform jump);
