using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

/// <summary>Takes the player into a shop's room and out again, behind a fade. The room hangs high over the house.</summary>
public class ShopHandler : Script
{
    /// <summary>Of the room above its house: the same chunks stay awake, and nobody sees it from the ground.</summary>
    public const float RoomHeight = 70f;

    /// <summary>Switched on only while the player is in it.</summary>
    public SceneObject Inside = null!;

    /// <summary>Black, over the whole screen.</summary>
    public Widget EffectImage = null!;

    public Transform PointToGetIn = null!;
    public Transform PointToGetOut = null!;

    private const float RoomReach = 6, LookSeconds = 0.3f;

    private float _alphaValue;
    private bool _isNavigating;
    private bool _isGetIn;
    private bool _isEffectFinished = true;
    private PlayerCharacter? _character;

    /// <summary>
    /// Where to wait for the island after a visit that ended here. Far below a shop's room, nobody who is in it sees the newcomer.
    /// </summary>
    public static Vector3 FindArrival(Vector3 lastPlace) =>
        MathF.Abs(lastPlace.Y - RoomHeight) < RoomReach ? lastPlace with { Y = RoomHeight / 2 } : lastPlace;

    protected override void OnFirstFrame()
    {
        Init();
        var game = TheGame.Get();
        if (game != null) game.beforeSave.Add(this, _ => SaveAtDoor());
        Repeat(0, LookSeconds, MoveVisitorOutside);
    }

    protected override void OnPhysicsStep()
    {
        if (_isEffectFinished) return;

        _alphaValue += _isNavigating ? Time.Step : -Time.Step;
        EffectImage.Alpha = Math.Clamp(_alphaValue, 0, 1);
        if (_isNavigating && _alphaValue >= 1) Move();
        else if (!_isNavigating && _alphaValue <= 0) Init();
    }

    public void Init()
    {
        _isEffectFinished = true;
        _isNavigating = false;
        EffectImage.Object.SetActive(false);
    }

    /// <param name="state">True leads in, false out.</param>
    /// <param name="character">Anybody but the local player is ignored.</param>
    public void UpdateActiveInside(bool state, PlayerCharacter character)
    {
        if (character != PlayerCharacter.GetFirst()) return;

        _character = character;
        _isGetIn = state;
        _isNavigating = true;
        _isEffectFinished = false;
        _alphaValue = 0;
        Inside.SetActive(true);
        EffectImage.Alpha = 0;
        EffectImage.Object.SetActive(true);
        character.DisableControls(this);
    }

    private void Move()
    {
        _isNavigating = false;
        Inside.SetActive(_isGetIn);
        if (_character == null) return;

        Put(_character, _isGetIn ? PointToGetIn : PointToGetOut);
        _character.EnableControls(this);
    }

    private static void Put(PlayerCharacter character, Transform point)
    {
        character.StopMove();
        character.Transform.SetPose(point.Position, point.Rotation);
        character.FaceTorward(point.Position + point.Forward);

        var camera = TheCamera.Get();
        if (camera != null) camera.MoveToTarget(point.Position);
    }

    // The master server remembers the room as the place where the last visit ended, and there is only air now.
    private void MoveVisitorOutside()
    {
        if (Inside.IsActive || !PlayerCharacter.GetFirst().IsAlive(out var player)) return;

        // Nobody climbs so high above the roof.
        var isInTheAir = player.Position.Y > PointToGetOut.Position.Y + RoomHeight / 4;
        if (isInTheAir && Vectors.FlatDistance(player.Position, PointToGetIn.Position) < RoomReach) Put(player, PointToGetOut);
    }

    // The next visit begins with the room switched off, and nothing but air under somebody who stood in it.
    private void SaveAtDoor()
    {
        if (_character == null || !Inside.IsActive) return;

        var isInside = Vector3.Distance(
            _character.Position, PointToGetIn.Position) < Vector3.Distance(_character.Position, PointToGetOut.Position);
        if (isInside) _character.Data.position = PointToGetOut.Position;
    }
}
