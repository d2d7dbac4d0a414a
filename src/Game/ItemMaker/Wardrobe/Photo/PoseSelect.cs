using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>The button of one pose.</summary>
public class PoseSelect : Script
{
    public int poseIndex;
    public Choice icon = null!;
    public PosesManager posesManager = null!;

    /// <summary>The first pose for a number that none has.</summary>
    public static PoseType GetPoseType(int poseIndex) => Enum.IsDefined((PoseType)poseIndex) ? (PoseType)poseIndex : PoseType.Pose001;

    // The pictures are drawn one in a frame, so that the list opens at once.
    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        for (var i = 0; i < poseIndex; i++) await Wait.NextFrame();
        icon.Sprite = PosePictures.Get(poseIndex);
    });

    public void ActionPoseType()
    {
        var before = posesManager.buttonPoseCurrent;
        if (before != null && before != this) before.icon.IsLit = false;

        posesManager.PlayPoseType(GetPoseType(poseIndex).ToString());
        posesManager.buttonPoseCurrent = this;
        icon.IsLit = !icon.IsLit;
    }
}
