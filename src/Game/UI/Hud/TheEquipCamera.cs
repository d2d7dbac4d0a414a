using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Marks the camera of its object as the one through which a scene shows what is worn.</summary>
public class TheEquipCamera : Script
{
    private static TheEquipCamera? s_instance;

    private Camera? _cam;

    public static TheEquipCamera? Get() => s_instance == null ? null : s_instance;

    /// <summary>The main camera in scenes that have none of their own for it.</summary>
    public static Camera? GetCamera() => s_instance == null ? Cameras.Main : s_instance._cam;

    public Camera? GetCam() => _cam;

    protected override void OnCreate()
    {
        s_instance = this;
        _cam = Get<Camera>();
    }
}
