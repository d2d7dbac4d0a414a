namespace KorvelEngine;

/// <summary>How a kept animal eats, and what comes of it.</summary>
public class LivestockData : SData
{
    public GroupData? eat_food_group;
    public float eat_minutes = 2;

    public ItemData? item_produce;
    public LivestockProduceType item_collect_type;
    public float item_produce_minutes = 3;
    public int item_max = 1;

    /// <summary>It is collected into a container, not by hand.</summary>
    public bool needs_container;

    /// <summary>Told to whoever uses it while there is nothing to collect.</summary>
    public string hint = "";

    public CharacterData? grow_to;
    public int grow_eat_count = 2;
    public float grow_minutes = 5;
}

/// <summary>The temperament of a wild animal.</summary>
public class WildData : SData
{
    public AnimalBehavior behavior = AnimalBehavior.PassiveEscape;
    public float action_duration = 10;
}

/// <summary>What an animal does for whoever tames it.</summary>
public class PetData : SData
{
    public bool can_dig;
}

/// <summary>A bird that flies. Its model has a twin whose name ends in "_flying".</summary>
public class BirdData : SData
{
    public float sit_duration = 20;
    public float fly_duration = 20;
}

/// <summary>It strolls not at all, around its home, or on from wherever it is.</summary>
public enum WanderBehavior { None = 0, WanderNear = 10, WanderFar = 20 }

/// <summary>The passive ones do nothing until they are hurt; a very aggressive one never gives up.</summary>
public enum AnimalBehavior { None = 0, Escape = 5, PassiveEscape = 10, PassiveDefense = 15, Aggressive = 20, VeryAggressive = 25 }

public enum LivestockProduceType { DropFloor = 0, CollectAction = 10 }

public enum TimeType { GameHours = 0, GameDays = 10 }
