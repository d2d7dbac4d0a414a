using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>Lets the avatar hold one pose at a time.</summary>
public class PosesManager : Script
{
    public SceneObject character = null!;
    public Func<Widget, Choice> poseTypePrefab = parent => parent.AddChoice("Pose");
    public Widget contentPoseTypeButton = null!;
    public SceneObject PoseList = null!;
    public int poseNumber;

    public PoseSelect? buttonPoseCurrent;

    /// <summary>The pose that was played last, or "".</summary>
    public string poseTypeCurrent = "";

    public Animator animatorController => character.Get<Animator>()!;

    protected override void OnFirstFrame()
    {
        for (var i = 0; i < poseNumber; i++)
        {
            var choice = poseTypePrefab(contentPoseTypeButton).Named($"{(PoseType)i}");
            choice.Picture.Fill(1);
            var button = choice.Object.Add<PoseSelect>();
            button.poseIndex = i;
            button.icon = choice;
            button.posesManager = this;
            choice.Clicked.Add(button.ActionPoseType);
        }
    }

    public void UpdatePoseList() => PoseList.SetActive(!PoseList.IsActive);

    /// <summary>Starts a pose, or ends it when it is the one that plays.</summary>
    public void PlayPoseType(string name)
    {
        if (poseTypeCurrent != "" && poseTypeCurrent != name) animatorController.Set(poseTypeCurrent, false);
        animatorController.Set(name, !animatorController.IsSet(name));
        poseTypeCurrent = name;
    }
}

/// <summary>Each name is a flag of the avatar's animator.</summary>
public enum PoseType
{
    Pose001, Pose002, Pose003, Pose004, Pose005, Pose006, Pose007, Pose008, Pose009, Pose010,
    Pose011, Pose012, Pose013, Pose014, Pose015, Pose016, Pose017, Pose018, Pose019, Pose020,
    Pose021, Pose022, Pose023, Pose024, Pose025, Pose026, Pose027, Pose028, Pose029, Pose030,
}
