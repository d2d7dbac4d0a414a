using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The camera that follows the player: it works out where it should be, and swings softly after that pose.</summary>
public partial class TheCamera : Script
{
    /// <summary>How quickly it catches up: a tenth of a second behind at 10.</summary>
    public float move_speed = 10f;

    public bool smooth_camera = true;

    /// <summary>The part of the way to the player that one notch of the wheel covers.</summary>
    public float zoom_speed = 0.5f;

    /// <summary>Below 1, which would be the player's feet.</summary>
    public float zoom_in_max = 0.5f;

    public float zoom_out_max = 1f;
    public float rotate_speed_touch = 10f;
    public float zoom_speed_touch = 1f;

    /// <summary>Null takes the local player, as soon as there is one.</summary>
    public SceneObject? follow_target;

    public Vector3 follow_offset;

    /// <summary>From what it follows to itself, with all turns and the zoom.</summary>
    public Vector3 current_offset;

    public float current_zoom;
    public bool isFollow = true;

    private const float HighestHill = 6f;
    private const float HillClearance = 0.4f;
    private const float CliffClearance = 0.15f;
    private const float NearestCliff = 0.3f;

    // How far it climbs for a cliff, in metres for each metre that it is away. Nearer to the cliff the avatar shows through the ground.
    private const float SteepestView = 0.8f;

    private const float ShakeFadeSeconds = 0.4f;

    private static TheCamera? s_instance;

    private Camera? _cam;
    private Vector3 _rotatedOffset;     // at zoom 0
    private Vector3 _currentVel;
    private Vector3 _targetPosition;
    private Quaternion _targetRotation;
    private float _lift, _liftSpeed;
    private float _shakeTimer, _shakeIntensity = 1f;

    public static TheCamera? Get() => s_instance == null ? null : s_instance;

    /// <summary>In a scene without a following camera, the main one.</summary>
    public static Camera? GetCamera() => s_instance == null ? Cameras.Main : s_instance._cam;

    public Camera? GetCam() => _cam;

    /// <summary>Where it believes the player to be.</summary>
    public Vector3 GetTargetPos() => Position - current_offset;

    public Vector3 GetTargetPosOffsetFace(float dist) => GetTargetPos() + GetFacingFront() * dist;
    public Vector3 GetFacingDir() => Transform.Forward;
    public Vector3 GetFacingFront() => Transform.Forward.Flat().Normalized();
    public Vector3 GetFacingRight() => Transform.Right.Flat().Normalized();

    /// <summary>Turns "ahead" and "right" of the player's keys into directions of the world.</summary>
    public Quaternion GetRotation() => Angles.FromEuler(0, Transform.Euler.Y, 0);

    public Quaternion GetFacingRotation() => Angles.Look(GetFacingFront());

    public Vector3 GetAimDir(PlayerCharacter character, float distance = 10f) =>
        (Position + GetFacingDir() * distance - character.GetColliderCenter()).Normalized();

    private float ZoomScale => 1f - current_zoom;

    protected override void OnCreate()
    {
        s_instance = this;
        _cam = Get<Camera>();
        _rotatedOffset = follow_offset;
        current_offset = follow_offset;
        _targetPosition = Position;
        _targetRotation = Rotation;
        _offsetBefore = follow_offset;
        _defaultCamTargetRot = Rotation;
    }

    protected override void OnFirstFrame()
    {
        var mouse = PlayerControlsMouse.Get();
        if (mouse != null) mouse.onRightClick.Add(this, _ => ToggleLock());
    }

    protected override void OnLateFrame()
    {
        if (follow_target == null)
        {
            FindPlayer();
            return;
        }

        var mouse = PlayerControlsMouse.Get();
        AnswerKeys();
        if (mouse != null) AnswerPointer(mouse);

        if (IsFreeRotation()) LookFreely(mouse);
        else if (isAnchorMoving) MoveToAnchor();
        else if (IsOnGamepad && isFollow && PlayerControls.Get()!.GetFreelook() is var look && look != Vector2.Zero) LookByStick(look);
        else Turn(mouse == null ? 0 : mouse.GetTouchRotate() * rotate_speed_touch * Time.Delta);

        _targetPosition = follow_target.Position + current_offset;
        CatchUp();
        Tremble();
    }

    protected override void OnDestroy() => SetLockMode(false);

    /// <summary>Jumps there, without a flight across the island.</summary>
    public void MoveToTarget(Vector3 target)
    {
        _targetPosition = target + current_offset;
        Position = _targetPosition;
        _currentVel = Vector3.Zero;
    }

