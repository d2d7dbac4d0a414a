namespace Quorrin.Engine;

/// <summary>What stands in a place of the game, from top to bottom. One class for each scene.</summary>
public abstract class Scene
{
    /// <summary>Adds everything to the scene; hooks run when all of it stands.</summary>
    protected internal abstract void Build();

    /// <summary>A new object at the root of the scene, or below another one.</summary>
    protected static SceneObject Add(string name, SceneObject? parent = null) => new(name, parent);

    /// <summary>A new object with one component.</summary>
    protected static T Add<T>(string name, SceneObject? parent = null) where T : Component, new() => new SceneObject(name, parent).Add<T>();
}
