using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Samples;

/// <summary>Walks by the arrow keys or W A S D and stops at walls.</summary>
public class Walker : Script
{
    public float speed = 3f;

    private Body _body = null!;

    protected override void OnCreate()
    {
        _body = Object.Add<Body>();
        _body.IsUpright = true;
        _body.Friction = 0;
    }

    protected override void OnPhysicsStep()
    {
        var way = new Vector3(Axes.GetRaw("Horizontal"), 0, Axes.GetRaw("Vertical"));
        _body.Velocity = way * speed + Vector3.UnitY * _body.Velocity.Y;
    }

    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.Escape)) App.Quit();
    }
}
