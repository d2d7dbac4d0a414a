using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

// What lies under the pointer: the things that can be clicked, and the floor behind them.
public partial class PlayerControlsMouse
{
    public int selectable_layer = Layers.AllMask;
    public int floor_layer = 1 << Layers.Floor;
    public int player_layer;

    private const float Reach = 99f;

    // The ground's colliders are rougher than the ground: so far behind them, a thing may still be in plain sight.
    private const float HiddenDepth = 0.5f;

    // In heights of the picture. What is smaller has a margin, until it is as easy to hit; what stands has one in any case.
    private const float Target = 0.09f, FingerTarget = 0.16f;
    private const float Margin = 0.0045f, FingerMargin = 0.025f;

    // Metres. To a mouse no pebble takes more lawn than its cell, and what is as low and wide as a bed never takes any.
    private const float LargestTarget = 1f, LargestFingerTarget = 1.4f;
    private const float Low = 0.25f;

    // Metres. Who misses a small thing by a hair does not mean what stands far behind it.
    private const float FarBehind = 3f;

    // Metres from the avatar. Whoever presses a see-through tree before a far shore means the tree.
    private const float NearGround = 12f;

    private readonly List<Selectable> _raycastList = [];
    private static readonly Comparison<Aimed> s_byRank = static (a, b) => a.Rank.CompareTo(b.Rank);

    private readonly List<Hit> _hits = [];
    private readonly List<Aimed> _aimed = [];
    private readonly List<Renderer> _parts = [];
    private Vector3 _floorPos;
    private float _floorDistance, _hiddenFrom;
    private bool _isLand;
    private Selectable? _outlined;

    public Vector3 GetPointingPos() => _floorPos;
    public bool IsInRaycast(Selectable thing) => _raycastList.Contains(thing);

    /// <summary>What a click would take: the foremost thing under the pointer that can be clicked, or null.</summary>
    /// <remarks>With an item in hand, what takes that item comes first: wood is meant for the fire, not for the crown before it.</remarks>
    public Selectable? GetPointedThing()
    {
        var taker = _raycastList.Find(static thing => thing != null && thing.CanBeClicked() && thing.TakesSelectedItem());
        return taker != null ? taker : _raycastList.Find(static thing => thing != null && thing.CanBeClicked());
    }

    /// <summary>Of the things under the pointer that can be clicked, the one nearest to a point; null without any.</summary>
    public Selectable? GetNearestRaycastList(Vector3 pos) => Nearest.Among(_raycastList, Reach, pos,
        static (thing, from) => thing != null && thing.CanBeClicked() ? Vector3.Distance(thing.Position, from) : float.PositiveInfinity);

    protected override void OnDisable() => Outline(null);

    /// <summary>From the front to the back, without what lies behind the floor that <see cref="RaycastFloorPos"/> has just found.</summary>
    public void RaycastSelectables()
    {
        _raycastList.Clear();
        if (TheUI.Get().IsAlive(out var ui) && ui.IsBlockingPanelOpened()) return;

        var ray = PointerRay();
        _aimed.Clear();
        AimAtPictures(ray);
        AimAtBodies(ray);
        _aimed.Sort(s_byRank);

        var player = PlayerCharacter.GetFirst();
        (Selectable Thing, SeenBehind Behind)? faded = null;
        foreach (var (thing, _) in _aimed)
        {
            if (_raycastList.Contains(thing) || !WorldPress.CanUse(player, thing)) continue;

            var behind = TransparentBehindFX.FindSeenBehind(thing.Object);
            if (behind == SeenBehind.Nothing) _raycastList.Add(thing);
            else if (behind != SeenBehind.Everything && _raycastList.Count == 0) faded ??= (thing, behind);
        }

        if (faded is { } tree && player != null && !IsMeantThrough(tree.Behind, player)) _raycastList.Insert(0, tree.Thing);
    }

    /// <summary>Where there is no floor, height 0 counts as one; a look into the sky leaves the last point.</summary>
    public void RaycastFloorPos()
    {
        var ray = PointerRay();
        Physics.RayAll(ray.Origin, ray.Direction, _hits, Reach, floor_layer);
        _floorDistance = float.PositiveInfinity;
        _hiddenFrom = Reach;
        _isLand = false;
        foreach (var hit in _hits)
        {
            if (hit.Distance > _floorDistance) return;
            if (!IsFloor(hit) || FindSeenDistance(hit, ray) is not { } seen || seen > _floorDistance) continue;

            _floorPos = hit.Point;
            _floorDistance = seen;
            _hiddenFrom = seen + HiddenDepth;
            _isLand = hit.Layer != Layers.Water;
        }

        if (_floorDistance < Reach) return;
        if (ray.Origin.Y * ray.Direction.Y < 0) _floorPos = ray.At(-ray.Origin.Y / ray.Direction.Y);
    }

