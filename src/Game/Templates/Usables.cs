using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What the templates of things that can be clicked have in common.</summary>
internal static class Usables
{
    /// <summary>A copy of a model; an empty object where the workshop's works are not open.</summary>
    public static SceneObject AddLooks(SceneObject root, string model) =>
        GameModels.Has(model) ? GameModels.Get(model)!.AddTo(root) : new SceneObject(model, root);

    public static Bounds OutlineOf(string model) =>
        GameModels.Has(model) ? GameModels.Get(model)!.Outline(Matrix4x4.Identity) : new Bounds(new(-0.5f, 0, -0.5f), new(0.5f, 1, 0.5f));

    public static BoxCollider AddBox(SceneObject root, Bounds bounds, bool isTrigger = false) => root.Add<BoxCollider>(box =>
    {
        box.Size = bounds.Size;
        box.Center = bounds.Center;
        box.IsTrigger = isTrigger;
    });

    /// <summary>Round like a trunk. Its round foot is in the ground, or it would lift people.</summary>
    public static void AddPost(SceneObject root, float radius, float height = 1.3f) => root.Add<CapsuleCollider>(post =>
    {
        post.Radius = radius;
        post.Height = height + 2 * radius;
        post.Center = Vector3.UnitY * (height / 2 - 0.1f);
    });

    public static Selectable AddSelectable(SceneObject root, string title, string about, float reach)
    {
        root.Add<TooltipTarget>(told =>
        {
            told.type = TooltipTargetType.Custom;
            told.title = title;
            told.text = about;
        });
        return root.Add<Selectable>(thing =>
        {
            thing.use_range = reach;
            thing.generate_outline = true;
        });
    }

    public static SceneObject AddSpot(SceneObject parent, string name, Vector3 place, float yaw = 0)
    {
        var spot = new SceneObject(name, parent);
        spot.Transform.SetLocalPose(place, Angles.FromEuler(0, yaw, 0));
        return spot;
    }
}
