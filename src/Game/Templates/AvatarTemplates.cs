/*
 * Composes the avatar of a player from components, in one version for the shared world and one for
 * the hub. Both start with AddPerson, which sets up the collider and body, the PlayerCharacter
 * with its camera spot and lamp, the work components, the animated model and lastly the ways to
 * move, which need that model. Player then adds shared presence, talk and social actions, while
 * Hub pins the body in place and adds presence for one alone. What belongs to the network stays
 * out of AddPerson, so that others can use it for a person without a connection.
 */
using System.Numerics;
using KorvelEngine.ChatSystem;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The person that a player walks around as.</summary>
public static class AvatarTemplates
{
    /// <summary>In the shared world: one's own avatar, and the copy of everybody else's.</summary>
    public static readonly Template Player = new("PlayerCharacter", root =>
    {
        AddPerson(root);
        AvatarPresence.AddShared(root);
        Talk.AddListeners(root);
        SocialAction.AddTo(root);
    });

    /// <summary>In the hub: it stays on its spot, and appears when it is given its <see cref="Wearer.player_id"/>.</summary>
    public static readonly Template Hub = new("PlayerCharacterMenu", root =>
    {
        AddPerson(root);
        // AddPerson has just added the Body, so it can be fetched here. Being kinematic, it is not
        // moved by forces or collisions and keeps its spot.
        root.Get<Body>()!.IsKinematic = true;
        AvatarPresence.AddAlone(root);
    });

    /// <summary>Somebody who walks, dresses and can be pointed at, with nothing of the network. Returns the animated model.</summary>
    public static SceneObject AddPerson(SceneObject root)
    {
        root.Layer = Layers.Player;
        root.Tag = "Player";
        AddBody(root);
        root.Add<PlayerCharacter>(player =>
        {
            // Starts without an account; a real id has to be given later, and until then this
            // value marks the avatar as nobody's.
            player.player_id = PlayerCharacter.NoAccount;
            player.equipment_camera = AddEquipmentCamera(root);
            player.character_light = AddLight(root);
            SetMovement(player);
        });
        root.Add<PlayerCharacterAnim>();
        root.Add<PlayerCharacterEmotions>();
        root.Add<PlayerCharacterAttribute>();
        AddWork(root);
        root.Add<Selectable>(selectable =>
        {
            selectable.dont_optimize = true;
            selectable.generate_outline = true;
            selectable.has_gaps = true;
        });

        // The model hangs in a holder of its own below the root. Swimming shifts that holder, so
        // the body can sink without moving the root or its collider.
        var model = AddModel(new SceneObject("Model", root));
        AvatarOutfit.Add(root, model);
        AddWaysToMove(root, model);
        return model;
    }

    // Quick off the mark and round a corner; a drop from a terrace takes a third of a second.
    private static void SetMovement(PlayerCharacter player)
    {
        player.move_accel = 12f;
        player.rotate_speed = 720f;
        player.character_rotate_speed = 5f;
        player.fall_speed = 7f;
        player.ground_detect_dist = 0.15f;
        // Shifts bind tighter than the ors, so each shifted layer number adds one bit to the mask.
        // A layer left out of it does not count as ground to stand on.
        player.ground_layer = Layers.Ground | 1 << Layers.Default | 1 << Layers.Wall | 1 << Layers.Water;
    }

    private static void AddWaysToMove(SceneObject root, SceneObject model)
    {
        root.Add<AvatarVault>();
        root.Add<PlayerCharacterJump>().jump_power = 4.6f;
        root.Add<PlayerCharacterSwim>(swim =>
        {
            swim.swim_speed = 1.5f;
            swim.swim_energy = 0.15f;
            // This is the "Model" holder from AddPerson. A model hung straight on the root would
            // make this the root itself, and swimming would then shift the whole avatar.
            swim.swim_mesh_offset = model.Parent!.Transform;
            // Negative, so the holder goes down by 0.62 and the water covers part of the body.
            swim.swim_offset_y = -0.62f;
            swim.swim_start_fx = WaterTemplates.Splash;
            swim.swim_ongoing_fx = WaterTemplates.Ripples;
            swim.swim_start_audio = "splash";
        });
        root.Add<PlayerCharacterClimb>(climb =>
        {
            climb.climb_speed = 1.1f;
            climb.climb_offset = 0.22f;
        });
        root.Add<PlayerCharacterRide>();
        model.Add<AvatarMount>(mount =>
        {
            mount.stand_in = CreatureTemplates.StandInHorse;
            // Found by its path within the model; the exclamation mark checks nothing, so a model
            // with another skeleton needs this path changed.
            mount.seat_spot = model.FindChild("Root/At.Vehicle")!;
        });
        model.Add<AvatarBed>().stand_in = ConstructionTemplates.StandInBed;
    }

