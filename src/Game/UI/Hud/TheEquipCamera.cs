using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Marks the camera of its object as the one through which a scene shows what is worn.</summary>
public class TheEquipCamera : Script
{
    private static TheEquipCamera? _instance;

    private Camera? cam;

    public static TheEquipCamera? Get() => _instance == null ? null : _instance;

    /// <summary>The main camera in scenes that have none of their own for it.</summary>
    public static Camera? GetCamera() => _instance == null ? Cameras.Main : _instance.cam;

    public Camera? GetCam() => cam;

    protected override void OnCreate()
    {
        _instance = this;
        cam = Get<Camera>();
    }
}
