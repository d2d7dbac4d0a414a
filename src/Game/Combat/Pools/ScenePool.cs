using Quorrin.Engine;

namespace Combat;

/// <summary>
/// Hands out idle copies of templates. All pools of a scene share the copies of one template, which live as long as the scene.
/// </summary>
public class ScenePool : Script
{
    /// <summary>The first is what <see cref="Take()"/> hands out.</summary>
    public List<Template> Templates = [];

    /// <summary>Copies of each template that the scene has at least.</summary>
    public int Size = 20;

    public bool CanGrow = true;

    private static readonly Dictionary<Template, List<SceneObject>> s_copies = [];

    static ScenePool() => Statics.OnSceneEnd(s_copies.Clear);

    protected override void OnFirstFrame()
    {
        if (Templates.Count == 0) Log.Warning($"The pooler {Name} has no object to pool defined.", this);
        foreach (var template in Templates)
            while (CopiesOf(template).Count < Size && AddOneObjectToThePool(template) != null) { }
    }

    /// <inheritdoc cref="Take(Template)"/>
    public SceneObject? Take() => Templates.Count > 0 ? Take(Templates[0]) : null;

    /// <summary>A copy that is switched off and taken by switching it on. Null when all are in use and the pool may not grow.</summary>
    public SceneObject? Take(Template template)
    {
        foreach (var copy in CopiesOf(template))
            if (copy != null && !copy.IsActive) return copy;
        return CanGrow ? AddOneObjectToThePool(template) : null;
    }

    /// <summary>Null where no copies may be made.</summary>
    protected virtual SceneObject? AddOneObjectToThePool(Template template) => Keep(template, template.Make());

    protected static SceneObject Keep(Template template, SceneObject copy)
    {
        var copies = CopiesOf(template);
        copy.Name = $"{template.Name}-{copies.Count}";
        copy.SetActive(false);
        copies.Add(copy);
        return copy;
    }

    private static List<SceneObject> CopiesOf(Template template)
    {
        if (!s_copies.TryGetValue(template, out var copies))
        {
            copies = [];
            s_copies[template] = copies;
        }

        return copies;
    }
}