    public void EnableFollow() => isFollow = true;
    public void DisableFollow() => isFollow = false;

    /// <summary>Replaces a shake that is going on.</summary>
    public void Shake(float intensity = 2f, float duration = 0.5f)
    {
        _shakeIntensity = intensity;
        _shakeTimer = duration;
    }

    private void FindPlayer()
    {
        var player = PlayerCharacter.GetFirst();
        if (player == null) return;

        follow_target = player.Object;
        MoveToTarget(player.Position);
    }

    private void AnswerPointer(PlayerControlsMouse mouse)
    {
        FollowLockMode(mouse);
        if (!isFollow) return;

        // A wheel over a list scrolls the list.
        var notches = Pointer.LetsHoldPass ? mouse.GetMouseScroll() : 0;
        current_zoom = Math.Clamp(
            current_zoom + mouse.GetTouchZoom() * zoom_speed_touch + notches * zoom_speed, -zoom_out_max, zoom_in_max);
    }

    private void Turn(float degrees)
    {
        if (degrees != 0)
        {
            var turn = Angles.FromEuler(0, degrees, 0);
            _rotatedOffset = Vector3.Transform(_rotatedOffset, turn);
            _targetRotation = Quaternion.Normalize(turn * _targetRotation);
        }

        current_offset = _rotatedOffset * ZoomScale;
    }

    private void CatchUp()
    {
        var position = _targetPosition;
        var rotation = _targetRotation;
        var lift = isFollow ? LiftOverHills() : 0;
        if (lift > 0)
        {
            // Over the player in an arc, and looking down by as much more as keeps them at the same place and size in the picture.
            var way = _targetPosition - Chest;
            var lifted = (way + Vector3.UnitY * lift).Normalized() * way.Length();
            position = Chest + lifted;
            rotation = Angles.FromTo(way, lifted) * _targetRotation;
        }

        if (smooth_camera)
        {
            position = Vectors.SmoothFollow(Position, position, ref _currentVel, 1f / move_speed, Time.Delta);
            rotation = Quaternion.Slerp(Rotation, rotation, MathF.Min(move_speed * Time.Delta, 1f));
        }

        Transform.SetPose(position, rotation);
    }

    private Vector3 Chest => follow_target!.Position + Vector3.UnitY * AvatarSize.Chest;

    // The way from the player's chest has to pass above the ground. Terraces come in steps, so it is eased.
    private float LiftOverHills()
    {
        var needed = MathF.Max(0, LiftOverCliff());
        foreach (var share in (ReadOnlySpan<float>)[0.5f, 0.75f, 1f])
        {
            var point = Vector3.Lerp(Chest, _targetPosition, share);
            if (Physics.Ray(
                    point + Vector3.UnitY * HighestHill, -Vector3.UnitY, out var ground, HighestHill + HillClearance, 1 << Layers.Cells)
                && ground.Object.Tag != CellTemplates.BorderTag)
                needed = MathF.Max(needed, (ground.Point.Y + HillClearance - point.Y) / share);
        }

        return _lift = Vectors.SmoothFollow(_lift, needed, ref _liftSpeed, needed > _lift ? 0.15f : 0.5f, Time.Delta);
    }

    // In the nearer half of the way, where every step of the player changes it. The cliff's face tells exactly how far off it is.
    private float LiftOverCliff()
    {
        var way = _targetPosition - Chest;
        var distance = way.Flat().Length();
        var back = way.Flat().Normalized();
        if (!Physics.Ray(Chest, back, out var face, distance / 2, 1 << Layers.Cells)) return 0;
        if (face.Object.Tag == CellTemplates.BorderTag) return 0;

        var above = face.Point + back * 0.05f + Vector3.UnitY * HighestHill;
        if (!Physics.Ray(above, -Vector3.UnitY, out var edge, HighestHill, 1 << Layers.Cells)) return 0;

        var rise = edge.Point.Y + CliffClearance - Chest.Y;
        return MathF.Min(rise / MathF.Max(face.Distance, NearestCliff), SteepestView) * distance - way.Y;
    }

    private void Tremble()
    {
        if (_shakeTimer <= 0) return;

        _shakeTimer -= Time.Delta;
        var fading = Math.Clamp(_shakeTimer / ShakeFadeSeconds, 0, 1);
        Position += new Vector3(
            MathF.Cos(_shakeTimer * MathF.PI * 8), MathF.Sin(_shakeTimer * MathF.PI * 7), 0) * (0.02f * _shakeIntensity * fading);
    }
}
