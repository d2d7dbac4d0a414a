using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A player's avatar. Copies of other players have it switched off, so only one's own reads the keys and walks.</summary>
public partial class PlayerCharacter : Wearer
{
    /// <summary>The spot from which the camera watches while clothes are tried on.</summary>
    public Transform? equipment_camera;

    /// <summary>On while clothes are tried on.</summary>
    public SceneObject? character_light;

    /// <summary>A menu scene: the pointer turns the avatar round, and it walks nowhere.</summary>
    public bool controls_menu_enabled;

    public bool movement_enabled = true;

    private const float BonusRefreshSeconds = 0.5f;
    private const float GetUpSeconds = 0.35f;

    private static readonly List<PlayerCharacter> s_playersList = Statics.List<PlayerCharacter>();
    private static readonly object s_defaultHolder = new();
    private static PlayerCharacter? s_playerFirst, s_playerFirstOverride;

    private readonly List<object> _controlHolders = [];
    private PlayerCharacterAnimationCondition? _characterAnimationCondition;
    private AvatarVault? _vault;

    public PlayerCharacterData Data => PlayerCharacterData.Get(player_id);

    /// <summary>This program plays it, and knows under which account.</summary>
    public bool IsLocal => s_playerFirstOverride == this && HasAccount;

    public PlayerCharacterInventory Inventory { get; private set; } = null!;
    public InventoryData InventoryData => Inventory.InventoryData;
    public InventoryData EquipData => Inventory.EquipData;
    public InventoryData GiftData => Inventory.GiftData;
    public PlayerCharacterAttribute? Attributes { get; private set; }
    public PlayerCharacterCombat? Combat { get; private set; }
    public PlayerCharacterJump? Jumping { get; private set; }
    public PlayerCharacterSwim? Swimming { get; private set; }
    public PlayerCharacterClimb? Climbing { get; private set; }
    public PlayerCharacterRide? Riding { get; private set; }
    public PlayerCharacterCraft Crafting { get; private set; } = null!;
    public PlayerCharacterAnim? Animation { get; private set; }
    public PlayerCharacterEmotions? Emotions { get; private set; }

    /// <summary>What it can do now, and why not.</summary>
    public AvatarReadiness Readiness => field ??= new AvatarReadiness(this);

    /// <summary>Nobody holds the controls.</summary>
    public bool controls_enabled => !_controlHolders.Exists(static holder => holder is not SceneThing { IsDestroyed: true });

    /// <summary>In the order in which they came.</summary>
    public static List<PlayerCharacter> GetAll() => s_playersList;

    /// <summary>The one that this program plays; null until the network has identified it.</summary>
    public static PlayerCharacter? GetFirst() => s_playerFirstOverride == null ? null : s_playerFirstOverride;

    /// <summary>The oldest, for menu scenes.</summary>
    public static PlayerCharacter? GetFirstLocal() => s_playerFirst == null ? null : s_playerFirst;

