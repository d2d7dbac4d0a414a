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

    private readonly List<Vector3> _navPaths = [];
    private int _pathIndex;
    private bool _calculatingPath, _pathFound;
    private AvatarNavigator? _navigator;
    private bool _isSearching;
    private int _waysToTry;
    private bool _autoMove;
    private Vector3 _autoMoveTarget, _autoMoveTargetNext;
    private Selectable? _autoMoveSelect;
    private Destructible? _autoMoveAttack;
    private InventoryData? _autoMoveDropInventory;
    private int _autoMoveDrop;
    private string? _carriedId;
    private float _autoMoveTimer;
    private bool _isPlainClick;

    public bool IsAutoMove() => _autoMove;

    /// <summary>To a spot that was clicked with nothing to build or lay down there; not after a held pointer, nor for a script.</summary>
    public bool IsWalkingToClick() => _autoMove && _isPlainClick;

    public Vector3 GetAutoMoveTarget() => _autoMoveTarget;
    public Selectable? GetAutoSelectTarget() => _autoMoveSelect;
    public Destructible? GetAutoAttackTarget() => _autoMoveAttack;
    public InventoryData? GetAutoDropInventory() => _autoMoveDropInventory;

    /// <summary>What the walk follows if it moves away; null for a walk to a fixed point.</summary>
    public SceneObject? GetAutoTarget() => _autoMoveAttack != null ? _autoMoveAttack.Object
        : _autoMoveSelect != null && _autoMoveSelect.type == SelectableType.Interact ? _autoMoveSelect.Object : null;

    private bool IsStuck => _autoMoveTimer > PatienceSeconds && _moveAverage.Length() < GetMoveSpeed() * StuckShare * Time.Step;

    protected override void OnContactBegin(Contact contact)
    {
        var thing = contact.Other.Get<Selectable>();
        if (thing != null && GetFirst() == this) thing.AutoUse(this);
    }

    public void MoveTo(Vector3 pos)
    {
        UpdateMoveTo(pos);
        _autoMoveTimer = 0;
        _waysToTry = use_navmesh ? 0 : MaxWays;
        CalculateNavmesh();
    }

    /// <summary>Gives a walk another goal, straight ahead: for one that changes in every frame.</summary>
    public void UpdateMoveTo(Vector3 pos)
    {
        StopAutoMove();
        _autoMove = true;
        _autoMoveTarget = pos;
        _autoMoveTargetNext = pos;
        _calculatingPath = false;
        _pathFound = false;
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
        if (selectable.CanBeInteracted()) _autoMoveSelect = selectable;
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
        _autoMoveAttack = target;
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
        _autoMove = false;
        _isPlainClick = false;
        _autoMoveAttack = null;
        _autoMoveSelect = null;
        _autoMoveDropInventory = null;
    }

    /// <summary>Stops, and remembers the thing that it was going to.</summary>
    public void PauseAutoMove() => _autoMove = false;

    public void ResumeAutoMove() => _autoMove |= _autoMoveSelect != null || _autoMoveAttack != null;

    /// <summary>Call it when the avatar was moved back to wait for the ground, so that its walk does not count as stuck.</summary>
    public void ResetStuckTimer() => _autoMoveTimer = 0;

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

        if (_canCancelAction) CancelAction();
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
            _autoMoveDropInventory = held.GetInventory();
            _autoMoveDrop = held.index;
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

        // A click on the ladder that it holds on to asks for nothing.
        if (IsClimbing() && selectable.Object.Has<Ladder>()) return;
        if (!Readiness.TryBegin(Deed.Use)) return;

        if (_canCancelAction) CancelAction();
        selectable.Select();
        var target = selectable.GetDestructible();
        if (Combat != null && Combat.CanAutoAttack(target)) Attack(target);
        else InteractWith(selectable, pos);
    }

    // A slow click on a thing is still a click on it; after a second the player means "follow the pointer".
    public void OnMouseHold(Vector3 pos)
    {
        if (!TakesClicks || TheGame.IsMobile() || IsBuildMode()) return;

        if (_autoMove && PlayerControlsMouse.Get()!.GetMouseHoldDuration() > PatienceSeconds) StopAutoMove();
        if (_autoMoveSelect == null && _autoMoveAttack == null) UpdateMoveTo(pos);
    }

    // A finger hides the ghost while it is down, so the spot is chosen by lifting it.
    public void OnMouseRelease(Vector3 pos)
    {
        if (TakesClicks && TheGame.IsMobile() && IsBuildMode()) Crafting.TryBuildAt(pos);
    }

    /// <summary>Asks for a path to the goal of the walk. Without one the avatar walks straight.</summary>
    public void CalculateNavmesh()
    {
        _autoMoveTargetNext = _autoMoveTarget;
        _pathFound = false;
        _isSearching = false;
        _calculatingPath = _autoMove && !use_navmesh;
        if (_autoMove && use_navmesh) NavMeshTool.CalculatePath(Position, _autoMoveTarget, Navigation.Walkable, FinishCalculateNavmesh);
    }

    public void FinishCalculateNavmesh(NavMeshToolPath path) => TakePath(path.success, path.path);

    private void TakePath(bool isFound, IEnumerable<Vector3> corners)
    {
        _calculatingPath = false;
        _pathFound = isFound;
        _navPaths.Clear();
        _navPaths.AddRange(corners);
        _pathIndex = 0;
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
            _calculatingPath = !AvatarPathfinder.IsStraightFree(Position, _autoMoveTarget, reach);
            if (!_calculatingPath) return;

            _isSearching = true;
            _navigator ??= new AvatarNavigator();
            _navigator.Begin(Position, _autoMoveTarget, reach);
            return;
        }

        if (!_navigator!.Continue()) return;

        _isSearching = false;
        if (_navigator.Corners.Count == 0) _waysToTry = 0;
        TakePath(_navigator.Corners.Count > 0, _navigator.Corners);
    }

    private void SearchNextLeg(AvatarNavigator navigator)
    {
        if (Vectors.FlatDistance(Position, _navPaths[^1]) > NextLegDistance || !(_isSearching || navigator.HasNextLeg)) return;

        if (!_isSearching) navigator.BeginLeg(_navPaths[^1]);
        _isSearching = !navigator.Continue();
        if (!_isSearching) _navPaths.AddRange(navigator.Corners);
    }

    // From how far away it can do what it walks there for.
    private float GetReach() => _autoMoveSelect != null ? _autoMoveSelect.use_range
        : _autoMoveAttack != null && Combat != null ? Combat.GetTargetAttackRange(_autoMoveAttack)
        : IsBuildMode() && Crafting.ClickedBuild() ? Crafting.GetCurrentBuildable()!.build_distance
        : 0;

    private void FollowAutoTarget()
    {
        if (!_autoMove) return;

        var followed = GetAutoTarget();
        if (followed != null && Vector3.Distance(followed.Position, _autoMoveTarget) > 1f)
        {
            _autoMoveTarget = followed.Position;
            CalculateNavmesh();
        }

        if (_calculatingPath) SearchPath();
        if (!_pathFound || _navPaths.Count == 0) return;

        if (!use_navmesh) SearchNextLeg(_navigator!);
        if (_pathIndex == _navPaths.Count) return;

        _autoMoveTargetNext = _navPaths[_pathIndex];
        if (Vectors.FlatDistance(Position, _autoMoveTargetNext) < CornerReach) _pathIndex++;
    }

    // The goal, or the reachable place nearest to it.
    private Vector3 WalkEnd => _pathFound && !use_navmesh ? _navigator!.End : _autoMoveTarget;

    private bool IsInReach => _autoMoveSelect != null && Vector3.Distance(Position, _autoMoveTarget) < _autoMoveSelect.use_range;

    // Full speed until just before the goal. Several physics steps in one frame would otherwise lead beyond it.
    private Vector3 SteerToTarget()
    {
        if (IsInReach || _calculatingPath || (_isSearching && _pathIndex == _navPaths.Count)) return Vector3.Zero;

        var way = (_autoMoveTargetNext - Position).Normalized().Flat() * MathF.Min(Vector3.Distance(Position, WalkEnd), 1f);
        var heading = way.Length() > 0.9f && !_pathFound ? SteerAroundObstacle(way.Normalized()) : way.Normalized();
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
        return thing != null && (thing == _autoMoveSelect || thing.Object == GetAutoTarget());
    }

    private void CheckArrival()
    {
        if (!_autoMove || _isAction) return;

        var distance = Vector3.Distance(Position, _autoMoveTarget);
        if (IsInReach)
        {
            var thing = _autoMoveSelect!;
            StopAutoMove();
            thing.Use(this, _autoMoveTarget);
        }
        else if (IsBuildMode() && Crafting.ClickedBuild() && distance < Crafting.GetCurrentBuildable()!.build_distance)
        {
            _autoMove = false;
            Crafting.StartCraftBuilding(_autoMoveTarget);
        }
        else if (Vector3.Distance(Position, WalkEnd) < moving_threshold * 2 && _autoMoveAttack == null)
        {
            DropCarriedItem();
            StopAutoMove();
        }
    }

    // An animal may have stepped into the way since it was found.
    private void FindAnotherWayOrGiveUp()
    {
        _autoMove = _waysToTry-- > 0;
        _autoMoveTimer = 0;
        if (_autoMove) CalculateNavmesh();
        else DropCarriedItem();
    }

    // At the goal, or where something was in the way. The slot may hold something else by then.
    private void DropCarriedItem()
    {
        if (_autoMoveDropInventory is { } from && from.GetItem(_autoMoveDrop)?.item_id == _carriedId)
            Inventory.DropItem(from, _autoMoveDrop);
        _autoMoveDropInventory = null;
    }
}
