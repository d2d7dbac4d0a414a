using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The side of a player that makes things. A recipe is paid for when its time is over, so giving up costs nothing.</summary>
[HookOrder(-90)]   // Right after the controls: in build mode it takes keys away from chat, pause and wheel.
public partial class PlayerCharacterCraft : Script
{
    /// <summary>The pages of recipes that need no station.</summary>
    public List<GroupData> craft_groups = [];

    public float craft_energy = 1f;

    private const float ShortestBarSeconds = 0.1f;
    private const float AtOnceSeconds = 0.01f;

    private PlayerCharacter _character = null!;
    private CraftData? _currentCrafting;
    private SceneObject? _craftProgress;
    private float _craftTimer;

    /// <summary>Something was made without being placed.</summary>
    public Signal<CraftData> onCraft { get; } = new();

    public PlayerCharacter GetCharacter() => _character;
    public bool IsCrafting() => _currentCrafting != null;
    public CraftData? GetCurrentCrafting() => _currentCrafting;
    public float GetCraftProgress() =>
        _currentCrafting is { craft_duration: > AtOnceSeconds } recipe ? _craftTimer / recipe.craft_duration : 0;
    public CraftStation? GetCraftStation() => CraftStation.GetNearestInRange(Position);
    public List<GroupData> GetCraftGroups() => [.. GetCraftStation() == null ? craft_groups : GetCraftStation()!.craft_groups];
    public bool HasLearnt(string craft_id) => _character.Data.IsIDUnlocked(craft_id);
    public int CountTotalCrafted(CraftData craftable) => _character.Data.GetCraftCount(craftable.id);
    public bool HasEnergy() => _character.HasEnergy(craft_energy);

    /// <summary>Items count in the inventory, everything else in the scene.</summary>
    public int CountRequirements(CraftData requirement) =>
        requirement is ItemData item ? _character.Inventory.CountItem(item) : CraftData.CountSceneObjects(requirement);

    /// <summary>The player stands beside something of the group, or holds one. The workbench whose pages are offered counts.</summary>
    public bool IsNear(GroupData group) => _character.IsNearGroup(group) || _character.EquipData.HasItemInGroup(group)
        || (GetCraftStation().IsAlive(out var station) && station.Get<Selectable>()!.HasGroup(group));

    /// <summary>
    /// Free ground ahead, at the avatar's level. What is made over water, off a terrace or in a wall would be out of reach for good.
    /// </summary>
    public bool HasRoomFor(CraftData data) => FindRoom(data) != null;

    public bool CanCraft(CraftData? item, bool skip_near = false)
    {
        if (item == null || !TheGameplay.Get().craftItemActionEnabled || !HasEnergy()) return false;
        if (item is ItemData made && !_character.Inventory.CanGainItem(made, made.craft_quantity)) return false;

        var cost = item.GetCraftCost();
        return cost.IsCoveredBy(_character.Inventory.CountSpendable)
            && cost.craft_requirements.All(needed => CountRequirements(needed.Key) >= needed.Value)
            && (skip_near || cost.craft_near == null || IsNear(cost.craft_near));
    }

    protected override void OnCreate() => _character = Get<PlayerCharacter>()!;

    protected override void OnFrame()
    {
        if (!_character.IsLocal || TheGame.IsPausedNow()) return;
        if (_character.IsDead()) CancelCrafting();

        _buildTimer += Time.Delta;
        _craftTimer += Time.Delta;
        ReleaseUnreachedSpot();
        if (IsBuildMode()) AnswerBuildKeys();
        if (_currentCrafting == null) return;

        if (_character.IsMoving()) CancelCrafting();
        else if (_craftTimer > _currentCrafting.craft_duration) CompleteCrafting();
    }

    /// <summary>What the craft button does: buildings and plants are placed first, the rest is made on the spot.</summary>
    public void StartCraftingOrBuilding(CraftData data)
    {
        var isPlaced = data is ConstructionData or PlantData;
        if (!CanCraft(data) || !_character.Readiness.TryBegin(isPlaced ? Deed.Build : Deed.Craft)) return;

        if (data is ConstructionData construction)
        {
            CraftConstructionBuildMode(construction);
        }
        else if (data is PlantData plant)
        {
            CraftPlantBuildMode(plant, 0);
        }
        else
        {
            CancelBuilding();
            StartCrafting(data);
        }

        TheAudio.SFX("craft", GameSounds.Get(data.craft_sound));
    }