    public static PlayerCharacter? Get(string player_id) => s_playersList.Find(player => player.player_id == player_id);
    public static PlayerCharacter? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_playersList, pos, range);

    public static void SetFirst(PlayerCharacter player) => s_playerFirstOverride = player;

    public static void RemoveFirst(PlayerCharacter player)
    {
        if (s_playerFirstOverride == player) s_playerFirstOverride = null;
    }

    public bool IsDead() => Combat != null && Combat.IsDead();
    public bool HasEnergy(float energy) => Attributes == null || Attributes.GetAttributeValue(AttributeType.Energy) >= energy;
    public bool IsBuildMode() => Crafting != null && Crafting.IsBuildMode();
    public bool IsJumping() => Jumping != null && Jumping.IsJumping();
    public bool IsSwimming() => Swimming != null && Swimming.IsSwimming();
    public bool IsClimbing() => Climbing != null && Climbing.IsClimbing();

    /// <summary>On an animal, or wearing a vehicle; <see cref="Readiness"/> tells which.</summary>
    public bool IsRiding() => Riding != null && Riding.IsRiding();

    public AnimalRide? GetMount() => Riding != null ? Riding.GetAnimal() : null;
    public Vector3 GetPosition() => GetMount().IsAlive(out var mount) ? mount.Position : Position;
    public void ShowEmotionSelector() => EventBus.Raise(new EmotesRequested());

    /// <summary>It is swung over an edge or onto a back.</summary>
    public bool IsVaulting => IsSwung || (Riding != null && Riding.IsHopping);

    /// <summary>Out of a bed, to where it lay down from.</summary>
    public bool IsGettingUp => _vault != null && _vault.IsReturning;

    public bool IsControlsEnabled() => controls_enabled && !(TheUI.Get() != null && TheUI.Get()!.IsFullPanelOpened());
    public bool IsControlMenuEnabled() => controls_menu_enabled;
    public bool IsMovementEnabled() => !IsHeld && !IsSwung;

    /// <summary>A key was pressed that takes it off a ladder or a mount.</summary>
    public bool IsReleasePressed() =>
        PlayerControls.Get().IsAlive(out var keys) && (keys.IsPressAction() || keys.IsPressJump()) && IsControlsEnabled();

    /// <summary>Whether the nearest thing of a group is within reach.</summary>
    public bool IsNearGroup(GroupData group)
    {
        var nearest = Selectable.GetNearestGroup(group, Position);
        return nearest != null && nearest.IsInUseRange(Position);
    }

    private bool IsHeldByAnimation => _characterAnimationCondition != null && _characterAnimationCondition.controlLocked;
    private bool IsHeld => !movement_enabled || _isAction || IsHeldByAnimation || IsClimbing();

    // Keys steer it meanwhile, and it walks on as soon as it lands.
    private bool IsSwung => _vault != null && _vault.IsUnderWay;
    private bool IsHalted => IsDead() || TheGame.IsPausedNow();

    protected override void OnCreate()
    {
        if (s_playerFirst == null) s_playerFirst = this;
        s_playersList.Add(this);

        Walk = Object.Add<ClickedWalk>();
        Inventory = Get<PlayerCharacterInventory>()!;
        Attributes = Get<PlayerCharacterAttribute>();
        Combat = Get<PlayerCharacterCombat>();
        Jumping = Get<PlayerCharacterJump>();
        Swimming = Get<PlayerCharacterSwim>();
        Climbing = Get<PlayerCharacterClimb>();
        Riding = Get<PlayerCharacterRide>();
        _vault = Get<AvatarVault>();
        Crafting = Get<PlayerCharacterCraft>()!;
        Animation = Get<PlayerCharacterAnim>();
        Emotions = Get<PlayerCharacterEmotions>();
        _characterAnimationCondition = GetBelow<PlayerCharacterAnimationCondition>();
        FindBody();

        controls_menu_enabled = TheGameplay.Get().isMenuScene;
        if (controls_menu_enabled) DisableControls();
    }

    protected override void OnFirstFrame()
    {
        Walk.Prepare();
        Repeat(0, BonusRefreshSeconds, SumSpeedBonus);
        var game = TheGame.Find();
        if (game == null) return;

        game.onPause.Add(OnPause);
        game.onNewDay.Add(OnNewDay);
    }

    protected override void OnFrame()
    {
        if (IsHalted) return;

        // A figure in a menu stands on a stage, not at a place in the world.
        if (!controls_menu_enabled && HasAccount) Data.position = GetPosition();
        Walk.Arrive();
        var keys = PlayerControls.Get();

        // In a panel the gamepad's buttons mean something else.
        if (keys == null || keys.IsGamePad() && Focus.IsInWindow) return;

        if (keys.IsPressAction() && IsControlsEnabled() && !_isAction && !IsClimbing()) InteractWithNearest();
        if (keys.IsPressAttack() && IsControlsEnabled() && Readiness.TryBegin(Deed.Attack) && IsMovementEnabled()) UseTool();
        if (keys.IsPressJump() && IsControlsEnabled()) JumpOrGetOff();
    }

    protected override void OnContactBegin(Contact contact)
    {
        var thing = contact.Other.Get<Selectable>();
        if (thing != null && GetFirst() == this) thing.AutoUse(this);
    }

    private void UseTool()
    {
        if (Get<PlayerCharacterHoe>().IsAlive(out var hoe) && hoe.IsHoeInHand) hoe.HoeAhead(hoe.hoe_range);
        else AttackNearest();
    }

    // Off a bed or a vehicle. An animal and a ladder hear the key themselves.
    private void JumpOrGetOff()
    {
        if (IsSleeping())
        {
            StopSleep();
            if (_vault != null) _vault.Return(GetUpSeconds);
        }
        else if (IsMovementEnabled() && Readiness.Find(Deed.Jump) == Hindrance.Vehicle)
        {
            Inventory.PutAway(EquipSlot.Vehicle);
        }
        else if (Jumping != null)
        {
            Jumping.Jump();
        }
    }

    protected override void OnDestroy() => s_playersList.Remove(this);

    /// <summary>
    /// Takes keys and clicks away until the same holder gives them back or is destroyed. All calls without a holder count as one.
    /// </summary>
    public void DisableControls(object? holder = null)
    {
        holder ??= s_defaultHolder;
        if (!_controlHolders.Contains(holder)) _controlHolders.Add(holder);
        StopAutoMove();
    }

    /// <summary>The controls are back when nobody else holds them.</summary>
    public void EnableControls(object? holder = null) => _controlHolders.Remove(holder ?? s_defaultHolder);

    public void EnableMovement() => movement_enabled = true;

    public void DisableMovement()
    {
        movement_enabled = false;
        StopAutoMove();
    }

    public void Kill()
    {
        if (Combat != null) Combat.Kill();
    }

    public void SpendEnergy(float energy)
    {
        if (Attributes != null) Attributes.AddAttribute(AttributeType.Energy, -energy);
    }

    public void TriggerAnim(string anim, float duration = 0f) => onTriggerAnim.Raise(anim, duration);

    public void TriggerAnim(string anim, Vector3 face_at, float duration = 0f)
    {
        FaceTorward(face_at);
        TriggerAnim(anim, duration);
    }

    /// <summary>Plays one of the movements that the avatar's <see cref="PlayerCharacterAnim"/> names.</summary>
    public void TriggerAnim(Func<PlayerCharacterAnim, string> movement, Vector3 face_at, float duration = 0f) =>
        TriggerAnim(Animation == null ? "" : movement(Animation), face_at, duration);

    /// <summary>The body follows in the next steps. A point straight above or below changes nothing.</summary>
    public void FaceTorward(Vector3 pos)
    {
        var way = (pos - Position).Flat();
        if (way.Length() > 0.01f) facing = way.Normalized();
    }

    private void OnNewDay()
    {
        if (Attributes == null || !TheGameplay.Get().playerAttributesEnabled) return;

        Attributes.ResetAttribute(AttributeType.Health);
        Attributes.ResetAttribute(AttributeType.Energy);
    }

    private void OnPause(bool paused)
    {
        if (paused && _rigid != null) _rigid.Velocity = Vector3.Zero;
    }
}
