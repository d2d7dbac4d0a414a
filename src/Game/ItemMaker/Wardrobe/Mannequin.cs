using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The wardrobe's avatar: a body with hair, a slot for each kind, and an animator with one flag for each pose.</summary>
public sealed class Mannequin
{
    private const string HairModel = "bob";

    private static readonly Villager s_body = new("female", "F7CDAA", "8A4F38", HairModel);

    public readonly SceneObject character;
    public readonly SceneObject Hair;
    public readonly SceneObject petSlot = new("Pet");
    public readonly SceneObject vehicleSlot = new("Vehicle");

    /// <summary>The clips that are poses, in the order of <see cref="PoseType"/>.</summary>
    public static List<Clip> Poses =>
        [.. GameModels.Get("moves")!.Clips.Where(clip => clip.Name.StartsWith("pose_")).OrderBy(clip => clip.Name)];

    /// <summary>By kind.</summary>
    public SceneObject[] Slots { get; }

    public Transform Skeleton { get; }

    /// <summary>Stands at the origin and faces the camera.</summary>
    public Mannequin()
    {
        character = s_body.AddTo(null, "idle");
        character.Rotation = Angles.FromEuler(0, 180, 0);
        character.Get<Animator>()!.Plan = MakePlan();
        Hair = character.FindChild(HairModel)!;
        Skeleton = character.FindChild("Root")!.Transform;

        petSlot.Transform.SetPose(new Vector3(0.72f, 0, -0.05f), Angles.FromEuler(0, 205, 0));
        vehicleSlot.Transform.SetPose(new Vector3(-0.95f, 0, 0.55f), Angles.FromEuler(0, 150, 0));

        var spots = new TransformCatalog(Skeleton);
        Slots = Array.ConvertAll(Enum.GetValues<ModelType>(), kind => kind switch
        {
            ModelType.Head or ModelType.Glasses or ModelType.Backpack => spots[$"At.{kind}"].Object,
            ModelType.Vehicle => vehicleSlot,
            ModelType.Pet => petSlot,
            _ => new SceneObject($"{kind} slot", character),
        });
    }

    /// <summary>Hides these parts of skin and hair, and shows the others.</summary>
    public void Cover(HashSet<string> hidden)
    {
        foreach (var part in AvatarOutfit.BodyParts) character.FindChild(part)!.SetActive(!hidden.Contains(part));
        foreach (var part in AvatarOutfit.HairParts) Hair.FindChild(part)!.SetActive(!hidden.Contains(part));
    }

    private static AnimationPlan MakePlan()
    {
        var plan = new AnimationPlan();
        var layer = plan.AddLayer("Body");
        var idle = layer.Add("Idle", GameModels.Get("moves")!.FindClip("idle")!);
        foreach (var (i, clip) in Poses.Index())
        {
            var name = $"{(PoseType)i}";
            plan.Flag(name);
            var pose = layer.Add(name, clip).Holds<AvatarFace>((face, isOn) => ShowMood(face, clip.Mood ?? AvatarFace.Usual, isOn));
            layer.ChangeFromAnyTo(pose).When(name).Taking(0.3f);
            pose.ChangeTo(idle).Unless(name).Taking(0.3f);
        }

        return plan;
    }

    private static void ShowMood(AvatarFace face, string mood, bool isOn) => face.Show(isOn ? mood : AvatarFace.Usual);
}
