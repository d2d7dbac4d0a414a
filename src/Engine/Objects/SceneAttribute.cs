namespace Quorrin.Engine;

/// <summary>Makes a <see cref="Scene"/> known under its name; see <see cref="Scenes.AddAll"/>.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class SceneAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
