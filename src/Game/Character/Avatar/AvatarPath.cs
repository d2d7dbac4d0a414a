using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// The way of a clicked walk: straight ahead while nothing stands there, else from corner to corner. It also steers round what has
/// stepped in since.
/// </summary>
internal sealed class AvatarPath(PlayerCharacter avatar)
{
    private const float CornerReach = 0.2f;
    private const float WidestObstacle = 2.5f;

    // Metres before the end of a leg at which the search for the next one begins.
    private const float NextLegDistance = 5f;

    private readonly List<Vector3> _corners = [];
    private int _index;
    private bool _isFound, _isSearching;
    private AvatarNavigator? _navigator;
    private Vector3 _goal, _next;

    /// <summary>It is not known yet whether the straight way is free, and a river may lie there.</summary>
    public bool IsPending { get; private set; }

    /// <summary>The goal, or the reachable place nearest to it.</summary>
    public Vector3 End => _isFound && !avatar.use_navmesh ? _navigator!.End : _goal;

    /// <summary>It has searched, and there is no way at all.</summary>
    public bool IsHopeless { get; private set; }

    private bool IsAtEndOfLeg => _isSearching && _index == _corners.Count;

    /// <summary>Straight ahead, whatever stands there.</summary>
    public void GoStraight(Vector3 goal)
    {
        _goal = goal;
        _next = goal;
        _isFound = false;
        _isSearching = false;
        IsPending = false;
        IsHopeless = false;
    }

    /// <summary>Looks for a way to the goal; <see cref="Follow"/> does the work.</summary>
    public void Search(Vector3 goal)
    {
        GoStraight(goal);
        IsPending = !avatar.use_navmesh;
        if (avatar.use_navmesh)
            NavMeshTool.CalculatePath(avatar.Position, goal, Navigation.Walkable, path => Take(path.success, path.path));
    }

    public void Take(bool isFound, IEnumerable<Vector3> corners)
    {
        IsPending = false;
        _isFound = isFound;
        _corners.Clear();
        _corners.AddRange(corners);
        _index = 0;
    }

    /// <summary>The first search takes much longer than all others, so one is made before the player can walk.</summary>
    public void WarmUp()
    {
        _navigator = new AvatarNavigator();
        _navigator.WarmUp(avatar.Position);
    }

    /// <summary>Once in each physics step of a walk.</summary>
    /// <param name="reach">So near to the goal is near enough.</param>
    public void Follow(float reach)
    {
        if (IsPending) ContinueSearch(reach);
        if (!_isFound || _corners.Count == 0) return;

        if (!avatar.use_navmesh) SearchNextLeg(_navigator!);
        if (_index == _corners.Count) return;

        _next = _corners[_index];
        if (Vectors.FlatDistance(avatar.Position, _next) < CornerReach) _index++;
    }

    /// <summary>The velocity that leads on. It may pass the avatar's own goal, but bumps into nothing else.</summary>
    public Vector3 Steer(Predicate<SceneObject> isGoal)
    {
        if (IsPending || IsAtEndOfLeg) return Vector3.Zero;

        // Full speed until just before the goal. Several physics steps in one frame would otherwise lead beyond it.
        var way = (_next - avatar.Position).Normalized().Flat() * MathF.Min(Vector3.Distance(avatar.Position, End), 1f);
        var heading = way.Length() > 0.9f && !_isFound ? SteerAroundObstacle(way.Normalized(), isGoal) : way.Normalized();
        return heading * MathF.Min(avatar.GetMoveSpeed(), way.Length() * 10f);
    }

    // The avatar stands still while it searches, or it would be in the river before the search has found the bridge.
    private void ContinueSearch(float reach)
    {
        if (!_isSearching)
        {
            IsPending = !AvatarPathfinder.IsStraightFree(avatar.Position, _goal, reach);
            if (!IsPending) return;

            _isSearching = true;
            _navigator ??= new AvatarNavigator();
            _navigator.Begin(avatar.Position, _goal, reach);
            return;
        }

        if (!_navigator!.Continue()) return;

        _isSearching = false;
        IsHopeless = _navigator.Corners.Count == 0;
        Take(!IsHopeless, _navigator.Corners);
    }

    private void SearchNextLeg(AvatarNavigator navigator)
    {
        if (Vectors.FlatDistance(avatar.Position, _corners[^1]) > NextLegDistance || !(_isSearching || navigator.HasNextLeg)) return;

        if (!_isSearching) navigator.BeginLeg(_corners[^1]);
        _isSearching = !navigator.Continue();
        if (!_isSearching) _corners.AddRange(navigator.Corners);
    }

    // Pushing straight at a trunk, a rock or a chest would end the walk.
    private Vector3 SteerAroundObstacle(Vector3 heading, Predicate<SceneObject> isGoal)
    {
        var waist = avatar.Position + Vector3.UnitY * AvatarSize.Waist;
        if (!Physics.SweepSphere(waist, 0.2f, heading, out var hit, 0.5f, 1 << Layers.Structure)) return heading;
        if (isGoal(hit.Object) || Angles.Between(hit.Normal, Vector3.UnitY) <= avatar.slope_angle_max) return heading;
        if (PlayerCharacterSwim.IsDeck(hit)) return heading;

        // In doubt it passes in front, where the player sees it.
        var obstacle = hit.Collider.Bounds;
        var behind = TheCamera.Get().IsAlive(out var camera) ? camera.GetFacingFront() * 0.1f : Vector3.Zero;
        var side = new Vector3(heading.Z, 0, -heading.X);
        if (Vector3.Dot(side, obstacle.Center + behind - avatar.Position) > 0) side = -side;
        if (!CanPass(obstacle, side)) side = -side;
        return CanPass(obstacle, side) ? (heading * 0.5f + side).Normalized() : heading;
    }

    // The next piece of a fence stands beside the first, and a house is too wide to look for a way.
    private bool CanPass(Bounds obstacle, Vector3 side)
    {
        var halfWidth = Vector3.Dot(obstacle.Extents, Vector3.Abs(side));
        var gap = (obstacle.Center + side * (halfWidth + avatar.GetColliderRadius())) with { Y = avatar.Position.Y };
        return halfWidth < WidestObstacle / 2 && avatar.Get<AvatarVault>().IsAlive(out var feet) && feet.HasRoomAt(gap);
    }
}
