using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Walks the avatar to what was clicked: to a point, or to a thing in order to use or attack it or to lay something down. Keys that mean
/// the nearest thing begin such a walk too.
/// </summary>
public class ClickedWalk : Script
{
    private const float InteractKeyReach = 4f;
    private const float PatienceSeconds = 1f;
    private const float StuckShare = 0.25f;
    private const int MaxWays = 3;

    private PlayerCharacter _character = null!;
    private AvatarPath _path = null!;
    private Predicate<SceneObject> _isGoal = null!;
    private Vector3 _pace, _lastPosition;
    private float _stuckTimer;
    private int _waysToTry;
    private bool _isPlainClick;
    private int _dropSlot;
    private string? _carriedId;

    public bool IsUnderWay { get; private set; }
    public Vector3 Target { get; private set; }

    /// <summary>What it goes to in order to use it.</summary>
    public Selectable? SelectTarget { get; private set; }

    public Destructible? AttackTarget { get; private set; }

    /// <summary>Where the item comes from that is laid down at the end.</summary>
    public InventoryData? DropInventory { get; private set; }

    /// <summary>To a spot that was clicked with nothing to build or lay down there; not after a held pointer, nor for a script.</summary>
    public bool IsToPlainClick => IsUnderWay && _isPlainClick;

    /// <summary>What the walk follows if it moves away; null for a walk to a fixed point.</summary>
    public SceneObject? Followed => AttackTarget != null ? AttackTarget.Object
        : SelectTarget != null && SelectTarget.type == SelectableType.Interact ? SelectTarget.Object : null;

    private PlayerCharacterCombat? Combat => _character.Combat;
    private PlayerCharacterCraft Crafting => _character.Crafting;
    private bool TakesClicks => _character.Enabled && _character.controls_enabled;
    private bool IsInReach => SelectTarget != null && Vector3.Distance(Position, Target) < SelectTarget.use_range;

    // From how far away it can do what it walks there for.
    private float Reach => SelectTarget != null ? SelectTarget.use_range
        : AttackTarget != null && Combat != null ? Combat.GetTargetAttackRange(AttackTarget)
        : _character.IsBuildMode() && Crafting.ClickedBuild() ? Crafting.GetCurrentBuildable()!.build_distance
        : 0;

    private bool IsStuck => _stuckTimer > PatienceSeconds && _pace.Length() < _character.GetMoveSpeed() * StuckShare * Time.Step;

    protected override void OnCreate()
    {
        _character = Get<PlayerCharacter>()!;
        _path = new AvatarPath(_character);
        _isGoal = IsGoal;   // Once, and not in every step.
        _lastPosition = Position;
    }

    public void MoveTo(Vector3 pos)
    {
        UpdateMoveTo(pos);
        _stuckTimer = 0;
        _waysToTry = _character.use_navmesh ? 0 : MaxWays;
        _path.Search(pos);
    }

    /// <summary>Gives a walk another goal, straight ahead: for one that changes in every frame.</summary>
    public void UpdateMoveTo(Vector3 pos)
    {
        Stop();
        IsUnderWay = true;
        Target = pos;
        _waysToTry = 0;
        _path.GoStraight(pos);
    }

    /// <summary>Walks to a thing and uses it, if it can be used.</summary>
    /// <param name="selectable">The thing.</param>
    /// <param name="pos">Where it was clicked.</param>
    public void InteractWith(Selectable selectable, Vector3 pos)
    {
        Crafting.CancelCrafting();
        MoveTo(selectable.GetClosestInteractPoint(Position, pos));
        if (selectable.CanBeInteracted()) SelectTarget = selectable;
    }

    public void InteractWithNearest()
    {
        var nearest = WorldPress.FindAtHand(_character);
        if (nearest == null) nearest = Selectable.GetNearestAutoInteract(Position, InteractKeyReach, _character.GetFacing());
        if (nearest != null) InteractWith(nearest, nearest.GetClosestInteractPoint(Position));
    }

    /// <summary>Walks to a thing and keeps attacking it, if it may be attacked.</summary>
    public void Attack(Destructible? target)
    {
        if (target == null || Combat == null || !Combat.CanAttack(target)) return;

        Crafting.CancelCrafting();
        MoveTo(target.Position);
        AttackTarget = target;
    }

    /// <summary>With a bow and arrows, shoots straight ahead instead.</summary>
    public void AttackNearest()
    {
        if (Combat == null || !Combat.can_attack) return;

        if (Combat.HasRangedProjectile()) AttackRanged();
        else Attack(Destructible.GetNearestAutoAttack(_character, Position, InteractKeyReach));
    }

    public void AttackRanged()
    {
        Crafting.CancelCrafting();
        if (Combat != null) Combat.DoAttackNoTarget();
    }

    public void Stop()
    {
        IsUnderWay = false;
        _isPlainClick = false;
        AttackTarget = null;
        SelectTarget = null;
        DropInventory = null;
    }

    /// <summary>Stops, and remembers the thing that it was going to.</summary>
    public void Pause() => IsUnderWay = false;

    public void Resume() => IsUnderWay |= SelectTarget != null || AttackTarget != null;

    /// <summary>Call it when the avatar was moved back to wait for the ground, so that its walk does not count as stuck.</summary>
    public void ResetStuckTimer() => _stuckTimer = 0;