    private void AimAtPictures(Ray ray)
    {
        // Metres that the picture is high, for each metre of the way.
        var height = TheCamera.GetCamera().IsAlive(out var camera) ? 2 / camera.Projection.M22 : 0;
        var isCarrying = ItemSlotPanel.GetSelectedSlotInAllPanels() != null;
        foreach (var thing in Selectable.GetAllActive())
        {
            // One's own avatar stands in the middle of the picture, in front of the ground that one wants to walk to.
            if (!thing.MayBeOn(ray, _hiddenFrom, LargestFingerTarget / 2) || thing.IsOwnAvatar()) continue;

            if (thing.FindDistance(ray, _hiddenFrom) is { } seen)
            {
                _aimed.Add(new Aimed(thing, seen));
                continue;
            }

            // The body of an animal is margin enough. And an item in the hand is laid down beside what does not take it.
            if (thing.has_gaps || (isCarrying && !thing.TakesSelectedItem())) continue;

            // The lawn before a thing is lawn.
            var margin = FindMargin(thing.SeenSize, height * Vector3.Distance(ray.Origin, thing.Position));
            if (margin > 0 && thing.FindDistance(ray, MathF.Min(_floorDistance, Reach), margin) is { } missed)
                _aimed.Add(new Aimed(thing, missed + FarBehind));
        }
    }

    // The middle one of its three sizes counts: a rod is small, a bed is not.
    private static float FindMargin(Vector3 size, float height)
    {
        var girth = Math.Clamp(size.Y, MathF.Min(size.X, size.Z), MathF.Max(size.X, size.Z));
        if (size.Y < Low && girth > LargestTarget) return 0;

        var (target, margin) = TheGame.IsMobile()
            ? (MathF.Min(height * FingerTarget, LargestFingerTarget), FingerMargin)
            : (MathF.Min(height * Target, LargestTarget), Margin);
        return MathF.Max((target - girth) / 2, size.Y < Low ? 0 : height * margin);
    }

    // Of what has no picture of its own, or one that is full of gaps.
    private void AimAtBodies(Ray ray)
    {
        Physics.RayAll(ray.Origin, ray.Direction, _hits, _hiddenFrom, selectable_layer, triggersToo: true);
        foreach (var hit in _hits)
        {
            if (!hit.Object.GetAbove<Selectable>().IsAlive(out var thing) || thing.IsOwnAvatar()) continue;

            if (!thing.HasPicture) _aimed.Add(new Aimed(thing, hit.Distance));
            else if (thing.has_gaps && thing.SeenSize != Vector3.Zero) _aimed.Add(new Aimed(thing, hit.Distance + FarBehind));
        }
    }

    // What can only be felled counts near the avatar: behind most crowns stands another tree.
    private bool IsMeantThrough(SeenBehind behind, PlayerCharacter player)
    {
        bool IsNear(Vector3 place) => behind == SeenBehind.Ground && Vector3.Distance(player.Position, place) < NearGround;
        return (_isLand && IsNear(_floorPos))
            || (GetPointedThing().IsAlive(out var thing) && (thing.CanAutoInteract() || IsNear(thing.Position)));
    }

    // What is built or sown goes behind a fence or lamp, not onto it.
    private static bool IsFloor(in Hit hit) => TransparentBehindFX.FindSeenBehind(hit.Object) == SeenBehind.Nothing
        && hit.Object.Tag != CellTemplates.BorderTag
        && !(PlayerCharacter.GetFirst().IsAlive(out var player) && player.IsBuildMode()
            && (hit.Object.Has<Construction>() || (hit.Collider.IsThin() && Vector3.Distance(player.Position, hit.Point) < NearGround)));

    // A post is higher than a low rock, and one sees the lawn between the rails of a fence, and a shop's floor through the wall before it
    // that has faded. Bridges and stairs are as one walks on them.
    private float? FindSeenDistance(in Hit hit, Ray ray)
    {
        if (hit.Layer != Layers.Structure) return hit.Distance;
        if (hit.Object.GetAbove<Selectable>().IsAlive(out var thing) && thing.HasPicture) return thing.FindDistance(ray, Reach);
        if (!hit.Object.GetAbove<MapObjectControl>().IsAlive(out var placed)) return hit.Distance;
        if (placed is BridgeInclineCollisionControl) return hit.Distance;

        placed.look.GetAllBelow(_parts);
        var hasLook = _parts.Count > 0;
        _parts.RemoveAll(static part => part.Opacity < 1);
        var seen = hasLook ? _parts.FindDistance(ray, Reach) : hit.Distance;
        _parts.Clear();
        return seen;
    }

    // In every frame: the world slides under a resting pointer too.
    private void LookUnderPointer()
    {
        _raycastList.Clear();
        var isLifted = TheGame.IsMobile() && !Input.IsHeld(Key.Mouse0) && !Input.IsReleased(Key.Mouse0);
        if (isLifted || Pointer.IsLaidAside || IsMouseOverUI()) return;

        RaycastFloorPos();
        RaycastSelectables();
    }

    private void OutlinePointedThing() =>
        Outline(_hasMouse && !Cursor.IsLocked && !Press.IsSteering && TakesClicks ? GetPointedThing() : null);

    // Behind the open backpack nothing can be clicked.
    private static bool TakesClicks => !PlayerCharacter.GetFirst().IsAlive(out var player) || player.IsControlsEnabled();

    private void Outline(Selectable? thing)
    {
        if (thing == _outlined) return;

        if (_outlined != null) _outlined.ShowOutline(false);
        if (thing != null) thing.ShowOutline(true);
        _outlined = thing;
    }

    private static Ray PointerRay() => TheCamera.GetCamera().IsAlive(out var camera)
        ? camera.RayThrough(Vector2.Clamp(Input.PointerPosition, Vector2.Zero, Window.Size))
        : default;

    /// <summary>A thing under the pointer. The lowest rank is what a click means.</summary>
    private readonly record struct Aimed(Selectable Thing, float Rank);
}
