using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Binds the skinned pieces below it to one skeleton by the names of their bones, and adds the bones that the skeleton lacks.
/// </summary>
public class MeshAssembler : Script
{
    /// <summary>Without one, everything is unbound.</summary>
    public Transform? rootBone
    {
        get;
        set
        {
            field = value;
            if (value != null) return;

            foreach (var model in models)
                if (model.assembled) model.Disassemble();
        }
    }

    public TransformCatalog boneCatalog => new(rootBone);

    /// <summary>The active ones.</summary>
    public List<MeshModel> models => Object.GetAllBelow<MeshModel>();

    /// <summary>For each of the sources the bone of the same name below the root, or null.</summary>
    public static Transform?[] TranslateTransforms(Transform[] sources, Transform rootBone)
    {
        var skeleton = new TransformCatalog(rootBone);
        return Array.ConvertAll(sources, source => skeleton.Find(source.Object.Name));
    }

    public MeshModel[] GetModels() => [.. models];

    public MeshModel? GetModel(string modelType) =>
        models.Find(model => model.modelType.Equals(modelType, StringComparison.OrdinalIgnoreCase));

    protected override void OnFirstFrame()
    {
        if (rootBone == null) Log.Info($"The Mesh Assembler of \"{Name}\" doesn't have a Root Bone assigned", this);
        CheckMeshes();
    }

    protected override void OnFrame() => CheckMeshes();

    /// <summary>Makes a bound copy of what was made from a template, or of its prototype. Null for no skinned piece.</summary>
    public MeshModel? InstantiateModel(SceneObject model)
    {
        if (!model.Has<MeshModel>()) return null;

        var template = model.Template ?? throw new ArgumentException($"'{model.Name}' was not made from a template.", nameof(model));
        var copy = template.MakeUnder(Object).Get<MeshModel>()!;
        CheckMeshes();
        return copy;
    }

    /// <inheritdoc cref="InstantiateModel(SceneObject)"/>
    public MeshModel? InstantiateModel(Transform model) => InstantiateModel(model.Object);

    /// <inheritdoc cref="InstantiateModel(SceneObject)"/>
    public MeshModel InstantiateModel(MeshModel model) => InstantiateModel(model.Object)!;

    internal void CheckMeshes()
    {
        if (rootBone == null) return;

        foreach (var model in models)
            if (model.available && !model.assembled) AttachModel(model, rootBone);
    }

    private void AttachModel(MeshModel model, Transform root)
    {
        model.Assemble(model.rootBone == root ? [] : AddMissingBones(new TransformCatalog(model.rootBone), root));
        model.BindTo(root);
    }

    private List<Transform> AddMissingBones(TransformCatalog needed, Transform root)
    {
        var skeleton = boneCatalog;
        var added = new List<Transform>();
        foreach (var bone in needed.bones)
        {
            if (skeleton.ContainsKey(bone.name)) continue;

            var copy = new SceneObject(bone.name, (bone.Parent == null ? root : skeleton[bone.Parent.Object.Name]).Object).Transform;
            copy.SetLocalPose(bone.Transform.LocalPosition, bone.Transform.LocalRotation);
            copy.LocalScale = bone.Transform.LocalScale;
            skeleton[bone.name] = copy;
            added.Add(copy);
        }

        return added;
    }
}
