/*
 * Composes what fighters can pick up in a battle: orbs, potions, lying weapons and the box that
 * throws out more loot. AddLoot does the common part, with layer, network identity, trigger
 * sphere, pickable and model, and returns the pickable so that the caller can set what it gives.
 * The box refers to the orb and potion templates and gets four landing points around it.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>What lies around in a battle.</summary>
[Templates]
public static class LootTemplates
{
    public static readonly Template Orb = new("Battle Orb", root =>
    {
        var orb = AddLoot<PickableExp>(root, "orb", radius: 0.9f);
        orb.ExpToGive = 40;
        orb.PickedFeedback = [FighterShow.Effect(BattleEffect.Orb)];
    });

    public static readonly Template HealthPotion = new("Battle Health Potion", root =>
        AddLoot<PickableHP>(root, "health_potion", radius: 0.6f).potion = new Potion { Type = POTION_TYPE.HEALTH, Resume = 40 });

    public static readonly Template ShieldPotion = new("Battle Shield Potion", root =>
        AddLoot<PickableShield>(root, "shield_potion", radius: 0.6f).potion = new Potion { Type = POTION_TYPE.SHIELD, Resume = 25 });

    /// <summary>
    /// Lying runs as soon as this array is initialised and reads each weapon's name, so the weapon
    /// templates must exist by then. Punch has no entry and cannot be found lying around.
    /// </summary>
    public static readonly Template[] Weapons =
    [
        Lying(WeaponTemplates.Sword), Lying(WeaponTemplates.Spear), Lying(WeaponTemplates.Bow), Lying(WeaponTemplates.Staff),
    ];

    public static readonly Template Box = new("Battle Loot Box", root =>
    {
        var box = AddLoot<PickableLootBox>(root, "loot_box", radius: 0.9f);
        box.modelRenderer = box.Model!;
        box.Count = 4;
        box.items = [Orb, Orb, Orb, HealthPotion, HealthPotion, ShieldPotion];
        // Count must be set before this line, which makes one point for each. With 4 they lie at
        // 45, 135, 225 and 315 degrees; another count needs another step than 90 to go evenly
        // around.
        box.points = [.. Enumerable.Range(0, box.Count).Select(i => AddPoints(root, degrees: 45 + 90 * i))];
        box.duration = 0.6f;
        box.FadeTime = 0.7f;
        box.PickedFeedback = [FighterShow.Effect(BattleEffect.OpenBox)];
        box.Opened.Add(box.ActiveItems);
        box.Opened.Add(box.Jump);
    });

    private static Template Lying(Template weapon) => new($"Battle {weapon.Name}", root =>
    {
        // The weapon's name in lower case is also the name of its model: "Sword" asks for "sword".
        // Renaming a weapon template therefore needs a model of the new name.
        var lying = AddLoot<CustomPickableWeapon>(root, weapon.Name.ToLowerInvariant(), radius: 0.8f);
        lying.WeaponToGive = weapon;
        lying.duration = 0.7f;
        lying.PickedFeedback = [FighterShow.Effect(BattleEffect.TakeWeapon)];
    });

    private static T AddLoot<T>(SceneObject root, string model, float radius) where T : Pickable, new()
    {
        root.Layer = Layers.Loot;
        root.Add<NetworkPrefab>();
        root.Add<SphereCollider>(sphere =>
        {
            sphere.IsTrigger = true;
            sphere.Radius = radius;
            // Raised by half a unit, so that the sphere surrounds the loot at the height where it
            // is seen and not around a point on the ground.
            sphere.Center = Vector3.UnitY * 0.5f;
        });
        var loot = root.Add<T>();
        loot.Model = new SceneObject("Model", root);
        LootLook.AddTo(loot.Model, model);
        // The box is excepted: its model has no DestroyIfIsServer, and its modelRenderer refers to
        // that model.
        if (loot is not PickableLootBox) loot.Model.Add<DestroyIfIsServer>();
        root.Add<NetworkPickableItem>();
        return loot;
    }

    private static SpawnAndJumpPoints AddPoints(SceneObject box, float degrees)
    {
        var landing = new SceneObject("Landing", box).Transform;
        // Turns a vector of length 2.4 about the vertical axis, so the height stays 0. At 45
        // degrees the landing is about 1.7 away along X and along Z.
        landing.LocalPosition = Vector3.Transform(Vector3.UnitZ * 2.4f, Angles.FromEuler(0, degrees, 0));
        return new SpawnAndJumpPoints(box.Transform, landing);
    }
}
