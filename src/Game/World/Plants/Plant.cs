using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>A crop or a tree that grows through its stages, each of which is a template of its own, and may bear fruit.</summary>
public partial class Plant : Craftable
{
    public PlantData? data;
    public int growth_stage;

    /// <summary>The unit of both waits.</summary>
    public TimeType time_type = TimeType.GameDays;
    public float grow_time = 1f;
    public bool grow_require_water = true;
    public bool regrow_on_death;
    public float soil_range = 1f;

    public ItemData? fruit;
    public float fruit_grow_time;
    public bool fruit_require_water = true;
    public bool has_fruit;
    public bool death_on_harvest;

    /// <summary>Shown while it has fruit, and the other one while it has none.</summary>
    public SceneObject? fruit_model, bare_model;
    public Template? gather_fx;
    public string gather_audio = "";

    /// <summary>It was sown or restored while the game ran; the scene did not bring it.</summary>
    public bool was_spawned;

    private const string TimeTag = "grow_time", WaterTag = "water", FruitTag = "fruit";

    private Selectable _selectable = null!;
    private Buildable _buildable = null!;
    private Destructible _destruct = null!;
    private UniqueID _uniqueId = null!;
    private Soil? _soil;
    private ClockWait? _growth;
    private SlowTimer _updateTimer = SlowTimer.Start();

    public SowedPlantData? SaveData => Saved.GetSowedPlant(GetUID());

    private static PlayerData Saved => PlayerData.LoadLast();

    private ClockWait Growth => _growth ??= new(_uniqueId, TimeTag, time_type);

    private int nb_stages => Math.Max(1, data?.growth_stage_prefabs.Count ?? 0);

    public override IdData? GetData() => data;
    public Selectable GetSelectable() => _selectable;
    public Destructible GetDestructible() => _destruct;
    public Buildable GetBuildable() => _buildable;
    public bool HasUID() => _uniqueId.HasUID();
    public string GetUID() => _uniqueId.unique_id;
    public string GetSubUID(string tag) => _uniqueId.GetSubUID(tag);
    public bool HasGroup(GroupData? group) => data?.HasGroup(group) == true || _selectable.HasGroup(group);

    public bool IsDead() => _destruct.IsDead();
    public bool IsBuilt() => !IsDead() && !_buildable.IsBuilding();
    public bool IsFullyGrown() => growth_stage + 1 >= nb_stages;
    public bool HasFruit() => has_fruit;

    /// <summary>What it grows next is ripe.</summary>
    public bool IsNearlyRipe => growth_stage + 2 >= nb_stages;

    public bool HasWater() => Saved.GetCustomInt(GetSubUID(WaterTag)) > 0 || (_soil != null && _soil.IsWatered());

    /// <summary>When the present wait began: a day, or an hour of the whole game.</summary>
    public float GetGrowTime() => Saved.GetCustomFloat(GetSubUID(TimeTag));

    public bool GrowTimeFinished() => Growth.HasPassed(grow_time);
    public bool FruitGrowTimeFinished() => Growth.HasPassed(fruit_grow_time);

    protected override void OnCreate()
    {
        base.OnCreate();
        s_plantList.Add(this);
        _selectable = Get<Selectable>()!;
        _buildable = Get<Buildable>()!;
        _destruct = Get<Destructible>()!;
        _uniqueId = Get<UniqueID>()!;
        _selectable.onDestroy.Add(OnDeath);
        _buildable.onBuild.Add(OnBuild);
    }

    protected override void OnFirstFrame()
    {
        if (!was_spawned && Saved.IsObjectRemoved(GetUID()))
        {
            Object.Destroy();
            return;
        }

        if (!_buildable.IsBuilding()) FindSoil();
        if (Saved.HasCustomInt(GetSubUID(FruitTag))) has_fruit = Saved.GetCustomInt(GetSubUID(FruitTag)) > 0;

        // What stands ripe on the island has nothing to wait for, and need not fill every player's save.
        var isIdle = IsFullyGrown() && (has_fruit || fruit == null);
        if (!isIdle) Growth.StartOnce();
        ShowFruit();
    }

    protected override void OnFrame()
    {
        if (_updateTimer.Tick() && !TheGame.IsPausedNow() && IsBuilt()) SlowUpdate();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_plantList.Remove(this);
        if (_soil != null) _soil.Release(this);
    }

