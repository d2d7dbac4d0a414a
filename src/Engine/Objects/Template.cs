using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Quorrin.Engine;

/// <summary>
/// A named recipe for objects that are made at run time. Every copy runs the recipe, so references inside a copy are its own and nothing
/// that was filled at run time is copied.
/// </summary>
public sealed class Template
{
    private static readonly Dictionary<string, Template> s_all = [];

    private readonly Action<SceneObject> _compose;
    private SceneObject? _prototype;

    /// <param name="name">Copies bear it exactly; it is saved and sent, so it stays for good.</param>
    /// <param name="compose">Adds components and children to the object it is given, and sets its pose.</param>
    public Template(string name, Action<SceneObject> compose)
    {
        Name = name;
        _compose = compose;
        if (!s_all.TryAdd(name, this)) throw new InvalidOperationException($"There are two templates '{name}'; give one another name.");
    }

    public string Name { get; }

    /// <summary>One finished tree to read and compare; it stands in no scene and gets no hooks.</summary>
    public SceneObject Prototype
    {
        get
        {
            if (_prototype is null)
            {
                Lifecycle.ComposePrototype(() =>
                {
                    _prototype = new SceneObject(Name) { Template = this };
                    _compose(_prototype);
                });
            }

            return _prototype!;
        }
    }

    /// <summary>The template with this name, or null.</summary>
    public static Template? Get(string name) => s_all.GetValueOrDefault(name);

    public static IReadOnlyCollection<Template> All => s_all.Values;

    /// <summary>Lets every class that has a <see cref="TemplatesAttribute"/> make its templates, unless it has already.</summary>
    public static void AddAll(Assembly game)
    {
        foreach (var type in game.GetTypes())
            if (type.IsAbstract && type.IsDefined(typeof(TemplatesAttribute))) RuntimeHelpers.RunClassConstructor(type.TypeHandle);
    }

    /// <summary>A copy at the template's own pose.</summary>
    public SceneObject Make() => Make(null, null);

    /// <summary>A copy at a pose in the world, hung on a parent if there is one.</summary>
    public SceneObject Make(Vector3 position, Quaternion? rotation = null, SceneObject? parent = null) => Make(parent, copy =>
        copy.Transform.SetPose(position, rotation ?? Quaternion.Identity));

    /// <summary>A copy under a parent, with the template's own values as local ones.</summary>
    public SceneObject MakeUnder(SceneObject parent) => Make(parent, null);

    private SceneObject Make(SceneObject? parent, Action<SceneObject>? place)
    {
        SceneObject? copy = null;
        Lifecycle.Compose(() =>
        {
            copy = new SceneObject(Name, parent) { Template = this };
            _compose(copy);
            if (place != null) place(copy);
        });
        return copy!;
    }
}
