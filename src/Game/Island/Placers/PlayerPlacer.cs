using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// Lets the awake chunks follow the player of the shared world, and holds the player back from ground that has not come yet.
/// </summary>
public class PlayerPlacer : Script
{
    public MakeGrid mg = null!;
    public SceneObject? player;

    private const float LowestHeight = -5f;

    private Vector3 _lastPlace, _lastFooting;
    private bool _isWaiting;

    protected override void OnLateFrame()
    {
        if (!mg.IsBuilt || !TheGameplay.Get().isMetaverseScene || TheGameplay.Get().isNPCServer) return;

        if (player == null) FindPlayer();
        if (player != null) KeepOnGround(player);
    }

    private void FindPlayer()
    {
        var first = PlayerCharacter.GetFirst();
        if (first == null) return;

        player = first.Object;
        _lastPlace = first.Position;
        _lastFooting = first.Position;
        _isWaiting = true;
        mg.SetCenterObject(player);
        mg.RebuildWindow(MakeGrid.PlayerRange);
    }

    private void KeepOnGround(SceneObject walker)
    {
        // Whoever slips through the ground is put back on it.
        if (walker.Position.Y < LowestHeight) walker.Position = Island.OnGround(_lastFooting);
        else if (_isWaiting || HasFooting(walker)) _lastFooting = walker.Position;

        // Whoever jumps there waits there; whoever walks stops at the edge.
        if (Vector3.Distance(walker.Position, _lastPlace) > mg.chunksize)
        {
            // This frame's physics steps had no ground there yet, and may have let the walker sink into it.
            _lastPlace = walker.Position with { Y = MathF.Max(walker.Position.Y, Island.OnGround(walker.Position).Y) };
            _lastFooting = _lastPlace;
            _isWaiting = true;
            walker.Position = _lastPlace;
        }

        if (_isWaiting ? !mg.IsReadyAt(_lastPlace) : !mg.HasGroundAt(walker.Position))
        {
            walker.Position = _lastPlace;
            walker.Get<PlayerCharacter>()!.Walk.ResetStuckTimer();
            return;
        }

        // A place from an earlier visit may lie inside a hill by now.
        if (_isWaiting && Island.OnGround(_lastPlace) is var top && top.Y > _lastPlace.Y + CubeInfoHolder.LevelHeight / 2)
            walker.Position = top;
        else if (_isWaiting) walker.Get<PlayerCharacter>()!.LeaveBed();
        _lastPlace = walker.Position;
        _isWaiting = false;
    }

    // In a frame without a physics step, somebody who was just moved into the ground still counts as standing.
    private static bool HasFooting(SceneObject walker) => walker.Get<PlayerCharacter>()!.IsGrounded()
        && walker.Position.Y > Island.OnGround(walker.Position).Y - CubeInfoHolder.LevelHeight / 2;
}
