using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

// What one sees of it.
public partial class Selectable
{
    private static readonly List<Renderer> s_parts = [];

    /// <summary>The box in the world around what is drawn of it now; empty when nothing is.</summary>
    public Bounds SeenBounds
    {
        get
        {
            FindParts(Object);
            var seen = Bounds.Empty;
            foreach (var part in s_parts) seen = seen.With(part.Bounds);
            s_parts.Clear();
            return seen;
        }
    }

    // What hangs on it and can be clicked by itself is another thing.
    private void FindParts(SceneObject at)
    {
        foreach (var component in at.Components)
            if (component is Renderer { IsDrawn: true } part) s_parts.Add(part);

        for (var i = 0; i < at.ChildCount; i++)
        {
            var child = at.GetChild(i);
            if (child.IsActive && child != outline && !child.Has<Selectable>()) FindParts(child);
        }
    }
}