    private static void AddWork(SceneObject root)
    {
        root.Add<FishingLine>();
        // The spread makes a new list, so a change to this avatar's groups does not reach the
        // game's own settings.
        root.Add<PlayerCharacterCraft>().craft_groups = [.. GameContent.Get().Game.craft_groups];
        root.Add<PlayerCharacterHoe>(hoe =>
        {
            hoe.hoe_item = GroupData.Get("hoe");
            hoe.hoe_soil = ConstructionData.Get("soil");
        });
        root.Add<PlayerCharacterCombat>(combat =>
        {
            combat.attack_range = 0.9f;
            combat.attack_cooldown = 0.2f;
            combat.hit_fx = WorkEffects.Stars;
            combat.death_fx = WorkEffects.Stars;
            combat.hit_sound = "hurt";
            combat.death_sound = "faint";
        });
    }

    private static void AddBody(SceneObject root)
    {
        root.Add<CapsuleCollider>(capsule =>
        {
            capsule.Height = AvatarSize.Height;
            capsule.Radius = AvatarSize.Radius;
            // Half the height up, which puts the bottom of the capsule at the root's origin, where
            // the feet are.
            capsule.Center = Vector3.UnitY * AvatarSize.Height / 2;
        });
        root.Add<Body>(body =>
        {
            body.IsUpright = true;
            body.NeverSleeps = true;
            // The engine does not pull the avatar down; the speed of a fall is set as fall_speed
            // in SetMovement.
            body.UsesGravity = false;
            // Without friction the capsule slides along walls and edges instead of sticking to
            // them while it is being pushed forward.
            body.Friction = 0f;
        });
    }

    private static SceneObject AddModel(SceneObject holder)
    {
        var body = GameModels.Get("female")!;
        var model = body.AddTo(holder);
        // Has to follow AddTo, since it is the copy's children that get the layer. What is hung on
        // the model later needs its own layer.
        model.SetLayerOfAll(Layers.Player);
        model.Add<Animator>().Plan = AvatarMoves.Plan;
        model.Add<PlayerCharacterAnimationCondition>();
        // The moods come from the notes of the model file. A model without a "moods" entry fails
        // here with a null reference, while the avatar is being built.
        model.Add<AvatarFace>(face => face.moods = body.Notes["moods"]!.AsObject());
        model.Add<AvatarFootsteps>();
        model.Add<AvatarFeet>();
        model.Add<AvatarPresent>();
        model.Add<AvatarHands>();
        return model;
    }

    private static Transform AddEquipmentCamera(SceneObject root)
    {
        var spot = new SceneObject("equipment_camera", root).Transform;
        // Stands 3.2 in front of the avatar at about chest height and is turned by 180 degrees, so
        // that it looks back at the front of the body; the 5 degrees tilt it slightly.
        spot.SetLocalPose(new Vector3(0, 1.05f, 3.2f), Angles.FromEuler(5, 180, 0));
        return spot;
    }

    private static SceneObject AddLight(SceneObject root)
    {
        var lamp = new SceneObject("character_light", root);
        lamp.Transform.LocalPosition = new Vector3(0.5f, 1.5f, 1.6f);
        lamp.Add<Light>(light =>
        {
            light.Kind = LightKind.Point;
            light.Color = Color.Parse("FFEBD0");
            light.Range = 4f;
        });
        // Created switched off. PlayerCharacter keeps it as character_light, and it gives no light
        // until something activates it.
        lamp.SetActive(false);
        return lamp;
    }
}
