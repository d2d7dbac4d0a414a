using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Floats over a thing that is hit, and shows what is left of it until some seconds after the last blow.</summary>
public class HPBar : Script
{
    public static readonly Template Template = new("HPBar", Compose);

    public Bar fill = null!;
    public Destructible? target;

    private const float AboveCenter = 0.75f;
    private const float TowardCamera = 0.9f;

    private const float SecondsAfterBlow = 6;

    private Widget _canvasGroup = null!;
    private float _untilGone = SecondsAfterBlow;

    // It is made below the thing that it tells of.
    protected override void OnFirstFrame()
    {
        if (target == null) target = GetAbove<Destructible>();
        if (target != null) target.onDamaged.Add(this, () => _untilGone = SecondsAfterBlow);
    }

    protected override void OnFrame()
    {
        _untilGone -= Time.Delta;
        if (target == null || target.IsDead() || _untilGone <= 0)
        {
            Object.Destroy();
            return;
        }

        var camera = TheCamera.Get();
        if (camera != null) Float(target, camera);
        fill.FillAmount = target.hp / (float)target.GetMaxHP();

        // The backpack's picture of the player is taken by this camera, too.
        var isPortrait = camera != null && !camera.isFollow;
        _canvasGroup.Alpha = fill.FillAmount < 0.999f && !isPortrait ? 1 : 0;
    }

    // In front of it, or the crown of a tree would hide it.
    private void Float(Destructible over, TheCamera camera) =>
        Transform.SetPose(
            over.GetCenter() + Vector3.UnitY * AboveCenter - camera.GetFacingFront() * TowardCamera, camera.GetFacingRotation());

    private static void Compose(SceneObject root)
    {
        root.Layer = Layers.UI;
        var canvas = root.Add<Canvas>();
        canvas.Kind = CanvasKind.InWorld;
        canvas.Size = new Vector2(118, 22);
        canvas.Alpha = 0;
        root.Transform.LocalScale = new Vector3(0.008f);
        var frame = canvas.AddWidget<Panel>("Frame").Fill();
        frame.Look = Look.Glass;
        frame.Corner = 10;
        root.Add<HPBar>(bar =>
        {
            bar._canvasGroup = canvas;
            bar.fill = frame.AddWidget<Bar>().Fill(4);
        });
    }
}
