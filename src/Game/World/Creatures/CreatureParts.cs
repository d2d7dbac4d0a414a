using System.Numerics;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Composes what all animals have, sized by their models, and the pets that are worn.</summary>
internal static class CreatureParts
{
    private const int Walkable = Layers.Ground | 1 << Layers.Default;

    /// <summary>On the layer of the players, so that it is in nobody's way and follows its own into the water.</summary>
    public static void ComposeWornPet(SceneObject root, Model model)
    {
        var look = AddLook(root, model);
        look.voice = $"voice_{model.Name}";
        look.draught = model.Outline(Matrix4x4.Identity).Size.Y * 0.4f;

        var body = AddBody(root, model, Layers.Player);
        body.ground_layer |= 1 << Layers.Water;
        body.move_speed = 8;
        body.attack_enabled = false;
        root.Get<Destructible>()!.attack_group = AttackGroup.CantAttack;
        root.Get<Selectable>()!.type = SelectableType.CantSelect;

        var pet = AddPet(body);
        pet.is_worn = true;
        root.Add<PetAnimation>(gestures =>
        {
            gestures.trigger_name = ["Pet", "Eat", "Dig"];
            gestures.auto_time = true;
        });

        // Nothing in it has authority, or another player's pet would begin as our own.
        body.Enabled = false;
        pet.Enabled = false;
        root.Get<Body>()!.IsKinematic = true;
        if (TheGameplay.Get().isMenuScene) root.Get<Collider>()!.Enabled = false;
        AddNetwork(root, [body, pet]);
    }

    private static void AddNetwork(SceneObject root, Component[] ownerOnly)
    {
        root.Add<NetworkPrefab>();
        root.Add<NetworkAuthority>().Authority = false;
        root.Add<NetworkTransform>(movement =>
        {
            movement.SyncScale = NetworkSyncModeVector3.None;
            movement.SyncVelocity = NetworkSyncModeVector3.None;
            movement.SyncAngularVelocity = NetworkSyncModeVector3.None;
        });
        root.Add<PetNetwork>().AuthComponents = ownerOnly;
    }

    public static CreatureLook AddLook(SceneObject root, Model model)
    {
        var body = model.AddTo(root);
        body.SetLayerOfAll(Layers.Creature);
        var animator = body.Add<Animator>();
        animator.Plan = CreatureMoves.For(model);
        return root.Add<CreatureLook>(look => look.animator = animator);
    }

    // Between its width and its length, so that a cow neither sticks in a gate nor pokes far into a wall.
    private static CapsuleCollider AddCapsule(SceneObject root, Model model, int layer)
    {
        var size = model.Outline(Matrix4x4.Identity).Size;
        root.Layer = layer;
        return root.Add<CapsuleCollider>(capsule =>
        {
            capsule.Radius = Math.Clamp((size.X + size.Z) / 4.5f, 0.12f, 0.45f);
            capsule.Height = MathF.Max(size.Y * 0.85f, 2.05f * capsule.Radius);
            capsule.Center = Vector3.UnitY * capsule.Height / 2;
        });
    }

    public static Character AddBody(SceneObject root, Model model, int layer)
    {
        var capsule = AddCapsule(root, model, layer);
        root.Add<Body>(rigid =>
        {
            rigid.IsUpright = true;
            rigid.UsesGravity = false;
            rigid.Friction = 0;

            // A person, who weighs 1, shoves a hen aside and hardly moves a cow.
            rigid.Mass = 400 * MathF.Pow(capsule.Radius, 4);
        });
        root.Add<UniqueID>();
        root.Add<Selectable>(thing =>
        {
            thing.use_range = capsule.Radius + 1;
            thing.generate_outline = true;
            thing.has_gaps = true;
        });
        AddLife(root, capsule);
        return root.Add<Character>(body =>
        {
            body.rotate_speed = capsule.Radius > 0.35f ? 160 : 480;
            body.moving_threshold = 0.1f;
            body.fall_speed = 7;
            body.ground_detect_dist = 0.15f;
            body.ground_layer = Walkable;
        });
    }

    private static void AddLife(SceneObject root, CapsuleCollider capsule) => root.Add<Destructible>(life =>
    {
        life.attack_group = AttackGroup.Ally;
        life.attack_melee_only = false;
        life.shake_on_hit = false;
        life.hit_range = capsule.Radius + 0.25f;
        life.destroy_delay = 2.5f;
        life.attack_center = new SceneObject("Centre", root);
        life.attack_center.Transform.LocalPosition = Vector3.UnitY * MathF.Min(capsule.Center.Y, 0.4f);
    });

    public static Pet AddPet(Character body)
    {
        body.Get<Body>()!.Mass = 0.1f;   // it is often in its master's way
        body.follow_distance = 1.2f;
        body.ground_refresh_rate = 0.08f;
        body.Get<Selectable>()!.always_run_scripts = true;
        return body.Object.Add<Pet>(pet =>
        {
            pet.follow_range = 1.7f;
            pet.wander_range = 0;
        });
    }
}