    public void OnClickFloor(Vector3 pos)
    {
        if (!TakesClicks) return;

        var deed = WorldPress.FindDeed(_character, null, pos);
        _character.CancelProgressAction();
        if (Crafting.ClickedBuild()) Crafting.LeaveChosenSpot();
        if (deed == PressDeed.Place)
        {
            if (!TheGame.IsMobile()) Crafting.TryBuildAt(pos);
            return;
        }

        MoveTo(pos);

        // An item in the hand is carried there and laid down.
        var held = ItemSlotPanel.GetSelectedSlotInAllPanels();
        _isPlainClick = held == null && !_character.IsBuildMode();
        if (held == null) return;

        DropInventory = held.GetInventory();
        _dropSlot = held.index;
        _carriedId = held.GetItem()?.id;
    }

    public void OnClickObject(Selectable selectable, Vector3 pos)
    {
        if (!TakesClicks) return;

        // A click on the ladder that it holds on to asks for nothing.
        if (_character.IsClimbing() && selectable.Object.Has<Ladder>()) return;
        if (!_character.Readiness.TryBegin(Deed.Use)) return;

        _character.CancelProgressAction();
        selectable.Select();
        var target = selectable.GetDestructible();
        if (Combat != null && Combat.CanAutoAttack(target)) Attack(target);
        else InteractWith(selectable, pos);
    }

    // A slow click on a thing is still a click on it; after a second the player means "follow the pointer".
    public void OnMouseHold(Vector3 pos)
    {
        if (!TakesClicks || TheGame.IsMobile() || PlayerControlsMouse.Get()!.Press.Deed == PressDeed.Place) return;

        if (IsUnderWay && PlayerControlsMouse.Get()!.GetMouseHoldDuration() > PatienceSeconds) Stop();
        if (SelectTarget == null && AttackTarget == null) UpdateMoveTo(pos);
    }

    // A finger hides the ghost while it is down, so the spot is chosen by lifting it.
    public void OnMouseRelease(Vector3 pos)
    {
        if (!TakesClicks || !TheGame.IsMobile() || !_character.IsBuildMode() || PlayerControlsMouse.Get()!.IsJoystickActive()) return;

        if (WorldPress.FindDeed(_character, null, pos) == PressDeed.Place) Crafting.TryBuildAt(pos);
        else MoveTo(pos);
    }

    /// <summary>Asks for a path to the goal of the walk. Without one the avatar walks straight.</summary>
    public void SearchPath()
    {
        if (IsUnderWay) _path.Search(Target);
    }

    public void TakePath(NavMeshToolPath path) => _path.Take(path.success, path.path);

    // The avatar calls what follows: only the local one walks, and in a fixed order.

    /// <summary>Before its first frame.</summary>
    internal void Prepare()
    {
        if (!_character.controls_menu_enabled) _path.WarmUp();
        var mouse = PlayerControlsMouse.Get();
        if (mouse == null) return;

        mouse.onClickFloor.Add(OnClickFloor);
        mouse.onClickObject.Add(OnClickObject);
        mouse.onHold.Add(OnMouseHold);
        mouse.onRelease.Add(OnMouseRelease);
    }

    /// <summary>In each frame: does what it came for.</summary>
    internal void Arrive()
    {
        if (IsUnderWay && !_character.IsDoingAction()) CheckArrival();
        if (Combat != null && !Combat.CanAttack(AttackTarget)) AttackTarget = null;
    }

    /// <summary>In each physics step, before it chooses a velocity.</summary>
    internal void FollowTarget()
    {
        if (!IsUnderWay) return;

        var followed = Followed;
        if (followed != null && Vector3.Distance(followed.Position, Target) > 1f)
        {
            Target = followed.Position;
            _path.Search(Target);
        }

        _path.Follow(Reach);
        if (_path.IsHopeless) _waysToTry = 0;
    }

    internal Vector3 Steer() => IsInReach ? Vector3.Zero : _path.Steer(_isGoal);

    /// <summary>At the end of each physics step.</summary>
    /// <param name="canWalk">A walk that is held up for a moment, as at the water's edge, is not stuck.</param>
    internal void WatchPace(bool canWalk)
    {
        _stuckTimer = canWalk && !_path.IsPending ? _stuckTimer + Time.Step : 0;
        _pace = Vectors.MoveToward(_pace, Position - _lastPosition, Time.Step);
        _lastPosition = Position;
        if (IsStuck && IsUnderWay) FindAnotherWayOrGiveUp();
    }

    private bool IsGoal(SceneObject obstacle)
    {
        var thing = obstacle.GetAbove<Selectable>();
        return thing != null && (thing == SelectTarget || thing.Object == Followed);
    }

    private void CheckArrival()
    {
        var distance = Vector3.Distance(Position, Target);
        if (IsInReach)
        {
            var thing = SelectTarget!;
            Stop();
            thing.Use(_character, Target);
        }
        else if (_character.IsBuildMode() && Crafting.ClickedBuild() && distance < Crafting.GetCurrentBuildable()!.build_distance)
        {
            IsUnderWay = false;
            Crafting.StartCraftBuilding(Target);
        }
        else if (Vector3.Distance(Position, _path.End) < _character.moving_threshold * 2 && AttackTarget == null)
        {
            DropCarriedItem();
            Stop();
        }
    }

    // An animal may have stepped into the way since it was found.
    private void FindAnotherWayOrGiveUp()
    {
        IsUnderWay = _waysToTry-- > 0;
        _stuckTimer = 0;
        if (IsUnderWay) _path.Search(Target);
        else DropCarriedItem();
    }

    // At the goal, or where something was in the way. The slot may hold something else by then.
    private void DropCarriedItem()
    {
        if (DropInventory is { } from && from.GetItem(_dropSlot)?.item_id == _carriedId) _character.Inventory.DropItem(from, _dropSlot);
        DropInventory = null;
    }
}
