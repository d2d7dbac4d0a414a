using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>Moves its object to and fro while the <see cref="CullingObject"/> above it is on. Without one it never moves.</summary>
public class TweenMovement : Script
{
    /// <summary>From where it starts, in the world.</summary>
    public Vector3 offsetTo;

    /// <summary>Seconds for one way.</summary>
    public float duration = 1f;

    /// <summary>-1 goes on for ever.</summary>
    public int loop = -1;
    public LoopKind loopType = LoopKind.BackAndForth;
    public Easing ease = Easing.Linear;

    private Tween? _move;
    private CullingObject? _cullingObject;

    protected override void OnEnable()
    {
        if (_move != null) AddListeners();
    }

    protected override void OnFirstFrame()
    {
        _move = Tween.Move(Transform, Position + offsetTo, duration).With(ease).Loop(loop, loopType).Pause();
        _cullingObject = GetAbove<CullingObject>();
        AddListeners();
    }

    protected override void OnDisable()
    {
        if (_cullingObject == null) return;

        MovePause();
        RemoveListeners(_cullingObject);
    }

    private void AddListeners()
    {
        if (_cullingObject == null) return;

        _cullingObject.TriggerEnter.Add(MovePlay);
        _cullingObject.TriggerExit.Add(MovePause);
    }

    private void RemoveListeners(CullingObject from)
    {
        from.TriggerEnter.Remove(MovePlay);
        from.TriggerExit.Remove(MovePause);
    }

    private void MovePlay() => _move!.Play();

    private void MovePause() => _move!.Pause();
}
