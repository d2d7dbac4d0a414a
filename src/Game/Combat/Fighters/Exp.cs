/*
 * Keeps a running total of experience and derives the level from it. An ExpEvent whose owner is
 * this script's object goes to AddExp or SetExp and is answered with a CharacterLevelEvent.
 * Calling those two methods directly changes the values without that event.
 */
using Quorrin.Engine;

namespace Combat;

/// <summary>Collects a fighter's experience and turns it into a level.</summary>
public class Exp : Script
{
    public int CurrentExp;
    public int CurrentLevel = 1;
    public int MaxExp = 1500;
    public int FirstLevelExp = 100;
    public int ExpPerLevel = 250;
    public float expReceiveMultiplier = 1;

    protected override void OnEnable() => EventBus.Listen<ExpEvent>(OnExpEvent);
    protected override void OnDisable() => EventBus.StopListening<ExpEvent>(OnExpEvent);

    public virtual void SetExp(int exp)
    {
        CurrentExp = exp;
        // With the default values, 99 gives level 1, 100 gives 2, 349 still gives 2 and 350 gives
        // 3.
        CurrentLevel = exp < FirstLevelExp ? 1 : (exp - FirstLevelExp) / ExpPerLevel + 2;
    }

    /// <summary>
    /// The cast drops the fraction: 5 points at a multiplier of 1.5 add 7.
    /// </summary>
    public virtual void AddExp(int expToAdd) => SetExp(CurrentExp + (int)(expReceiveMultiplier * expToAdd));

    private void OnExpEvent(ExpEvent happened)
    {
        if (happened.Owner != Object) return;

        if (happened.ExpMethod == ExpMethods.Add) AddExp(happened.Exp);
        if (happened.ExpMethod == ExpMethods.Set) SetExp(happened.Exp);
        // The second value is the size of the present level, while the first is the total over all
        // levels.
        CharacterLevelEvent.Trigger(CurrentExp, CurrentLevel == 1 ? FirstLevelExp : ExpPerLevel, CurrentLevel, Object);
    }
}

public enum ExpMethods { Add = 0, Set = 1 }

/// <summary>Asks the <see cref="Combat.Exp"/> on the owner for a change.</summary>
public record struct ExpEvent(ExpMethods ExpMethod, int Exp, SceneObject? Owner)
{
    public static void Trigger(ExpMethods expMethod, int exp, SceneObject? owner) => EventBus.Raise(new ExpEvent(expMethod, exp, owner));
}

/// <summary>Follows every change of experience, also when the level stays the same.</summary>
public record struct CharacterLevelEvent(int CurrentExp, int MaxExpOfLevel, int CurrentLevel, SceneObject Owner)
{
    public static void Trigger(int currentExp, int maxExpOfLevel, int currentLevel, SceneObject owner) =>
        EventBus.Raise(new CharacterLevelEvent(currentExp, maxExpOfLevel, currentLevel, owner));
}
