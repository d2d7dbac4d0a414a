using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Waters the soil and the plants in a circle.</summary>
public class Sprinkler : Script
{
    public float range = 1f;

    private static readonly List<Sprinkler> s_sprinklerList = Statics.List<Sprinkler>();

    public static List<Sprinkler> GetAll() => s_sprinklerList;

    /// <summary>The nearest one that reaches a place, or null.</summary>
    public static Sprinkler? GetNearestInRange(Vector3 pos) => Nearest.Among(s_sprinklerList, 999f, pos, static (sprinkler, place) =>
        Vector3.Distance(sprinkler.Position, place) is var distance && distance < sprinkler.range && !Buildable.IsGhost(sprinkler)
            ? distance
            : float.PositiveInfinity);

    /// <summary>It rains, or a sprinkler reaches the place.</summary>
    public static bool IsWaterFallingOn(Vector3 pos) =>
        (TheGame.Get().IsAlive(out var game) && game.IsWeather(WeatherEffect.Rain)) || GetNearestInRange(pos) != null;

    protected override void OnCreate() => s_sprinklerList.Add(this);

    protected override void OnDestroy() => s_sprinklerList.Remove(this);
}
