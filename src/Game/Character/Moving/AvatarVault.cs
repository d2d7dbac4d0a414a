using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Swings the avatar to where it could not walk: onto a bank, over the top of a ladder, or off a horse.</summary>
public class AvatarVault : Script
{
    private const float LongestReturn = 3f;

    private Vector3 _from, _to;
    private float _seconds, _share = 1;
    private bool _isReturn;

    public bool IsUnderWay => _share < 1;

    /// <summary>It gets up from where it lay, and does not leap.</summary>
    public bool IsReturning => IsUnderWay && _isReturn;

    /// <summary>Whether the avatar could stand with its feet there.</summary>
    public bool HasRoomAt(Vector3 feet) => FreeSpot.HasRoomForAvatar(feet, Get<PlayerCharacter>()!.GetColliderRadius() * 0.8f);

    protected override void OnFrame()
    {
        if (!IsUnderWay || TheGame.IsPausedNow()) return;

        _share = MathF.Min(1, _share + Time.Delta / _seconds);
        Position = FindPlace(_from, _to, _share);
        if (!IsUnderWay) Get<PlayerCharacter>()!.EnableCollider();
    }

    /// <summary>Rises first and goes ahead later, which clears the edge; on the way down it is the other way round.</summary>
    /// <param name="from">Where the feet were.</param>
    /// <param name="to">Where they will be.</param>
    /// <param name="share">How much of the time has gone, from 0 to 1.</param>
    public static Vector3 FindPlace(Vector3 from, Vector3 to, float share)
    {
        var isRising = to.Y > from.Y;
        var ahead = isRising ? share * share : 1 - (1 - share) * (1 - share);
        var up = isRising ? Vectors.SmoothStep(0, 0.6f, share) : Vectors.SmoothStep(0.2f, 1, share);
        return Vector3.Lerp(from, to, ahead) with { Y = Vectors.Lerp(from.Y, to.Y, up) };
    }

    /// <summary>Walks on while it comes down, the faster the nearer the ground. On the way up it is steered by the edge alone.</summary>
    /// <param name="move">The velocity that the keys ask for.</param>
    public void Steer(Vector3 move)
    {
        var way = move.Flat() * (_share * Time.Step);
        if (_to.Y >= _from.Y || way == Vector3.Zero || !HasRoomAt(_to + way)) return;

        _from += way;
        _to += way;
    }

    /// <summary>Back to where it was swung from last, if there is still room.</summary>
    public void Return(float seconds)
    {
        if (Vector3.Distance(_from, Position) < LongestReturn && HasRoomAt(_from)) Swing(_from, seconds, isReturn: true);
    }

    public void Begin(Vector3 to, float seconds)
    {
        Swing(to, seconds, isReturn: false);
        var player = Get<PlayerCharacter>()!;
        if (player.Animation.IsAlive(out var animation)) player.TriggerAnim(animation.jump_anim);
    }

    private void Swing(Vector3 to, float seconds, bool isReturn)
    {
        _from = Position;
        _to = to;
        _seconds = seconds;
        _share = 0;
        _isReturn = isReturn;

        // It would catch on the edge.
        Get<PlayerCharacter>()!.DisableCollider();
    }
}
