/*
 * Turns the node tree of a model into scene objects with renderers. A model with one plain part
 * below its root takes a short way and becomes a single object; others are built node by node,
 * then given their renderers. Copies share the meshes and materials of the model.
 */
namespace Quorrin.Engine.Drawing;

public sealed partial class Model
{
    /// <summary>
    /// Puts a copy of the model below an object: an object for each part, bone and place, by their names.
    /// A model of one stiff part is a single object.
    /// </summary>
    public SceneObject AddTo(SceneObject? parent)
    {
        // The part must be unmoved because the single object gets no pose from it.
        if (Nodes is [var root, var only] && only.Mesh is { Skin: null } && !only.IsSpare && only.IsUnmoved && root.Mesh == null)
        {
            var single = new SceneObject(Name, parent);
            Show(single, only);
            return single;
        }

        SceneObject copy = null!;
        SceneObject.Compose(() => copy = Build(parent));
        return copy;
    }

    private SceneObject Build(SceneObject? parent)
    {
        var objects = new SceneObject[Nodes.Length];
        for (var i = 0; i < Nodes.Length; i++)
        {
            var node = Nodes[i];
            // Parents stand before their children in Nodes, so the parent's object already exists
            // here.
            var added = new SceneObject(node.Name, node.Parent < 0 ? parent : objects[node.Parent]);
            objects[i] = added;
            added.Transform.SetLocalPose(node.Position, node.Rotation);
            added.Transform.LocalScale = node.Scale;
        }

        // Renderers wait for a second pass because a bone may stand later in Nodes than the part
        // it pulls at.
        for (var i = 0; i < Nodes.Length; i++)
            if (Nodes[i].Mesh != null && Show(objects[i], Nodes[i]) is SkinnedRenderer skinned) skinned.BindTo(objects[0].Transform);

        return objects[0];
    }

    private static Renderer Show(SceneObject on, ModelNode part)
    {
        Renderer renderer = part.Mesh!.Skin != null
            ? on.Add<SkinnedRenderer>(added => added.Mesh = part.Mesh)
            : on.Add<MeshRenderer>(added => added.Mesh = part.Mesh);
        renderer.Material = part.Material!;
        renderer.CastsShadows = part.CastsShadows;
        if (part.IsSpare) on.SetActive(false);
        return renderer;
    }
}
