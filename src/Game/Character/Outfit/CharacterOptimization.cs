using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>
/// Switches an avatar's renderers off while the follow camera cannot see it, and its mesh assembler while there is nothing to bind.
/// </summary>
public class CharacterOptimization : Script
{
    // Head, hat and evening shadow are in the picture long before the feet are.
    private const float MarginMetres = 5f;

    private readonly List<Renderer> _renderers = [];
    private readonly List<Renderer> _switchedOff = [];
    private Camera? camera;
    private MeshAssembler? meshAssembler;
    private bool isCurrentlyDisabled;

    protected override void OnCreate() => meshAssembler = GetBelow<MeshAssembler>();

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        await Wait.EndOfFrame();
        DisableMeshAssembler();
    });

    protected override void OnLateFrame()
    {
        var isOutOfView = IsOutOfView();
        if (isOutOfView == isCurrentlyDisabled) return;

        isCurrentlyDisabled = isOutOfView;
        if (isOutOfView) UpdateRenderers();
        else SwitchOn();
    }

    protected virtual Camera? FindCamera()
    {
        var follow = TheCamera.Get();
        return follow == null ? null : follow.GetBelow<Camera>();
    }

    private bool IsOutOfView()
    {
        if (camera == null) camera = FindCamera();
        if (camera == null) return false;

        var spot = camera.ToViewport(Position);
        if (spot.Z < MarginMetres) return spot.Z < -MarginMetres;

        var margin = MarginMetres / (spot.Z * 2 * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)));
        return MathF.Abs(spot.X - 0.5f) > 0.5f + margin || MathF.Abs(spot.Y - 0.5f) > 0.5f + margin;
    }

    /// <summary>After renderers were added: out of view they go off with the others.</summary>
    public void UpdateRenderers()
    {
        if (!isCurrentlyDisabled) return;

        Object.GetAllBelow(_renderers, inactiveToo: true);
        foreach (var renderer in _renderers)
        {
            if (!renderer.Enabled) continue;

            renderer.Enabled = false;
            _switchedOff.Add(renderer);
        }

        _renderers.Clear();
    }

    // What the game itself had switched off stays off.
    private void SwitchOn()
    {
        foreach (var renderer in _switchedOff)
            if (renderer != null) renderer.Enabled = true;

        _switchedOff.Clear();
    }

    /// <summary>It binds what is waiting within the call.</summary>
    public void EnableMeshAssembler()
    {
        if (meshAssembler == null) return;

        meshAssembler.Enabled = true;
        meshAssembler.CheckMeshes();
    }

    public void DisableMeshAssembler()
    {
        if (meshAssembler != null) meshAssembler.Enabled = false;
    }
}
