using KorvelEngine.Multiplayer;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>
/// Lets the computer's fights begin one after the other, so that the fighters thin out evenly: the time that is left is shared out among
/// those who are left. Victories of players do not count, or all others would stand still while a player fights.
/// </summary>
public class FightPace : Script
{
    // For each who fights already, the next waits this much longer, as a share of the time between two deaths.
    private const float PatienceForEachFighting = 0.5f;

    /// <summary>By then only one should be left.</summary>
    public double MatchSeconds;

    private double _lastDeathAt;

    protected override void OnCreate()
    {
        _lastDeathAt = Time.Now;
        EventBus.Listen<CharacterDeathEvent>(this, death =>
        {
            if (!death.Instigator.IsAlive(out var winner) || !winner.IsPlayer) _lastDeathAt = Time.Now;
        });
    }

    /// <param name="patience">How long after a death, as a share of the time until the next one should follow.</param>
    public bool IsFightDue(float patience)
    {
        var secondsForEach = (MatchSeconds - Time.SinceSceneLoad) / NetworkPlayerManager.Instance.AliveCount;
        return Time.Now - _lastDeathAt > secondsForEach * (patience + PatienceForEachFighting * CountFighting());
    }

    private static int CountFighting()
    {
        var count = 0;
        var all = Fighter.All;
        for (var i = 0; i < all.Count; i++)
            if (!all[i].IsDead && all[i].Get<AIBrain>().IsAlive(out var brain) && FighterBrain.IsFight(brain.CurrentState)) count++;

        return count;
    }
}
