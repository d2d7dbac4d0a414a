using System.Numerics;
using Quorrin.Engine;

namespace Combat;

/// <summary>The flat shapes are built as a box and a sphere.</summary>
public enum MeleeDamageAreaShapes { Rectangle = 0, Circle = 1, Box = 2, Sphere = 3 }

public enum MeleeDamageAreaModes { Generated = 0, Existing = 1 }

/// <summary>The colliders of damage areas.</summary>
public static class AreaShapes
{
    /// <summary>A trigger that is switched off. A sphere's diameter is the size's x.</summary>
    public static Collider AddCollider(SceneObject area, MeleeDamageAreaShapes shape, Vector3 size, Vector3 offset)
    {
        void SetUp(Collider collider)
        {
            collider.IsTrigger = true;
            collider.Center = offset;
            collider.Enabled = false;
        }

        if (shape is MeleeDamageAreaShapes.Circle or MeleeDamageAreaShapes.Sphere)
        {
            var sphere = area.Add<SphereCollider>(SetUp);
            sphere.Radius = size.X / 2;
            return sphere;
        }

        var box = area.Add<BoxCollider>(SetUp);
        box.Size = shape == MeleeDamageAreaShapes.Rectangle ? new Vector3(size.X, 1, size.Y) : size;
        return box;
    }

    /// <summary>How far the computer thinks that such an area reaches; null for an unknown shape.</summary>
    public static float? Reach(MeleeDamageAreaShapes shape, Vector3 size) =>
        !Enum.IsDefined(shape) ? null : shape == MeleeDamageAreaShapes.Box ? MathF.Max(size.X, size.Z) : size.X;
}
