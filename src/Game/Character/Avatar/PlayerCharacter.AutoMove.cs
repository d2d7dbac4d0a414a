using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// Walking by itself: to a point that was clicked, or to a thing in order to use it.
public partial class PlayerCharacter
{
    /// <summary>Walks on the scene's baked mesh. Otherwise it searches for a way itself.</summary>
    public bool use_navmesh;

    private const float InteractKeyReach = 4f;
    private const float PatienceSeconds = 1f;
    private const float StuckShare = 0.25f;
    private const float CornerReach = 0.2f;
    private const float WidestObstacle = 2.5f;

    private const int MaxWays = 3;

    // Metres before the end of a leg at which the search for the next one begins.
    private const float NextLegDistance = 5f;

    private readonly List<Vector3> nav_paths = [];
    private int path_index;
    private bool calculating_path, path_found;
    private AvatarNavigator? _navigator;
    private bool _isSearching;
    private int _waysToTry;
    private bool auto_move;
    private Vector3 auto_move_target, auto_move_target_next;
    private Selectable? auto_move_select;
    private Destructible? auto_move_attack;
    private InventoryData? auto_move_drop_inventory;
    private int auto_move_drop;
    private string? _carriedId;
    private float auto_move_timer;
    private bool _isPlainClick;

    public bool IsAutoMove() => auto_move;

    /// <summary>To a spot that was clicked with nothing to build or lay down there; not after a held pointer, nor for a script.</summary>
    public bool IsWalkingToClick() => auto_move && _isPlainClick;

    public Vector3 GetAutoMoveTarget() => auto_move_target;
    public Selectable? GetAutoSelectTarget() => auto_move_select;
    public Destructible? GetAutoAttackTarget() => auto_move_attack;
    public InventoryData? GetAutoDropInventory() => auto_move_drop_inventory;

    /// <summary>What the walk follows if it moves away; null for a walk to a fixed point.</summary>
    public SceneObject? GetAutoTarget() => auto_move_attack != null ? auto_move_attack.Object
        : auto_move_select != null && auto_move_select.type == SelectableType.Interact ? auto_move_select.Object : null;

    private bool IsStuck => auto_move_timer > PatienceSeconds && move_average.Length() < GetMoveSpeed() * StuckShare * Time.Step;

    protected override void OnContactBegin(Contact contact)
    {
        var thing = contact.Other.Get<Selectable>();
        if (thing != null && GetFirst() == this) thing.AutoUse(this);
    }

    public void MoveTo(Vector3 pos)
    {
        UpdateMoveTo(pos);
        auto_move_timer = 0;
        _waysToTry = use_navmesh ? 0 : MaxWays;
        CalculateNavmesh();
    }

    /// <summary>Gives a walk another goal, straight ahead: for one that changes in every frame.</summary>
    public void UpdateMoveTo(Vector3 pos)
    {
        StopAutoMove();
        auto_move = true;
        auto_move_target = pos;
        auto_move_target_next = pos;
        calculating_path = false;
        path_found = false;
        _isSearching = false;
        _waysToTry = 0;
    }

    /// <summary>Walks to a thing and uses it, if it can be used.</summary>
    /// <param name="selectable">The thing.</param>
    /// <param name="pos">Where it was clicked.</param>
    public void InteractWith(Selectable selectable, Vector3 pos)
    {
        CancelCrafting();
        MoveTo(selectable.GetClosestInteractPoint(Position, pos));
        if (selectable.CanBeInteracted()) auto_move_select = selectable;
    }

    public void InteractWithNearest()
    {
        var nearest = Selectable.GetNearestAutoInteract(Position, InteractKeyReach);
        if (nearest != null) InteractWith(nearest, nearest.GetClosestInteractPoint(Position));
    }

    /// <summary>Walks to a thing and keeps attacking it, if it may be attacked.</summary>
    public void Attack(Destructible? target)
    {
        if (target == null || Combat == null || !Combat.CanAttack(target)) return;

        CancelCrafting();
        MoveTo(target.Position);
        auto_move_attack = target;
    }

    /// <summary>With a bow and arrows, shoots straight ahead instead.</summary>
    public void AttackNearest()
    {
        if (Combat == null || !Combat.can_attack) return;

        if (Combat.HasRangedProjectile()) AttackRanged();
        else Attack(Destructible.GetNearestAutoAttack(this, Position, InteractKeyReach));
    }

    public void AttackRanged()
    {
        CancelCrafting();
        if (Combat != null) Combat.DoAttackNoTarget();
    }

    public void StopAutoMove()
    {
        auto_move = false;
        _isPlainClick = false;
        auto_move_attack = null;
        auto_move_select = null;
        auto_move_drop_inventory = null;
    }

    /// <summary>Stops, and remembers the thing that it was going to.</summary>
    public void PauseAutoMove() => auto_move = false;

