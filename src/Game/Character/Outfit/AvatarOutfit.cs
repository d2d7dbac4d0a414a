/*
 * Builds the components and attachment points through which an avatar wears things. Add and
 * AddTwin differ in the inventory, optimization and attach types they choose, then share
 * AddPoints. That fills in the Wearer's bones and body meshes first, because the later steps need
 * the root bone, and then makes points of two kinds: stiff ones on named bones, and skinned ones
 * as new objects below the body. The avatar must already have its Wearer, and the model must
 * contain the names listed here.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Composes everything that an avatar needs to be dressed.</summary>
public static class AvatarOutfit
{
    /// <summary>The parts of a hair style, in the order of <see cref="ItemData.headParts"/>.</summary>
    public static readonly string[] HairParts = ["HairTop", "Hair"];

    /// <summary>The parts of the body that clothes may hide, in the order of <see cref="ItemData.bodyParts"/>.</summary>
    public static readonly string[] BodyParts =
        ["SkinShoulders", "Undershirt", "SkinUpperArms", "SkinForearms", "SkinHands", "Underpants", "SkinThighs", "SkinShins", "SkinFeet"];

    /// <summary>
    /// Slots whose items hang from a single bone. Hand appears twice and is told apart by its side;
    /// Body, Pants, Set, Feet and Hair get skinned points instead.
    /// </summary>
    private static readonly (string Spot, EquipSlot Slot, EquipSide Side)[] s_spots =
    [
        ("At.Hand.R", EquipSlot.Hand, EquipSide.Right),
        ("At.Hand.L", EquipSlot.Hand, EquipSide.Left),
        ("At.Head", EquipSlot.Head, EquipSide.Default),
        ("At.Glasses", EquipSlot.Glasses, EquipSide.Default),
        ("At.Face", EquipSlot.Face, EquipSide.Default),
        ("At.Backpack", EquipSlot.Backpack, EquipSide.Default),
        ("At.Accessory", EquipSlot.Accessory, EquipSide.Default),
        ("At.Shield", EquipSlot.Shield, EquipSide.Default),
        ("At.Pet", EquipSlot.Pet, EquipSide.Default),
        ("At.Vehicle", EquipSlot.Vehicle, EquipSide.Default),
    ];

    /// <param name="avatar">Has its <see cref="PlayerCharacter"/> already.</param>
    /// <param name="body">A copy of a person's model below it.</param>
    public static void Add(SceneObject avatar, SceneObject body)
    {
        avatar.Add<PlayerCharacterInventory>();
        avatar.Add<CharacterOptimization>();
        AddPoints<EquipAttach>(avatar, body);
    }

    /// <summary>The same for an avatar that has its <see cref="CustomPlayerCharacter"/>.</summary>
    public static void AddTwin(SceneObject avatar, SceneObject body)
    {
        // The flag at the end can only be set after AddPoints, which is what adds AvatarLooks.
        avatar.Add<CustomPlayerCharacterInventory>();
        avatar.Add<CustomCharacterOptimization>();
        AddPoints<CustomEquipAttach>(avatar, body);
        avatar.Get<AvatarLooks>()!.shows_without_account = true;
    }

    private static void AddPoints<T>(SceneObject avatar, SceneObject body) where T : EquipAttach, new()
    {
        var character = avatar.Get<Wearer>()!;
        character.rootBone = body.FindChild("Root")!.Transform;
        character.bodyMeshes = PartsOf(body, BodyParts);
        // Shares its index with bodyMeshes and BodyParts: entry 4 belongs to SkinHands in all
        // three.
        character.bodyMeshesVisibility = new int[BodyParts.Length];

        avatar.Add<AvatarLooks>().body = body;
        body.Add<MeshAssembler>().rootBone = character.rootBone;

        AddStiffPoints<T>(character.rootBone);
        foreach (var slot in (EquipSlot[])[EquipSlot.Body, EquipSlot.Pants, EquipSlot.Set, EquipSlot.Feet]) AddSkinnedPoint<T>(body, slot);
        AddOwnHair(character, AddSkinnedPoint<T>(body, EquipSlot.Hair));
    }

    /// <summary>
    /// Keeps the order of the names, so an index into them is also one into the result. A part
    /// without a SkinnedRenderer leaves a null there rather than shifting the rest.
    /// </summary>
    internal static SkinnedRenderer?[] PartsOf(SceneObject model, string[] names) =>
        Array.ConvertAll(names, name => model.FindChild(name)!.Get<SkinnedRenderer>());

    private static void AddStiffPoints<T>(Transform rootBone) where T : EquipAttach, new()
    {
        var bones = new TransformCatalog(rootBone);
        foreach (var (spot, slot, side) in s_spots) bones[spot].Object.Add<T>(point =>
        {
            point.slot = slot;
            point.side = side;
        });

        // Hangs below the vehicle's point and so moves with it. The negated Y cancels that point's
        // own height over its parent: at 0.9 up, the parking lies 0.9 down, level with the parent
        // if nothing is tilted or scaled.
        var parking = new SceneObject("Parking", bones["At.Vehicle"].Object).Transform;
        parking.SetLocalPose(new Vector3(-0.85f, -parking.Parent!.LocalPosition.Y, -0.55f), Angles.FromEuler(new Vector3(0, -25, 0)));
    }

    /// <summary>
    /// The object is named after the slot, as in At.Body, and takes the body's layer, since it is
    /// made anew and not found in the model.
    /// </summary>
    private static EquipAttach AddSkinnedPoint<T>(SceneObject body, EquipSlot slot) where T : EquipAttach, new() =>
        new SceneObject($"At.{slot}", body) { Layer = body.Layer }.Add<T>(point => point.slot = slot);

    private static void AddOwnHair(Wearer character, EquipAttach point)
    {
        var hair = new SceneObject("Own hair", point.Object);
        point.default_item = hair;
        // The bob supplies the objects and renderers; AvatarLooks.Show later finds them through
        // the parent of defaultHairMeshes[0] and exchanges their meshes for those of the account's
        // hair.
        WornTemplates.AddSkinnedParts(hair, GameModels.Get("bob")!);
        character.defaultHairMeshes = PartsOf(hair, HairParts);
        // Both fields hold the same array, so writing an element through one changes the other; to
        // show different hair, assign a new array.
        character.hairMeshes = character.defaultHairMeshes;
        foreach (var part in character.hairMeshes)
        {
            // The parts were made after the point got its layer, so they are given it here.
            // Binding needs the root bone that AddPoints has set.
            part!.Object.Layer = point.Object.Layer;
            part.BindTo(character.rootBone!);
        }
    }
}
