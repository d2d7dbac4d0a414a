using System.Numerics;
using Quorrin.Engine;

namespace Quorrin.Tests;

/// <summary>A <see cref="VirtualGamepad"/> that is plugged into a running world, and plays the frames that its presses need.</summary>
public sealed class TestGamepad : IDisposable
{
    private readonly TestWorld _world;
    private readonly VirtualGamepad _pad;

    public TestGamepad(TestWorld world)
    {
        _world = world;
        GamepadDevice.Open();
        world.Frame();
        _pad = new VirtualGamepad();
        world.Frame();
    }

    /// <summary>Up and right are above 0.</summary>
    public void TipLeftStick(float x, float y)
    {
        _pad.TipLeftStick(new Vector2(x, y));
        _world.Frame();
    }

    /// <inheritdoc cref="TipLeftStick"/>
    public void TipRightStick(float x, float y)
    {
        _pad.TipRightStick(new Vector2(x, y));
        _world.Frame();
    }

    /// <summary>Down for one frame. The look is taken after that frame.</summary>
    public void Tap(GamepadButton button, Action? look = null)
    {
        _pad.Set(button, true);
        _world.Frame();
        look?.Invoke();
        _pad.Set(button, false);
        _world.Frame();
    }

    public void Dispose()
    {
        _pad.Dispose();
        _world.Frame();
    }
}