    public void ResumeAutoMove() => auto_move |= auto_move_select != null || auto_move_attack != null;

    /// <summary>Call it when the avatar was moved back to wait for the ground, so that its walk does not count as stuck.</summary>
    public void ResetStuckTimer() => auto_move_timer = 0;

    private void CancelCrafting()
    {
        if (Crafting != null) Crafting.CancelCrafting();
    }

    private void ListenToPointer()
    {
        var mouse = PlayerControlsMouse.Get();
        if (mouse == null) return;

        mouse.onClickFloor.Add(OnClickFloor);
        mouse.onClickObject.Add(OnClickObject);
        mouse.onHold.Add(OnMouseHold);
        mouse.onRelease.Add(OnMouseRelease);
    }

    private bool TakesClicks => Enabled && controls_enabled;

    public void OnClickFloor(Vector3 pos)
    {
        if (!TakesClicks) return;

        if (can_cancel_action) CancelAction();
        if (Crafting != null && Crafting.ClickedBuild()) CancelCrafting();
        if (IsBuildMode())
        {
            if (!TheGame.IsMobile()) Crafting!.TryBuildAt(pos);
            return;
        }

        MoveTo(pos);

        // An item in the hand is carried there and laid down.
        var held = ItemSlotPanel.GetSelectedSlotInAllPanels();
        _isPlainClick = held == null;
        if (held != null)
        {
            auto_move_drop_inventory = held.GetInventory();
            auto_move_drop = held.index;
            _carriedId = held.GetItem()?.id;
        }
    }

    public void OnClickObject(Selectable selectable, Vector3 pos)
    {
        if (!TakesClicks) return;

        if (IsBuildMode())
        {
            OnClickFloor(pos);
            return;
        }

        if (can_cancel_action) CancelAction();
        selectable.Select();
        var target = selectable.GetDestructible();
        if (Combat != null && Combat.CanAutoAttack(target)) Attack(target);
        else InteractWith(selectable, pos);
    }

    // A slow click on a thing is still a click on it; after a second the player means "follow the pointer".
    public void OnMouseHold(Vector3 pos)
    {
        if (!TakesClicks || TheGame.IsMobile() || IsBuildMode()) return;

        if (auto_move && PlayerControlsMouse.Get()!.GetMouseHoldDuration() > PatienceSeconds) StopAutoMove();
        if (auto_move_select == null && auto_move_attack == null) UpdateMoveTo(pos);
    }

    // A finger hides the ghost while it is down, so the spot is chosen by lifting it.
    public void OnMouseRelease(Vector3 pos)
    {
        if (TakesClicks && TheGame.IsMobile() && IsBuildMode()) Crafting.TryBuildAt(pos);
    }

    /// <summary>Asks for a path to the goal of the walk. Without one the avatar walks straight.</summary>
    public void CalculateNavmesh()
    {
        auto_move_target_next = auto_move_target;
        path_found = false;
        _isSearching = false;
        calculating_path = auto_move && !use_navmesh;
        if (auto_move && use_navmesh) NavMeshTool.CalculatePath(Position, auto_move_target, Navigation.Walkable, FinishCalculateNavmesh);
    }

    public void FinishCalculateNavmesh(NavMeshToolPath path) => TakePath(path.success, path.path);

    private void TakePath(bool isFound, IEnumerable<Vector3> corners)
    {
        calculating_path = false;
        path_found = isFound;
        nav_paths.Clear();
        nav_paths.AddRange(corners);
        path_index = 0;
    }

    private void PrepareToWalk()
    {
        _navigator = new AvatarNavigator();
        _navigator.WarmUp(Position);
    }

    // It stands still while it searches, or it would be in the river before the search has found the bridge.
    private void SearchPath()
    {
        if (!_isSearching)
        {
            var reach = GetReach();
            calculating_path = !AvatarPathfinder.IsStraightFree(Position, auto_move_target, reach);
            if (!calculating_path) return;

            _isSearching = true;
            _navigator ??= new AvatarNavigator();
            _navigator.Begin(Position, auto_move_target, reach);
            return;
        }

        if (!_navigator!.Continue()) return;

        _isSearching = false;
        if (_navigator.Corners.Count == 0) _waysToTry = 0;
        TakePath(_navigator.Corners.Count > 0, _navigator.Corners);
    }

    private void SearchNextLeg(AvatarNavigator navigator)
    {
        if (Vectors.FlatDistance(Position, nav_paths[^1]) > NextLegDistance || !(_isSearching || navigator.HasNextLeg)) return;

        if (!_isSearching) navigator.BeginLeg(nav_paths[^1]);
        _isSearching = !navigator.Continue();
        if (!_isSearching) nav_paths.AddRange(navigator.Corners);
    }

