using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Keeps an effect where the camera looks, as rain has to be.</summary>
public class CameraFX : Script
{
    protected override void OnFrame()
    {
        var camera = TheCamera.Get();
        if (camera != null) Transform.SetPose(camera.GetTargetPos(), Angles.Look(camera.GetFacingFront()));
    }
}
