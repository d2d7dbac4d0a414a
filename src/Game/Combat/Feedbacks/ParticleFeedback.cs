using System.Numerics;

namespace Combat;

/// <summary>Starts a pooled particle effect with its sound at a position, pointing in a direction. The effect stays in the world.</summary>
public class ParticleFeedback(Action<Vector3, Vector3> emit) : Feedback
{
    public Vector3 Offset;

    public override void Play(Vector3 position, float intensity) => Emit(position + Offset, Vector3.Zero);

    protected void Emit(Vector3 position, Vector3 direction) => emit(position, direction);
}
