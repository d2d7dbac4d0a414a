using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>A box that opens at a touch, fades away and throws out the items that were drawn for it.</summary>
public class PickableLootBox : Pickable
{
    /// <summary>Items inside; a box with fewer points holds one for each point.</summary>
    public int Count = 2;

    public Template[] items = [];
    public SpawnAndJumpPoints[] points = [];
    public float jumpPower = 2;
    public int numJumps = 1;

    /// <summary>Seconds of the jump.</summary>
    public float duration = 0.8f;

    public SceneObject modelRenderer = null!;

    /// <summary>In seconds.</summary>
    public float FadeTime = 5;

    public readonly List<SceneObject> itemObjects = [];

    public Signal Opened { get; } = new();
    public bool Picked { get; private set; }

    protected override void OnCreate()
    {
        DisablesObject = false;
        if (items.Length == 0 || !Match.RunsRules) return;

        foreach (var point in points.Take(Count))
        {
            var item = Chance.Shared.Pick(items).Make(point.spawn.Position, Angles.FromEuler(0, Chance.Shared.Range(0f, 360f), 0));
            item.Get<Collider>()!.Enabled = false;
            item.SetActive(false);
            itemObjects.Add(item);
        }
    }

    public override bool CheckIfPickable() => !Picked && base.CheckIfPickable();

    public void ActiveItems()
    {
        foreach (var item in itemObjects) item.SetActive(true);
    }

    /// <summary>They can be caught in the air, once they are clear of the box and of whoever opened it.</summary>
    public void Jump()
    {
        for (var i = 0; i < itemObjects.Count; i++)
            Tween.Jump(itemObjects[i].Transform, LandingOf(points[i]), jumpPower, numJumps, duration);
        Delay(duration / 2, ActiveColliders);
    }

    public void ActiveColliders()
    {
        foreach (var item in itemObjects) item.Get<Collider>()!.Enabled = true;
    }

    protected override void Pick(SceneObject? picker)
    {
        Picked = true;
        Get<Collider>()!.Enabled = false;
        foreach (var renderer in modelRenderer.GetAllBelow<Renderer>())
            Tween.Count(1, 0, FadeTime, alpha => renderer.Opacity = alpha, renderer);
        Delay(FadeTime, () => modelRenderer.SetActive(false));
        Opened.Raise();
    }

    // A box beside a wall must not throw its items into it.
    private Vector3 LandingOf(SpawnAndJumpPoints point) => Arena.IsInSight(Position, point.jump.Position) ? point.jump.Position : Position;
}

/// <summary>Where an item of a loot box starts and where it lands.</summary>
public record SpawnAndJumpPoints(Transform spawn, Transform jump);
