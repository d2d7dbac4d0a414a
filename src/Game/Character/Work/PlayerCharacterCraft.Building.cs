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

    private Buildable? _currentBuildable;
    private CraftData? _currentBuildData;
    private Action<Buildable>? _buildCallback;
    private Func<bool>? _condition;
    private float _buildTimer;
    private bool _clickedBuild;
    private bool _buildPayCost;

    public Signal<Buildable> onBuild { get; } = new();

    /// <summary>The player has chosen a spot where the ghost may not stand.</summary>
    public Signal onSpotRefused { get; } = new();

    public bool IsBuildMode() => _currentBuildable != null && _currentBuildable.IsBuilding();

    /// <summary>The seeds or the piece that it is to place are still in their slot.</summary>
    public bool HasWhatItBuilds => IsBuildMode() && _condition?.Invoke() != false;

    public bool CanBuild() => IsBuildMode() && _buildTimer > ConfirmAfterSeconds;
    public Buildable? GetCurrentBuildable() => _currentBuildable;

    /// <summary>Nobody asked for this placement: it follows the one before while there are seeds.</summary>
    public bool GoesOn { get; private set; }

    /// <summary>A spot was clicked, and the avatar is on its way there.</summary>
    public bool ClickedBuild() => _clickedBuild;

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

    /// <summary>The placement that has just begun goes on with the one before, so it leaves alone what does not fit.</summary>
    public void GoOn() => GoesOn = IsBuildMode();

    /// <summary>A press there chooses it for the ghost. On the way to a chosen spot, one elsewhere gives up a building.</summary>
    public bool TakesSpot(Vector3 pos) =>
        (!_clickedBuild || _currentBuildData is PlantData) && (!GoesOn || _currentBuildable!.CanBuildAt(pos));

    /// <summary>Chooses a spot and walks there.</summary>
    public void TryBuildAt(Vector3 pos)
    {
        if (_clickedBuild || IsCrafting() || !TryChoose(pos)) return;

        // A ladder stands below the cliff that was clicked.
        _clickedBuild = true;
        _character.MoveTo(_currentBuildable!.Position);
    }

    /// <summary>
    /// Another spot is clicked while the avatar is on its way to the chosen one. That gives up a building, but who sows chooses again.
    /// </summary>
    public void LeaveChosenSpot()
    {
        if (_currentBuildData is not PlantData)
        {
            CancelCrafting();
            return;
        }

        StopTimer();
        _character.StopAutoMove();
        ReleaseSpot();
    }

    /// <summary>Where the ghost stands.</summary>
    public void StartCraftBuilding()
    {
        if (_currentBuildable != null) StartCraftBuilding(_currentBuildable.Position);
    }

    public void StartCraftBuilding(Vector3 pos)
    {
        if (IsCrafting() || !CanAffordBuilding() || !TryChoose(pos)) return;

        _character.FaceTorward(pos);
        StartCrafting(_currentBuildData);
    }

    public void CompleteBuilding()
    {
        if (_currentBuildable != null) CompleteBuilding(_currentBuildable.Position);
    }

    public void CompleteBuilding(Vector3 pos)
    {
        if (_currentCrafting is not { } recipe || !CanAffordBuilding() || !TryChoose(pos)) return;

        var built = _currentBuildable!;
        var callback = _buildCallback;
        _character.FaceTorward(pos);
        if (_buildPayCost) PayCraftingCost(recipe, build: true);
        built.FinishBuild();
        if (built.Get<Construction>().IsAlive(out var construction)) construction.TellThatFriendsMissIt();
        _character.Data.AddCraftCount(recipe.id, 1);

        LeaveBuildMode();
        _character.StopAutoMove();
        EventBus.Raise(new SelectionSpent());
        TheAudio.SFX("craft", GameSounds.Get(built.build_audio));
        onBuild.Raise(built);
        callback?.Invoke(built);
        _character.TriggerAction(RestSeconds);
    }

    public void CancelBuilding()
    {
        if (_currentBuildable == null) return;

        // The timer would make the thing after all, right in front of the avatar.
        StopTimer();
        if (_clickedBuild) _character.StopAutoMove();
        _currentBuildable.Object.Destroy();
        LeaveBuildMode();
    }

    private void EnterBuildMode(CraftData data, bool pays, Action<Buildable>? callback, Func<Craftable> createGhost)
    {
        if ((pays && !CanCraft(data)) || !_character.Readiness.TryBegin(Deed.Build)) return;

        CancelCrafting();
        var ghost = createGhost();
        _currentBuildable = ghost.Get<Buildable>();
        if (_currentBuildable == null)
        {
            ghost.Object.Destroy();
            return;
        }

        _currentBuildData = data;
        _buildCallback = callback;
        _buildPayCost = pays;
        _buildTimer = 0;
        _character.StopAutoMove();
        _currentBuildable.StartBuild(_character);
    }

    private void LeaveBuildMode()
    {
        _currentBuildable = null;
        _currentBuildData = null;
        _buildCallback = null;
        _condition = null;
        _clickedBuild = false;
        GoesOn = false;
    }

    // The station need not be near any more: the spot may be far from it.
    private bool CanAffordBuilding()
    {
        if (_currentBuildable == null) return false;
        if ((!_buildPayCost || CanCraft(_currentBuildData, skip_near: true)) && _condition?.Invoke() != false) return true;

        CancelBuilding();
        return false;
    }

    private bool TryChoose(Vector3 pos)
    {
        if (_currentBuildable == null) return false;

        if (!_currentBuildable.CanBuildAt(pos))
        {
            onSpotRefused.Raise();
            return false;
        }

        _currentBuildable.SetBuildPosition(pos);
        return true;
    }

    // Something was in the way, or the player steers elsewhere: the next click chooses again.
    private void ReleaseUnreachedSpot()
    {
        if (!_clickedBuild || !IsBuildMode() || _character.IsAutoMove() || IsCrafting()) return;

        ReleaseSpot();
    }

    private void ReleaseSpot()
    {
        _clickedBuild = false;
        _currentBuildable!.ReleaseBuildPosition();
    }

    private void AnswerBuildKeys()
    {
        var keys = PlayerControls.Get();
        if (keys == null || !_character.IsControlsEnabled() || Focus.IsTyping) return;

        if (Input.IsPressed(rotate_key) || Gamepad.IsPressed(GamepadButton.West))
            _currentBuildable!.RotateManually(_currentBuildable.IsGrid() ? 90 : 45);

        var ends = keys.IsPressUICancel() || keys.IsPressPause() || keys.IsPressEmotion();
        // With seeds left nobody waits for an answer, so Return opens the chat. On a gamepad, the action key is also the one that confirms.
        var isReturn = keys.IsPressUISelect() && !keys.IsPressAction();
        var confirms = isReturn ? !GoesOn : keys.IsPressAction() && WorldPress.FindAtHand(_character) == null;
        if (!ends && !confirms) return;

        keys.SwallowPresses();
        if (ends) CancelBuilding();
        else if (CanBuild() && !_character.IsDoingAction()) Confirm();
    }

    // With the mouse the ghost may stand far away, and then the avatar walks there as after a click.
    private void Confirm()
    {
        var spot = _currentBuildable!.Position;
        if (PlayerControls.Get()!.IsGamePad() || Vector3.Distance(Position, spot) <= _currentBuildable.build_distance) StartCraftBuilding();
        else TryBuildAt(spot);
    }
}
