/*
 * Runs a kept animal as a state machine on top of Animal. Act carries out the current state in
 * each active frame; Think makes its decisions only in Wander, from where hunger leads to
 * FindFood, Eat and back. Each finished meal raises a count in the player data, and that count
 * together with one clock decides when the animal grows into grow_to or yields item_produce.
 * MoveToTarget and StopAction let other code take over and hand back control.
 */
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// A kept animal. It looks for food when it is hungry, and after enough meals and time it produces something or grows up.
/// </summary>
public class AnimalLivestock : Animal
{
    /// <summary>The unit of the three waits below.</summary>
    public TimeType time_type = TimeType.GameHours;

    public bool eat = true;

    /// <summary>Null eats anything.</summary>
    public GroupData? eat_food_group;

    public float eat_range = 1f;
    public float eat_interval_time = 12f;

    public ItemData? item_produce;
    public LivestockProduceType item_collect_type;
    public int item_eat_count = 1;
    public float item_produce_time = 24f;

    /// <summary>How many it holds; of those that it drops, how many may lie within <see cref="item_max_range"/> for each animal.</summary>
    public int item_max = 1;

    public float item_max_range = 10f;

    /// <summary>Shown while there is something to collect.</summary>
    public SceneObject? product_sign;

    public CharacterData? grow_to;
    public int grow_eat_count = 4;
    public float grow_time = 48f;

    /// <summary>
    /// Keys under which the clocks and counts are kept, so renaming one leaves values already
    /// stored under it unread. GrowClock times production as well as growth.
    /// </summary>
    private const string EatClock = "eat_time", GrowClock = "grow_time", Meals = "eat", Products = "product";
    private const float MealSeconds = 2f, SearchSeconds = 10f, StuckSeconds = 2f, SulkSeconds = 5f;

    private LivestockState _state;
    private AnimalFood? _targetFood;
    /// <summary>
    /// Grows in each active frame; food is looked for only while it is above zero. GiveUp sets it
    /// to -5, which means five active seconds without a search.
    /// </summary>
    private float _findTimer;
    private ClockWait? _sinceMeal, _sinceProduct;

    private static PlayerData Game => PlayerData.LoadLast();

    public LivestockState GetState() => _state;
    public bool HasUID() => character.HasUID();
    public string GetSubUID(string tag) => character.GetSubUID(tag);
    public bool IsHungry() => eat && SinceMeal.HasPassed(eat_interval_time);
    public int GetEatCount() => Game.GetCustomInt(GetSubUID(Meals));
    public int GetProductCount() => Game.GetCustomInt(GetSubUID(Products));
    public bool HasProduct() => GetProductCount() > 0;

    /// <summary>
    /// In every other state the base class keeps it active and away from its home spot even when
    /// nobody is near, so a walk to food is not cut short.
    /// </summary>
    protected override bool IsAtLeisure => _state == LivestockState.Wander;

    /// <summary>
    /// Made on first use with the time_type of that moment; changing time_type afterwards does not
    /// reach a clock that exists.
    /// </summary>
    private ClockWait SinceMeal => _sinceMeal ??= new(Get<UniqueID>(), EatClock, time_type);
    private ClockWait SinceProduct => _sinceProduct ??= new(Get<UniqueID>(), GrowClock, time_type);

    protected override void OnFirstFrame()
    {
        if (character.GetBuildable().IsAlive(out var buildable)) buildable.onBuild.Add(StartClocks);
        StartClocks();
        // The count stays the same here; the call is for the sign, which has to match what was
        // stored earlier.
        SetProductCount(GetProductCount());
    }

    public void MoveToTarget(Vector3 pos, bool run)
    {
        is_running = run;
        ChangeState(LivestockState.MoveTo);
        character.MoveTo(pos);
    }

    public void StopAction()
    {
        character.Stop();
        _targetFood = null;
        is_running = false;
        ChangeState(LivestockState.Wander);
    }

    /// <summary>
    /// Restarts state_timer, which times the search, the meal and the pause between strolls.
    /// Entering the same state again therefore starts its time anew.
    /// </summary>
    public void ChangeState(LivestockState next)
    {
        _state = next;
        state_timer = 0;
    }

    public void CollectProduct(PlayerCharacter player)
    {
        if (!HasProduct() || item_produce == null) return;

        SetProductCount(GetProductCount() - 1);
        player.Inventory.GainItem(item_produce, 1);
        look.Call();
    }

