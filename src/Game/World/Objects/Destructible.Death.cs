/*
 * Ends a destructible in one pass: Kill throws the loot, grants experience, spills the storage and
 * plays the effects, then hands over to KillNoLoot, which marks it dead, has the save forget it
 * and removes the object. KillNoLoot sets _dead, so it comes last, and once it has run a further
 * call of either does nothing.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// The end of it, and what it leaves behind.
public partial class Destructible
{
    public int xp;

    /// <summary>Items, constructions, plants, resources, and throws of the dice.</summary>
    public List<SData> loots = [];

    public void Kill()
    {
        if (_dead) return;

        SpawnLoots();
        GiveXPLoot();
        DropStorage();
        KillFX();
        KillNoLoot();
    }

    public void KillIn(float delay) => StartRoutine(async () =>
    {
        await TheGame.Played(delay);
        Kill();
    });

    public void KillNoLoot()
    {
        if (_dead) return;

        // Set before the save forgets it: from here on Heal, ApplyDamage and Regenerate store no
        // more hit points.
        _dead = true;
        hp = 0;
        foreach (var collider in Object.GetAllBelow<Collider>()) collider.Enabled = false;

        var game = PlayerData.LoadLast();
        game.Forget(GetUID(), isOfScene: !game.HasRecord(GetUID()));

        onDeath.Raise();
        if (_select != null) _select.Destroy(destroy_delay);
        else Object.Destroy();
    }

    public void SpawnLoots()
    {
        foreach (var loot in loots) SpawnLoot(loot);
    }

    /// <summary>Animals are no loot.</summary>
    public void SpawnLoot(SData? item, int quantity = 1)
    {
        if (quantity <= 0) return;

        switch (item)
        {
            case ItemData data:
                Item.Create(data, GetLootRandomPos(), quantity).HopFrom(GetCenter());
                break;
            // The quantity is not used here: three of a plant still make one.
            case PlantData plant:
                Plant.Create(plant, GetLootRandomPos(), 0);
                break;
            case ConstructionData or SpawnData:
                SObject.Create(item, GetLootRandomPos());
                break;
            // Throws may nest, and each level has to hit. The quantity of the throw replaces the
            // one passed in, and a miss leaves nothing.
            case LootData loot when Chance.Shared.Hits(loot.probability):
                SpawnLoot(loot.item, loot.quantity);
                break;
        }
    }

    public void GiveXPLoot()
    {
        var player = PlayerCharacter.GetFirst();
        if (player != null) player.Data.GainXP(xp);
    }

    public void DropStorage() => Storage.Spill(GetUID(), Position);

    public void KillFX() => PlayFeedback(death_fx, death_sound);

    public Vector3 GetLootRandomPos() => Item.PickSpotAround(Position);
}
