using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Announces the lamps of an object that comes later than the scene's <see cref="LightManager"/>.</summary>
public class ObjectLightingManager : Script
{
    public Light[] lights = [];

    protected override void OnFirstFrame() => ObjectLightingCreateEvent.Trigger(lights);
}

/// <summary>Lamps have come into the scene.</summary>
public readonly record struct ObjectLightingCreateEvent(Light[] Lights)
{
    public static void Trigger(Light[] lights) => EventBus.Raise(new ObjectLightingCreateEvent(lights));
}
