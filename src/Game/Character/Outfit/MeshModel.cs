using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>A skinned piece that the <see cref="MeshAssembler"/> above it binds to its skeleton.</summary>
public class MeshModel : Script
{
    private List<Transform> _instantiatedBones = [];

    /// <summary>The skeleton that it was made for, and returns to when it is unbound.</summary>
    public Transform? rootBone
    {
        get;
        set
        {
            if (assembled && value == null) Disassemble();
            field = value;
        }
    }

    public string modelType { get; set; } = "";
    public string modelName { get; set; } = "";

    /// <summary>Unbinding destroys the bones that were added to the skeleton for it.</summary>
    public bool removeBones { get; set; }

    public bool available => rootBone != null && Enabled;
    public bool assembled { get; private set; }
    public List<Transform> instantiatedBones => [.. _instantiatedBones];

    protected override void OnDisable() => Disassemble();

    public void Assemble(List<Transform> bones)
    {
        if (!assembled)
        {
            _instantiatedBones = bones;
            assembled = true;
        }
    }

    public void Disassemble()
    {
        if (rootBone != null && rootBone.Object != null) BindTo(rootBone);
        if (removeBones)
            foreach (var bone in _instantiatedBones)
                if (bone.Object != null) bone.Object.Destroy();

        _instantiatedBones = [];
        assembled = false;
    }

    // Hidden parts too: hair that waits under a hat has to sit on the head when the hat comes off.
    internal void BindTo(Transform root)
    {
        foreach (var renderer in Object.GetAllBelow<SkinnedRenderer>(inactiveToo: true)) renderer.BindTo(root);
    }
}
