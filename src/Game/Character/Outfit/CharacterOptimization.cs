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

    // Whether each was on when it was last seen: what the game itself had switched off stays off.
    private readonly Dictionary<Renderer, bool> _meshRendererActive = [];
    private readonly Dictionary<Renderer, bool> _skinnedMeshRendererActive = [];
    private readonly List<Renderer> _found = [];
    private Camera? _camera;
    private MeshAssembler? _meshAssembler;
    private bool _isCurrentlyDisabled;

    /// <summary>Nothing of the avatar is drawn but what was put on meanwhile.</summary>
    public bool IsSwitchedOff => _isCurrentlyDisabled;

    protected override void OnCreate() => _meshAssembler = GetBelow<MeshAssembler>();

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        await Wait.EndOfFrame();
        DisableMeshAssembler();
    });

    protected override void OnLateFrame()
    {
        var isOutOfView = IsOutOfView();
        if (isOutOfView == _isCurrentlyDisabled) return;

        if (isOutOfView)
        {
            UpdateRenderers();
            DisableMeshRenderers(calledByEquip: false);
            DisableSkinnedRenderers(calledByEquip: false);
        }
        else
        {
            EnableMeshRenderers();
            EnableSkinnedRenderers();
        }

        _isCurrentlyDisabled = isOutOfView;
    }

    protected virtual Camera? FindCamera()
    {
        var follow = TheCamera.Get();
        return follow == null ? null : follow.GetBelow<Camera>();
    }

    private bool IsOutOfView()
    {
        if (_camera == null) _camera = FindCamera();
        if (_camera == null) return false;

        var spot = _camera.ToViewport(Position);
        if (spot.Z < MarginMetres) return spot.Z < -MarginMetres;

        var margin = MarginMetres / (spot.Z * 2 * MathF.Tan(float.DegreesToRadians(_camera.FieldOfView / 2)));
        return MathF.Abs(spot.X - 0.5f) > 0.5f + margin || MathF.Abs(spot.Y - 0.5f) > 0.5f + margin;
    }

    /// <summary>After a piece was put on: out of view it goes off with the others.</summary>
    public void TakeOverNewRenderers()
    {
        if (!_isCurrentlyDisabled) return;

        UpdateRenderers();
        EnableMeshRenderers();
        EnableSkinnedRenderers();
        DisableMeshRenderers(calledByEquip: true);
        DisableSkinnedRenderers(calledByEquip: true);
    }

    /// <summary>Lists the renderers that are new, as they are now, and forgets destroyed ones.</summary>
    public void UpdateRenderers()
    {
        ForgetDestroyed(_meshRendererActive);
        ForgetDestroyed(_skinnedMeshRendererActive);
        Object.GetAllBelow(_found, inactiveToo: true);
        foreach (var renderer in _found)
            (renderer is SkinnedRenderer ? _skinnedMeshRendererActive : _meshRendererActive).TryAdd(renderer, renderer.Enabled);
        _found.Clear();
    }

    public void EnableMeshRenderers() => SwitchOn(_meshRendererActive);
    public void EnableSkinnedRenderers() => SwitchOn(_skinnedMeshRendererActive);

    /// <param name="calledByEquip">The clothes have changed, not the view: in view the states are only noted.</param>
    public void DisableMeshRenderers(bool calledByEquip) => SwitchOff(_meshRendererActive, calledByEquip);

    /// <inheritdoc cref="DisableMeshRenderers"/>
    public void DisableSkinnedRenderers(bool calledByEquip) => SwitchOff(_skinnedMeshRendererActive, calledByEquip);

    private static void ForgetDestroyed(Dictionary<Renderer, bool> states)
    {
        foreach (var renderer in states.Keys)
            if (renderer == null) states.Remove(renderer!);
    }

    private static void SwitchOn(Dictionary<Renderer, bool> states)
    {
        foreach (var (renderer, wasOn) in states)
            if (renderer != null && wasOn) renderer.Enabled = true;
    }

    private void SwitchOff(Dictionary<Renderer, bool> states, bool calledByEquip)
    {
        if (_isCurrentlyDisabled && !calledByEquip) return;

        foreach (var renderer in states.Keys)
        {
            if (renderer == null) continue;

            states[renderer] = renderer.Enabled;
            if (_isCurrentlyDisabled || !calledByEquip) renderer.Enabled = false;
        }
    }

    /// <summary>It binds what is waiting within the call.</summary>
    public void EnableMeshAssembler()
    {
        if (_meshAssembler == null) return;

        _meshAssembler.Enabled = true;
        _meshAssembler.CheckMeshes();
    }

    public void DisableMeshAssembler()
    {
        if (_meshAssembler != null) _meshAssembler.Enabled = false;
    }
}
