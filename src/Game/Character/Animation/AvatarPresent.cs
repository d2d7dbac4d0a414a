using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>Shows a parcel between the hands from the mark "present" of a clip to its mark "let go". It is only for show.</summary>
public class AvatarPresent : Script
{
    private SceneObject? _parcel;
    private TransformCatalog? _bones;

    protected override void OnCreate()
    {
        Enabled = false;
        Get<Animator>()!.Marked.Add(OnMark);
    }

    protected override void OnLateFrame() =>
        _parcel!.Position = (_bones!["At.Hand.R"].Position + _bones["At.Hand.L"].Position) / 2 - Vector3.UnitY * 0.1f;

    public void PutAway()
    {
        Enabled = false;
        if (_parcel != null) _parcel.Destroy();
        _parcel = null;
    }

    private void OnMark(string mark)
    {
        if (mark == "let go") PutAway();
        if (mark != "present" || _parcel != null) return;

        _bones ??= new TransformCatalog(Transform);
        _parcel = GameModels.Get("gift")!.AddTo(Object);
        _parcel.Transform.LocalScale = new Vector3(1.05f);
        Enabled = true;
    }
}
