using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace Quorrin.ItemMaker;

/// <summary>The plinth in the middle of the studio, and a camera that the right button turns around what floats above it.</summary>
public static class Turntable
{
    public const float Distance = 3.3f;
    public const float FieldOfView = 36;

    public static (Camera Camera, Transform ShowSpot) Add()
    {
        var spot = new SceneObject("Show spot") { Position = Studio.ShowSpot }.Transform;
        var camera = Studio.AddCamera(tilt: 17, FieldOfView);

        // The room recedes behind the model.
        camera.FarBlur = new Vector3(5, 3, 1);
        camera.Object.Add<CameraTargetManager>(orbit =>
        {
            orbit.target = spot;
            orbit.distance = Distance + 0.5f;
            orbit.normalDistance = Distance;
            orbit.normalHeight = -0.1f;
            orbit.normalLensShift = Vector2.Zero;
            orbit.xSpeed = 30;
            orbit.normalYSpeed = 24;
            orbit.smoothTime = 10;
            orbit.yMinLimit = -12;
            orbit.groundHitPos = 0.2f;
        });
        Studio.Put(null, "studio_plinth", 0, 0);
        return (camera, spot);
    }
}
