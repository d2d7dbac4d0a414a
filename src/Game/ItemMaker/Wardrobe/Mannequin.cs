/*
 * Builds the avatar that the wardrobe dresses and hands its parts over. The constructor makes
 * body, animator and skeleton; HandTo then fills the slots and default clothes of a
 * ModelEditManager, and has to run before that manager's OnCreate, which copies the slots into an
 * array. Later the manager calls Cover with the parts of skin and hair that the worn models hide.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The wardrobe's avatar: a body with hair, a slot for each kind, and an animator with one flag for each pose.</summary>
public sealed class Mannequin
{
    /// <summary>
    /// These names serve twice: the body is built with them, and the constructor and HandTo find
    /// the finished parts by them among the children.
    /// </summary>
    private const string HairModel = "bob", ShirtModel = "striped_shirt", PantsModel = "shorts", ShoesModel = "sneakers";

    private static readonly Villager s_body = new("female", "F7CDAA", "8A4F38", HairModel, ShirtModel, PantsModel, ShoesModel);

    public readonly SceneObject character;

    private readonly SceneObject _hair;

    /// <summary>The clips that are poses, in the order of <see cref="PoseType"/>.</summary>
    public static List<Clip> Poses =>
        [.. GameModels.Get("moves")!.Clips.Where(clip => clip.Name.StartsWith("pose_")).OrderBy(clip => clip.Name)];

    public Transform Skeleton { get; }

    /// <summary>Stands at the origin and faces the camera.</summary>
    public Mannequin()
    {
        character = s_body.AddTo(null, "idle");
        character.Rotation = Angles.FromEuler(0, 180, 0);
        character.Get<Animator>()!.Plan = MakePlan();
        _hair = character.FindChild(HairModel)!;
        Skeleton = character.FindChild("Root")!.Transform;
    }

    /// <summary>Gives a wardrobe its hair, its own clothes and a slot for each kind.</summary>
    public void HandTo(ModelEditManager wardrobe)
    {
        wardrobe.mannequin = this;
        wardrobe.Hair = _hair;
        wardrobe.defaultShirt = character.FindChild(ShirtModel)!;
        wardrobe.defaultPants = character.FindChild(PantsModel)!;
        wardrobe.defaultShoes = character.FindChild(ShoesModel)!;

        // Head, glasses and backpack hang on spots of the skeleton and so follow its movement. The
        // other worn kinds get a plain slot under the avatar.
        var spots = new TransformCatalog(Skeleton);
        wardrobe.Head = spots["At.Head"];
        wardrobe.Glasses = spots["At.Glasses"];
        wardrobe.Backpack = spots["At.Backpack"];
        wardrobe.Body = AddSlot(ModelType.Body);
        wardrobe.Pants = AddSlot(ModelType.Pants);
        wardrobe.Shoes = AddSlot(ModelType.Shoes);
        wardrobe.Set = AddSlot(ModelType.Set);

        wardrobe.petSlot = AddPlaceBeside("Pet", new Vector3(0.72f, 0, -0.05f), turn: 205);
        wardrobe.vehicleSlot = AddPlaceBeside("Vehicle", new Vector3(-0.95f, 0, 0.55f), turn: 150);
        wardrobe.Pet = wardrobe.petSlot.Transform;
        wardrobe.Vehicle = wardrobe.vehicleSlot.Transform;
    }

    /// <summary>Hides these parts of skin and hair, and shows the others.</summary>
    public void Cover(HashSet<string> hidden)
    {
        // A part that is not named gets shown, so each call needs the complete set for the whole
        // outfit, not just what changed.
        foreach (var part in AvatarOutfit.BodyParts) character.FindChild(part)!.SetActive(!hidden.Contains(part));
        foreach (var part in AvatarOutfit.HairParts) _hair.FindChild(part)!.SetActive(!hidden.Contains(part));
    }

    private Transform AddSlot(ModelType kind) => new SceneObject($"{kind} slot", character).Transform;

    private static SceneObject AddPlaceBeside(string name, Vector3 place, float turn) =>
        new(name) { Position = place, Rotation = Angles.FromEuler(0, turn, 0) };

    private static AnimationPlan MakePlan()
    {
        var plan = new AnimationPlan();
        var layer = plan.AddLayer("Body");
        var idle = layer.Add("Idle", GameModels.Get("moves")!.FindClip("idle")!);
        // A pose gets its name by position alone: the first clip by name belongs to PoseType 0. A
        // new clip that sorts between two others shifts the names of those after it.
        foreach (var (i, clip) in Poses.Index())
        {
            var name = $"{(PoseType)i}";
            plan.Flag(name);
            // The face takes the clip's mood with the pose and goes back to the usual one when the
            // pose ends. A clip without a mood keeps the usual face throughout.
            var pose = layer.Add(name, clip).Holds<AvatarFace>((face, isOn) => ShowMood(face, clip.Mood ?? AvatarFace.Usual, isOn));
            layer.ChangeFromAnyTo(pose).When(name).Taking(0.3f);
            pose.ChangeTo(idle).Unless(name).Taking(0.3f);
        }

        return plan;
    }

    private static void ShowMood(AvatarFace face, string mood, bool isOn) => face.Show(isOn ? mood : AvatarFace.Usual);
}
