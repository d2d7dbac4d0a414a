using System.Numerics;
using Quorrin.Engine;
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

    // Colliders are rougher than what they stand for: so far behind one, a thing may still be in plain sight.
    private const float HiddenDepth = 1.5f;

    // Metres from the avatar. Whoever presses a see-through tree before a far shore means the tree.
    private const float NearGround = 12f;

    private readonly List<Selectable> _raycastList = [];
    private readonly List<Hit> _hits = [];
    private Vector3 _floorPos;
    private float _floorDistance;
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
        Physics.RayAll(ray.Origin, ray.Direction, _hits, Reach, selectable_layer, triggersToo: true);
        var player = PlayerCharacter.GetFirst();
        (Selectable Thing, SeenBehind Behind)? faded = null;
        foreach (var hit in _hits)
        {
            if (hit.Distance > _floorDistance + HiddenDepth) break;

            // One's own avatar stands in the middle of the picture, in front of the ground that one wants to walk to.
            var thing = hit.Object.GetAbove<Selectable>();
            if (thing == null || !thing.IsSeenBy(ray) || thing.IsOwnAvatar() || _raycastList.Contains(thing)) continue;
            if (!WorldPress.CanUse(player, thing)) continue;

            var behind = TransparentBehindFX.FindSeenBehind(hit.Object);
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
        _isLand = false;
        foreach (var hit in _hits)
        {
            if (!IsFloor(hit, ray)) continue;

            _floorPos = hit.Point;
            _floorDistance = hit.Distance;
            _isLand = hit.Layer != Layers.Water;
            return;
        }

        if (ray.Origin.Y * ray.Direction.Y < 0) _floorPos = ray.At(-ray.Origin.Y / ray.Direction.Y);
    }

    // What can only be felled counts near the avatar: behind most crowns stands another tree.
    private bool IsMeantThrough(SeenBehind behind, PlayerCharacter player)
    {
        bool IsNear(Vector3 place) => behind == SeenBehind.Ground && Vector3.Distance(player.Position, place) < NearGround;
        return (_isLand && IsNear(_floorPos))
            || (GetPointedThing().IsAlive(out var thing) && (thing.CanAutoInteract() || IsNear(thing.Position)));
    }

    // A low rock's post ends higher than one sees. And what is built or sown goes behind a fence or lamp, not onto it.
    private static bool IsFloor(in Hit hit, Ray ray) => TransparentBehindFX.FindSeenBehind(hit.Object) == SeenBehind.Nothing
        && !(hit.Object.GetAbove<Selectable>().IsAlive(out var low) && !low.IsSeenBy(ray))
        && !(PlayerCharacter.GetFirst().IsAlive(out var player) && player.IsBuildMode()
            && (hit.Object.Has<Construction>() || (hit.Collider.IsThin() && Vector3.Distance(player.Position, hit.Point) < NearGround)));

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
}
