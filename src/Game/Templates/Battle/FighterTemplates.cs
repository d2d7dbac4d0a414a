/*
 * Composes the human and computer fighters of a battle, and the object that carries a player's
 * input. Both kinds of fighter go through AddBody, for identity, physics, health and experience,
 * and then AddAbilities, for weapon, skills, look and replication. That order is fixed, because
 * AddAbilities fetches the Fighter and the model holder that AddBody made. A computer fighter also
 * gets a path and, at the end, a brain whose temper comes from the Brawler or Looter settings.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Scene.Components;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>The fighters of a battle, and the input of a player.</summary>
[Templates]
public static class FighterTemplates
{
    public static readonly Template PlayerInput = new("Battle Input", root =>
    {
        root.Add<NetworkPrefab>();
        root.Add<CustomInputManager>().DetectsMobile = App.IsMobile;
        root.Add<NetworkInputManager>();
    });

    public static readonly Template Player = new("Battle Player", root =>
    {
        AddBody(root, FighterType.Player);
        root.Add<FighterMovement>().WalkSpeed = 6;
        AddAbilities(root);
        root.Add<Potions>();
        // Searched for below the root, so it must come after AddAbilities, which builds the look
        // under the model holder. Earlier there would be nothing to find.
        root.GetBelow<CustomPlayerCharacter>()!.Object.Add<CustomPlayerCharacterNetwork>();

        // The camera, the result and the other players' games still ask it. Its seat removes it when the player leaves.
        root.Get<Health>()!.DestroysOnDeath = false;
    });

    /// <summary>Picks fights early and stays in them.</summary>
    public static readonly Template Brawler = Computer("Battle Brawler", temper =>
    {
        // Both spans lie lower than the looter's, 12 to 45 against 60 to 150 for the first peace,
        // and so does the share of health in FleesBelow.
        temper.FirstPeace = new Vector2(12, 45);
        temper.Peace = new Vector2(8, 22);
        temper.FleesBelow = 0.35f;
    });

    /// <summary>Gathers first and runs soon.</summary>
    public static readonly Template Looter = Computer("Battle Looter", temper =>
    {
        temper.FirstPeace = new Vector2(60, 150);
        temper.Peace = new Vector2(20, 45);
        temper.FleesBelow = 0.5f;
    });

    /// <summary>
    /// The two kinds differ only in name and in setTemper, which is passed on to the brain; body,
    /// speed and abilities are the same.
    /// </summary>
    private static Template Computer(string name, Action<AITemper> setTemper) => new(name, root =>
    {
        AddBody(root, FighterType.Computer);
        root.Add<FighterPath>();
        root.Add<FighterMovement>().WalkSpeed = 5;
        AddAbilities(root);
        // FighterFacing is added by AddAbilities, so its turn speed can be set only after that
        // call.
        root.Get<FighterFacing>()!.TurnSpeed = 540;
        FighterBrain.AddTo(root, setTemper);
    });

    private static void AddBody(SceneObject root, FighterType type)
    {
        root.Layer = Layers.Fighter;
        root.Add<NetworkPrefab>();
        root.Add<NetworkAuthority>(authority =>
        {
            // Authority is set to false and locked, so a fighter does not start out under the
            // control of a client.
            authority.Locked = true;
            authority.Authority = false;
        });
        AddRigidBody(root);
        root.Add<CustomCharacter>(fighter =>
        {
            // The type is set here because AddAbilities later asks the fighter whether it is a
            // player when it chooses the look.
            fighter.Type = type;
            // An empty holder at first; FighterLook.AddTo fills it in AddAbilities.
            fighter.Model = new SceneObject("Model", root);
        });
        root.Add<FighterBody>();
        AddHealth(root);
        root.Add<Exp>();
        root.Add<CharacterUsername>();
    }

    private static void AddRigidBody(SceneObject root)
    {
        root.Add<CapsuleCollider>(capsule =>
        {
            capsule.Radius = 0.4f;
            capsule.Height = 1.6f;
            // Half of the height of 1.6, so the capsule reaches from the ground at 0 up to 1.6.
            capsule.Center = Vector3.UnitY * 0.8f;
        });
        root.Add<Body>(body =>
        {
            body.IsUpright = true;
            body.NeverSleeps = true;
            body.Friction = 0;
        });
    }

    private static void AddHealth(SceneObject root) => root.Add<CustomHealth>(health =>
    {
        health.InitialShield = 25;
        health.ExpWhenDestroyed = 150;
        health.HPWhenDestroyed = 25;
        // A mask and not a layer number, hence the shift; further layers would be joined with an
        // or.
        health.layerRing = 1 << Layers.SafeZone;
        health.SecondsBeforeDestruction = 2.5f;
    });

    private static void AddAbilities(SceneObject root)
    {
        // Finds the CustomCharacter from AddBody. Without it the result is null and the line that
        // adds the look fails.
        var fighter = root.Get<Fighter>()!;
        root.Add<FighterDash>();
        root.Add<CustomCharacterHandleWeapon>().InitialWeapon = WeaponTemplates.Punch;
        root.Add<CharacterUseWeaponSkill>();
        root.Add<CharacterSkill>();
        root.Add<FighterFacing>();
        root.Add<FighterShow>().Look = FighterLook.AddTo(fighter.Model, fighter.IsPlayer);
        AddReplication(root);
    }

    private static void AddReplication(SceneObject root)
    {
        root.Add<NetworkTransform>(place =>
        {
            // Scale and both velocities are left out of what is sent, which leaves position and
            // rotation and saves traffic on each update.
            place.SyncScale = NetworkSyncModeVector3.None;
            place.SyncVelocity = NetworkSyncModeVector3.None;
            place.SyncAngularVelocity = NetworkSyncModeVector3.None;
        });
        root.Add<NetworkCharacter>();
        root.Add<NetworkFighterEvents>();
    }
}
