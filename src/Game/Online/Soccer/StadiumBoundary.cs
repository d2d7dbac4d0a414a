using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The triggers around a pitch, which send the ball back to the centre.</summary>
public class StadiumBoundary : Script
{
    protected override void OnTriggerBegin(Collider other)
    {
        if (other.Get<SoccerBall>().IsAlive(out var ball)) ball.ResetPosition();
    }
}
