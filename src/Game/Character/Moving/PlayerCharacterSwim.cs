using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Swimming is walking on the water's collider with the model sunk into it. Where the sea is shallow the model walks on its bed. A copy of
/// another player swims when its animator says so, or when it would stand on deep water.
/// </summary>
public class PlayerCharacterSwim : Script
{
    public float swim_speed = 1f;

    /// <summary>Lost in each real second.</summary>
    public float swim_energy = 1f;

    public int water_layer = 1 << Layers.Water;

    /// <summary>Walls that keep animals ashore and let people through.</summary>
    public int water_obstacle_layer = 1 << Layers.WaterObstacle;

    /// <summary>Holds the model.</summary>
    public Transform? swim_mesh_offset;

    public float swim_offset_y = -1f;
    public Template? swim_start_fx, swim_ongoing_fx;
    public string swim_start_audio = "";

    private const float ChangeSeconds = 0.3f;

    // Deeper water carries. On the way back the feet look for the ground a little later.
    private const float StartDepth = 0.44f, EndDepth = 0.38f;
    private const float SplashSeconds = 1f;
    private const float HighestBank = 0.6f;
    private const float BankReach = 0.55f;

    private const float SwingSpeed = 4f;

    private PlayerCharacter _character = null!;
    private AvatarVault _vault = null!;
    private Animator? _animator;
    private SceneObject? _swimmingFx;
    private Vector3 _swimMeshTpos;
    private bool _isSwimming, _isOnWater;
    private float _depth;

    // On sand or in the shallows, by something in front.
    private bool IsHeldUp =>
        !_vault.IsUnderWay && _character.IsFronted() && _character.IsGrounded() && _character.GetMount() == null;

    // At a round corner of a bank one stands on the water, which is too shallow to swim there. Sand is a little higher.
    private bool IsAtSeaLevel => Position.Y < Coast.SeaLevel + 0.02f;

    public bool IsSwimming() => _isSwimming;

    protected override void OnCreate()
    {
        _character = Get<PlayerCharacter>()!;
        _vault = Get<AvatarVault>()!;
        _animator = GetBelow<Animator>();
        if (swim_mesh_offset != null) _swimMeshTpos = swim_mesh_offset.LocalPosition;
        foreach (var layer in PhysicsTool.LayerMaskToLayers(water_obstacle_layer)) Physics.SetLayersCollide(Object.Layer, layer, false);

        _swimmingFx = swim_ongoing_fx?.MakeUnder(Object);
        if (_swimmingFx != null) _swimmingFx.SetActive(false);
    }

    protected override void OnPhysicsStep()
    {
        if (!_character.Enabled || TheGame.IsPausedNow() || _character.IsDead()) return;

        _isOnWater = !_vault.IsUnderWay
            && Physics.Ray(_character.GetColliderCenter(), -Vector3.UnitY, out _, _character.GetColliderHeightRadius(), water_layer);
        if (!(_isSwimming ? _isOnWater : IsHeldUp) || !TryFindBank(out var bank)) return;

        _isOnWater = false;
        StopSwimming();
        _vault.Begin(bank, MathF.Max(ChangeSeconds, Vector3.Distance(bank, Position) / SwingSpeed));
    }

    protected override void OnFrame()
    {
        _depth = FindDepth();
        // While its owner is still loading, the animator says nothing yet.
        if (!_character.Enabled) Show(_animator != null && _animator.IsSet("Swim") || _depth > StartDepth);
        else if (!TheGame.IsPausedNow() && !_character.IsDead()) Swim();

        if (swim_mesh_offset != null) Sink(swim_mesh_offset);
    }

    /// <summary>A jetty is low enough to be swung onto from water and sand.</summary>
    public static bool IsDeck(in Hit hit) =>
        hit.Object.GetAbove<MapObjectControl>().IsAlive(out var placed) && placed.entry?.solid == Solid.Deck;

    public void StartSwim()
    {
        if (_isSwimming) return;

        Show(true);
        TheLogger.Log($"Player {_character.player_id} starts swimming");
    }

    public void StopSwimming()
    {
        if (!_isSwimming) return;

        Show(false);
        TheLogger.Log($"Player {_character.player_id} stops swimming");
    }

    private void Swim()
    {
        if (_depth > (_isSwimming ? EndDepth : StartDepth)) StartSwim();
        else StopSwimming();

        if (_isSwimming && _character.Attributes != null)
            _character.Attributes.AddAttribute(AttributeType.Energy, -swim_energy * Time.Delta);
    }

    private void Show(bool swims)
    {
        if (swims == _isSwimming) return;

        _isSwimming = swims;
        if (_swimmingFx != null) _swimmingFx.SetActive(swims);
        if (!swims) return;

        if (swim_start_fx != null) swim_start_fx.Make(Position).Destroy(SplashSeconds);
        PositionalSound.Play(_character.Enabled ? "character" : "other swimmers", swim_start_audio, Position);
    }

    // As quickly as the pose changes, at every frame rate.
    private void Sink(Transform holder)
    {
        var place = _swimMeshTpos + Vector3.UnitY * (_isSwimming ? swim_offset_y : float.IsFinite(_depth) ? -_depth : 0);
        if (holder.LocalPosition != place)
            holder.LocalPosition = Vectors.MoveToward(holder.LocalPosition, place, MathF.Abs(swim_offset_y) / ChangeSeconds * Time.Delta);
    }

    // Of the water below the avatar; 0 on land. Copies have no sense of the ground.
    private float FindDepth()
    {
        if (_character.Enabled && !_isOnWater) return 0;
        if (MakeGrid.current != null) return MakeGrid.current.ground.GetWadingDepthAt(Position);
        return _character.Enabled || Position.Y < Coast.SeaLevel + 0.1f ? float.PositiveInfinity : 0;
    }

    /// <summary>A low bank straight ahead, with room to stand on it. From sand one needs that only for a jetty.</summary>
    private bool TryFindBank(out Vector3 bank)
    {
        bank = default;
        if (!_character.IsMoving() || !_character.IsMovementEnabled()) return false;

        var heading = _character.GetMove().Flat().Normalized();
        var above = Position + heading * BankReach + Vector3.UnitY * HighestBank;
        if (!Physics.Ray(above, -Vector3.UnitY, out var hit, HighestBank - 0.05f, Layers.Ground)) return false;

        // Out of the sea one wades.
        if (_isSwimming || IsAtSeaLevel ? hit.Layer == Layers.Floor : !IsDeck(hit)) return false;

        bank = hit.Point;
        return _vault.HasRoomAt(bank);
    }
}
