/*
 * Builds animals out of their character data. The static constructor declares a template for each
 * character that is its own prefab, and Compose then fills the root: look and body first, then the
 * fighting values, then whatever the data asks for as livestock, wild animal, bird, pet or mount.
 * The later steps fetch components from the root that the earlier ones put there, and some
 * overwrite speeds, actions or attack groups, so their order decides the result.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using static KorvelEngine.CreatureParts;

namespace KorvelEngine;

/// <summary>Every animal of <c>creatures.json</c>.</summary>
[Templates]
public static class CreatureTemplates
{
    /// <summary>Shown under another player who rides; its own place is that of the rider.</summary>
    public static readonly Template StandInHorse = new("Stand-in horse", root =>
    {
        var look = AddLook(root, GameModels.Get("horse")!);
        look.step_sound = "hoof";
        // Lowers the horse by the very offset that lifts a rider on a real one. With a seat at
        // height 1.5 the offset is 1.1, so the horse hangs at -1.1 and the seat ends 0.4 above the
        // rider's own place.
        look.animator.Transform.LocalPosition = -RiderOffset(look.animator.Object);
    });

    private const float RiderSeatHeight = 0.4f;
    /// <summary>
    /// Both the collider radius below which an animal gets an extra pointer target and the radius
    /// of that target.
    /// </summary>
    private const float SmallestTarget = 0.3f;
    /// <summary>
    /// Multiplies minutes into hours, so 90 minutes become 1.5. The f matters: 1 / 60 in whole
    /// numbers is 0.
    /// </summary>
    private const float Hours = 1 / 60f;   // of a minute

    // From the last hit point to the full number, for a tame animal at rest.
    private const float HealingHours = 0.25f;

    /// <summary>
    /// Runs once, before the first use of the class, so the game content must be readable by then;
    /// an exception here leaves the class unusable.
    /// </summary>
    static CreatureTemplates()
    {
        // A character that names another prefab gets no template here. The loop variable is new in
        // each round, so each lambda keeps its own data.
        foreach (var data in GameContent.Get().Characters.Where(data => data.character_prefab == data.id))
            _ = new Template(data.id, root => Compose(root, data));
    }

    private static void Compose(SceneObject root, CharacterData data)
    {
        var model = GameModels.Get(data.model)!;
        var look = AddLook(root, model);
        look.voice = data.voice;
        // Only an animal that can bite yelps when hurt; a harmless one repeats its usual voice.
        look.hurt_voice = data.attack_damage > 0 ? "yelp" : data.voice;
        look.grazes = data.attack_damage == 0;

        var body = AddBody(root, model, Layers.Creature);
        body.data = data;
        // Only a first value: birds and tameable animals replace it with their running speed
        // further down.
        body.move_speed = data.walk_speed;
        Arm(body, data);
        root.Add<TooltipTarget>();
        if (root.Get<CapsuleCollider>()!.Radius < SmallestTarget) AddPointerTarget(root);

        // Pets come after livestock and wild because AddTameable replaces the whole action list,
        // and the saddle comes after pets so that its ride action survives.
        if (data.livestock != null) AddLivestock(root, data, data.livestock);
        if (data.wild != null) AddWild(root, data, data.wild);
        if (data.bird != null) AddBird(body, data, data.bird);
        if (data.pet != null) AddTameable(body, data, data.pet);
        if (data.ride_speed > 0) AddSaddle(body, data);
        if (data.regrow_hours > 0)
            root.Add<Regrowth>(regrowth =>
            {
                regrowth.range = 0;
                regrowth.probability = 1;
                regrowth.duration = data.regrow_hours;
            });
    }

    // A chick on the move is hard to click.
    private static void AddPointerTarget(SceneObject root) => root.Add<SphereCollider>(target =>
    {
        // With its centre at 0.2 the sphere reaches from 0.1 below the ground to 0.5 above it. As
        // a trigger it catches the pointer without pushing anything away.
        target.Radius = SmallestTarget;
        target.Center = Vector3.UnitY * 0.2f;
        target.IsTrigger = true;
    });

    private static void Arm(Character body, CharacterData data)
    {
        body.attack_enabled = data.attack_damage > 0;
        body.attack_damage = data.attack_damage;
        body.attack_cooldown = data.attack_cooldown;
        body.attack_range = data.wild != null ? 1.2f : 0.6f;
        body.attack_windup = 0.38f;
        body.attack_duration = 0.8f;
        body.attack_audio = "bite";

        var life = body.Get<Destructible>()!;
        life.hp = data.hp;
        life.xp = data.xp;
        // Dividing by the time makes the rate grow with the animal: 40 points give 160 an hour,
        // 100 give 400, and both are full after a quarter of an hour.
        if (data.IsTame) life.hp_regen = data.hp / HealingHours;
        life.hp_bar = HPBar.Template;
        life.hit_fx = WorkEffects.Stars;
        life.hit_sound = "blow";
        // Only the first group counts as the team; an animal without groups gets the default
        // value.
        life.team_group = data.groups.FirstOrDefault();
        // An empty loot name skips the table and means no loot. Otherwise the entries are spread
        // into a collection of the animal's own.
        life.loots = data.loot == "" ? [] : [.. LootTable.Get(data.loot)];
    }

    private static void SetWandering(Animal animal, CharacterData data)
    {
        animal.wander_range = data.wander_range;
        animal.wander_interval = data.wander_interval;
        animal.detect_range = data.detect_range;
    }

    private static void AddLivestock(SceneObject root, CharacterData data, LivestockData habits)
    {
        var animal = root.Add<AnimalLivestock>();
        SetWandering(animal, data);
        animal.eat_food_group = habits.eat_food_group;
        // The reach grows with the body, so a large animal need not push into its food: a radius
        // of 0.5 gives 1.22.
        animal.eat_range = root.Get<CapsuleCollider>()!.Radius + 0.72f;
        animal.eat_interval_time = habits.eat_minutes * Hours;
        animal.item_produce = habits.item_produce;
        animal.item_collect_type = habits.item_collect_type;
        animal.item_produce_time = habits.item_produce_minutes * Hours;
        animal.item_max = habits.item_max;
        animal.grow_to = habits.grow_to;
        animal.grow_eat_count = habits.grow_eat_count;
        animal.grow_time = habits.grow_minutes * Hours;

        var thing = root.Get<Selectable>()!;
        // Only produce that is collected by an action needs a sign and a menu, and item_produce
        // must be set for it. When a container is needed, the collect action is left out and the
        // hint alone explains what to do.
        if (habits.item_collect_type == LivestockProduceType.CollectAction)
        {
            animal.product_sign = AddProductSign(root, habits.item_produce!);
            thing.groups.AddRange(data.groups);
            if (!habits.needs_container) thing.actions.Add(new ActionCollectProduct());
            thing.actions.Add(new ActionExplain { text = habits.hint });
        }

        // From here on it concerns only animals that can be taken along as an item and put down
        // again.
        if (data.take_item_data == null) return;

        thing.actions.Add(new ActionTake());
        root.Add<Buildable>(ghost =>
        {
            ghost.build_obstacle_radius = 0.2f;
            ghost.build_fx = WorkEffects.Puff;
        });
    }

    /// <summary>The product itself, floating over the animal's back.</summary>
    private static SceneObject AddProductSign(SceneObject root, ItemData product)
    {
        var model = GameModels.Get(product.model)!;
        var size = model.Outline(Matrix4x4.Identity).Size;
        var sign = model.AddTo(root);
        sign.Transform.LocalPosition = Vector3.UnitY * (root.Get<CapsuleCollider>()!.Height + 0.3f);
        // Scales by the larger of width and height, so each product is 0.38 at its widest or
        // tallest: 0.76 by 0.5 shrinks by half. Depth is not looked at.
        sign.Transform.LocalScale = new Vector3(0.38f / MathF.Max(size.X, size.Y));
        sign.Add<Bobbing>();
        // Hidden at first; the livestock part keeps the returned object as its product_sign.
        sign.SetActive(false);
        return sign;
    }

    private static void AddWild(SceneObject root, CharacterData data, WildData temper)
    {
        var animal = root.Add<AnimalWild>();
        SetWandering(animal, data);
        animal.behavior = temper.behavior;
        animal.action_duration = temper.action_duration;
        animal.wander_speed = data.walk_speed;
        animal.run_speed = data.run_speed;
        // Asked only after the behavior has been set above, so that the answer can rest on it.
        MakeHuntable(root, animal.HasAttackBehavior() ? AttackGroup.Enemy : AttackGroup.Neutral);
    }

    /// <summary>It can be hunted: an enemy at a click, any other through its menu.</summary>
    private static void MakeHuntable(SceneObject root, AttackGroup group)
    {
        root.Get<Destructible>()!.attack_group = group;
        root.Get<Selectable>()!.actions.Add(new ActionAttack());
    }

    private static void AddBird(Character body, CharacterData data, BirdData habits)
    {
        var root = body.Object;
        body.move_speed = data.run_speed;
        // Without this the body would be pulled down while the bird is in the air.
        body.fall_speed = 0;
        body.avoid_obstacles = false;
        body.ground_layer = Footing.Mask;
        root.Get<Selectable>()!.always_run_scripts = true;
        MakeHuntable(root, AttackGroup.Neutral);

        // The flying shape is a second model named after the first, so "gull" needs a
        // "gull_flying" with a clip called "fly". Both hang under the root, and Bird is given the
        // animator of each.
        var model = GameModels.Get($"{data.model}_flying")!;
        var flying = model.AddTo(root);
        Ornaments.Play(flying, model.FindClip("fly")!);
        root.Add<Bird>(bird =>
        {
            bird.sit_model = root.Get<CreatureLook>()!.animator;
            bird.fly_model = flying.Get<Animator>()!;
            bird.wander_radius = data.wander_range;
            bird.detect_range = data.detect_range;
            bird.sit_duration = habits.sit_duration;
            bird.fly_duration = habits.fly_duration;
        });
    }

    private static void AddTameable(Character body, CharacterData data, PetData tricks)
    {
        body.move_speed = data.run_speed;
        // Assigns a new list, so actions added by earlier steps are gone; only later ones, such as
        // riding, join these three.
        body.Get<Selectable>()!.actions = [new ActionPetTame(), new ActionPetFollow(), new ActionPetStay()];

        var pet = AddPet(body);
        pet.wander_range = data.wander_range;
        pet.detect_range = data.detect_range;
        // Reads what Arm has already worked out from the attack damage.
        pet.can_attack = body.attack_enabled;
        pet.can_dig = tricks.can_dig;
    }

    private static void AddSaddle(Character body, CharacterData data)
    {
        var root = body.Object;
        var look = root.Get<CreatureLook>()!;
        look.step_sound = "hoof";
        // Takes back the grazing that Compose allowed to every harmless animal.
        look.grazes = false;
        body.rotate_speed = 420;

        // At a gallop it must feel the arch of a bridge under it in every step.
        body.ground_refresh_rate = 0.02f;
        body.ground_detect_dist = 0.3f;
        root.Get<Selectable>()!.actions.Add(new ActionRide());
        // Being last, this overrides any attack group set before, so a mount cannot be attacked
        // whatever else it is.
        root.Get<Destructible>()!.attack_group = AttackGroup.CantAttack;
        root.Add<AnimalRide>(mount =>
        {
            mount.ride_speed = data.ride_speed;
            mount.use_navmesh = false;
            mount.ride_root = new SceneObject("Rider", root).Transform;
            mount.ride_root.LocalPosition = RiderOffset(look.animator.Object);
        });
    }

    /// <summary>
    /// Takes the world position of the model's "Seat" into the animal's own space, so the result
    /// does not depend on where the animal stands, then goes down from the seat to the rider's
    /// origin. The model must have a node of that name.
    /// </summary>
    private static Vector3 RiderOffset(SceneObject animal) =>
        animal.Transform.ToLocalPoint(new TransformCatalog(animal.Transform)["Seat"].Position) - Vector3.UnitY * RiderSeatHeight;
}