    protected override void Act()
    {
        _findTimer += Time.Delta;
        switch (_state)
        {
            case LivestockState.Wander: Wander(); break;
            case LivestockState.MoveTo when character.HasReachedMoveTarget(): StopAction(); break;
            case LivestockState.FindFood: WalkToFood(); break;
            case LivestockState.Eat: Eat(); break;
        }
    }

    protected override void Think()
    {
        if (_state != LivestockState.Wander) return;

        // FindFood also stores its result in _targetFood, so it is asked last, after the cheaper
        // conditions.
        if (IsHungry() && _findTimer > 0 && FindFood() != null)
        {
            ChangeState(LivestockState.FindFood);
            character.Stop();
        }

        // Growth is tested first because Produce sets back the meal count and the clock that both
        // of them use.
        if (grow_to != null && GetEatCount() >= grow_eat_count && SinceProduct.HasPassed(grow_time)) Grow(grow_to);
        else if (item_produce != null && GetEatCount() >= item_eat_count
            && SinceProduct.HasPassed(item_produce_time)) Produce(item_produce);
    }

    protected override void OnDeath()
    {
        ChangeState(LivestockState.Dead);
        base.OnDeath();
    }

    private void StartClocks()
    {
        SinceMeal.StartOnce();
        SinceProduct.StartOnce();
    }

    private AnimalFood? FindFood() => _targetFood = AnimalFood.GetNearest(eat_food_group, Position, detect_range);

    /// <summary>
    /// Picks the nearest food anew in each frame, so the goal can change on the way and food that
    /// somebody else took is dropped at once. It gives up after ten seconds, or after two if it is
    /// stuck.
    /// </summary>
    private void WalkToFood()
    {
        if (!FindFood().IsAlive(out var food))
        {
            ChangeState(LivestockState.Wander);
            return;
        }

        if (!character.IsTryMoving()) character.MoveTo(food.Position);
        if (Vector3.Distance(Position, food.Position) < eat_range) StartEating(food);
        else if (state_timer > SearchSeconds || (state_timer > StuckSeconds && character.IsStuck())) GiveUp();
    }

    private void StartEating(AnimalFood food)
    {
        character.Stop();
        character.FaceTorward(food.Position);
        ChangeState(LivestockState.Eat);
        look.Play("Eat");
    }

    private void GiveUp()
    {
        ChangeState(LivestockState.Wander);
        _findTimer = -SulkSeconds;
        // ChangeState has just zeroed the stroll timer, so without this call it would stand at the
        // unreachable food for a whole wander_interval.
        Stroll();
    }

    /// <summary>
    /// The food is consumed at the end of the meal, not at its start. If it vanishes within the two
    /// seconds, no meal is counted and the hunger clock is not restarted, so the animal can search
    /// again straight away.
    /// </summary>
    private void Eat()
    {
        var isLeft = _targetFood != null && _targetFood.CanBeEaten();
        if (isLeft && state_timer <= MealSeconds) return;

        ChangeState(LivestockState.Wander);
        if (!isLeft) return;

        _targetFood!.EatFood();
        SinceMeal.Start();
        Game.SetCustomInt(GetSubUID(Meals), GetEatCount() + 1);
    }

    private void Produce(ItemData product)
    {
        if (!TheGameplay.Get().animalProduceEnabled) return;

        // Clock and meals are spent before the limits below are checked. A full animal therefore
        // loses this round: with item_max 1 and one product held, Min(2, 1) leaves one, and the
        // next still takes the full time and meals.
        SinceProduct.Start();
        Game.SetCustomInt(GetSubUID(Meals), 0);
        if (item_collect_type == LivestockProduceType.CollectAction)
        {
            SetProductCount(Math.Min(GetProductCount() + 1, item_max));
            return;
        }

        // The limit grows with the herd: three animals counted and an item_max of 2 allow six
        // products on the ground, and a seventh is not dropped.
        var allowed = Character.CountInRange(character.data, Position, item_max_range) * item_max;
        if (Craftable.CountSceneObjects(product, Position, item_max_range) >= allowed) return;

        Craftable.Create(product, Position);
        look.Call();
    }

    private void SetProductCount(int count)
    {
        // Stores only a changed count, but sets the sign in any case.
        if (count != GetProductCount()) Game.SetCustomInt(GetSubUID(Products), count);
        if (product_sign != null) product_sign.SetActive(count > 0);
    }

    private void Grow(CharacterData adult)
    {
        Character.Create(adult, Position, Rotation);
        character.GetSelectable().Destroy(0);
    }
}

public enum LivestockState { Wander = 0, MoveTo = 10, FindFood = 20, Eat = 25, Dead = 50 }
