using System.Numerics;
using Combat;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>The dressed body of a fighter. It runs as its object moves, so it fits copies on the network too.</summary>
public class FighterLook : Script
{
    // A little larger than on the island, for a camera that is far away.
    private const float Size = 1.3f;
    private const float WeaponSize = 1.45f;
    private const float ShortestFlashSeconds = 0.22f;
    private const float SlowestRun = 0.5f;

    private static readonly string[] s_triggers = Enum.GetNames<FighterMove>();
    private static readonly Color s_flash = new(2.4f, 1.25f, 1.15f);

    private Fighter _fighter = null!;
    private Animator? _animator;
    private SkinnedRenderer _skin = null!;
    private SceneObject? _held;
    private Vector3 _lastPosition;
    private Vector3 _velocity;
    private float _runSpeed;
    private float _flashSeconds;
    private float _flashLeft;
    private bool _isDead;

    public Animator Animator => _animator != null ? _animator : DressAsStranger();

    /// <param name="model">The object that is turned to where the fighter looks.</param>
    /// <param name="isPlayer">Wears the clothes of an account; anybody else is a stranger.</param>
    public static FighterLook AddTo(SceneObject model, bool isPlayer)
    {
        var root = new SceneObject("Look", model);
        root.Transform.LocalScale = new Vector3(Size);
        return root.Add<FighterLook>(look =>
        {
            if (isPlayer) look.Wear(AddTwin(root));
        });
    }

    protected override void OnCreate() => _fighter = GetAbove<Fighter>()!;

    protected override void OnFirstFrame()
    {
        _lastPosition = Position;
        if (_animator == null) DressAsStranger();
    }

    protected override void OnLateFrame()
    {
        if (Time.Delta <= 0) return;

        _velocity = Vector3.Lerp(_velocity, (Position - _lastPosition).Flat() / Time.Delta, MathF.Min(1, 20 * Time.Delta));
        _lastPosition = Position;
        Animator.Enabled = BattleEffects.IsInView(Position);
        if (Animator.Enabled && _fighter.DrivesAnimator) AnimateRun();
        if (_flashLeft > 0) ShowFlash();
    }

    /// <summary>Puts the model of a weapon into its hand; null empties the hands.</summary>
    public void Hold(string? weapon)
    {
        if (_held != null) _held.Destroy();
        _held = null;
        if (GameModels.Get(weapon ?? "") is not { } model) return;

        _held = model.AddTo(new TransformCatalog(Animator.Transform)[(string)model.Notes["worn_at"]!].Object);
        _held.Transform.LocalScale = new Vector3(WeaponSize);
        _held.SetLayerOfAll(Layers.Fighter);
    }

    public void Play(FighterMove move)
    {
        // Out of the picture the animator rests, and a trigger would wait there until the fighter is seen again.
        if (_isDead || !_fighter.DrivesAnimator || !Animator.Enabled && move != FighterMove.Death) return;

        _isDead = move == FighterMove.Death;
        if (move != FighterMove.Hurt) Animator.ResetTrigger(s_triggers[(int)FighterMove.Hurt]);
        Animator.SetTrigger(s_triggers[(int)move]);
    }

    /// <summary>Lights up and is squashed for a moment, or for the given seconds when that is longer.</summary>
    public void Flash(float seconds)
    {
        _flashSeconds = MathF.Max(ShortestFlashSeconds, seconds);
        _flashLeft = _flashSeconds;
    }

    // Not in the template: by now the fighter has its network id, from which every game draws the same stranger.
    private Animator DressAsStranger()
    {
        var id = GetAbove<NetworkPrefab>()!.NetworkID.Value;
        return Wear(Villager.Stranger((int)(id % int.MaxValue)).AddTo(Object));
    }

    private Animator Wear(SceneObject body)
    {
        body.SetLayerOfAll(Layers.Fighter);
        _skin = body.FindChild("SkinHead")!.Get<SkinnedRenderer>()!;
        _runSpeed = FighterMoves.RunSpeed * Size;
        _animator = body.Get<Animator>()!;
        _animator.Plan = FighterMoves.Plan;
        return _animator;
    }

    private static SceneObject AddTwin(SceneObject root)
    {
        var person = GameModels.Get("female")!;
        var body = person.AddTo(root);
        body.SetLayerOfAll(Layers.Fighter);
        body.Add<Animator>();
        body.Add<AvatarFace>(face => face.moods = person.Notes["moods"]!.AsObject());
        root.Add<CustomPlayerCharacter>(twin => twin.player_id = Wearer.NoAccount);
        AvatarOutfit.AddTwin(root, body);
        return body;
    }

    private void AnimateRun()
    {
        var speed = _velocity.Length();
        Animator.Set("Move", speed > SlowestRun);
        if (speed <= SlowestRun) return;

        var way = Vector3.Transform(_velocity / speed, Quaternion.Conjugate(Rotation));
        Animator.Set("MoveX", way.X);
        Animator.Set("MoveZ", way.Z);
        Animator.Set("Pace", Math.Clamp(speed / _runSpeed, 0.6f, 1.6f));
    }

    private void ShowFlash()
    {
        _flashLeft = MathF.Max(0, _flashLeft - Time.Delta);
        var strength = _flashLeft / _flashSeconds;
        _skin.TintFigure(
            new Color(float.Lerp(1, s_flash.R, strength), float.Lerp(1, s_flash.G, strength), float.Lerp(1, s_flash.B, strength)));
        Transform.LocalScale = Size * new Vector3(1 + 0.14f * strength, 1 - 0.1f * strength, 1 + 0.14f * strength);
    }
}