    public void StartCrafting(CraftData? data)
    {
        if (data == null || IsCrafting()) return;

        _currentCrafting = data;
        _craftTimer = 0;
        _character.StopMove();
        _character.StopSleep();
        if (_character.IsFishing()) _character.CancelAction();
        if (data.craft_duration > ShortestBarSeconds && AssetData.Get().action_progress is { } bar)
        {
            _craftProgress = bar.MakeUnder(Object);
            _craftProgress.Get<ActionProgress>()!.duration = data.craft_duration;
        }

        if (data.craft_duration < AtOnceSeconds) CompleteCrafting();
    }

    public void CompleteCrafting()
    {
        if (_currentBuildable != null) CompleteBuilding();
        else if (_currentCrafting != null) CraftCraftable(_currentCrafting);
        StopTimer();
    }

    /// <summary>Ends build mode too.</summary>
    public void CancelCrafting()
    {
        StopTimer();
        CancelBuilding();
    }

    public void PayCraftingCost(CraftData item, bool build = false)
    {
        var cost = item.GetCraftCost();
        foreach (var (ingredient, quantity) in cost.craft_items) _character.Inventory.UseItem(ingredient, quantity);
        foreach (var (group, quantity) in cost.craft_fillers) _character.Inventory.UseItemInGroup(group, quantity);
        _character.SpendEnergy(build ? build_energy : craft_energy);
    }

    /// <summary>Pays for it and makes it at once.</summary>
    public void CraftCraftable(CraftData data)
    {
        if (data is ItemData item) CraftItem(item);
        if (data is ConstructionData construction) CraftConstruction(construction);
        if (data is PlantData plant) CraftPlant(plant, 0);
        if (data is CharacterData animal) CraftCharacter(animal);
    }

    /// <summary>Without room in the backpack it falls to the ground.</summary>
    public void CraftItem(ItemData item, bool pay_craft_cost = true)
    {
        if (!TryPay(item, pay_craft_cost)) return;

        _character.Inventory.GainItem(item, item.craft_quantity);
        CountCrafted(item);
    }

    /// <summary>Right in front of the avatar. Null when it cannot be paid for, as with the next two.</summary>
    public Construction? CraftConstruction(ConstructionData construct, bool pay_craft_cost = true) =>
        CraftAhead<Construction>(construct, pay_craft_cost, place => Construction.Create(construct, place).Object);

    public Plant? CraftPlant(PlantData plant, int stage, bool pay_craft_cost = true) =>
        CraftAhead<Plant>(plant, pay_craft_cost, place => Plant.Create(plant, place, stage).Object);

    public Character? CraftCharacter(CharacterData animal, bool pay_craft_cost = true) =>
        CraftAhead<Character>(animal, pay_craft_cost, place => Craftable.Create(animal, place)!);

    public void LearnCraft(string craft_id) => _character.Data.UnlockID(craft_id);
    public void ResetCraftCount(CraftData craftable) => _character.Data.ResetCraftCount(craftable.id);
    public void ResetCraftCount() => _character.Data.ResetCraftCount();

    private T? CraftAhead<T>(CraftData data, bool pays, Func<Vector3, SceneObject> create) where T : Craftable
    {
        if (!TryPay(data, pays)) return null;

        var made = create(FindRoom(data) ?? PlaceAhead(data));
        CountCrafted(data);
        return made.Get<T>();
    }

    private Vector3 PlaceAhead(CraftData data) =>
        Position + Transform.Forward.Flat() * (data is PlantData ? 0.4f : data is CharacterData ? 0.8f : 1f);

    private Vector3? FindRoom(CraftData data)
    {
        const float Step = 0.3f, Clearance = 0.3f;
        const int Obstacles = ~(1 << Layers.Player | 1 << Layers.Item | 1 << Layers.CullingRing);

        if (!Footing.TryFind(PlaceAhead(data), Step, Step, Footing.Mask, out var ground)) return null;

        var isTaken = FreeSpot.IsBlocked(ground + Vector3.UnitY * (Step + Clearance), Clearance, Obstacles, self: null)
            || FreeSpot.IsCovered(ground, new Vector3(Clearance));
        return isTaken ? null : ground;
    }

    private bool TryPay(CraftData data, bool pays)
    {
        if (!pays) return true;
        if (!CanCraft(data)) return false;

        PayCraftingCost(data);
        return true;
    }

    private void CountCrafted(CraftData data)
    {
        _character.Data.AddCraftCount(data.id, 1);
        onCraft.Raise(data);
    }

    private void StopTimer()
    {
        _currentCrafting = null;
        if (_craftProgress != null) _craftProgress.Destroy();
        _craftProgress = null;
    }
}
