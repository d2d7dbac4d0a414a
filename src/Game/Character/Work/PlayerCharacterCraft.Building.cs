using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

// Build mode: a ghost follows the pointer, the player chooses a spot, walks there and builds.
public partial class PlayerCharacterCraft
{
    public float build_energy = 2f;
    public Key rotate_key = Key.R;

    // The key that began build mode must not confirm it too.
    private const float ConfirmAfterSeconds = 0.5f;
    private const float RestSeconds = 1f;

    private Buildable? current_buildable;
    private CraftData? current_build_data;
    private Action<Buildable>? build_callback;
    private Func<bool>? _condition;
    private float build_timer;
    private bool clicked_build;
    private bool build_pay_cost;

    public Signal<Buildable> onBuild { get; } = new();

    /// <summary>The player has chosen a spot where the ghost may not stand.</summary>
    public Signal onSpotRefused { get; } = new();

    public bool IsBuildMode() => current_buildable != null && current_buildable.IsBuilding();
    public bool CanBuild() => IsBuildMode() && build_timer > ConfirmAfterSeconds;
    public Buildable? GetCurrentBuildable() => current_buildable;

    /// <summary>A spot was clicked, and the avatar is on its way there.</summary>
    public bool ClickedBuild() => clicked_build;

    /// <param name="callback">Called with the finished thing.</param>
    public void CraftConstructionBuildMode(ConstructionData item, bool pay_craft_cost = true, Action<Buildable>? callback = null) =>
        EnterBuildMode(item, pay_craft_cost, callback, () => Construction.CreateBuildMode(item, Position + Transform.Forward));

    /// <inheritdoc cref="CraftConstructionBuildMode"/>
    public void CraftPlantBuildMode(PlantData plant, int stage, bool pay_craft_cost = true, Action<Buildable>? callback = null) =>
        EnterBuildMode(plant, pay_craft_cost, callback, () => Plant.CreateBuildMode(plant, Position, stage));

    /// <inheritdoc cref="CraftConstructionBuildMode"/>
    public void CraftCharacterBuildMode(CharacterData item, bool pay_craft_cost = true, Action<Buildable>? callback = null) =>
        EnterBuildMode(item, pay_craft_cost, callback, () => Character.CreateBuildMode(item, Position + Transform.Forward));

    /// <summary>
    /// The placement that has just begun is given up when, in the end, this is not so any more: its item has left the slot.
    /// </summary>
    public void BuildOnlyIf(Func<bool> condition)
    {
        if (IsBuildMode()) _condition = condition;
    }

    /// <summary>Chooses a spot and walks there.</summary>
    public void TryBuildAt(Vector3 pos)
    {
        if (clicked_build || IsCrafting() || !TryChoose(pos)) return;

        clicked_build = true;
        character.MoveTo(pos);
    }

    /// <summary>Where the ghost stands.</summary>
    public void StartCraftBuilding()
    {
        if (current_buildable != null) StartCraftBuilding(current_buildable.Position);
    }

    public void StartCraftBuilding(Vector3 pos)
    {
        if (IsCrafting() || !CanAffordBuilding() || !TryChoose(pos)) return;

        character.FaceTorward(pos);
        StartCrafting(current_build_data);
    }

    public void CompleteBuilding()
    {
        if (current_buildable != null) CompleteBuilding(current_buildable.Position);
    }

    public void CompleteBuilding(Vector3 pos)
    {
        if (current_crafting is not { } recipe || !CanAffordBuilding() || !TryChoose(pos)) return;

        var built = current_buildable!;
        var callback = build_callback;
        character.FaceTorward(pos);
        if (build_pay_cost) PayCraftingCost(recipe, build: true);
        built.FinishBuild();
        character.Data.AddCraftCount(recipe.id, 1);

        LeaveBuildMode();
        character.StopAutoMove();
        EventBus.Raise(new SelectionSpent());
        TheAudio.SFX("craft", GameSounds.Get(built.build_audio));
        onBuild.Raise(built);
        callback?.Invoke(built);
        character.TriggerAction(RestSeconds);
    }

    public void CancelBuilding()
    {
        if (current_buildable == null) return;

        // The timer would make the thing after all, right in front of the avatar.
        StopTimer();
        if (clicked_build) character.StopAutoMove();
        current_buildable.Object.Destroy();
        LeaveBuildMode();
    }

    private void EnterBuildMode(CraftData data, bool pays, Action<Buildable>? callback, Func<Craftable> createGhost)
    {
        if (pays && !CanCraft(data)) return;

        CancelCrafting();
        var ghost = createGhost();
        current_buildable = ghost.Get<Buildable>();
        if (current_buildable == null)
        {
            ghost.Object.Destroy();
            return;
        }

        current_build_data = data;
        build_callback = callback;
        build_pay_cost = pays;
        build_timer = 0;
        character.StopAutoMove();
        current_buildable.StartBuild(character);
    }

    private void LeaveBuildMode()
    {
        current_buildable = null;
        current_build_data = null;
        build_callback = null;
        _condition = null;
        clicked_build = false;
    }

    // The station need not be near any more: the spot may be far from it.
    private bool CanAffordBuilding()
    {
        if (current_buildable == null) return false;
        if ((!build_pay_cost || CanCraft(current_build_data, skip_near: true)) && _condition?.Invoke() != false) return true;

        CancelBuilding();
        return false;
    }

    private bool TryChoose(Vector3 pos)
    {
        if (current_buildable == null) return false;

        current_buildable.SetBuildPositionTemporary(pos);
        if (!current_buildable.CheckIfCanBuild())
        {
            onSpotRefused.Raise();
            return false;
        }

        current_buildable.SetBuildPosition(pos);
        return true;
    }

    // Something was in the way, or the player steers elsewhere: the next click chooses again.
    private void ReleaseUnreachedSpot()
    {
        if (!clicked_build || !IsBuildMode() || character.IsAutoMove() || IsCrafting()) return;

        clicked_build = false;
        current_buildable!.ReleaseBuildPosition();
    }

    private void AnswerBuildKeys()
    {
        var keys = PlayerControls.Get();
        if (keys == null || !character.IsControlsEnabled() || Focus.IsTyping) return;

        if (Input.IsPressed(rotate_key) || Gamepad.IsPressed(GamepadButton.West))
            current_buildable!.RotateManually(current_buildable.IsGrid() ? 90 : 45);

        var ends = keys.IsPressUICancel() || keys.IsPressPause() || keys.IsPressEmotion();
        var confirms = keys.IsPressUISelect() || keys.IsPressAction();
        if (!ends && !confirms) return;

        keys.SwallowPresses();
        if (ends) CancelBuilding();
        else if (CanBuild() && !character.IsDoingAction()) Confirm();
    }

    // With the mouse the ghost may stand far away, and then the avatar walks there as after a click.
    private void Confirm()
    {
        var spot = current_buildable!.Position;
        if (PlayerControls.Get()!.IsGamePad() || Vector3.Distance(Position, spot) <= current_buildable.build_distance) StartCraftBuilding();
        else TryBuildAt(spot);
    }
}
