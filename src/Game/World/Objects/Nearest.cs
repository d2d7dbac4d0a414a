using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The one rule of all searches in the world: strictly nearer than the range wins, and of two equals the first.</summary>
public static class Nearest
{
    public static T? Among<T>(List<T> things, Vector3 pos, float range) where T : Component =>
        Among(things, range, pos, static (thing, from) => Vector3.Distance(thing.Position, from));

    /// <summary>By a measure of one's own, which is infinite for what does not count.</summary>
    public static T? Among<T, TQuestion>(List<T> things, float range, TQuestion question, Func<T, TQuestion, float> measure)
        where T : Component
    {
        T? nearest = null;
        foreach (var thing in things)
        {
            var distance = measure(thing, question);
            if (distance < range)
            {
                nearest = thing;
                range = distance;
            }
        }

        return nearest;
    }
}
