/*
 * Drives the camera's projection through MatrixBlender, with Lens as the target. OnFrame sets it
 * anew when the window's aspect changes, and OrthoCubeToggle blends to the other view and raises
 * Switched.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>Switches its camera between perspective and the flat, orthographic view.</summary>
public class Perspective : Script
{
    private const float BlendSeconds = 0.5f;
    private const float Ease = 8;

    public float fov = 60;
    public float near = 0.3f;
    public float far = 1000;
    public float orthographicSize = 50;
    public bool orthoOn;

    private MatrixBlender _blender = null!;
    private float _aspect;

    public Signal<bool> Switched { get; } = new();

    private Matrix4x4 Lens =>
        orthoOn ? Viewpoint.Orthographic(orthographicSize, _aspect, near, far) : Viewpoint.Perspective(fov, _aspect, near, far);

    protected override void OnCreate() => _blender = Get<MatrixBlender>()!;

    protected override void OnFrame()
    {
        // A projection that was set does not follow the window by itself.
        if (_aspect != Window.Width / (float)Window.Height)
        {
            _aspect = Window.Width / (float)Window.Height;
            // _aspect starts at 0, so the first frame gets here too. A duration of 0 skips the
            // blend's steps and goes straight to the target.
            _blender.BlendToMatrix(Lens, 0, Ease, reverse: false);
        }

        if (Input.IsPressed(Key.O) && !Focus.IsInWindow) OrthoCubeToggle();
    }

    public void OrthoCubeToggle()
    {
        orthoOn = !orthoOn;
        // Halfway to orthographic the blend is at 1 - 0.5^8, about 0.996; halfway back it is at
        // 0.5^8, about 0.004. Both are still nearly flat, so the change gathers at the perspective
        // end.
        _blender.BlendToMatrix(Lens, BlendSeconds, Ease, reverse: orthoOn);
        Switched.Raise(orthoOn);
    }
}