    /// <summary>Its soil has to be there already.</summary>
    public override void StandAt(Vector3 place)
    {
        Position = place;
        if (_soil != null) _soil.Release(this);
        FindSoil();
    }

    public override void SavePlace()
    {
        if (SaveData is { } saved) saved.pos = Position;
    }

    /// <summary>The wait of a dry plant counts from now.</summary>
    public void Water()
    {
        if (HasWater()) return;

        if (_soil != null) _soil.Water();
        Saved.SetCustomInt(GetSubUID(WaterTag), 1);
        Growth.Start();
    }

    public void RemoveWater()
    {
        Saved.RemoveCustomInt(GetSubUID(WaterTag));
        if (_soil != null) _soil.RemoveWater();
    }

    public void GrowPlant()
    {
        if (!IsFullyGrown()) GrowPlant(growth_stage + 1);
    }

    /// <summary>Puts another stage in its place. One that the scene brought is gone for good, and a saved one goes on.</summary>
    public void GrowPlant(int grow_stage)
    {
        if (data == null || growth_stage < 0 || growth_stage >= nb_stages) return;

        Growth.Start();
        RemoveWater();
        var record = SaveData;
        if (record == null)
        {
            Saved.Forget(GetUID(), isOfScene: !was_spawned);
            record = Saved.AddPlant(data.id, SceneNav.GetCurrentScene(), Position, Rotation, grow_stage);
        }

        Saved.GrowPlant(record.uid, grow_stage);

        // The id passes to the next stage, and must not leave with this one.
        _uniqueId.SetUID("");
        s_plantList.Remove(this);
        Object.Destroy();
        if (Spawn(record.uid, null).IsAlive(out var grown)) grown.SpringUp();
    }

    public void GrowFruit()
    {
        SetFruit(true);
        RemoveWater();
    }

    public void RemoveFruit()
    {
        SetFruit(false);
        Growth.Start();
    }

    /// <summary>Without room in the backpack the fruit stays.</summary>
    public void Harvest(PlayerCharacter character)
    {
        if (fruit == null || !has_fruit || !character.Inventory.CanTakeItem(fruit, 1)) return;

        character.Inventory.GainItem(fruit, 1, fruit_model != null ? fruit_model.Position : Position);
        RemoveFruit();
        if (death_on_harvest) Kill();

        TheAudio.SFX("plant", GameSounds.Get(gather_audio));
        gather_fx?.Make(Position);
    }

    public void Kill() => _destruct.Kill();

    public void KillNoLoot() => _destruct.KillNoLoot();

    private void SlowUpdate()
    {
        var mayGrow = !IsFullyGrown();
        var mayBear = !has_fruit && fruit != null;
        if (!mayGrow && !mayBear) return;

        var isWet = HasWater();
        if (mayGrow && (isWet || !grow_require_water) && GrowTimeFinished()) GrowPlant();
        else if (mayBear && (isWet || !fruit_require_water) && FruitGrowTimeFinished()) GrowFruit();
        else if (!isWet && Sprinkler.IsWaterFallingOn(Position)) Water();
    }

    private void SetFruit(bool bears)
    {
        has_fruit = bears;
        Saved.SetCustomInt(GetSubUID(FruitTag), bears ? 1 : 0);
        ShowFruit();
    }

    private void ShowFruit()
    {
        if (fruit_model != null) fruit_model.SetActive(has_fruit);
        if (bare_model != null) bare_model.SetActive(!has_fruit);
    }

    private void SpringUp()
    {
        Transform.LocalScale = new Vector3(0.6f);
        Tween.Scale(Transform, Vector3.One, 0.45f).With(Easing.CubicOut);
    }

    private void FindSoil()
    {
        _soil = Soil.GetNearest(Position, soil_range);
        if (_soil != null) _soil.Hold(this);
    }

    private void OnBuild()
    {
        if (data == null) return;

        _uniqueId.SetUID(Saved.AddPlant(data.id, SceneNav.GetCurrentScene(), Position, Rotation, growth_stage).uid);
        Farmland.TillIfField(Position);
        FindSoil();
        Growth.Start();
    }

    private void OnDeath()
    {
        if (data != null && PlayerCharacter.GetFirst().IsAlive(out var player)) player.Data.AddKillCount(data.id, 1);

        Saved.Forget(GetUID(), isOfScene: !was_spawned);
        if (has_fruit && fruit != null) Item.Create(fruit, Position, 1);
        if (data != null && regrow_on_death) Create(data, Position, Rotation, 0);
    }
}
