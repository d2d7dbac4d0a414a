/*
 * Builds the small battle that the tests play in and gives them short ways to act in it. The
 * constructor registers models and templates, loads the yard, and only then makes the input and
 * the player, with a frame after each stage. From there a test adds dummies or walls, changes
 * weapon or experience, and presses buttons through Tap, which also moves time on. Disposing the
 * world ends it, so each test makes its own.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Scene.Components;
using KorvelEngine;
using KorvelEngine.Multiplayer;

namespace Quorrin.Game.Tests.Battle;

/// <summary>A flat yard with the real fighters, weapons and loot, in which nobody acts until a test says so.</summary>
internal sealed class BattleWorld : TestWorld
{
    public BattleWorld()
    {
        GameModels.OpenWorks();
        GameTemplates.Register();
        CustomPlayerData.NewCustomPlayerData();
        Scenes.Add<Yard>("Yard");
        Scenes.Load("Yard");
        Frame();

        Input = FighterTemplates.PlayerInput.Make().Get<CustomInputManager>()!;
        // Keeps real key and pointer state out of the buttons, so that Tap alone drives them.
        // Tests that feed keys or the pointer turn this on again.
        Input.DetectsInput = false;
        Player = FighterTemplates.Player.Make(Vector3.Zero).Get<Fighter>()!;
        Frame();
    }

    /// <summary>Stands at the origin and faces north.</summary>
    public Fighter Player { get; }

    public CustomInputManager Input { get; }
    public CustomHealth Health => Player.Get<CustomHealth>()!;
    /// <summary>
    /// Looked up at each call, so after Arm it gives the new weapon, while a reference kept from
    /// before still means the old one.
    /// </summary>
    public Weapon Weapon => Player.GetAbility<WeaponHand>()!.CurrentWeapon!;
    public static RestrictedArea Zone => Find.First<RestrictedArea>()!;

    /// <summary>A computer fighter without shield whose brain rests.</summary>
    public CustomHealth AddDummy(float x, float z, float health = 500)
    {
        var dummy = FighterTemplates.Looter.Make(new Vector3(x, 0, z)).Get<CustomHealth>()!;
        dummy.Get<AIBrain>()!.IsBrainActive = false;
        dummy.MaximumHealth = health;
        dummy.SetForHPShield(health, 0);
        Frame();
        return dummy;
    }

    /// <summary>
    /// Two high with its centre at height 1, so it stands on the floor, and 0.3 thick: a wall at z
    /// = 4 fills 3.85 to 4.15.
    /// </summary>
    public static void AddWall(float z, float width) =>
        new SceneObject("Wall") { Position = new Vector3(0, 1, z) }.Add<BoxCollider>().Size = new Vector3(width, 2, 0.3f);

    public void Arm(string weapon)
    {
        Player.GetAbility<WeaponHand>()!.ChangeWeapon(Template.Get(weapon), weapon);
        Frame();
    }

    public void SetExp(int exp) => ExpEvent.Trigger(ExpMethods.Set, exp, Player.Object);

    /// <summary>
    /// The button is down for exactly one frame and is released before the remaining time is
    /// played, so holding a button needs another way.
    /// </summary>
    public void Tap(InputButton button, float thenSeconds)
    {
        button.State.Change(ButtonState.Down);
        Frame();
        button.State.Change(ButtonState.Up);
        Play(thenSeconds);
    }

    private sealed class Yard : Scene
    {
        protected override void Build()
        {
            // One thick and centred at -0.5, which puts its top at height 0 where the fighters are
            // placed. It reaches 30 to each side, beyond the ring's first radius of 25.
            var floor = Add<BoxCollider>("Floor");
            floor.Object.Layer = Layers.Floor;
            floor.Size = new Vector3(60, 1, 60);
            floor.Position = new Vector3(0, -0.5f, 0);

            var rules = Add("Game");
            rules.Add<TheGameplay>().isBattleRoyaleScene = true;
            rules.Add<Match>();
            rules.Add<Arena>().EntryPoints = [rules.Transform];
            rules.Add<NetworkSpawnerHelper>().templatesToSpawn =
                [WeaponTemplates.Arrow, WeaponTemplates.Bolt, LootTemplates.Orb, LootTemplates.HealthPotion,
                LootTemplates.ShieldPotion];

            var ring = Add("Safe zone");
            ring.Layer = Layers.SafeZone;
            ring.Add<NetworkAuthority>();
            ring.Add<RingDamageOnTouch>().RepeatSeconds = 1;
            ring.Add<RestrictedArea>(zone =>
            {
                zone.initialAreaRadius = 25;
                zone.narrowRadiusEachPhase = 10;
                zone.narrowInterval = 20;
                zone.warningBeforeNarrowTime = 2;
                zone.narrowDurationEachPhase = 2;
            });
        }
    }
}
