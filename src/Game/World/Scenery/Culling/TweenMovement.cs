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

    private Tween? move;
    private CullingObject? cullingObject;

    protected override void OnEnable()
    {
        if (move != null) AddListeners();
    }

    protected override void OnFirstFrame()
    {
        move = Tween.Move(Transform, Position + offsetTo, duration).With(ease).Loop(loop, loopType).Pause();
        cullingObject = GetAbove<CullingObject>();
        AddListeners();
    }

    protected override void OnDisable()
    {
        if (cullingObject == null) return;

        MovePause();
        RemoveListeners(cullingObject);
    }

    private void AddListeners()
    {
        if (cullingObject == null) return;

        cullingObject.TriggerEnter.Add(MovePlay);
        cullingObject.TriggerExit.Add(MovePause);
    }

    private void RemoveListeners(CullingObject from)
    {
        from.TriggerEnter.Remove(MovePlay);
        from.TriggerExit.Remove(MovePause);
    }

    private void MovePlay() => move!.Play();

    private void MovePause() => move!.Pause();
}