    // From how far away it can do what it walks there for.
    private float GetReach() => auto_move_select != null ? auto_move_select.use_range
        : auto_move_attack != null && Combat != null ? Combat.GetTargetAttackRange(auto_move_attack)
        : IsBuildMode() && Crafting.ClickedBuild() ? Crafting.GetCurrentBuildable()!.build_distance
        : 0;

    private void FollowAutoTarget()
    {
        if (!auto_move) return;

        var followed = GetAutoTarget();
        if (followed != null && Vector3.Distance(followed.Position, auto_move_target) > 1f)
        {
            auto_move_target = followed.Position;
            CalculateNavmesh();
        }

        if (calculating_path) SearchPath();
        if (!path_found || nav_paths.Count == 0) return;

        if (!use_navmesh) SearchNextLeg(_navigator!);
        if (path_index == nav_paths.Count) return;

        auto_move_target_next = nav_paths[path_index];
        if (Vectors.FlatDistance(Position, auto_move_target_next) < CornerReach) path_index++;
    }

    // The goal, or the reachable place nearest to it.
    private Vector3 WalkEnd => path_found && !use_navmesh ? _navigator!.End : auto_move_target;

    private bool IsInReach => auto_move_select != null && Vector3.Distance(Position, auto_move_target) < auto_move_select.use_range;

    // Full speed until just before the goal. Several physics steps in one frame would otherwise lead beyond it.
    private Vector3 SteerToTarget()
    {
        if (IsInReach || calculating_path || (_isSearching && path_index == nav_paths.Count)) return Vector3.Zero;

        var way = (auto_move_target_next - Position).Normalized().Flat() * MathF.Min(Vector3.Distance(Position, WalkEnd), 1f);
        var heading = way.Length() > 0.9f && !path_found ? SteerAroundObstacle(way.Normalized()) : way.Normalized();
        return heading * MathF.Min(GetMoveSpeed(), way.Length() * 10f);
    }

    // Pushing straight at a trunk, a rock or a chest would end the walk.
    private Vector3 SteerAroundObstacle(Vector3 heading)
    {
        var waist = Position + Vector3.UnitY * 0.5f;
        if (!Physics.SweepSphere(waist, 0.2f, heading, out var hit, 0.5f, 1 << Layers.Structure)) return heading;
        if (IsGoal(hit.Object) || Angles.Between(hit.Normal, Vector3.UnitY) <= slope_angle_max) return heading;

        // In doubt it passes in front, where the player sees it.
        var obstacle = hit.Collider.Bounds;
        var behind = TheCamera.Get().IsAlive(out var camera) ? camera.GetFacingFront() * 0.1f : Vector3.Zero;
        var side = new Vector3(heading.Z, 0, -heading.X);
        if (Vector3.Dot(side, obstacle.Center + behind - Position) > 0) side = -side;
        if (!CanPass(obstacle, side)) side = -side;
        return CanPass(obstacle, side) ? (heading * 0.5f + side).Normalized() : heading;
    }

    // The next piece of a fence stands beside the first, and a house is too wide to look for a way.
    private bool CanPass(Bounds obstacle, Vector3 side)
    {
        var halfWidth = Vector3.Dot(obstacle.Extents, Vector3.Abs(side));
        var gap = (obstacle.Center + side * (halfWidth + GetColliderRadius())) with { Y = Position.Y };
        return halfWidth < WidestObstacle / 2 && _vault != null && _vault.HasRoomAt(gap);
    }

    private bool IsGoal(SceneObject obstacle)
    {
        var thing = obstacle.GetAbove<Selectable>();
        return thing != null && (thing == auto_move_select || thing.Object == GetAutoTarget());
    }

    private void CheckArrival()
    {
        if (!auto_move || is_action) return;

        var distance = Vector3.Distance(Position, auto_move_target);
        if (IsInReach)
        {
            var thing = auto_move_select!;
            StopAutoMove();
            thing.Use(this, auto_move_target);
        }
        else if (IsBuildMode() && Crafting.ClickedBuild() && distance < Crafting.GetCurrentBuildable()!.build_distance)
        {
            auto_move = false;
            Crafting.StartCraftBuilding(auto_move_target);
        }
        else if (Vector3.Distance(Position, WalkEnd) < moving_threshold * 2 && auto_move_attack == null)
        {
            DropCarriedItem();
            StopAutoMove();
        }
    }

    // An animal may have stepped into the way since it was found.
    private void FindAnotherWayOrGiveUp()
    {
        auto_move = _waysToTry-- > 0;
        auto_move_timer = 0;
        if (auto_move) CalculateNavmesh();
        else DropCarriedItem();
    }

    // At the goal, or where something was in the way. The slot may hold something else by then.
    private void DropCarriedItem()
    {
        if (auto_move_drop_inventory is { } from && from.GetItem(auto_move_drop)?.item_id == _carriedId)
            Inventory.DropItem(from, auto_move_drop);
        auto_move_drop_inventory = null;
    }
}
